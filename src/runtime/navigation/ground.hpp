// The solid world as triangles: what the walkable mesh is made from, and the true height under a foot.
#pragma once

#include "runtime/math/math.hpp"

#include <optional>
#include <vector>

namespace rt {

class Ground {
public:
    // Seen from outside or above, a to b to c runs so that (b - a) x (c - a) points at the viewer.
    void Add(Vec3 a, Vec3 b, Vec3 c);
    void AddBox(const Mat4& matrix, Vec3 centre, Vec3 size);
    void AddRound(Vec3 centre, float radius, float halfHeight); // upright capsule; a ball with no half height
    void KeepWithin(Vec3 min, Vec3 max);                        // drops what lies wholly outside
    // After the last triangle. Steeper faces, in degrees, carry nobody.
    void Finish(float slope);

    // The floor nearest to the point's height. One with less than `headroom` to the next is buried and left
    // out.
    std::optional<float> HeightAt(Vec3 point, float headroom) const;
    bool HasFloorBelow(Vec3 point, float atLeast) const;

    struct Triangle {
        Vec3 corners[3];
        bool floor = false;
    };
    const std::vector<Triangle>& Triangles() const { return triangles_; }
    Vec3 Min() const { return min_; }
    Vec3 Max() const { return max_; }

private:
    void AddInner(Vec3 a, Vec3 b, Vec3 c); // solid, but nobody stands on it
    template<class F> void EachFloor(float x, float z, F&& visit) const;

    std::vector<Triangle> triangles_;
    Vec3 min_{0}, max_{0};
    int columns_ = 0, rows_ = 0;      // squares of one metre
    std::vector<int> first_, listed_; // floors over square i: listed_[first_[i]] up to first_[i + 1]
};

} // namespace rt
