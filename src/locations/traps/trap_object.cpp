/*
 * Arms or disarms the trap at the start according to isOpen, and passes the use of a broken one to
 * its RepairTrigger.
 */
#include "locations/traps/trap_object.hpp"

#include "locations/doors/repair_trigger.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/text/log.hpp"

namespace game {

void TrapObject::OnCreate() {
    object->SetTag("DoorOpen");
    if (LocationSaverLoader::Instance && _uniqueName.empty())
        rt::Log::Error("{}  UniqueName is empty. Please fill the field", object->Name());
    interactionType = InteractionType::Interacting;
    // A RepairTrigger on the object is enough to make it broken.
    isBroken = isBroken || object->Get<RepairTrigger>();
}

void TrapObject::OnStart() {
    InteractionObject::OnStart();
    // Restore only sets isOpen, so it has to come before this to count.
    isOpen ? DisableTrap() : EnableTrap();
}

void TrapObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (const auto* trigger = object->Get<RepairTrigger>(); trigger && isBroken)
        trigger->Use(*this);
}

void TrapObject::DisableTrap() {
    object->SetTag("DoorOpen");
    isOpen = true;
}

} // namespace game
