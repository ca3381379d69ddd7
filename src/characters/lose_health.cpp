/*
 * Takes damage off a character's health, shows the number over it and calls Die once no health is
 * left.
 */
#include "characters/lose_health.hpp"

#include "effects/floating_text_controller.hpp"

namespace game {

int LoseHealth(BaseCharacterController& character, int damage) {
    character.Health -= damage;
    FloatingTextController::CreateFloatingText("-" + std::to_string(damage), character.object->transform);
    if (character.Health <= 0)
        character.Die();
    return damage;
}

} // namespace game
