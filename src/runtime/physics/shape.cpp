/*
 * Turns colliders into rounded boxes in world space and answers questions of distance, overlap and
 * rays about them. Most of the work is done in the shape's own frame, where the inner box lies
 * along the axes, and the result is turned back. Contains relies on ClosestPoint, and both Overlap
 * and Hit rely on Contains.
 */
#include "runtime/physics/shape.hpp"

#include "runtime/physics/physics.hpp"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include <glm/gtx/norm.hpp>

#include <algorithm>
#include <cmath>

namespace rt {

namespace {

btTransform PlaceOf(const Shape& s) {
    return btTransform(btQuaternion(s.rotation.x, s.rotation.y, s.rotation.z, s.rotation.w),
                       btVector3(s.centre.x, s.centre.y, s.centre.z));
}

// Narrows the stretch of the ray that lies between each pair of faces. With half 1, a start at x =
// -3 and direction +x, it enters at 2 and leaves at 4, so the hit is at 2 with normal -x.
std::optional<ShapeHit> HitBox(Vec3 half, Vec3 from, Vec3 direction) {
    float enter = 0, leave = std::numeric_limits<float>::max();
    int side = -1;
    for (int i = 0; i < 3; ++i) {
        if (std::abs(direction[i]) < 1e-9f) {
            // A ray parallel to these faces never crosses them, so it misses if it starts outside
            // them and is not limited by them otherwise.
            if (std::abs(from[i]) > half[i])
                return {};
            continue;
        }
        const float sign = direction[i] > 0 ? 1.f : -1.f;
        const float in = (-sign * half[i] - from[i]) / direction[i];
        if (in > enter)
            enter = in, side = i;
        leave = std::min(leave, (sign * half[i] - from[i]) / direction[i]);
    }
    // Without a side no face was entered ahead of the start.
    if (side < 0 || enter > leave)
        return {};
    Vec3 normal{0};
    normal[side] = direction[side] > 0 ? -1.f : 1.f;
    return ShapeHit{enter, normal};
}

std::optional<ShapeHit> HitBall(Vec3 centre, float radius, Vec3 from, Vec3 direction) {
    const float along = glm::dot(centre - from, direction);
    // This is the square of half the chord. A ball of radius 2 straight ahead at 5 gives 5 -
    // sqrt(4) = 3.
    const float room = radius * radius - glm::length2(centre - from - direction * along);
    if (room < 0)
        return {};
    const float distance = along - std::sqrt(room);
    if (distance < 0)
        return {};
    return ShapeHit{distance, (from + direction * distance - centre) / radius};
}

std::optional<ShapeHit> HitCapsule(float half, float radius, Vec3 from, Vec3 direction) {
    // The round wall first: the same sum as for a ball, in two dimensions.
    const Vec2 flat(direction.x, direction.z), start(from.x, from.z);
    const float speed = glm::length(flat);
    if (speed > 1e-6f) {
        const Vec2 way = flat / speed;
        const float along = -glm::dot(start, way);
        const float room = radius * radius - glm::length2(start + way * along);
        // Seen from above the ray misses the circle, and the two end balls have the same circle,
        // so they are missed too.
        if (room < 0)
            return {};
        // Distances in the plane are shorter than along the ray, hence the division by speed.
        const float distance = (along - std::sqrt(room)) / speed;
        const Vec3 point = from + direction * distance;
        if (distance >= 0 && std::abs(point.y) <= half)
            return ShapeHit{distance, Vec3(point.x, 0, point.z) / radius};
    }
    auto top = HitBall({0, half, 0}, radius, from, direction);
    auto bottom = HitBall({0, -half, 0}, radius, from, direction);
    return !top || (bottom && bottom->distance < top->distance) ? bottom : top;
}

} // namespace

Vec3 Shape::BoundsHalf() const {
    const glm::mat3 turn = glm::mat3_cast(rotation);
    return glm::abs(turn[0]) * half.x + glm::abs(turn[1]) * half.y + glm::abs(turn[2]) * half.z + radius;
}

Vec3 Shape::ClosestPoint(Vec3 point) const {
    const Vec3 local = glm::conjugate(rotation) * (point - centre);
    const Vec3 inner = glm::clamp(local, -half, half);
    const float distance = glm::distance(local, inner);
    // The point has to come back unchanged, since Contains compares for equality. Past this line
    // distance is above zero and can be divided by.
    if (distance <= radius)
        return point;
    return centre + rotation * (inner + (local - inner) * (radius / distance));
}

Shape ShapeOf(const Collider& collider) {
    const Transform& transform = collider.object->transform;
    const Vec3 scale = glm::abs(transform.Scale());
    Shape shape{transform.ToWorld(collider.centre), transform.Rotation()};
    if (auto* box = dynamic_cast<const BoxCollider*>(&collider)) {
        shape.half = glm::abs(box->size) * scale * 0.5f;
    } else if (auto* sphere = dynamic_cast<const SphereCollider*>(&collider)) {
        shape.radius = std::abs(sphere->radius) * std::max({scale.x, scale.y, scale.z});
    } else if (auto* capsule = dynamic_cast<const CapsuleCollider*>(&collider)) {
        shape.radius = std::abs(capsule->radius) * std::max(scale.x, scale.z);
        // The height includes the round ends: height 2 and radius 0.5 leave a half of 0.5. One too
        // short for its radius becomes a ball.
        shape.half.y = std::max(0.f, std::abs(capsule->height) * scale.y * 0.5f - shape.radius);
    }
    return shape;
}

bool Overlap(const Shape& a, const Shape& b) {
    const float reach = a.radius + b.radius;
    // A ball against anything is a point against the other shape grown by the ball's radius.
    if (a.half == Vec3(0) || b.half == Vec3(0)) {
        const Shape& ball = a.half == Vec3(0) ? a : b;
        Shape other = &ball == &a ? b : a;
        other.radius = reach;
        return other.Contains(ball.centre);
    }
    btBoxShape boxA(btVector3(a.half.x, a.half.y, a.half.z)), boxB(btVector3(b.half.x, b.half.y, b.half.z));
    // Bullet keeps a box's margin inside its extents, so without this the inner boxes would be
    // measured too small.
    boxA.setMargin(0);
    boxB.setMargin(0);
    btGjkEpaSolver2::sResults result;
    const btTransform placeA = PlaceOf(a), placeB = PlaceOf(b);
    const bool apart = btGjkEpaSolver2::Distance(&boxA, placeA, &boxB, placeB,
                                                 placeA.getOrigin() - placeB.getOrigin(), result);
    // Distance also returns false when the inner boxes themselves cut into each other.
    return !apart || result.distance <= reach;
}

std::optional<ShapeHit> Hit(const Shape& shape, Vec3 from, Vec3 direction, float length) {
    if (shape.Contains(from))
        return {};
    const Quat back = glm::conjugate(shape.rotation);
    const Vec3 start = back * (from - shape.centre), way = back * direction;
    // ShapeOf gives a radius only to balls and capsules, so half.x and half.z are zero there and a
    // ball is a capsule of no height.
    auto hit = shape.radius == 0 ? HitBox(shape.half, start, way)
                                 : HitCapsule(shape.half.y, shape.radius, start, way);
    if (!hit || hit->distance > length)
        return {};
    hit->normal = shape.rotation * hit->normal;
    return hit;
}

} // namespace rt
