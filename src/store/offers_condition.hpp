// What the timed offers will ask about the player.
#pragma once

#include "core/player_prefs_extend.hpp"

namespace game::OffersCondition {

inline bool WasInHomeLocation() {
    // Both 1 and 2 count, so this stays true after the first visit is over.
    return PlayerPrefsExtend::GetInt("FirstTimeInHomeLocation") > 0;
}
// Writes 2 instead of 0 for "no longer first", since 0 would read as never having been home.
inline void SetIsFirstTimeInHomeLocation(bool first) {
    PlayerPrefsExtend::SetInt("FirstTimeInHomeLocation", first ? 1 : 2);
}
inline bool WereHomesEnemiesKilled() {
    return PlayerPrefsExtend::GetInt("HomesEnemiesWereKilled") != 0;
}
inline void SetWereHomesEnemiesKilled(bool killed) {
    PlayerPrefsExtend::SetInt("HomesEnemiesWereKilled", killed);
}

} // namespace game::OffersCondition
