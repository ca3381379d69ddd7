/*
 * Gets the hero to a thing or a spot of ground behind shut doors. SetOut sends him to the first
 * door and keeps the real goal in beyond_. GoOn waits until he stands idle, then sends him to the
 * next doorway or, once the goal can be reached, on to it. An empty beyond_ means that nothing is
 * pending; steering, death or the deadline empties it.
 */
#include "hero/doors_on_way.hpp"

#include "core/news.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/under_finger.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/doorway.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// That he has to open first. Nobody is sent into a room that he hasn't seen because of a tap on its dark.
static DoorObject* DoorBefore(Vec3 goal, bool whereverItLeads, const HeroWork& work) {
    const Vec3 here = work.object->transform.Position();
    if (Leads(here, goal))
        return nullptr;
    for (DoorObject* door : FindAll<DoorObject>()) {
        const bool unseen = std::ranges::any_of(door->hiddenRoomObjects,
                                                [](const auto& cover) { return cover && cover->Active(); });
        if (door->IsOpen() || door->Jams() || !door->MeshObstracle || !Usable(*door, work) ||
            (unseen && !whereverItLeads))
            continue;
        const Vec3 aside = door->object->transform.Forward() * 0.9f; // clear of its leaves
        const auto front = NearestWalkable(door->object->transform.Position() + aside, 0.5f),
                   back = NearestWalkable(door->object->transform.Position() - aside, 0.5f);
        // One side must be reachable from here and the goal from the other, whichever way the door
        // faces. If the way is blocked at a second place too, neither order fits and this door is
        // passed over.
        if (front && back &&
            ((Leads(here, *front) && Leads(*back, goal)) || (Leads(here, *back) && Leads(*front, goal))))
            return door;
    }
    return nullptr;
}

bool DoorsOnWay::SetOut(HeroWork& work, IInteractable* thing, Vec3 ground, bool whereverItLeads) {
    if (thing && work.Reaches(*thing))
        return false;
    const auto doorway =
        thing ? work.BeforeItsDoor(*thing) : Doorway::Between(work.object->transform.Position(), ground);
    if (doorway && work.object->Get<PlayerMovementController>()->MoveTo(*doorway, 0.1f)) {
        // For a thing the goal is merely the doorway, as GoOn then asks Reaches instead. The 20
        // seconds cover the whole way: later doorways don't extend them.
        beyond_ = Beyond{thing ? *doorway : ground, thing, Time().now + 20, true};
        return true;
    }
    // The thing may itself be a door, which isn't opened as a step towards itself.
    for (const Vec3 goal : thing ? work.PlacesAt(*thing) : std::vector{ground})
        if (DoorObject* door = DoorBefore(goal, whereverItLeads, work);
            door && door != dynamic_cast<DoorObject*>(thing)) {
            work.Use(*door);
            beyond_ = Beyond{goal, thing, Time().now + 20};
            return true;
        }
    return false;
}

void DoorsOnWay::GoOn(HeroWork& work) {
    if (!beyond_)
        return;
    auto& movement = *work.object->Get<PlayerMovementController>();
    const bool steered = movement.movementVector() != Vec3(0);
    // By a button: to a door that opens by itself he only walks.
    const bool sentElsewhere = beyond_->opensByItself && (work.IsMovingToInteract() || !movement.IsFree());
    if (steered || sentElsewhere || movement.IsDead() || Time().now > beyond_->until) {
        beyond_.reset();
        return;
    }
    const Vec3 here = work.object->transform.Position();
    if (movement.State != CharacterState::Idle)
        return;
    if (beyond_->thing ? !work.Reaches(*beyond_->thing) : !Leads(here, beyond_->goal)) {
        constexpr float there = 0.5f; // metres: this one is about to open
        const auto next =
            beyond_->thing ? work.BeforeItsDoor(*beyond_->thing) : Doorway::Between(here, beyond_->goal);
        constexpr double opened = 2; // seconds: by then it has, and something else is in the way
        if (next && glm::distance(here, *next) > there) {
            movement.MoveTo(*next, 0.1f);
        } else if (beyond_->opensByItself && !beyond_->stands) {
            // The clock starts when he waits at the doorway, or when none is found. Started at 10
            // s, it makes him give up on the first idle frame after 12 s. A door that he opened
            // himself has just the deadline.
            beyond_->stands = Time().now;
        } else if (beyond_->stands && Time().now - *beyond_->stands > opened) {
            beyond_.reset();
            News::Urgent(Locale::TextOr("HUD/NoWayThere", "I can't get there"));
        }
        return;
    }
    // Copied, as the reset destroys the original; emptied first, so that the last order goes out
    // once.
    const Beyond beyond = *beyond_;
    beyond_.reset();
    if (beyond.thing)
        work.Use(*beyond.thing);
    else
        movement.MoveTo(beyond.goal, 0.1f);
}

} // namespace game
