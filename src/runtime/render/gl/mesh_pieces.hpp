// Cuts large meshes, like the ground, into pieces: only those in view are drawn.
#pragma once

#include "runtime/render/mesh.hpp"

#include <vector>

namespace rt::gl {

struct MeshPiece {
    std::size_t first, count; // indices
    Vec3 centre;
    float radius;
};

// Puts the triangles of each piece one after another. Small meshes stay whole: there are no pieces then.
std::vector<MeshPiece> CutIntoPieces(MeshData& mesh);

} // namespace rt::gl
