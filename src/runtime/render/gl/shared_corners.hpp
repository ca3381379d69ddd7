// Flat shading with shared corners. Normal and colour of a triangle are taken from its last corner, so a
// vertex may serve many triangles and is the last of one look only: three vertices a triangle become about
// one.
#pragma once

#include "runtime/render/mesh.hpp"

namespace rt::gl {

MeshData ShareCorners(const MeshData& mesh);

} // namespace rt::gl
