#include "hero/sight_line.hpp"

#include "characters/ragdoll_die.hpp"
#include "locations/i_interactable.hpp"
#include "locations/see_through.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>

namespace game {
using namespace rt;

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
        gone += hit->distance + aHair;
        hit = CastRay(from + direction * gone, direction, kSightReach - gone);
    }
    if (hit)
        hit->distance += gone;
    return hit;
}

float Enters(const Bounds& box, Vec3 from, Vec3 direction) {
    float enters = 0, leaves = kNever;
    for (int axis = 0; axis < 3; ++axis) {
        const float one = (box.min[axis] - from[axis]) / direction[axis],
                    other = (box.max[axis] - from[axis]) / direction[axis];
        enters = std::max(enters, std::min(one, other));
        leaves = std::min(leaves, std::max(one, other));
    }
    return enters < leaves ? enters : kNever;
}

bool IsOpen(Vec3 from, Vec3 to, float height) {
    const Vec3 way{to.x - from.x, 0, to.z - from.z};
    const float length = glm::length(way);
    return length < 0.01f || !CastRay(from + kUp * height, way / length, length, kGivesCover);
}

} // namespace game
