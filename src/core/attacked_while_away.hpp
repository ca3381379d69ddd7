// What attacks left at home while the player was away: his next visit shows it. What falls due when he has
// just come, or while he can't meet it, comes a little later.
#pragma once

#include "core/stored_value.hpp"

namespace game {

inline constexpr int kLeastNotice = 60; // seconds

inline constexpr StoredValue<bool> kRaiderAttackPassed{"isRaiderAttackPassed"},
    kZombieWavePassed{"isZombieWavePassed"};
// A date: the longer ago, the more waves.
inline constexpr StoredValue<std::string> kLastVisit{"rodaDateVisit"};
// The vehicle's name; "": he walked. What it brought wasn't there when they came.
inline constexpr StoredValue<std::string> kCameHomeOn{"CameHomeOn"};

} // namespace game
