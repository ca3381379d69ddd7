// What a camera, or the sun's shadow picture, can see.
#pragma once

#include "runtime/math/math.hpp"

#include <algorithm>
#include <array>
#include <cmath>

namespace rt {

class Frustum {
public:
    explicit Frustum(const Mat4& viewProjection);
    bool Sees(Vec3 centre, float radius) const {
        for (const Vec4& plane : planes_)
            if (glm::dot(Vec3(plane), centre) + plane.w < -radius)
                return false;
        return true;
    }
    // It ends `far` metres ahead of its tip, `radius` wide.
    bool SeesCone(Vec3 tip, Vec3 ahead, float far, float radius) const {
        for (const Vec4& plane : planes_) {
            const float side = glm::dot(Vec3(plane), tip) + plane.w, turned = glm::dot(Vec3(plane), ahead);
            if (side < 0 && side + far * turned + radius * std::sqrt(1 - std::min(turned * turned, 1.f)) < 0)
                return false;
        }
        return true;
    }

private:
    std::array<Vec4, 6> planes_; // inward normals of unit length
};

} // namespace rt
