/*
 * Rolls a vehicle from one place to another over a set time, and loads what was saved under its
 * travel name. Its obstacle is off from creation until Roll ends or EnableObstacle is called.
 */
#include "hero/vehicle_controller.hpp"
#include "core/the_hero.hpp"

#include "core/travel_state.hpp"
#include "hero/hero_arrival.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/item_storage.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(VehicleController)

void VehicleController::OnCreate() {
    if (auto* obstacle = object->Get<NavObstacle>())
        obstacle->SetEnabled(false); // as long as it moves
}

void VehicleController::OnStart() {
    const TravelState* hub = TravelState::Instance.Get();
    auto* station = object->Get<ItemStation>();
    // Without a travel name the station is not renamed and nothing is loaded.
    if (!hub || !station || hub->travelTransportName.empty())
        return;
    station->SetUniqueName(hub->travelTransportName);
    if (auto* saver = object->Get<ObjectSaverLoader>())
        saver->LoadBuiltObject(hub->travelTransportName);
}

void VehicleController::EnableObstacle() {
    if (auto* obstacle = object->Get<NavObstacle>())
        obstacle->SetEnabled(true);
}

void VehicleController::Arrive(Vec3 start, Vec3 end, float time, bool drive) {
    if (auto* animator = object->Get<Animator>())
        animator->SetTrigger(drive ? "Drive" : "Push");
    StartRoutine(Roll(start, end, time, drive));
}

Routine VehicleController::Roll(Vec3 start, Vec3 end, float time, bool drive) {
    // A time of zero skips the loop, so nothing is divided by it.
    for (float passed = 0; passed < time; passed += Time().delta) {
        // At half the time a driven one has covered 0.5 * 1.5 = 0.75 of the way, a pushed one 0.5.
        const float part = passed / time;
        // A driven one brakes at the end.
        object->transform.SetPosition(glm::mix(start, end, drive ? part * (2 - part) : part));
        co_await NextFrame{};
    }
    // In the loop part stays below 1, so only this reaches the end exactly.
    object->transform.SetPosition(end);
    if (auto* animator = object->Get<Animator>(); animator && !drive)
        animator->SetBool("PushCompleted", true);
    if (TheHero::object)
        TheHero::object->Get<HeroArrival>()->StopArrivePush();
    EnableObstacle();
}

} // namespace game
