// The exact form of a collider in the world, and the sums about it.
#pragma once

#include "runtime/math/math.hpp"

#include <optional>

namespace rt {

class Collider;

// Every collider is a box with rounded edges: a sphere has no box left, a capsule only an upright line.
struct Shape {
    Vec3 centre{0};
    Quat rotation{1, 0, 0, 0};
    Vec3 half{0}; // of the inner box
    float radius = 0;

    bool operator==(const Shape&) const = default;
    Vec3 BoundsHalf() const;
    Vec3 ClosestPoint(Vec3 point) const; // the point itself when it lies inside
    bool Contains(Vec3 point) const { return ClosestPoint(point) == point; }
};

struct ShapeHit {
    float distance;
    Vec3 normal;
};

Shape ShapeOf(const Collider& collider); // where its object stands now, with the object's scale
bool Overlap(const Shape& a, const Shape& b);
// `direction` has length 1. None when the ray starts inside.
std::optional<ShapeHit> Hit(const Shape& shape, Vec3 from, Vec3 direction, float length);

} // namespace rt
