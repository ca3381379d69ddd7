/*
 * Keeps a door's obstacle, tag, lamp and usability in step with its open state, by changing them
 * together in SetOpen. In play, OpenDoor and CloseTheDoor add the sound, and OpenDoor then emits
 * Opened; Restore takes the silent pair, OpenDoorNoSound and CloseDoor. The use of a broken door
 * goes to its RepairTrigger instead. ShutBetween asks of all doors whether an enabled obstacle
 * cuts a straight line.
 */
#include "locations/doors/door_object.hpp"

#include "core/the_hero.hpp"
#include "locations/doors/bunker_door.hpp"
#include "locations/doors/hidden_room.hpp"
#include "locations/doors/repair_trigger.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/log.hpp"
#include "sound/audio_settings.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RepairTrigger)
REGISTER_COMPONENT(DoorObject)
REGISTER_COMPONENT(DoorObject_TriggerOpen)
REGISTER_COMPONENT(DoorObjectUnableToFixAfterPassing)
REGISTER_COMPONENT(BunkerDoorObject)

void DoorObject::OnCreate() {
    if (LocationSaverLoader::Instance && _uniqueName.empty())
        Log::Error("{}  UniqueName is empty. Please fill the field.", object->Name());
    object->SetTag("Resource");
    if (DoorRenderer)
        DoorRenderer->material = CloseDoorMaterial;
    // A RepairTrigger on the object is enough to begin broken; Restore may overwrite this later.
    isBroken = isBroken || object->Get<RepairTrigger>();
    AudioSettings::Instance().SetMixerSound(object->Get<AudioSource>());
}

Asset<Sprite> DoorObject::GetInteractionIcon() const {
    return {isBroken ? "icon:wrench" : "icon:unlock"};
}

bool DoorObject::Offered() const {
    if (!isGuarded || !TheHero::object)
        return true;
    constexpr float straight = 0.75f; // cosine: who runs past it, even at a slant, doesn't mean it
    const Transform& his = TheHero::object->transform;
    const Vec3 way = GetObjectPoint().Position() - his.Position(), through = object->transform.Forward();
    // He may come from either side, so the door's forward is turned to point away from him. A
    // cosine of 0.75 lets him look about 41 degrees off it.
    const float side = glm::dot(way, through) < 0 ? -1.f : 1.f;
    return glm::length(way) <= MaximumInteractionDistance &&
           glm::dot(his.Forward(), through) * side >= straight;
}

bool DoorObject::AskForRepair() {
    const auto* trigger = object->Get<RepairTrigger>();
    if (isBroken && trigger)
        trigger->Use(*this);
    // A broken door without a trigger also gives true, so its use neither asks for anything nor
    // opens it.
    return isBroken;
}

void DoorObject::ApplyIteraction() {
    if (!AskForRepair())
        CallLater("OpenDoor", 1);
    InteractionObject::ApplyIteraction();
}

void DoorObject::Animate(const char* trigger) const {
    if (auto* animator = object->Get<Animator>())
        animator->SetTrigger(trigger);
}

void DoorObject::PlaySound() const {
    if (auto* source = object->Get<AudioSource>())
        source->Play();
}

// A jammed one counts as open, and its leaves stay in the way.
static bool CutBy(const NavObstacle* leaves, Vec3 from, Vec3 to) {
    if (!leaves || !leaves->Enabled())
        return false;
    const Transform& frame = leaves->object->transform;
    // Works in the obstacle's own frame, where the leaves are a box along the axes, and on x and z
    // only: height plays no part.
    const Vec3 half = leaves->size * 0.5f, start = frame.ToLocal(from) - leaves->centre,
               way = frame.ToLocal(to) - leaves->centre - start;
    float enters = 0, leavesAt = 1; // parts of the way
    for (const int axis : {0, 2}) {
        // Parallel to these two faces, where the division below would fail: outside them the line
        // can't meet the box, between them this axis sets no limit.
        if (std::abs(way[axis]) < 1e-4f) {
            if (std::abs(start[axis]) > half[axis])
                return false;
            continue;
        }
        // Parts of the way at which the line crosses the two faces. With half 1, start -3 and way
        // 4 they are 0.5 and 1, so it is inside from halfway on.
        const float one = (-half[axis] - start[axis]) / way[axis],
                    other = (half[axis] - start[axis]) / way[axis];
        enters = std::max(enters, std::min(one, other));
        leavesAt = std::min(leavesAt, std::max(one, other));
    }
    // Strict, so a line that only touches a corner isn't cut.
    return enters < leavesAt;
}

bool ShutBetween(Vec3 from, Vec3 to) {
    const auto cuts = [&](const auto* door) { return CutBy(door->MeshObstracle.Get(), from, to); };
    return std::ranges::any_of(FindAll<DoorObject>(), cuts) ||
           std::ranges::any_of(FindAll<BunkerDoor>(), cuts);
}

void DoorObject::SetOpen(bool open) {
    _isOpen = open;
    if (MeshObstracle)
        MeshObstracle->SetEnabled(!open);
    canInteract = !open;
    object->SetTag(open ? "DoorOpen" : "Resource");
    if (DoorRenderer)
        DoorRenderer->material = open ? OpenDoorMaterial : CloseDoorMaterial;
}

void DoorObject::OpenDoor() {
    if (_isOpen)
        return;
    PlaySound();
    // Named with its class to bypass overrides of OpenDoorNoSound.
    DoorObject::OpenDoorNoSound();
    Opened(*this);
}

void DoorObject::OpenDoorNoSound() {
    if (_isOpen)
        return;
    Animate("Open");
    HiddenRoom::Uncover(hiddenRoomObjects);
    SetOpen(true);
}

void DoorObject::CloseDoor() {
    if (!_isOpen)
        return;
    Animate("Close");
    SetOpen(false);
}

void DoorObject::CloseTheDoor() {
    // Must come before CloseDoor, which clears _isOpen; a door already shut makes no sound.
    if (_isOpen)
        PlaySound();
    CloseDoor();
}

void DoorObject::ShutFor(float seconds) {
    opensAgain_ = true;
    CloseTheDoor();
    CallLater(
        [this] {
            // Cleared first, so that listeners to Opened no longer see a door that is waiting to
            // open.
            opensAgain_ = false;
            OpenDoor();
        },
        seconds);
}

void DoorObject::Restore(bool open, bool broken) {
    open ? OpenDoorNoSound() : CloseDoor();
    // Set last: an override of OpenDoorNoSound may clear isBroken, as DoorPowerGenerator's does,
    // and the kept value has to win.
    isBroken = broken;
}

void DoorObject::NameIfNone(const char* prefix) {
    if (LocationSaverLoader::Instance && _uniqueName.empty())
        _uniqueName = prefix + std::to_string(LocationSaverLoader::Instance->numBoxDyn());
}

void DoorObject_TriggerOpen::OnStart() {
    DoorObject::OnStart();
    canInteract = false;
}

void DoorObject_TriggerOpen::OnTriggerEnter(Collider& other) {
    // Takes the silent way, so Opened isn't emitted.
    if (other.object->Tag() == "Player")
        OpenDoorNoSound();
}

void DoorObjectUnableToFixAfterPassing::OnCreate() {
    // Before the base, which logs an error for an empty name.
    NameIfNone("BunkerDoor_");
    DoorObject::OnCreate();
}

void DoorObjectUnableToFixAfterPassing::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Player")
        CloseTheDoor();
}

} // namespace game
