/*
 * Counts the seconds since a special attack last ended. Completion tells the listeners first and
 * restarts the count afterwards, so they still see the old time.
 */
#include "enemies/special_attack_controller.hpp"

#include "characters/base_character_controller.hpp"
#include "runtime/animation/animation.hpp"

namespace game {
using namespace rt;

void SpecialAttackController::OnCreate() {
    characterController = object->Get<BaseCharacterController>();
    animator = object->Get<Animator>();
}

void SpecialAttackController::OnUpdate() {
    SkillCooldownTimer += Time().delta;
}

void SpecialAttackController::SpecialCompleted() {
    OnSpecialAttackCompleted();
    SkillCooldownTimer = 0;
}

} // namespace game
