/*
 * Fits the selection frame to its thing and works the built doors. A door has a trigger on each
 * side that calls Open with its own direction, and the door's own trigger closes it when the
 * player leaves. Which way it stands open is kept only in the animator's two flags, and both Open
 * and OnTriggerExit read it from there.
 */
#include "building/building_parts.hpp"

#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SelectItemController)
REGISTER_COMPONENT(BuildingDoorController)
REGISTER_COMPONENT(BuildingDoorForwardWayController)
REGISTER_COMPONENT(BuildingDoorBackwardWayController)

void SelectItemController::ChangeArea(Vec3 size) {
    if (area)
        area->transform.SetLocalScale({size.x, area->transform.LocalScale().y, size.z});
    const auto follow = [](const Ref<Object>& marker, const Ref<Object>& corner) {
        if (marker && corner)
            marker->transform.SetPosition(corner->transform.Position());
    };
    // Only after the area is scaled: the corners are points of it, and read earlier they would
    // still give the old size.
    follow(TopLeftGO, TopLeftCorner);
    follow(TopRightGO, TopRightCorner);
    follow(BottomLeftGO, BottomLeftCorner);
    follow(BottomRightGO, BottomRightCorner);
}

void BuildingDoorController::OnCreate() {
    source = object->Get<AudioSource>();
}
std::array<Vec3, 2> BuildingDoorController::Sides() const {
    const Vec3 away = object->transform.Forward() * 0.95f; // clear of the wall
    return {object->transform.Position() + away, object->transform.Position() - away};
}
void BuildingDoorController::Play(const Asset<Sound>& sound) {
    if (source)
        source->PlayOnce(sound.name);
}
void BuildingDoorController::Open(bool forward) {
    // On his way through, the player also enters the trigger of the far side. Without this check
    // that would set the second flag while the first still holds the door open.
    if (!door || door->GetBool(forward ? "IsOpenBackward" : "IsOpenForward"))
        return; // open already, to the other side
    door->SetBool(forward ? "IsOpenForward" : "IsOpenBackward", true);
    if (passageWay)
        passageWay->SetActive(false);
    Play(doorSoundOpen);
}
// Closes whichever way is open, so leaving by either side works alike. With neither flag set
// nothing happens, and no sound is played.
void BuildingDoorController::OnTriggerExit(Collider& other) {
    if (!door || other.object->Tag() != "Player")
        return;
    for (const char* way : {"IsOpenForward", "IsOpenBackward"})
        if (door->GetBool(way)) {
            door->SetBool(way, false);
            if (passageWay)
                passageWay->SetActive(true);
            Play(doorSoundClose);
        }
}
void BuildingDoorForwardWayController::OnTriggerEnter(Collider& other) {
    if (doorway && other.object->Tag() == "Player")
        doorway->Open(true);
}
void BuildingDoorBackwardWayController::OnTriggerEnter(Collider& other) {
    if (doorway && other.object->Tag() == "Player")
        doorway->Open(false);
}

} // namespace game
