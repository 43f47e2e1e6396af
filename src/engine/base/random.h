#pragma once
#include <cstdint>

// Pseudorandom numbers for the game. Tests and scripted runs set the seed. For secrets, use RandomBytes() of cipher.h.
namespace Engine::Random {

void Seed(uint64_t seed);
int Range(int from, int to);        // `to` excluded; returns `from` if the range is empty
float Range(float from, float to);  // both included

}  // namespace Engine::Random
