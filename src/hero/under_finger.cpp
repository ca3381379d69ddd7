#include "hero/under_finger.hpp"

#include "characters/hunted.hpp"
#include "hero/hero_work.hpp"
#include "hero/tap_to_walk.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/location_settings.hpp"
#include "locations/puzzles/locked_door_object.hpp"
#include "locations/see_through.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>
#include <limits>

namespace game {
using namespace rt;

static constexpr float kReach = 200; // metres from the camera

// Whom a door or a fence holds back keeps nobody from his work.
bool IsHunted(const HeroWork& work) {
    constexpr float near = 15; // metres of way
    return work.object->Get<Hunted>()->HuntingEnemiesCount > 0 && LocationSettings::Instance &&
           std::ranges::any_of(LocationSettings::Instance->EnemyBaseControllers, [](const auto& enemy) {
               return enemy && !enemy->IsDead() && enemy->DistanceToPlayer < near;
           });
}

// Whoever runs for his life means the way past a tree, a rock or a plant; a door or a box he opens.
bool Usable(const IInteractable& thing, const HeroWork& work) {
    const InteractionType type = thing.GetInteractionType();
    if (IsHunted(work) && (HeroWork::TakesBlows(type) || type == InteractionType::PickUp))
        return false;
    return type != InteractionType::InteractingELock && thing.TakesTaps() && thing.CanInteract() &&
           ObjectOf(thing).Active() &&
           std::ranges::find(work.InteractionTag, ObjectOf(thing).Tag()) != work.InteractionTag.end();
}

// What the finger lies on. A wall that thins out before the hero is looked through.
static std::optional<RayHit> Seen(Vec3 from, Vec3 direction) {
    const auto looksThrough = [](const Object& met) {
        const auto* wall = met.GetInParents<SeeThrough>();
        return wall && wall->IsThin() && !met.GetInParents<IInteractable>();
    };
    constexpr float aHair = 0.01f; // metres: a ray doesn't meet what it begins in
    float gone = 0;
    auto hit = CastRay(from, direction, kReach);
    while (hit && looksThrough(*hit->collider->object)) {
        gone += hit->distance + aHair;
        hit = CastRay(from + direction * gone, direction, kReach - gone);
    }
    if (hit)
        hit->distance += gone;
    return hit;
}

// Of a tree that is seen through only the foot counts: above it the ground behind is meant.
static IInteractable* Struck(const RayHit& hit, HeroWork& work) {
    constexpr float foot = 0.8f; // metres
    auto* thing = hit.collider->object->GetInParents<IInteractable>();
    if (!thing || !Usable(*thing, work) || !work.CanInteract(*thing))
        return nullptr;
    const auto* crown = ObjectOf(*thing).GetInChildren<SeeThrough>();
    const bool through =
        crown && crown->IsThin() && hit.point.y > ObjectOf(*thing).transform.Position().y + foot;
    return through ? nullptr : thing;
}

// A body, bush or closed door has no shape of its own to hit; a tree or a rock has. Bodies lie about in
// every fight.
static IInteractable* Beside(const RayHit& hit, HeroWork& work) {
    if (!LocationSettings::Instance || hit.collider->object->GetInParents<IInteractable>())
        return nullptr;
    IInteractable* nearest = nullptr;
    float beside = 1.2f; // metres
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        if (!thing || !Usable(*thing, work) || HeroWork::TakesBlows(thing->GetInteractionType()) ||
            (IsHunted(work) && thing->GetInteractionType() == InteractionType::Chest))
            continue;
        const float distance = glm::distance(ObjectOf(*thing).transform.Position(), hit.point);
        if (distance < beside && work.CanInteract(*thing)) {
            beside = distance;
            nearest = thing.Get();
        }
    }
    return nearest;
}

static bool IsBody(const IInteractable& thing) {
    const auto* box = ObjectOf(thing).Get<BoxTrigger>();
    return box && box->isLoot;
}

