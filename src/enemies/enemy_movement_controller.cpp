#include "enemies/enemy_movement_controller.hpp"

#include "characters/player_main_character_controller.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(EnemyMovementController)

void EnemyMovementController::ChangeState(CharacterState newState) {
    if (State == newState)
        return;
    State = newState;
    if (navAgent)
        navAgent->speed = newState == CharacterState::Moving ? MovingSpeed * MovingSpeedMultiplayer : 0;
    if (animator)
        animator->SetBool(bMovingAnimatorName, newState == CharacterState::Moving);
}

void EnemyMovementController::OnUpdate() {
    const auto* hero = PlayerMainCharacterController::Instance.Get();
    if (hero && !PlayerMainCharacterController::IsArriving && State != CharacterState::Dead)
        distanceToPlayer = glm::distance(object->transform.Position(), hero->object->transform.Position());
    BaseMovementController::OnUpdate();
}

} // namespace game
