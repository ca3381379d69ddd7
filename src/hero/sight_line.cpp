/*
 * Answers what a ray meets, where it enters a box, and whether cover stands between two points.
 * Seen passes through thin walls and then lets MeetHill move a hit on flat land up to the hill
 * that is shown. Directions given to Seen must have length 1, as distances are multiplied by them.
 */
#include "hero/sight_line.hpp"

#include "characters/ragdoll_die.hpp"
#include "locations/i_interactable.hpp"
#include "locations/see_through.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// The land's collider is flat: its hills rise before it.
static void MeetHill(RayHit& hit, Vec3 from, Vec3 direction) {
    const Object& land = *hit.collider->object;
    const auto* shown = land.Get<WalkableMesh>() ? land.Get<MeshRenderer>() : nullptr;
    // A flatter ray is left as it is: dividing by a small direction.y would throw the point far
    // off.
    if (!shown || !shown->mesh.name.starts_with("ground") || direction.y > -0.3f)
        return;
    for (int look = 0; look < 4; ++look) { // each comes nearer
        const Vec3 at = land.transform.ToLocal(hit.point);
        const Vec3 top = land.transform.ToWorld({at.x, GroundHeight(at.x, at.z, shown->mesh.name), at.z});
        // Ground 1 above the point and a direction.y of -0.5 take 2 off the distance.
        hit.distance += (top.y - hit.point.y) / direction.y;
        hit.point = from + direction * hit.distance;
    }
}

std::optional<RayHit> Seen(Vec3 from, Vec3 direction) {
    const auto looksThrough = [](const Object& met) {
        const auto* wall = met.GetInParents<SeeThrough>();
        const auto* thing = met.GetInParents<IInteractable>();
        return wall && wall->IsThin() && !(thing && thing->TakesTaps());
    };
    constexpr float aHair = 0.01f; // metres: a ray doesn't meet what it begins in
    float gone = 0;
    auto hit = CastRay(from, direction, kSightReach);
    while (hit && looksThrough(*hit->collider->object)) {
        // Behind a wall at 3 the next ray starts at 3.01; a hit 2 further on is reported as 5.01.
        gone += hit->distance + aHair;
        hit = CastRay(from + direction * gone, direction, kSightReach - gone);
    }
    if (hit) {
        // MeetHill measures from the first start, so the distance must be whole before it is
        // called.
        hit->distance += gone;
        MeetHill(*hit, from, direction);
    }
    return hit;
}

float Enters(const Bounds& box, Vec3 from, Vec3 direction) {
    float enters = 0, leaves = kNever;
    for (int axis = 0; axis < 3; ++axis) {
        const float one = (box.min[axis] - from[axis]) / direction[axis],
                    other = (box.max[axis] - from[axis]) / direction[axis];
        // The ray is in the box between the last side entered and the first one left. Starting
        // inside gives 0.
        enters = std::max(enters, std::min(one, other));
        leaves = std::min(leaves, std::max(one, other));
    }
    return enters < leaves ? enters : kNever;
}

bool IsOpen(Vec3 from, Vec3 to, float height) {
    const Vec3 way{to.x - from.x, 0, to.z - from.z};
    const float length = glm::length(way);
    // The ray runs level at the height above from; the height of to doesn't count.
    return length < 0.01f || !CastRay(from + kUp * height, way / length, length, kGivesCover);
}

} // namespace game
