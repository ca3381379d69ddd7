/*
 * Sorts the triangles of a broad mesh into square cells on the ground plane and rewrites its index
 * list cell by cell. Each piece is then one unbroken range of indices with a sphere around it,
 * which can be tested against the view and drawn alone.
 */
#include "runtime/render/gl/mesh_pieces.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

namespace rt::gl {
namespace {

constexpr float kPiece = 16, kLarge = 64; // metres

} // namespace

std::vector<MeshPiece> CutIntoPieces(MeshData& mesh) {
    Vec3 low(INFINITY), high(-INFINITY);
    for (const Vertex& vertex : mesh.vertices) {
        low = glm::min(low, vertex.position);
        high = glm::max(high, vertex.position);
    }
    // Height doesn't count, as cells are cut along x and z only.
    if (mesh.vertices.empty() || std::max(high.x - low.x, high.z - low.z) < kLarge)
        return {};
    std::map<std::array<int, 2>, std::vector<std::uint32_t>> cells;
    for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        // The first corner decides the cell: one 40 metres from the low edge gives 2.5, so cell 2.
        // `low` keeps this from being negative.
        const Vec3 at = (mesh.vertices[mesh.indices[i]].position - low) / kPiece;
        auto& cell = cells[{int(at.x), int(at.z)}];
        cell.insert(cell.end(), &mesh.indices[i], &mesh.indices[i] + 3);
    }
    mesh.indices.clear();
    std::vector<MeshPiece> pieces;
    for (const auto& [place, indices] : cells) {
        // Measured from the corners themselves, since triangles may reach out of their cell.
        low = Vec3(INFINITY), high = Vec3(-INFINITY);
        for (const std::uint32_t index : indices) {
            low = glm::min(low, mesh.vertices[index].position);
            high = glm::max(high, mesh.vertices[index].position);
        }
        // The list's length before the insertion is where this piece begins.
        pieces.push_back(
            {mesh.indices.size(), indices.size(), (low + high) * 0.5f, glm::distance(low, high) * 0.5f});
        mesh.indices.insert(mesh.indices.end(), indices.begin(), indices.end());
    }
    return pieces;
}

} // namespace rt::gl
