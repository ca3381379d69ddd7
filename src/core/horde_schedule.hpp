// When the daily horde comes. The map of the world keeps the two dates; home counts down to the attack.
#pragma once

#include "core/stored_value.hpp"

namespace game {

inline constexpr StoredValue<std::string> kZombiesIsComming{"ZombiesIsComming"}, // a timestamp: it sets out
    kZombieAttackTime{"ZombiesIsCommingPlusTwentyFourHours"},                    // and is at home
    kZombieAttackFought{"zombieAttackFought"}; // the attack time whose horde has been there already
inline constexpr StoredValue<bool> kZombieWaveComeIn{"isZombieWaveComeIn"}; // one is there, or due
inline bool HordeHasCome() {                                                // while he was at home
    return kZombieAttackTime.Get() == kZombieAttackFought.Get();
}

} // namespace game
