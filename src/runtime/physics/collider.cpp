/*
 * Links colliders to Physics and answers spatial questions about them. Rays and sphere queries
 * first ask Physics for an up-to-date tree, let it propose candidate volumes, then filter by layer
 * and run the exact shape test. Bounds and closest points skip the tree and work from a shape
 * computed afresh from the collider.
 */
#include "runtime/physics/physics_system.hpp"

#include <algorithm>

namespace rt {

REGISTER_COMPONENT(BoxCollider)
REGISTER_COMPONENT(SphereCollider)
REGISTER_COMPONENT(CapsuleCollider)

void Collider::OnEnable() {
    Physics::Get().Add(*this);
}
void Collider::OnDisable() {
    Physics::Get().Remove(*this);
}
void Collider::ShapeChanged() {
    if (volume_)
        Physics::Get().LookAgain(*this);
}

Vec3 Collider::BoundsMin() const {
    const Shape shape = ShapeOf(*this);
    return shape.centre - shape.BoundsHalf();
}
Vec3 Collider::BoundsMax() const {
    const Shape shape = ShapeOf(*this);
    return shape.centre + shape.BoundsHalf();
}
Vec3 Collider::ClosestPoint(Vec3 point) const {
    return ShapeOf(*this).ClosestPoint(point);
}

std::optional<RayHit> CastRay(Vec3 from, Vec3 direction, float length, unsigned layers, bool ignoreTriggers) {
    const float size = glm::length(direction);
    // Written as negations so that NaN is turned away along with zero and negative lengths.
    if (!(size > 0) || !(length > 0))
        return {};
    direction /= size;
    length = std::min(length, 1e5f); // "without end" must stay a sum of sound numbers
    std::optional<RayHit> nearest;
    Physics::Get().UpToDate().Along(from, from + direction * length, [&](Volume& volume) {
        Collider& collider = volume.collider;
        if ((ignoreTriggers && collider.trigger) || !(layers & LayerBit(collider.object->layer)))
            return;
        // The nearest distance so far becomes the limit for the next test, so whatever Hit still
        // returns may replace `nearest` without a comparison.
        if (auto hit = Hit(volume.shape, from, direction, nearest ? nearest->distance : length))
            nearest = {&collider, from + direction * hit->distance, hit->normal, hit->distance};
    });
    return nearest;
}

std::vector<Collider*> OverlapSphere(Vec3 centre, float radius, unsigned layers) {
    std::vector<Collider*> found;
    const Shape ball{.centre = centre, .radius = std::max(radius, 0.f)};
    Physics::Get().UpToDate().Near(ball, 0, [&](Volume& volume) {
        if ((layers & LayerBit(volume.collider.object->layer)) && Overlap(ball, volume.shape))
            found.push_back(&volume.collider);
    });
    // Ordered by serial, so the result does not depend on how the tree is walked.
    std::sort(found.begin(), found.end(), [](Collider* a, Collider* b) { return a->Serial() < b->Serial(); });
    return found;
}

} // namespace rt
