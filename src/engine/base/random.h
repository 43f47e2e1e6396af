#pragma once
#include <cstdint>

// The game's dice: one generator, which a test or a driven run starts from a number of its own. For secrets there is cipher.h.
namespace Engine::Random {

void Seed(uint64_t seed);
int Range(int from, int to);        // `to` excluded; `from` when nothing lies between them
float Range(float from, float to);  // both included

}  // namespace Engine::Random
