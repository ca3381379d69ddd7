/*
 * Opens the door once and for good. OpenDoor adds the sound and leaves the rest to Restore, which
 * can also bring the door back open in silence.
 */
#include "locations/doors/bunker_door.hpp"

#include "locations/doors/hidden_room.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(BunkerDoor)

void BunkerDoor::OpenDoor() {
    if (isOpen)
        return;
    if (auto* sound = object->Get<AudioSource>())
        sound->Play();
    Restore(true, false);
}

void BunkerDoor::Restore(bool open, bool) {
    // A request to shut it is ignored, so nothing here clears isOpen.
    if (!open || isOpen)
        return;
    isOpen = true;
    if (auto* animator = object->Get<Animator>())
        animator->SetTrigger("Open");
    HiddenRoom::Uncover(hiddenRoomObjects);
    if (MeshObstracle)
        MeshObstracle->SetEnabled(false);
    object->SetTag("DoorOpen");
}

} // namespace game
