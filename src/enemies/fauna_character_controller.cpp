/*
 * Ties an animal's health to its flight. Each frame an idle animal looks for a hero close by, and
 * a blow also makes it run. Death stops the mover first, then frees the body, shows the loot and
 * tells the listeners of Killed.
 */
#include "enemies/fauna_character_controller.hpp"

#include "characters/recoil.hpp"
#include "effects/floating_text_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "runtime/animation/animation.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(FaunaCharacterController)

void FaunaCharacterController::OnCreate() {
    LootCharacterController::OnCreate();
    movementController = object->Get<FaunaMovementController>();
}

void FaunaCharacterController::OnStart() {
    LootCharacterController::OnStart();
    StartRoutine(CalculateDistanceToPlayer());
}

void FaunaCharacterController::OnUpdate() {
    constexpr float shy = 2.5f; // metres
    // Only an idle animal takes fright here, so one that already runs doesn't pick a new goal each
    // frame.
    const auto* hero = PlayerMovementController::Instance.Get();
    if (hero && !hero->isSneaking && movementController->State == CharacterState::Idle &&
        glm::distance(hero->object->transform.Position(), object->transform.Position()) < shy)
        movementController->RunAway();
}

int FaunaCharacterController::TakeDamage(const DamageInfo& damageInfo) {
    if (IsDead())
        return 0;
    Health -= damageInfo.damage;
    Recoil::Show(*object, damageInfo.attacker);
    // The flight must come before Die, for RunAway would put a dead animal back into Moving.
    movementController->RunAway();
    if (Health <= 0)
        Die();
    FloatingTextController::CreateFloatingText(std::to_string(-damageInfo.damage), object->transform, 1.2f);
    return damageInfo.damage;
}

void FaunaCharacterController::Die() {
    if (IsDead())
        return;
    Health = 0;
    movementController->Die();
    LeaveBody();
    if (LootContainer)
        LootContainer->SetActive(true);
    GoLimp();
    Killed({LocalizationNameKey, false, object->transform.Position()});
}

} // namespace game
