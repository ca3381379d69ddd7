#include "locations/doors/door_pc_lock.hpp"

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
