// What the timed offers will ask about the player.
#pragma once

#include "core/stored_value.hpp"

namespace game::OffersCondition {

inline constexpr StoredValue<int> kFirstTimeInHomeLocation{"FirstTimeInHomeLocation"};
inline constexpr StoredValue<bool> kHomesEnemiesWereKilled{"HomesEnemiesWereKilled"};
inline constexpr StoredValue<int> kWasDied{"WasDied", 0, 0, 1'000'000};
inline constexpr StoredValue<bool> kCanActivateRevenge{"CanActivateRevenge"};
inline constexpr StoredValue<int> kWasEnteredInRaidsLocation{"WasEnteredInRaidsLocation"}; // that it is there
inline constexpr StoredValue<bool> kUseRodaReanimator{"UseRodaReanimator"};

inline bool WasInHomeLocation() {
    return kFirstTimeInHomeLocation.Get() > 0;
}
inline void SetIsFirstTimeInHomeLocation(bool first) {
    kFirstTimeInHomeLocation.Set(first ? 1 : 2);
}
inline bool WereHomesEnemiesKilled() {
    return kHomesEnemiesWereKilled.Get();
}
inline void SetWereHomesEnemiesKilled(bool killed) {
    kHomesEnemiesWereKilled.Set(killed);
}

// Deaths that no revival on the spot has made good, and no offer has used.
inline int ChargeUnshackled() {
    return kWasDied.Get();
}
inline void SetChargeUnshackled(int deaths) {
    kWasDied.Set(deaths);
}
inline void SetIsUseRodaReanimator(bool used) { // the last one
    kUseRodaReanimator.Set(used);
}
void OnPlayerRessurect(); // three returns home within half an hour bring an offer

} // namespace game::OffersCondition
