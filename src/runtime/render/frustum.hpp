// What a camera, or the sun's shadow picture, can see.
#pragma once

#include "runtime/math/math.hpp"

#include <array>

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

private:
    std::array<Vec4, 6> planes_; // inward normals of unit length
};

} // namespace rt
