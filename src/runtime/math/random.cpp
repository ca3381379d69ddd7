#include "runtime/math/random.hpp"

#include <cmath>
#include <random>

namespace rt::Random {

namespace {

// The engine gives the same numbers everywhere; the library's distributions don't, so the ranges are made
// here.
std::mt19937_64& Engine() {
    static std::mt19937_64 engine{std::random_device{}()};
    return engine;
}

} // namespace

void Seed(std::uint64_t seed) {
    Engine().seed(seed);
}

int Int(int from, int below) {
    if (below <= from)
        return from;
    const auto range = static_cast<std::uint64_t>(std::int64_t(below) - from);
    return static_cast<int>(from + static_cast<std::int64_t>((Engine()() >> 32) * range >> 32));
}

float Float(float from, float to) {
    const auto steps = static_cast<float>(Engine()() >> 40); // 24 bits: each step is a float of its own
    return std::lerp(from, to, steps / 16777215.0f);
}

} // namespace rt::Random
