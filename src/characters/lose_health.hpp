#pragma once

#include "characters/base_character_controller.hpp"

namespace game {

// A blow to one without armour or wounds: a number rises over it, and it dies at 0. Answers the damage.
int LoseHealth(BaseCharacterController& character, int damage);

} // namespace game
