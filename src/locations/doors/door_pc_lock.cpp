/*
 * Makes the use of the door show the terminal's window instead of opening the door, unless a
 * repair is due.
 */
#include "locations/doors/door_pc_lock.hpp"

#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"

namespace game {

REGISTER_COMPONENT(DoorPCLock)

void DoorPCLock::OnCreate() {
    DoorObject::OnCreate();
    interactionType = InteractionType::Interacting;
}

void DoorPCLock::ApplyIteraction() {
    if (!AskForRepair() && PCLockWindow)
        PCLockWindow->SetActive(true);
}

} // namespace game
