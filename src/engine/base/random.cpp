/*
 * Draws all numbers from one shared generator, which starts from a random seed until Seed() makes
 * the sequence repeatable.
 */
#include "engine/base/random.h"

#include <random>

namespace Engine::Random {

static std::mt19937 generator{std::random_device{}()};

void Seed(uint64_t seed) { generator.seed(static_cast<uint32_t>(seed ^ seed >> 32)); }

int Range(int from, int to) {
  if (to <= from) return from;
  const uint64_t count = static_cast<uint64_t>(int64_t{to} - from);
  // Scales the 32-bit draw to 0 up to count - 1: for count 6, 0x80000000 gives 3.
  return static_cast<int>(from + static_cast<int64_t>(generator() * count >> 32));
}

float Range(float from, float to) {
  // 24 bits fit a float exactly, so the part can be exactly 0 or 1.
  const float part = static_cast<float>(generator() >> 8) / 0xffffff;
  return from * (1 - part) + to * part;
}

}  // namespace Engine::Random
