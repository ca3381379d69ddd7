/*
 * Reads the six planes off the matrix: a point is inside where x, y and z lie between -w and w.
 */
#include "runtime/render/frustum.hpp"

namespace rt {

Frustum::Frustum(const Mat4& viewProjection) {
    const Mat4 rows = glm::transpose(viewProjection);
    for (int axis = 0; axis < 3; ++axis) {
        planes_[axis * 2] = rows[3] + rows[axis];
        planes_[axis * 2 + 1] = rows[3] - rows[axis];
    }
    // Makes the plane sums true distances, comparable with a radius.
    for (Vec4& plane : planes_)
        plane /= glm::length(Vec3(plane));
}

} // namespace rt
