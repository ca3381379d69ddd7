// Which parts of the mesh hang together. Answers at once whether a goal can be reached, and keeps walkers off
// roofs.
#include "runtime/navigation/nav_mesh.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

namespace rt {

namespace {

Vec3 Corner(const dtMeshTile& tile, const dtPoly& polygon, int i) {
    const float* v = tile.verts + 3 * polygon.verts[i];
    return {v[0], v[1], v[2]};
}

// Zero inside the box. NearestOnIsland uses it as the least distance a tile's polygons can have.
float DistanceToBox(Vec3 point, const float* min, const float* max) {
    const Vec3 low{min[0], min[1], min[2]}, high{max[0], max[1], max[2]};
    return glm::length(point - glm::clamp(point, low, high));
}

} // namespace

// Floods from polygon to polygon along their links, which also lead into neighbouring tiles, and
// gives all it reaches the same number. Empty tile slots keep an empty list, so later loops over
// the lists skip them by themselves.
void NavMesh::FindIslands() {
    const dtNavMesh& mesh = *mesh_;
    islands_.assign(std::size_t(mesh.getMaxTiles()), {});
    for (int t = 0; t < mesh.getMaxTiles(); ++t)
        if (const dtMeshTile* tile = mesh.getTile(t); tile->header)
            islands_[std::size_t(t)].assign(std::size_t(tile->header->polyCount), -1);
    islandCount_ = 0;
    std::vector<dtPolyRef> open;
    auto enter = [&](dtPolyRef polygon) {
        int& island = islands_[mesh.decodePolyIdTile(polygon)][mesh.decodePolyIdPoly(polygon)];
        // The number is set when a polygon is put on the stack, not when it is taken off, so none
        // gets there twice and the flood ends.
        if (island < 0) {
            island = islandCount_;
            open.push_back(polygon);
        }
    };
    for (int t = 0; t < mesh.getMaxTiles(); ++t) {
        for (std::size_t p = 0; p < islands_[std::size_t(t)].size(); ++p) {
            if (islands_[std::size_t(t)][p] >= 0)
                continue;
            // The polygon's index sits in the lowest bits of a reference, so it can simply be put
            // into the tile's base.
            enter(mesh.getPolyRefBase(mesh.getTile(t)) | dtPolyRef(p));
            while (!open.empty()) {
                const dtMeshTile* tile;
                const dtPoly* polygon;
                mesh.getTileAndPolyByRefUnsafe(open.back(), &tile, &polygon);
                open.pop_back();
                for (unsigned link = polygon->firstLink; link != DT_NULL_LINK; link = tile->links[link].next)
                    if (tile->links[link].ref)
                        enter(tile->links[link].ref);
            }
            ++islandCount_;
        }
    }
    islandsOf_ = revision_;
}

// Renews the numbers when the mesh has changed since they were given. The reference must belong to
// the present mesh, because decoding takes just the tile and polygon indices and would not notice
// an old one.
int NavMesh::IslandOf(dtPolyRef polygon) {
    if (islandsOf_ != revision_)
        FindIslands();
    return islands_[mesh_->decodePolyIdTile(polygon)][mesh_->decodePolyIdPoly(polygon)];
}

// Reads the island numbers as they are, so they have to be fresh, for instance from a call of
// IslandOf on this revision. An island without polygons gives an empty place.
Place NavMesh::NearestOnIsland(int island, Vec3 goal) const {
    const dtNavMesh& mesh = *mesh_;
    Place best;
    float shortest = std::numeric_limits<float>::max();
    for (int t = 0; t < mesh.getMaxTiles(); ++t) {
        const dtMeshTile* tile = mesh.getTile(t);
        // A tile whose box is no nearer than the best point so far cannot improve on it, which
        // spares looking at its polygons.
        if (!tile->header || DistanceToBox(goal, tile->header->bmin, tile->header->bmax) >= shortest)
            continue;
        for (std::size_t p = 0; p < islands_[std::size_t(t)].size(); ++p) {
            if (islands_[std::size_t(t)][p] != island)
                continue;
            const dtPolyRef polygon = mesh.getPolyRefBase(tile) | dtPolyRef(p);
            Vec3 point;
            query_->closestPointOnPoly(polygon, &goal.x, &point.x, nullptr);
            if (const float distance = glm::distance(goal, point); distance < shortest) {
                shortest = distance;
                best = {polygon, point};
            }
        }
    }
    return best;
}

// An island goes when other floor lies beneath each of its polygons, unless it is the largest. All
// boxes are gathered before the first cut, because Request may rebuild tiles on the way and the
// polygons read here would change.
void NavMesh::CutRoofs() {
    FindIslands();
    const dtNavMesh& mesh = *mesh_;
    struct Island {
        float area = 0;
        bool raised = true; // other floor lies under all of it
        std::vector<UprightBox> boxes;
    };
    std::vector<Island> all(static_cast<std::size_t>(islandCount_));
    for (int t = 0; t < mesh.getMaxTiles(); ++t) {
        const dtMeshTile* tile = mesh.getTile(t);
        for (std::size_t p = 0; p < islands_[std::size_t(t)].size(); ++p) {
            const dtPoly& polygon = tile->polys[p];
            Vec3 min = Corner(*tile, polygon, 0), max = min, sum = min;
            Island& island = all[std::size_t(islands_[std::size_t(t)][p])];
            for (int i = 1; i < polygon.vertCount; ++i) {
                const Vec3 corner = Corner(*tile, polygon, i);
                min = glm::min(min, corner);
                max = glm::max(max, corner);
                sum += corner;
                // Adds the triangles of a fan from corner 0, as seen from above. A level rectangle
                // of 2 by 3 gives 3 at corner 2 and 3 at corner 3, so 6; a slope gains nothing by
                // its tilt.
                if (i > 1)
                    island.area +=
                        std::abs(glm::cross(Corner(*tile, polygon, i - 1) - Corner(*tile, polygon, 0),
                                            corner - Corner(*tile, polygon, 0))
                                     .y) /
                        2;
            }
            // One polygon without a floor more than two climbs below its middle saves the whole
            // island. The distance keeps a mere step, or the gap between mesh and ground, from
            // passing for a storey.
            island.raised =
                island.raised && ground_.HasFloorBelow(sum / float(polygon.vertCount), 2 * walker_.climb);
            // Two cells more on each side take the rims along and give a level polygon's box some
            // height.
            const Vec3 seam{2 * TileGrid::cell, 2 * TileGrid::cellHeight, 2 * TileGrid::cell};
            island.boxes.push_back({(min + max) / 2.0f, (max - min) / 2.0f + seam, 0});
        }
    }
    // Stays even if it is raised, so that a scene built wholly above other floor keeps a place to
    // walk.
    const auto largest =
        std::max_element(all.begin(), all.end(), [](auto& a, auto& b) { return a.area < b.area; });
    for (auto island = all.begin(); island != all.end(); ++island)
        if (island->raised && island != largest)
            for (const UprightBox& box : island->boxes)
                Request([&] {
                    // This form of the call takes two opposite corners, unlike the turned box in
                    // Cut. No reference is asked for, so these cuts cannot be given back.
                    const Vec3 min = box.centre - box.half, max = box.centre + box.half;
                    return cache_->addBoxObstacle(&min.x, &max.x, nullptr);
                });
    // Works in the requests still waiting, so the mesh is ready when Build hands it out.
    Update();
}

} // namespace rt