// In the same room as he.
static bool Sees(const HeroWork& work, const IInteractable& thing) {
    constexpr float eyes = 1.3f; // metres: over a table
    const Vec3 from = work.object->transform.Position() + kUp * eyes;
    const Vec3 point = ObjectOf(thing).transform.Position();
    const Vec3 way{point.x - from.x, 0, point.z - from.z};
    const float length = glm::length(way);
    return length < 0.1f || !CastRay(from, way / length, length);
}

static constexpr float kNever = std::numeric_limits<float>::max();

// How far along the ray it comes into the box.
static float Enters(const Bounds& box, Vec3 from, Vec3 direction) {
    float enters = 0, leaves = kNever;
    for (int axis = 0; axis < 3; ++axis) {
        const float one = (box.min[axis] - from[axis]) / direction[axis],
                    other = (box.max[axis] - from[axis]) / direction[axis];
        enters = std::max(enters, std::min(one, other));
        leaves = std::min(leaves, std::max(one, other));
    }
    return enters < leaves ? enters : kNever;
}

// The ground that is seen over a bush lies far behind it, and a wall may hide half a chest.
static IInteractable* DrawnAt(Vec3 from, Vec3 direction, float before, HeroWork& work) {
    constexpr float widest = 3; // metres: what a cable or a house covers is mostly something else
    constexpr float behind = 3; // a wall as high as a room
    IInteractable* nearest = nullptr;
    float closest = before + behind;
    if (!LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        if (!thing || !Usable(*thing, work) || HeroWork::TakesBlows(thing->GetInteractionType()) ||
            dynamic_cast<const DoorObject*>(thing.Get()) ||
            (IsHunted(work) && thing->GetInteractionType() == InteractionType::Chest))
            continue;
        const auto* look = ObjectOf(*thing).GetInChildren<MeshRenderer>();
        if (!look)
            continue;
        const Bounds box = look->WorldBounds();
        const float enters = Enters(box, from, direction);
        const bool hidden = enters > before;
        if (enters < closest && std::max(box.Size().x, box.Size().z) < widest &&
            (!hidden || (thing->GetInteractionType() == InteractionType::Chest && Sees(work, *thing))) &&
            work.CanInteract(*thing)) {
            nearest = thing.Get();
            closest = enters;
        }
    }
    return nearest;
}

// A trunk is thin, and the crown that the player taps stands over ground far behind it.
static IInteractable* TreeAt(Vec3 from, Vec3 direction, float before, HeroWork& work) {
    IInteractable* nearest = nullptr;
    if (!LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        if (!thing || thing->GetInteractionType() != InteractionType::Felling || !Usable(*thing, work))
            continue;
        const auto* crown = ObjectOf(*thing).GetInChildren<SeeThrough>();
        const auto along = crown ? crown->Meets(from, direction) : std::nullopt;
        if (along && *along < before && work.CanInteract(*thing)) {
            nearest = thing.Get();
            before = *along;
        }
    }
    return nearest;
}

// How far along the ray: so stands the head of somebody, over ground far behind him.
std::optional<float> MeetsBody(const Camera::Ray& ray, Vec3 foot) {
    const auto& [from, direction] = ray;
    constexpr float width = 0.4f, height = 1.9f; // metres
    const Vec2 flat(direction.x, direction.z), way(foot.x - from.x, foot.z - from.z);
    const float along = glm::dot(way, flat) / std::max(glm::dot(flat, flat), 1e-4f);
    const float up = from.y + direction.y * along - foot.y;
    const bool meets = along > 0 && up > 0 && up < height && glm::distance(flat * along, way) < width;
    return meets ? std::optional(along) : std::nullopt;
}

// Somebody who only waits for a word.
static IInteractable* BodyAt(Vec3 from, Vec3 direction, HeroWork& work) {
    IInteractable* nearest = nullptr;
    float closest = 0;
    if (!LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        if (!thing || thing->GetInteractionType() != InteractionType::None || !Usable(*thing, work))
            continue;
        const auto along = MeetsBody({from, direction}, ObjectOf(*thing).transform.Position());
        if (along && (!nearest || *along < closest) && work.CanInteract(*thing)) {
            nearest = thing.Get();
            closest = *along;
        }
    }
    return nearest;
}

