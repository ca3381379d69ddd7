#include "locations/doors/jammed_door.hpp"

#include "core/news.hpp"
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
    object->SetTag("DoorOpen");
    canInteract = false;
    _isOpen = true;
}

void DoorObjectUnableToFix::UnableToRepare() {
    if (_isOpen)
        return;
    Jerk("Jammed");
    DoorStateToChange();
    if (isLooping)
        CallLater([this] { StartRoutine(Loop()); }, soundDilay);
    CallLater([] { News::Urgent(Locale::TextOr("EventShowMessage/Message_ToFindOnotherDoor", "")); }, 2);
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
