/*
 * Turns the opening of a door into leaving the location: OpenDoor only sends a message and leaves
 * the door's state alone.
 */
#include "locations/doors/portal_enter.hpp"

#include "locations/traps/electric_trap.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"

namespace game {

REGISTER_COMPONENT(PortalEnter)

void PortalEnter::OnStart() {
    BunkerDoorObject::OnStart();
    // Read once, at the start.
    canInteract = !electricTrap || electricTrap->isOpen;
}

void PortalEnter::OpenDoor() {
    object->SendMessage("ExitFromLocation");
}

} // namespace game
