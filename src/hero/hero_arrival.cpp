// How the hero comes into a place, and what a change of scene does to him.
#include "core/game_manager.hpp"
#include "core/player_prefs_x.hpp"
#include "hero/follow_target.hpp"
#include "hero/player_main_character_controller.hpp"
#include "locations/location_settings.hpp"
#include "hero/vehicle_controller.hpp"

#include <algorithm>

namespace game {
using namespace rt;

void PlayerMainCharacterController::OnNewSceneLoaded() {
    interactionObject = iteractedObject = nullptr;
    interactionTarget = enemyTarget = nullptr;
    enemyTargetCharacterController = nullptr;
    PlayerMovementController& movement = Movement();
    if (!IsArriving) {
        movement.Stop();
        movement.SetIdle();
    }
    IsMovingToAttack = IsMovingToInteract = AttackFlag = InteractionFlag = LockInteractionTarget = false;
    if (InventorySpotlight)
        InventorySpotlight->SetEnabled(ActiveSceneName() == "Locations"); // the map of the world
    ResetAttackTriggers();
    Relax();
    animator->SetBool("Attacking", false);
    animator->SetBool("Interacting", false);
    HideInteractionItems();
    HuntingEnemiesCount = 0;
    if (movement.isSneaking)
        movement.Sneak();
    weaponRead_ = false; // the new HUD has to be told all again
    if (followsPlayer_)
        PocketChange();
}

void PlayerMainCharacterController::CheckArrival() {
    const LocationSettings* location = LocationSettings::Instance.Get();
    const GameManager* hub = GameManager::Instance.Get();
    const Transport transport = hub ? hub->travelTransport : Transport::None;
    isExitingBunker = false;
    if (!location) {
        IsArriving = false;
        return;
    }
    isExitingBunker = PlayerPrefsX::GetBool("BunkerEnter");
    if (isExitingBunker && location->BunkerEnterPosition) {
        PlaceAt(location->BunkerEnterPosition->transform.Position(), nullptr);
        if (FollowTarget::Instance)
            FollowTarget::Instance->LookAt(object->transform.Position());
        PlayerPrefsX::SetBool("BunkerEnter", false);
    }
    if (!location->CanArrive || transport == Transport::None)
        IsArriving = false;
    else if (transport == Transport::Moto)
        ArriveBy(transport, *location);
    if (IsArriving)
        DeselectAllObjects();
}

void PlayerMainCharacterController::ArriveBy(Transport transport, const LocationSettings& location) {
    IsArriving = false;
    const auto vehicle = std::ranges::find(Vehicles, transport, &Vehicle::TransportType);
    const TransportSettigns* way = location.Arrival(transport);
    if (vehicle == Vehicles.end() || !vehicle->VehicleTemplate || !way || !way->ArriveStartPosition ||
        !way->ArriveEndPosition)
        return; // nothing could end the arrival
    const Vec3 start = way->ArriveStartPosition->transform.Position(),
               end = way->ArriveEndPosition->transform.Position();
    Object& made = Instantiate(*vehicle->VehicleTemplate, isExitingBunker ? end : start,
                               LookRotation(Vec3(end.x - start.x, 0, end.z - start.z)));
    auto& controller = made.GetOrAdd<VehicleController>();
    if (isExitingBunker) { // it stands where he left it
        controller.EnableObstacle();
        return;
    }
    IsArriving = true;
    Movement().ChangeState(CharacterState::Arriving);
    animator->SetInt("ArrivalType", 0);
    seat_ = controller.PlayerParentNode ? controller.PlayerParentNode.Get() : &made;
    StayOnSeat();
    const bool drive = PlayerPrefsX::GetBool("WeDrive");
    StartRoutine(
        StartArrival(controller, start, end, drive ? way->ArriveDriveTime : way->ArriveWalkTime, drive));
}

// No child of the vehicle: that ends with its scene, he doesn't.
void PlayerMainCharacterController::StayOnSeat() {
    if (!seat_)
        return;
    object->transform.SetPosition(seat_->transform.Position());
    object->transform.SetRotation(seat_->transform.Rotation());
}

Routine PlayerMainCharacterController::StartArrival(Ref<VehicleController> vehicle, Vec3 start, Vec3 end,
                                                    float time, bool drive) {
    animator->SetBool("ArrivalHasFuel", drive);
    co_await EndOfFrame{}; // the scene comes to rest first
    co_await NextFrame{};
    co_await EndOfFrame{};
    animator->SetTrigger("ArrivalTrigger");
    if (vehicle)
        vehicle->Arrive(start, end, time, drive);
    else
        ArrivalCompleted();
}

void PlayerMainCharacterController::StopArrivePush() {
    animator->SetTrigger("ArrivalStop");
}

void PlayerMainCharacterController::ArrivalCompleted() {
    if (!IsArriving)
        return;
    IsArriving = false;
    seat_ = nullptr;
    object->transform.SetEuler({0, object->transform.Yaw(), 0});
    PlaceAt(object->transform.Position(), nullptr);
    Movement().SetIdle();
    Movement().SetWeapon(currentWeaponAnimation.FirstType, currentWeaponAnimation.SecondType, true);
}

// --- sleep

void PlayerMainCharacterController::StartSleep() {
    IsArriving = true;
    animator->SetTrigger("StartSleep");
}
void PlayerMainCharacterController::SetSleeping() {
    IsArriving = true;
    animator->SetTrigger("SetSleeping");
}
void PlayerMainCharacterController::StopSleep() {
    IsArriving = false;
    animator->SetTrigger("StopSleep");
}

} // namespace game
