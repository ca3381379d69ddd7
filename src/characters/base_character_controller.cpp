/*
 * Holds the health, start place and death test that characters share, and looks up the components
 * beside it on the same object. OnCreate gathers the navigation and animation parts; OnStart
 * relies on them to put the character in its place. Death is read from the movement state, so
 * without a movement component IsDead stays false.
 */
#include "characters/base_character_controller.hpp"

#include "characters/base_movement_controller.hpp"
#include "characters/damage_info.hpp"
#include "characters/resource_controller.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

std::string BaseCharacterController::Name() const {
    return object->Name();
}
void BaseCharacterController::SetName(const std::string& name) {
    object->SetName(name);
}

BaseMovementController* BaseCharacterController::MovementController() {
    // Looked up again as long as the reference is empty, so a component added later is still
    // found.
    if (!movementController_)
        movementController_ = object->Get<BaseMovementController>();
    return movementController_.Get();
}

ResourceController* BaseCharacterController::GetResourceController() {
    if (!resourceController_)
        resourceController_ = object->Get<ResourceController>();
    return resourceController_.Get();
}

int BaseCharacterController::TakeDamage(const DamageInfo& damageInfo) {
    // Lets the whole damage through and leaves Health as it is; lowering it is up to an override.
    return damageInfo.damage;
}

bool BaseCharacterController::IsDead() const {
    const auto* movement = object->Get<BaseMovementController>();
    return movement && movement->State == CharacterState::Dead;
}

void BaseCharacterController::StopDead() {
    if (BaseMovementController* movement = MovementController())
        movement->ChangeState(CharacterState::Dead);
}

void BaseCharacterController::SetHealth(int value) {
    Health = value;
    startUpdateHealth = false;
}

bool BaseCharacterController::IsAnimatorContains(std::string_view parameter) const {
    return animator && animator->Has(parameter);
}

void BaseCharacterController::OnCreate() {
    navAgent = object->Get<NavAgent>();
    navObstacle = object->Get<NavObstacle>();
    animator = object->Get<Animator>();
    if (navAgent)
        navAgent->turns = false; // the movement turns it
}

void BaseCharacterController::OnStart() {
    DistanceToPlayer = kUnreachable;
    if (startUpdateHealth)
        SetStartHealth();
    // A start place exactly at the origin counts as unset. Otherwise the agent is warped there,
    // and the transform is set directly only when there is no agent or the warp fails.
    if (StartPosition == Vec3(0))
        StartPosition = object->transform.Position();
    else if (!navAgent || !navAgent->Warp(StartPosition))
        object->transform.SetPosition(StartPosition);
    // Comes last, so that listeners find health and place already set.
    Started(*this);
}

} // namespace game
