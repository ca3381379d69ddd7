/*
 * Moves the hero between floors while a picture covers the screen, and keeps his revival place in
 * step with the floor. Entering a ShiftHeroPosition claims the shared `changing_`, which blocks
 * other changes, then starts the Pause routine and raises AnotherFloor. SaveFloorPosition listens
 * to that signal, stores the floor number and moves the spawn points. SetPortalActiveTrigger shows
 * a portal while the hero is near and asks the same shared state whether a change is under way
 * before hiding it.
 */
#include "locations/town/shift_hero_position.hpp"

#include "characters/base_movement_controller.hpp"
#include "core/stored_value.hpp"
#include "core/the_hero.hpp"
#include "locations/location_settings.hpp"
#include "locations/traps/lazers.hpp"
#include "locations/visitor.hpp"
#include "runtime/input/input.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

constexpr StoredValue<int> kFloor{"Bunker_03_floor", 1};

REGISTER_COMPONENT(ShiftHeroPosition)
REGISTER_COMPONENT(SaveFloorPosition)
REGISTER_COMPONENT(SetPortalActiveTrigger)

void ShiftHeroPosition::OnStart() {
    if (picture)
        picture->SetActive(false);
    else
        Log::Error("Transition Picture is null!");
}

void ShiftHeroPosition::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() != "Player" || Visitor::IsArriving || changing_ || !appearPosition)
        return;
    passes_.reset();
    if (Visitor::Instance && Visitor::Instance->HasAnErrand()) {
        // An errand only led him through here, so he isn't carried off. The distance noted now
        // lets OnTriggerStay tell later whether he turns towards the middle of his own accord.
        passes_ = Apart(*other.object);
        return;
    }
    changing_ = this;
    if (portalEffect)
        portalEffect->SendMessage("TeleporEffect");
    if (picture)
        picture->SetActive(true);
    Input::LetGo();
    Leaving(*this);
    StartRoutine(Pause());
    // The floor must be set before the signal goes out, because SaveFloorPosition reads it in its
    // handler.
    floor = floorOnTrigger;
    AnotherFloor();
}

float ShiftHeroPosition::Apart(const Object& hero) const {
    return glm::distance(hero.transform.Position(), object->transform.Position());
}

// Decides whether a hero whom an errand brought in now wants to change floors. While he strikes or
// still has an errand, the mark simply follows him; afterwards it only grows as he moves away.
// With the mark at 2.5 m, coming to 2.45 m does nothing, but 2.39 m is more than 0.1 m nearer and
// counts as entering.
void ShiftHeroPosition::OnTriggerStay(Collider& other) {
    if (!passes_ || other.object->Tag() != "Player")
        return;
    constexpr float aStep = 0.1f; // metres towards it, of his own
    const float apart = Apart(*other.object);
    const auto* mover = other.object->Get<BaseMovementController>();
    const bool strikes = mover && mover->State == CharacterState::Attacking; // whom he was sent to
    if (strikes || Visitor::Instance->HasAnErrand())
        passes_ = apart;
    else if (apart < *passes_ - aStep)
        OnTriggerEnter(other);
    else
        passes_ = std::max(*passes_, apart);
}

void ShiftHeroPosition::Arrive() const {
    if (Visitor::Instance)
        Visitor::Instance->PlaceAt(appearPosition->transform.Position(), lookAt.Get());
    if (LocationSettings::Instance) // the picture still hides who stands there
        LocationSettings::Instance->ArriveAnew();
}

// In real seconds: time may stand still because somebody speaks, and the picture would hide him.
Routine ShiftHeroPosition::Pause() {
    Arrive(); // at once: whoever is after him would strike him unseen
    if (auto* agent = TheHero::object->Get<NavAgent>())
        agent->SetEnabled(false);
    co_await RealSeconds{1};
    // He is placed a second time, so whatever moved him during the first second doesn't count.
    Arrive();
    Input::LetGo();
    co_await RealSeconds{1};
    if (picture)
        picture->SetActive(false);
    // Until here, two real seconds after the start, each volume refuses to begin another change.
    changing_ = nullptr;
    if (lazer)
        lazer->maxRangeValue = lazer->showTimeLazer;
}

void SaveFloorPosition::OnCreate() {
    ShiftHeroPosition::AnotherFloor.Add(*this, [this] { EnterOnFloor(); });
}

void SaveFloorPosition::OnStart() {
    if (Visitor::Instance)
        Visitor::Instance->FlashlightState(true, false, 1);
}

void SaveFloorPosition::EnterOnFloor() {
    kFloor.Set(ShiftHeroPosition::floor);
    FloorInBunker_03_Transform();
    Log::Info("PlayerSpawnPosition Saved On = {} floor", ShiftHeroPosition::floor);
}

void SaveFloorPosition::FloorInBunker_03_Transform() const {
    // Floors count from 1 and the list from 0: floor 3 takes entry 2. A stored 0 wraps round to
    // the largest index and fails the size check, so the spawn points stay as they are.
    const auto floor = static_cast<std::size_t>(kFloor.Get()) - 1;
    LocationSettings* place = LocationSettings::Instance.Get();
    if (!place || floor >= PlayerFloorSpawnPosition.size())
        return;
    place->PlayerSpawnPosition = place->ReanimatePosition = PlayerFloorSpawnPosition[floor];
}

void SetPortalActiveTrigger::OnStart() {
    if (portal)
        portal->SetActive(false);
}

void SetPortalActiveTrigger::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() != "Player" || !portal)
        return;
    // A hide still pending from his last exit would otherwise switch the portal off while he
    // stands beside it.
    leaving_.Stop();
    portal->SetActive(true);
}

void SetPortalActiveTrigger::OnTriggerExit(Collider& other) {
    if (other.object->Tag() != "Player" || !portal)
        return;
    leaving_.Stop();
    leaving_ = StartRoutine(SetInactive());
}

Routine SetPortalActiveTrigger::SetInactive() {
    co_await Seconds{activeDuration};
    // If a change of floors is running when the time is up, the portal stays 3 seconds more: with
    // the default of 5 it goes after 8. One such extension is enough, hence the break.
    for (const ShiftHeroPosition* change : FindAll<ShiftHeroPosition>())
        if (change->isTrigger()) {
            co_await Seconds{3};
            break;
        }
    if (portal)
        portal->SetActive(false);
}

} // namespace game
