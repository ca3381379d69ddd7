/*
 * Moves a raider towards the hero and decides between shooting, walking and hacking. The triggers
 * collect the breakable pieces he touches, and Touched drops the fallen ones and names the first
 * left. HauntPlayer attacks a hero in reach, hacks at a touched piece if the path is only partial,
 * and otherwise walks on. ChangeState puts the wrecking weapon away when an attack ends.
 */
#include "building/raid/raider_movement_controller.hpp"

#include "building/raid/raider_character_controller.hpp"
#include "enemies/special_attack_controller.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(RaiderMovementController)

void RaiderMovementController::OnStart() {
    ZozezuriMovementController::OnStart();
    HeroSpotted();
}

// The collider may sit on a child of the piece, so the controller is sought among the parents.
// Null means that there is nothing here to break, and both triggers then ignore it.
static BuildingController* BuiltAround(const Collider& part) {
    auto* built =
        part.object->Tag() == "Destructible" ? part.object->GetInParents<BuildingController>() : nullptr;
    const CraftingBlueprint* blueprint =
        built && built->buildingItem ? built->buildingItem->BuildingInventoryItem() : nullptr;
    return blueprint && blueprint->isCanBeRuined ? built : nullptr;
}

void RaiderMovementController::OnTriggerEnter(Collider& other) {
    if (BuildingController* built = BuiltAround(other))
        CollidedDestructableObjects.emplace_back(built);
}

void RaiderMovementController::OnTriggerExit(Collider& other) {
    if (BuildingController* built = BuiltAround(other))
        std::erase(CollidedDestructableObjects, Ref<BuildingController>(built));
}

// Clears the list on each call, so ask again after a blow instead of keeping the pointer.
BuildingController* RaiderMovementController::Touched() {
    std::erase_if(CollidedDestructableObjects,
                  [](const auto& built) { return !built || !built->buildingItem || built->IsBroken(); });
    return CollidedDestructableObjects.empty() ? nullptr : CollidedDestructableObjects.front().Get();
}

void RaiderMovementController::HauntPlayer() {
    // Ending the old blow first lets the same call start the next one.
    if (BlowHasEnded())
        ChangeState(CharacterState::Idle);
    if (HeroInReach()) {
        FaceHero();
        if (!attacking)
            PerformAttack();
        return;
    }
    if (attacking)
        return;
    // Without a touched piece he goes on along the partial path until he reaches one.
    if (characterController->PathToPlayer().status == PathStatus::Partial && Touched())
        return PerformWreckingHit();
    TurnOnTheWay();
    MoveToPlayer(0.2f);
}

bool RaiderMovementController::MoveToPlayer(float stoppingDistance) {
    const Path& path = characterController->PathToPlayer();
    // Measured to the end of the path, not to the hero: if a wall stops the path 5 metres short of
    // him, the raider stands idle at its end instead of setting off again and again.
    const bool there = !path.corners.empty() &&
                       glm::distance(path.corners.back(), object->transform.Position()) < stoppingDistance;
    if (!attacking && !there && SetOffToPlayer(stoppingDistance, true))
        return true;
    if (!attacking)
        ChangeState(CharacterState::Idle);
    return false;
}

void RaiderMovementController::PerformAttack() {
    // He may have been hacking, so the gun has to be back in his hands before the base class
    // attacks.
    Wreck(false);
    ZozezuriMovementController::PerformAttack();
}

void RaiderMovementController::PerformWreckingHit() {
    const BuildingController* wall = Touched();
    // A swing under way is not started afresh.
    if (!wall || State == CharacterState::Attacking)
        return;
    ChangeState(CharacterState::Attacking);
    Wreck(true);
    if (animator)
        animator->SetTrigger("AxeWreckingTrigger");
    Vec3 way = wall->object->transform.Position() - object->transform.Position();
    // He turns on the level and doesn't tilt. Right above or below the piece there is no direction
    // left, so he keeps the one he has.
    way.y = 0;
    if (glm::length(way) > 0.01f)
        object->transform.SetForward(way);
}

void RaiderMovementController::Wreck(bool on) {
    if (animator)
        animator->SetBool("Interacting", on);
    if (auto* raider = object->Get<RaiderCharacterController>())
        on ? raider->ActivateWreckingWeapon() : raider->DeactivateWreckingWeapon();
}

void RaiderMovementController::ChangeState(CharacterState newState) {
    // Has to be read before the base class changes State.
    const bool stopped = State == CharacterState::Attacking && newState != CharacterState::Attacking;
    ZozezuriMovementController::ChangeState(newState);
    if (stopped)
        Wreck(false); // or he would hack on while he walks
}

} // namespace game