// Whatever else the finger may lie on: a plant under its arrow, and the crown of the pine beside it.
static IInteractable* MarkedAt(const Camera::Ray& ray, HeroWork& work) {
    const std::vector<MarkOver*> marks = FindAll<MarkOver>();
    const auto isMarked = [&](const IInteractable& thing) {
        const auto* hinted = dynamic_cast<const HintedPickUp*>(&thing);
        return (hinted && hinted->hintArrow && hinted->hintArrow->Active()) ||
               std::ranges::any_of(
                   marks, [&](const MarkOver* mark) { return mark->thing.Get() == &ObjectOf(thing); });
    };
    if (!LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables)
        if (thing && MeetsBody(ray, ObjectOf(*thing).transform.Position()) && isMarked(*thing) &&
            Usable(*thing, work) && work.CanInteract(*thing))
            return thing.Get();
    return nullptr;
}

// The finger passes through the leaves of a shut door, which have no shape either. From within, the room
// before it is seen through the door, down to its foot. One that nobody can open now says why.
static IInteractable* DoorAt(Vec3 from, Vec3 direction, HeroWork& work, const DoorObject*& refuses) {
    constexpr float aside = 0.8f, height = 2.3f, foot = 1; // metres
    if (!LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        const auto* door = dynamic_cast<const DoorObject*>(thing.Get());
        if (!(door ? !door->IsOpen() && door->MeshObstracle
                   : dynamic_cast<const LockedDoorObject*>(thing.Get()) != nullptr))
            continue;
        const Object& leaves = ObjectOf(*thing);
        const Transform& frame = leaves.transform;
        const Vec3 eye = frame.ToLocal(from), way = frame.ToLocal(from + direction) - eye;
        const float along = std::abs(way.z) > 1e-4f ? -eye.z / way.z : -1;
        const Vec3 at = eye + way * along;
        const auto* look = leaves.GetInChildren<SeeThrough>();
        const bool before = eye.z * frame.ToLocal(work.object->transform.Position()).z > 0;
        if (along <= 0 || std::abs(at.x) >= aside || at.y <= 0 || at.y >= height ||
            !(before || at.y < foot || !look || !look->IsThin()))
            continue;
        if (Usable(*thing, work) && work.CanInteract(*thing))
            return thing.Get();
        if (door && !door->CanInteract() && !door->whyShut.empty())
            refuses = door;
    }
    return nullptr;
}

// Before a thing that was tapped: neither on it, nor behind the wall at which it stands.
static std::optional<Vec3> GroundBeside(const RayHit& hit, Vec3 direction, Vec3 here) {
    const Vec3 point = hit.point - direction * 0.05f;            // before its face
    const auto length = [&](const std::optional<Vec3>& ground) { // of his way there
        if (!ground)
            return kNever;
        constexpr float overAShelf = 2; // metres: walls are higher
        const Vec3 from{point.x, ground->y + overAShelf, point.z};
        const Vec3 way{ground->x - point.x, 0, ground->z - point.z};
        const float metres = glm::length(way);
        if (metres > 0.01f && CastRay(from, way / metres, metres))
            return kNever;
        const Path path = FindPath(here, *ground);
        return path.status == PathStatus::Complete ? path.Length() : kNever;
    };
    constexpr float detour = 3; // metres
    auto best = NearestWalkable(hit.point, 1);
    float shortest = length(best);
    if (best && shortest < glm::distance(here, *best) + detour)
        return best;
    for (const float away : {0.8f, 1.4f})
        for (float turn = 0; turn < 360; turn += 45) {
            const Vec3 aside = point + FromYaw(turn) * kForward * away;
            const auto ground = NearestWalkable({aside.x, here.y, aside.z}, 0.4f);
            if (const float metres = length(ground); metres < shortest) {
                best = ground;
                shortest = metres;
            }
        }
    return best;
}

