// The walkable mesh of one scene: places on it, ways over it, boxes cut out of it. Knows no scene objects.
#pragma once

#include "runtime/navigation/navigation.hpp"
#include "runtime/navigation/tile_cache_parts.hpp"
#include "runtime/navigation/tiles.hpp"

#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/DetourTileCache.h>

#include <functional>
#include <memory>
#include <vector>

namespace rt {

struct Place { // on the mesh; none without a polygon
    dtPolyRef polygon = 0;
    Vec3 point{0};
    explicit operator bool() const { return polygon != 0; }
};

struct UprightBox {
    Vec3 centre{0}, half{0};
    float yaw = 0; // radians
};

class NavMesh {
public:
    // None when the ground carries nobody.
    static std::unique_ptr<NavMesh> Build(Ground ground, Vec3 min, Vec3 max, const WalkerSize& walker);

    // The nearest place within the radius. The mesh lies a little off the ground, so a difference in height
    // counts only beyond one step.
    Place Locate(Vec3 point, float radius) const;
    bool Holds(const Place& place) const { return mesh_->isValidPolyRef(place.polygon); }
    // Corners from start to goal. A goal that cannot be reached gives the way to the place nearest to it.
    Path FindPath(const Place& from, Vec3 goal);
    unsigned Searched() const { return searched_; } // polygons looked at for paths so far
    bool Straight(const Place& from, Vec3 to) const;
    // Toward the point as far as the mesh goes, along its edge where it ends.
    Place Slide(const Place& from, Vec3 to) const;
    // A point of the mesh put on the true ground; among several floors the one for a walker that comes from
    // `height`.
    Vec3 OnGround(Vec3 point, float height) const;
    Vec3 OnGround(Vec3 point) const { return OnGround(point, point.y); }

    using Cuts = std::vector<dtObstacleRef>;
    Cuts Cut(const UprightBox& box); // widened by the walker's radius
    void GiveBack(const Cuts& cuts);
    void Update();                                  // after cuts; nothing changed costs nothing
    unsigned Revision() const { return revision_; } // rises with every change of the mesh

private:
    NavMesh() = default;
    bool Init(const TileGrid& grid, const std::vector<std::vector<TileLayer>>& tiles);
    void CutRoofs();
    Place Moved(const Place& from, Vec3 to) const;
    void Request(const std::function<dtStatus()>& request);

    // Polygons that hang together have one island number.
    void FindIslands();
    int IslandOf(dtPolyRef polygon);
    Place NearestOnIsland(int island, Vec3 goal) const;
    void Aim(Vec3 goal);

    template<class T, void (*Free)(T*)> struct FreeBy {
        void operator()(T* t) const { Free(t); }
    };
    // The cache uses the three above it until it is gone, the query uses the mesh: keep this order.
    dtTileCacheAlloc allocator_;
    NoCompression compressor_;
    AllWalkable process_;
    std::unique_ptr<dtTileCache, FreeBy<dtTileCache, dtFreeTileCache>> cache_;
    std::unique_ptr<dtNavMesh, FreeBy<dtNavMesh, dtFreeNavMesh>> mesh_;
    std::unique_ptr<dtNavMeshQuery, FreeBy<dtNavMeshQuery, dtFreeNavMeshQuery>> query_;
    dtQueryFilter filter_;

    Ground ground_;
    WalkerSize walker_{};
    int waiting_ = 0; // requests not yet worked in
    unsigned revision_ = 1, searched_ = 0;

    std::vector<std::vector<int>> islands_; // by tile and polygon, as of revision islandsOf_
    int islandCount_ = 0;
    unsigned islandsOf_ = 0;
    struct Goal { // the last one asked for: a whole crowd wants the same
        unsigned revision = 0;
        Vec3 asked{0};
        Place place;
        bool beyond = false; // no floor near it
        int cutOffFrom = -1; // island, with the place on it that is nearest
        Place nearest{};
    } goal_;
};

} // namespace rt
