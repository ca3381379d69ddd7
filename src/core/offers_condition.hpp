// What the timed offers will ask about the player.
#pragma once

#include "core/player_prefs_extend.hpp"

namespace game::OffersCondition {

inline bool WasInHomeLocation() {
    return PlayerPrefsExtend::GetInt("FirstTimeInHomeLocation") > 0;
}
inline void SetIsFirstTimeInHomeLocation(bool first) {
    PlayerPrefsExtend::SetInt("FirstTimeInHomeLocation", first ? 1 : 2);
}
inline bool WereHomesEnemiesKilled() {
    return PlayerPrefsExtend::GetInt("HomesEnemiesWereKilled") != 0;
}
inline void SetWereHomesEnemiesKilled(bool killed) {
    PlayerPrefsExtend::SetInt("HomesEnemiesWereKilled", killed);
}

// Deaths that no revival on the spot has made good, and no offer has used.
inline int ChargeUnshackled() {
    return PlayerPrefsExtend::GetIntWithin("WasDied", 0, 0, 1'000'000);
}
inline void SetChargeUnshackled(int deaths) {
    PlayerPrefsExtend::SetInt("WasDied", deaths);
}
inline void SetIsUseRodaReanimator(bool used) { // the last one
    PlayerPrefsExtend::SetInt("UseRodaReanimator", used);
}
void OnPlayerRessurect(); // three returns home within half an hour bring an offer

} // namespace game::OffersCondition
