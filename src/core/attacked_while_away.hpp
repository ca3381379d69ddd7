// What attacks left at home while the player was away: his next visit shows it.
#pragma once

#include "core/stored_value.hpp"

namespace game {

inline constexpr StoredValue<bool> kRaiderAttackPassed{"isRaiderAttackPassed"},
    kZombieWavePassed{"isZombieWavePassed"};
// A date: the longer ago, the more waves.
inline constexpr StoredValue<std::string> kLastVisit{"rodaDateVisit"};

} // namespace game