// That it covers; the middle.
static std::optional<Vec3> RoomUnderARoof(Vec3 from, Vec3 direction, float before, Vec3 here) {
    constexpr float head = 2; // metres: roofs are higher
    for (const SeeThrough* cover : FindAll<SeeThrough>()) {
        const auto* look = cover->object->Get<MeshRenderer>();
        if (!look || cover->IsThin())
            continue;
        const Bounds box = look->WorldBounds();
        const float along = box.min.y > here.y + head ? Enters(box, from, direction) : kNever;
        if (along < before)
            return Vec3(box.Centre().x, here.y, box.Centre().z);
    }
    return {};
}

// Before a door of a shut room.
static std::optional<Vec3> DoorOf(Vec3 room, Vec3 here) {
    constexpr float near = 3, detour = 6, aStep = 0.8f; // metres
    std::optional<Vec3> best;
    float shortest = glm::distance(here, room) + detour;
    if (!LocationSettings::Instance)
        return best;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        if (!thing || thing->GetInteractionType() != InteractionType::WreckingWalls || !thing->TakesTaps() ||
            !thing->CanInteract())
            continue;
        const Transform& door = ObjectOf(*thing).transform;
        if (glm::distance(door.Position(), room) > near)
            continue;
        for (const float side : {aStep, -aStep}) {
            const auto ground = NearestWalkable(door.Position() + door.Forward() * side, 0.3f);
            const Path way = ground ? FindPath(here, *ground) : Path{};
            if (way.status == PathStatus::Complete && way.Length() < shortest) {
                shortest = way.Length();
                best = ground;
            }
        }
    }
    return best;
}

// As near as he comes to a shut room without going round the house.
static Vec3 Towards(Vec3 room, Vec3 here) {
    if (const auto door = DoorOf(room, here))
        return *door;
    constexpr float step = 0.5f, detour = 3; // metres
    const float away = glm::distance(room, here);
    for (float back = 0; back < away; back += step) {
        const auto ground = NearestWalkable(room + (here - room) * (back / away), step);
        const Path way = ground ? FindPath(here, *ground) : Path{};
        if (way.status == PathStatus::Complete && way.Length() < glm::distance(here, *ground) + detour)
            return *ground;
    }
    return room;
}

// A wall that was tapped may stand before the floor that is meant, as in a hut seen from above: of the
// ground before it and behind it, what is nearer to walk to.
std::optional<Vec3> GroundUnder(const Camera::Ray& ray, const HeroWork& work) {
    const auto& [from, direction] = ray;
    const auto hit = Seen(from, direction);
    const Vec3 here = work.object->transform.Position();
    // Whoever taps on a roof means what it covers, not the land that it hides.
    if (const auto room = RoomUnderARoof(from, direction, hit ? hit->distance : kReach, here))
        return Towards(*room, here);
    const auto before = hit ? GroundBeside(*hit, direction, here) : std::nullopt;
    if (direction.y > -0.01f)
        return before;
    const Vec3 floor = from + direction * ((here.y - from.y) / direction.y);
    if (!before)
        return NearestWalkable(floor, 4);
    const bool wall = hit->point.y > here.y + 0.2f && hit->collider->object->GetInParents<SeeThrough>();
    const auto behind = wall ? NearestWalkable(floor, 0.3f) : std::nullopt;
    const Path there = behind ? FindPath(here, *behind) : Path{};
    const bool nearer =
        there.status == PathStatus::Complete && there.Length() < FindPath(here, *before).Length();
    return nearer ? behind : before;
}

IInteractable* ThingUnder(const Camera::Ray& ray, HeroWork& work, const DoorObject*& refuses) {
    const auto& [from, direction] = ray;
    const auto hit = Seen(from, direction);
    const float before = hit ? hit->distance : kReach;
    IInteractable* thing = MarkedAt(ray, work);
    if (!thing && hit) // bodies lie about under trees too
        if (IInteractable* body = Beside(*hit, work); body && IsBody(*body))
            thing = body;
    if (!thing)
        thing = TreeAt(from, direction, before, work);
    if (!thing && hit)
        thing = Struck(*hit, work);
    if (!thing)
        thing = BodyAt(from, direction, work);
    if (!thing)
        thing = DrawnAt(from, direction, before, work);
    if (!thing && hit)
        thing = Beside(*hit, work);
    return thing ? thing : DoorAt(from, direction, work, refuses);
}

} // namespace game
