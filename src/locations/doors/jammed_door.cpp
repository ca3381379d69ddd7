/*
 * Runs a door that jams at its first use: it jerks, counts as open while its obstacle stays, and
 * tells the hero to look elsewhere. If isLooping is set, it goes on jerking every soundDilay
 * seconds. A restore brings back the jam without the news.
 */
#include "locations/doors/jammed_door.hpp"

#include "characters/base_movement_controller.hpp"
#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "locations/traps/electric_trap.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(DoorObjectUnableToFix)

void DoorObjectUnableToFix::Jerk(const char* trigger) {
    if (audioPrefab)
        audioPrefab->Play();
    Animate(trigger);
}

Routine DoorObjectUnableToFix::Loop() {
    for (;;) {
        Jerk("Looping");
        co_await Seconds{soundDilay};
    }
}

void DoorObjectUnableToFix::DoorStateToChange() {
    if (DoorRenderer)
        DoorRenderer->material = CloseDoorMaterial;
    if (MeshObstracle)
        MeshObstracle->SetEnabled(true);
    // Set by hand, since SetOpen(true) would switch the obstacle off and show the open lamp.
    object->SetTag("DoorOpen");
    canInteract = false;
    _isOpen = true;
}

void DoorObjectUnableToFix::UnableToRepare() {
    if (_isOpen)
        return;
    Jerk("Jammed");
    DoorStateToChange();
    // The loop begins with a jerk, so it waits one pause after the one just made.
    if (isLooping)
        CallLater([this] { StartRoutine(Loop()); }, soundDilay);
    CallLater([] { News::Urgent(Locale::TextOr("EventShowMessage/Message_ToFindOnotherDoor", "")); }, 2);
}

// Each jerk sends current through the floor before it. Back the way he came, unless he has gone on.
Routine DoorObjectUnableToFix::LeaveCurrent(Ref<BaseMovementController> legs) {
    // Waits for the use to end; legs is tested at each frame because he may be gone by then.
    while (legs && legs->State == CharacterState::Interacting)
        co_await NextFrame{};
    if (!legs || legs->State != CharacterState::Idle)
        co_return;
    constexpr float clear = 2.5f; // metres from the door
    const Vec3 at = object->transform.ToLocal(legs->object->transform.Position());
    // Keeps him on his side: from z -1 he goes to z -2.5, with the same x.
    legs->MoveTo(object->transform.ToWorld({at.x, at.y, at.z < 0 ? -clear : clear}), 0.1f);
}

void DoorObjectUnableToFix::ApplyIteraction() {
    UnableToRepare();
    if (auto* legs = elTrap ? TheHero::Get<BaseMovementController>() : nullptr)
        StartRoutine(LeaveCurrent(legs));
}

void DoorObjectUnableToFix::OpenDoorNoSound() {
    DoorStateToChange();
    if (isLooping)
        StartRoutine(Loop());
    else
        Jerk("Jammed");
}

void DoorObjectUnableToFix::OneHitElectro() {
    if (elTrap)
        elTrap->OneHit();
}

} // namespace game
