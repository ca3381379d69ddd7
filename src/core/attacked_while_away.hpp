// What attacks left at home while the player was away: his next visit shows it.
#pragma once

#include "core/stored_value.hpp"

namespace game {

inline constexpr StoredValue<bool> kRaiderAttackPassed{"isRaiderAttackPassed"},
    kZombieWavePassed{"isZombieWavePassed"};
inline constexpr StoredValue<std::string> kLastVisit{
    "rodaDateVisit"}; // a date: the longer ago, the more waves

} // namespace game
