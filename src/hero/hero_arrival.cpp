/*
 * Puts the hero down at the bunker door or brings him in on a vehicle. CheckArrival chooses;
 * ArriveBy sets up vehicle, seat and state, and StartArrival begins the ride a few frames later.
 * While seat_ is set, each late update puts him onto it. Visitor::IsArriving stays set during the
 * ride, until ArrivalCompleted or Break clears it.
 */
#include "hero/hero_arrival.hpp"

#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "hero/follow_target.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/vehicle_controller.hpp"
#include "locations/location_settings.hpp"
#include "locations/visitor.hpp"
#include "runtime/animation/animation.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(HeroArrival)

void HeroArrival::OnCreate() {
    animator_ = object->Get<Animator>();
}

void HeroArrival::CheckArrival() {
    const LocationSettings* location = LocationSettings::Instance.Get();
    const TravelState* hub = TravelState::Instance.Get();
    const Transport transport = hub ? hub->travelTransport : Transport::None;
    isExitingBunker = false;
    if (!location) {
        Visitor::IsArriving = false;
        return;
    }
    isExitingBunker = kBunkerEnter.Get();
    // The mark is cleared once he has been put down at the door; in a place without one it stays
    // set.
    if (isExitingBunker && location->BunkerEnterPosition) {
        Visitor::Instance->PlaceAt(location->BunkerEnterPosition->transform.Position(), nullptr);
        if (FollowTarget::Instance)
            FollowTarget::Instance->LookAt(object->transform.Position());
        kBunkerEnter.Set(false);
    }
    if (!location->CanArrive || transport == Transport::None)
        Visitor::IsArriving = false;
    else if (transport == Transport::Moto)
        ArriveBy(transport, *location);
    if (Visitor::IsArriving)
        object->Get<HeroWork>()->DeselectAllObjects();
}

void HeroArrival::ArriveBy(Transport transport, const LocationSettings& location) {
    // Cleared first, so that the early returns leave no arrival pending; set again once vehicle
    // and way are there.
    Visitor::IsArriving = false;
    const auto vehicle = std::ranges::find(Vehicles, transport, &Vehicle::TransportType);
    const TransportSettigns* way = location.Arrival(transport);
    if (vehicle == Vehicles.end() || !vehicle->VehicleTemplate || !way || !way->ArriveStartPosition ||
        !way->ArriveEndPosition)
        return; // nothing could end the arrival
    const Vec3 start = way->ArriveStartPosition->transform.Position(),
               end = way->ArriveEndPosition->transform.Position();
    // Height is left out of the direction, so that the vehicle stands level even if start and end
    // differ in height. Out of the bunker, it is made at the end of the way.
    Object& made = Instantiate(*vehicle->VehicleTemplate, isExitingBunker ? end : start,
                               LookRotation(Vec3(end.x - start.x, 0, end.z - start.z)));
    auto& controller = made.GetOrAdd<VehicleController>();
    if (isExitingBunker) { // it stands where he left it
        controller.EnableObstacle();
        return;
    }
    Visitor::IsArriving = true;
    object->Get<PlayerMovementController>()->ChangeState(CharacterState::Arriving);
    animator_->SetInt("ArrivalType", 0);
    seat_ = controller.PlayerParentNode ? controller.PlayerParentNode.Get() : &made;
    // Puts him there at once, without waiting for the next late update.
    StayOnSeat();
    const bool drive = kWeDrive.Get();
    StartRoutine(
        StartArrival(controller, start, end, drive ? way->ArriveDriveTime : way->ArriveWalkTime, drive));
}

// No child of the vehicle: that ends with its scene, he doesn't.
void HeroArrival::StayOnSeat() {
    if (!seat_)
        return;
    object->transform.SetPosition(seat_->transform.Position());
    object->transform.SetRotation(seat_->transform.Rotation());
}

// The vehicle may go during the frames of waiting. Then the arrival is completed directly, as no
// ride would end it.
Routine HeroArrival::StartArrival(Ref<VehicleController> vehicle, Vec3 start, Vec3 end, float time,
                                  bool drive) {
    animator_->SetBool("ArrivalHasFuel", drive);
    co_await EndOfFrame{}; // the scene comes to rest first
    co_await NextFrame{};
    co_await EndOfFrame{};
    animator_->SetTrigger("ArrivalTrigger");
    if (vehicle)
        vehicle->Arrive(start, end, time, drive);
    else
        ArrivalCompleted();
}

void HeroArrival::StopArrivePush() {
    animator_->SetTrigger("ArrivalStop");
}

// Does nothing a second time or after Break, so a late clip can't move him.
void HeroArrival::ArrivalCompleted() {
    if (!Visitor::IsArriving)
        return;
    Visitor::IsArriving = false;
    // Let go before he is moved, or the next late update would put him back on the seat.
    seat_ = nullptr;
    // The vehicle's tilt goes and the yaw stays, so he stands upright and the step aside is level:
    // with yaw 0 he lands 0.8 along kRight.
    object->transform.SetEuler({0, object->transform.Yaw(), 0});
    constexpr float beside = 0.8f; // metres from the middle of the vehicle
    Visitor::Instance->PlaceAt(
        object->transform.Position() + beside * (object->transform.Rotation() * kRight), nullptr);
    auto& movement = *object->Get<PlayerMovementController>();
    movement.SetIdle();
    movement.SetWeapon(movement.currentWeaponType.FirstType, movement.currentWeaponType.SecondType, true);
}

// Ends the ride without placing him or touching his state.
void HeroArrival::Break() {
    seat_ = nullptr;
    Visitor::IsArriving = false;
}

} // namespace game
