/*
 * Takes damage as a percentage of Armor and restores health in timed steps. Damage goes through
 * Reduction and Lose, while Healing runs beside them as a routine that isHealing keeps alive.
 */
#include "enemies/enemy_special_character_controller.hpp"

#include "effects/floating_text_controller.hpp"
#include "runtime/animation/animation.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(EnemySpecialCharacterController)

int EnemySpecialCharacterController::Reduction(int damage) const {
    // Armor 25 against 10 damage gives 2.5, which rounds to the even 2.
    return RoundHalfEven(static_cast<float>(Armor) / 100.f * static_cast<float>(damage));
}

void EnemySpecialCharacterController::Lose(int health) {
    Health -= health;
    if (isImmortal && Health < minHealth)
        Health = StartHealth;
}

void EnemySpecialCharacterController::StartPeriodicityHealing() {
    isHealing = true;
    StartRoutine(Healing());
}

Routine EnemySpecialCharacterController::Healing() {
    co_await NextFrame{};
    while (isHealing) {
        co_await Seconds{10};
        // Healing may have been stopped during the ten seconds, so the flag is asked again.
        if (!isHealing)
            co_return;
        const int healed = std::min(StartHealth - Health, 10);
        if (Health <= 0) {
            isHealing = false;
        } else if (healed > 0) {
            Health += healed;
            FloatingTextController::CreateFloatingText("+ " + std::to_string(healed), object->transform);
        }
    }
}

} // namespace game
