// Where the hero is sent who isn't sent to a thing.
#include "core/game_scenes.hpp"
#include "hero/hero_work.hpp"
#include "hero/sight_line.hpp"
#include "hero/under_finger.hpp"
#include "locations/i_interactable.hpp"
#include "locations/location_settings.hpp"
#include "locations/see_through.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

static constexpr float kOverAShelf = 2; // metres: walls are higher

// Before a thing that was tapped: neither on it, nor behind the wall at which it stands.
static std::optional<Vec3> GroundBeside(const RayHit& hit, Vec3 direction, Vec3 here) {
    const bool onTop = hit.normal.y > 0.5f && hit.point.y > here.y + kOverAShelf; // of a wall
    const Vec3 point = hit.point - direction * (onTop ? 0.5f : 0.05f);            // before its face
    const auto near = [&](Vec3 spot, float radius) {
        const auto ground = NearestWalkable(spot, radius);
        const bool before = ground && IsOpen({point.x, ground->y, point.z}, *ground, kOverAShelf);
        return before ? ground : std::nullopt;
    };
    const auto length = [&](const std::optional<Vec3>& ground) { // of his way there
        const Path path = ground ? FindPath(here, *ground) : Path{};
        return path.status == PathStatus::Complete ? path.Length() : kNever;
    };
    constexpr float detour = 3; // metres
    auto best = near(hit.point, 1);
    float shortest = length(best);
    if (best && shortest < glm::distance(here, *best) + detour)
        return best;
    for (const float away : {0.8f, 1.4f})
        for (float turn = 0; turn < 360; turn += 45) {
            const Vec3 aside = point + FromYaw(turn) * kForward * away;
            const auto ground = near({aside.x, here.y, aside.z}, 0.4f);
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

// As near as he comes to it without going round the house.
static Vec3 Towards(Vec3 room, Vec3 here, float detour = 3) { // metres
    constexpr float step = 0.5f;                              // metres
    const float away = glm::distance(room, here);
    for (float back = 0; back < away; back += step) {
        const auto ground = NearestWalkable(room + (here - room) * (back / away), step);
        const Path way = ground ? FindPath(here, *ground) : Path{};
        if (way.status == PathStatus::Complete && way.Length() < glm::distance(here, *ground) + detour)
            return *ground;
    }
    return room;
}

// A wall that was tapped may stand before the floor that is meant, as in the hut in which he stands, seen
// from above: behind it, unless that is a good deal farther to walk.
std::optional<Vec3> GroundUnder(const Camera::Ray& ray, const HeroWork& work) {
    const auto& [from, direction] = ray;
    const auto hit = Seen(from, direction);
    const Vec3 here = work.object->transform.Position();
    // Whoever taps on a roof means what it covers, not the land that it hides.
    if (const auto room = RoomUnderARoof(from, direction, hit ? hit->distance : kSightReach, here)) {
        const auto door = DoorOf(*room, here);
        // His own house he knows, and nobody lies in wait behind it.
        const float detour = ActiveSceneName() == GameScenes::home ? 20 : 3; // metres
        return door ? *door : Towards(*room, here, detour);
    }
    const auto before = hit ? GroundBeside(*hit, direction, here) : std::nullopt;
    if (direction.y > -0.01f)
        return before;
    const Vec3 floor = from + direction * ((here.y - from.y) / direction.y);
    const bool wall =
        hit && hit->point.y > here.y + 0.2f && hit->collider->object->GetInParents<SeeThrough>();
    const Vec3 face = wall && hit->normal.y < 0.5f ? hit->normal : -direction; // or its top
    const bool standsBehind =
        wall && glm::dot(Vec3(here.x - hit->point.x, 0, here.z - hit->point.z), face) < 0;
    const Vec3 behind = standsBehind ? Towards(floor, here) : floor;
    constexpr float beside = 1.5f; // metres: what stands there
    const Path there =
        standsBehind && glm::distance(behind, floor) < beside ? FindPath(here, behind) : Path{};
    constexpr float farther = 3; // metres: who is in there already hardly means the land outside
    if (there.status == PathStatus::Complete &&
        (!before || there.Length() < FindPath(here, *before).Length() + farther))
        return behind;
    if (before)
        return before;
    return wall ? Towards({hit->point.x, here.y, hit->point.z}, here) : NearestWalkable(floor, 4);
}

} // namespace game
