#pragma once

#include "characters/base_character_controller.hpp"

namespace game {

// The hero, as those who hunt him know him.
class Hunted : public BaseCharacterController {
public:
    static inline rt::Ref<Hunted> Instance;            // none before the first place
    static inline bool IsInvisibleGenomActive = false; // nobody sees him
    static inline rt::Signal<rt::Object&> ShotAt;      // by whom: each shot, also those that miss
    int HuntingEnemiesCount = 0;                       // the hunters count themselves
    DESCRIBE(Hunted, (BaseCharacterController))
};

} // namespace game
