// Hints that a beginner has followed, or no longer needs. Where the default is true, the hint waits for the
// first steps to ask for it.
#pragma once

#include "core/stored_value.hpp"

namespace game {

inline constexpr StoredValue<bool> kHintJoystick{"Hint_Joystic"}, kHintAuto{"Hint_Auto"},
    kHintAttack{"Hint_Attack"}, kHintSneak{"Hint_Sneak"}, kHintMail{"Hint_Mail", true},
    kHintBuilding{"Hint_Building", true}, kHintFirstCraft{"Hint_FirstCraft_AxePickaxe", true},
    kHintPine{"HintTwo", true}, kHintYucca{"HintYucca", true}, kHintSearch{"HintThree"},
    kHintFindBus{"HintFindBus", true}, kHintStone{"Inventory_HintCraft_20"},
    kHintTree{"Inventory_HintCraft_3"};
inline constexpr StoredValue<bool> kAttackHintNext{"HintAttackStart"}; // once he has searched the first car
inline constexpr StoredValue<int> kHintTakeAll{"Inventory_HintBox_TakeAll"}; // steps of it; 1: done

// Mia tells a beginner over the radio what to do next: nobody else has to.
inline constexpr StoredValue<bool> kMiaQuestsOn{"MiaQuestsOn", true};

} // namespace game
