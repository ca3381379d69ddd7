/*
 * Rebuilds an indexed mesh so that triangles share vertices where position and skinning agree,
 * even if normals and colours differ. ShareCorners hands the triangles to one Sharer, which finds
 * the vertices already made at each corner and turns the triangle so that one able to give its
 * look comes last. The vertices and their `gives` flags grow together, index for index.
 */
#include "runtime/render/gl/shared_corners.hpp"

#include <cstring>
#include <unordered_map>

namespace rt::gl {
namespace {

// What all triangles at a corner must agree on.
struct Corner {
    Vec3 position;
    std::uint8_t bone[4], weight[4];
    bool operator==(const Corner& other) const { return std::memcmp(this, &other, sizeof *this) == 0; }
};
// Padding would hold stray bytes and make equal corners differ in memcmp and hash: 12 + 4 + 4
// leaves none.
static_assert(sizeof(Corner) == 20, "compared as bytes");

struct CornerHash {
    std::size_t operator()(const Corner& corner) const {
        return std::hash<std::string_view>()({reinterpret_cast<const char*>(&corner), sizeof corner});
    }
};

Corner CornerOf(const Vertex& vertex) {
    Corner corner;
    corner.position = vertex.position;
    std::memcpy(corner.bone, vertex.bone, 4);
    std::memcpy(corner.weight, vertex.weight, 4);
    return corner;
}

bool SameLook(const Vertex& a, const Vertex& b) {
    return a.normal == b.normal && std::memcmp(a.colour, b.colour, 4) == 0;
}

struct Sharer {
    MeshData shared;
    std::vector<bool> gives; // whether the vertex gives its look to a triangle already
    std::unordered_map<Corner, std::vector<std::uint32_t>, CornerHash> at;

    std::uint32_t Insert(const Vertex& vertex, std::vector<std::uint32_t>& here) {
        const auto index = static_cast<std::uint32_t>(shared.vertices.size());
        shared.vertices.push_back(vertex);
        gives.push_back(false);
        here.push_back(index);
        return index;
    }

    void Triangle(const Vertex* const (&corner)[3]) {
        std::vector<std::uint32_t>* here[3];
        for (int i = 0; i < 3; ++i)
            here[i] = &at[CornerOf(*corner[i])]; // references into the map stay
        int last = 2;
        std::uint32_t giver = 0;
        bool found = false;
        for (int i = 0; i < 3 && !found; ++i)
            for (const std::uint32_t index : *here[i])
                if (!gives[index] || SameLook(shared.vertices[index], *corner[i])) {
                    last = i;
                    giver = index;
                    found = true;
                    break;
                }
        if (!found)
            giver = Insert(*corner[last], *here[last]);
        // Until now the vertex was only a first or second corner, whose look is not used, so this
        // triangle may overwrite it.
        if (!gives[giver]) {
            shared.vertices[giver] = *corner[last];
            gives[giver] = true;
        }
        // Going round from the giver keeps the winding: with `last` 0 the corners go out as 1, 2,
        // 0.
        for (int step = 1; step < 3; ++step) {
            const int i = (last + step) % 3;
            shared.indices.push_back(here[i]->empty() ? Insert(*corner[i], *here[i]) : here[i]->front());
        }
        shared.indices.push_back(giver);
    }
};

} // namespace

MeshData ShareCorners(const MeshData& mesh) {
    Sharer sharer;
    sharer.shared.indices.reserve(mesh.indices.size());
    // One or two indices left over at the end are dropped.
    for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
        sharer.Triangle({&mesh.vertices[mesh.indices[i]], &mesh.vertices[mesh.indices[i + 1]],
                         &mesh.vertices[mesh.indices[i + 2]]});
    // A member of a local is not moved implicitly: without std::move it would be copied.
    return std::move(sharer.shared);
}

} // namespace rt::gl
