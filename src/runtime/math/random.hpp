// The one random source of the game. A test seeds it and gets the same play again.
#pragma once

#include <cstdint>

namespace rt::Random {

void Seed(std::uint64_t seed);
int Int(int from, int below);      // `below` is left out; `from` when the range is empty
float Float(float from, float to); // both ends included
inline float Unit() {
    return Float(0, 1);
}

} // namespace rt::Random
