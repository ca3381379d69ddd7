// When the daily horde comes. The map of the world sends it out; home counts down to the attack.
#pragma once

#include "core/stored_value.hpp"
#include "runtime/services/clock.hpp"

#include <optional>

namespace game {

inline constexpr int kHordeNeeds = rt::kSecondsADay;                             // seconds from its lair
inline constexpr StoredValue<std::string> kZombiesIsComming{"ZombiesIsComming"}, // a timestamp: it sets out
    kZombieAttackTime{"ZombiesIsCommingPlusTwentyFourHours"},                    // and is at home
    kZombieAttackFought{"zombieAttackFought"}; // the attack time whose horde has been there already
inline constexpr StoredValue<bool> kZombieWaveComeIn{"isZombieWaveComeIn"}; // one is there
inline bool HordeHasCome() {                                                // while he was at home
    return kZombieAttackTime.Get() == kZombieAttackFought.Get();
}

std::optional<int> SecondsToHorde(); // 0 or less: it is due. None: none has set out
void HordeComesIn(int seconds);

} // namespace game
