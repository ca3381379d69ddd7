#pragma once

#include "core/stored_value.hpp"

namespace game {

inline constexpr StoredValue<bool> kDie{"Die"}; // he died, and the next place settles what he loses
inline constexpr StoredValue<int> kDieCounts{"DieCounts", 0, 0, 1'000'000};

} // namespace game
