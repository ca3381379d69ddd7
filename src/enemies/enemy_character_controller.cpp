#include "enemies/enemy_character_controller.hpp"

#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(EnemyCharacterController)

void EnemyCharacterController::OnStart() {
    BaseCharacterController::OnStart();
    StartRoutine(CalculateDistanceToPlayer());
}

int EnemyCharacterController::TakeDamage(const DamageInfo& damageInfo) {
    if (Health <= 0)
        return 0;
    Health -= damageInfo.damage;
    if (damageInfo.type == DamageType::Hit)
        TakenDamageFromHit += damageInfo.damage;
    if (Health <= 0)
        Die();
    return damageInfo.damage;
}

void EnemyCharacterController::Die() {
    BaseMovementController* movement = MovementController();
    movement->Stop();
    movement->ChangeState(CharacterState::Dead);
    BaseCharacterController::Die();
    if (animator)
        animator->SetTrigger("Dead");
    if (auto* marker = GetResourceController())
        marker->SetOff();
    if (navAgent)
        navAgent->SetEnabled(false);
    for (Collider* collider : object->GetAll<Collider>())
        collider->SetEnabled(false);
    object->SetTag("Untagged");
}

} // namespace game
