/*
 * Turns a creature into a body that can be searched. LeaveBody takes away what made it a target or
 * an obstacle, and GoLimp hands it to the ragdoll if there is one. ActivateHowLootContainer does
 * both at once for a body that needs no dying, then removes the parts that only the living use.
 */
#include "enemies/loot_character_controller.hpp"

#include "characters/base_movement_controller.hpp"
#include "characters/creature_name.hpp"
#include "characters/ragdoll_die.hpp"
#include "characters/resource_controller.hpp"
#include "effects/map_marker.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

void LootCharacterController::OnCreate() {
    BaseCharacterController::OnCreate();
    // A saver that was set beforehand is kept; only an empty reference is filled from the object.
    if (!saverLoaderZombie)
        saverLoaderZombie = object->Get<SaverLoaderZombie>();
}

SaverLoaderObjectBase* LootCharacterController::SaverOfBody() {
    // Asking for the saver has an effect: from then on the current position is to be saved. The
    // result is null if there is no saver.
    if (saverLoaderZombie)
        saverLoaderZombie->saveCurrentPosoion = true;
    return saverLoaderZombie.Get();
}

std::string LootCharacterController::Name() const {
    return CreatureName(LocalizationNameKey);
}

void LootCharacterController::LeaveBody() {
    object->SetTag("Untagged");
    if (saverLoaderZombie)
        saverLoaderZombie->notSave = false; // what it leaves lies there, also when he returns
    if (ResourceController* marker = GetResourceController())
        marker->SetOff();
    if (auto* marker = object->Get<MapMarker>())
        marker->hide();
    if (auto* agent = object->Get<NavAgent>())
        agent->SetEnabled(false);
    if (auto* obstacle = object->Get<NavObstacle>())
        obstacle->SetEnabled(false);
    for (Collider* collider : object->GetAll<Collider>())
        collider->SetEnabled(false);
}

bool LootCharacterController::GoLimp() {
    constexpr float settled = 5; // seconds
    auto* ragdoll = object->Get<RagdollDie>();
    if (!ragdoll || !ragdoll->loader)
        return false;
    ragdoll->EnableRagdoll();
    // The routine runs on the ragdoll, not on this component, which ActivateHowLootContainer
    // disables.
    ragdoll->StartRoutine(ragdoll->DeleteRagdollPhysic(settled));
    return true;
}

void LootCharacterController::ActivateHowLootContainer() {
    SetEnabled(false);
    LeaveBody();
    if (LootContainer)
        LootContainer->SetActive(true);
    // GoLimp stands first in the condition so that it is tried even without an Animator; the pose
    // is only for bodies where it fails.
    if (auto* model = object->Get<Animator>(); !GoLimp() && model && !deathAnimator.name.empty())
        model->SetController(deathAnimator.name);
    // LeaveBody has to run before this, as it still uses the marker and the resource controller.
    for (Component* part : std::initializer_list<Component*>{
             object->Get<BaseMovementController>(), GetResourceController(), object->Get<MapMarker>()})
        if (part) {
            part->SetEnabled(false);
            Destroy(part);
        }
}

} // namespace game
