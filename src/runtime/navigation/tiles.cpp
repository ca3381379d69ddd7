/*
 * Turns the ground's triangles into tile cache layers with Recast. BuildLayers shares the tiles
 * out among threads; for each, BuildTile makes a heightfield with a border around it, strikes out
 * what a walker can't stand on and splits the rest into layers, which Pack puts into the cache's
 * format. The threads take tiles from a common counter, and each result goes into its tile's own
 * slot. A tile that fails comes back without layers, like one without ground.
 */
#include "runtime/navigation/tiles.hpp"

#include "runtime/navigation/tile_cache_parts.hpp"

#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/Recast.h>

#include <atomic>
#include <cmath>
#include <memory>
#include <thread>

namespace rt {

namespace {

template<class T, void (*Free)(T*)> struct FreeBy {
    void operator()(T* t) const { Free(t); }
};
template<class T, void (*Free)(T*)> using Owned = std::unique_ptr<T, FreeBy<T, Free>>;

rcConfig ConfigOf(const WalkerSize& walker) {
    rcConfig c{};
    c.cs = TileGrid::cell;
    c.ch = TileGrid::cellHeight;
    // Height and radius round up, climb rounds down: a climb of 0.36 gives 3 cells, or 0.3 m. The
    // 0.01 keeps a radius of 0.3, just two cells, from becoming three by a rounding error.
    c.walkableHeight = int(std::ceil(walker.height / c.ch));
    c.walkableClimb = int(walker.climb / c.ch);
    c.walkableRadius = int(std::ceil(walker.radius / c.cs - 0.01f));
    c.tileSize = TileGrid::tileCells;
    c.borderSize = c.walkableRadius + 3;
    c.width = c.height = c.tileSize + 2 * c.borderSize;
    return c;
}

TileLayer Pack(const rcHeightfieldLayer& layer, int column, int row, int index) {
    dtTileCacheLayerHeader h{};
    h.magic = DT_TILECACHE_MAGIC;
    h.version = DT_TILECACHE_VERSION;
    h.tx = column;
    h.ty = row;
    h.tlayer = index;
    dtVcopy(h.bmin, layer.bmin);
    dtVcopy(h.bmax, layer.bmax);
    h.width = static_cast<unsigned char>(layer.width);
    h.height = static_cast<unsigned char>(layer.height);
    h.minx = static_cast<unsigned char>(layer.minx);
    h.maxx = static_cast<unsigned char>(layer.maxx);
    h.miny = static_cast<unsigned char>(layer.miny);
    h.maxy = static_cast<unsigned char>(layer.maxy);
    h.hmin = static_cast<unsigned short>(layer.hmin);
    h.hmax = static_cast<unsigned short>(layer.hmax);
    NoCompression raw;
    TileLayer packed;
    if (dtStatusFailed(dtBuildTileCacheLayer(&raw, &h, layer.heights, layer.areas, layer.cons, &packed.data,
                                             &packed.size)))
        return {};
    return packed;
}

std::vector<TileLayer> BuildTile(const Ground& ground, const TileGrid& grid, rcConfig c, int column,
                                 int row) {
    // With a radius of two cells the border is 0.75 m: column 1 of a grid from x = 0 covers 9.6 to
    // 19.2 but is built from 8.85 to 19.95, so that walls just outside count as well.
    const float border = float(c.borderSize) * c.cs;
    const Vec3 low{grid.min.x + float(column) * grid.tileSize - border, grid.min.y,
                   grid.min.z + float(row) * grid.tileSize - border};
    const Vec3 high{low.x + float(c.width) * c.cs, grid.max.y, low.z + float(c.height) * c.cs};

    rcContext context(false);
    Owned<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
    if (!solid || !rcCreateHeightfield(&context, *solid, c.width, c.height, &low.x, &high.x, c.cs, c.ch))
        return {};
    for (const auto& t : ground.Triangles()) {
        const auto& p = t.corners;
        if (std::max({p[0].x, p[1].x, p[2].x}) < low.x || std::min({p[0].x, p[1].x, p[2].x}) > high.x ||
            std::max({p[0].z, p[1].z, p[2].z}) < low.z || std::min({p[0].z, p[1].z, p[2].z}) > high.z)
            continue;
        // What isn't floor goes in too, as it still blocks the way.
        rcRasterizeTriangle(&context, &p[0].x, &p[1].x, &p[2].x, t.floor ? RC_WALKABLE_AREA : RC_NULL_AREA,
                            *solid, c.walkableClimb);
    }
    // This one makes low steps walkable, so it runs before the two that take ground away.
    rcFilterLowHangingWalkableObstacles(&context, c.walkableClimb, *solid);
    rcFilterLedgeSpans(&context, c.walkableHeight, c.walkableClimb, *solid);
    rcFilterWalkableLowHeightSpans(&context, c.walkableHeight, *solid);

    Owned<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    Owned<rcHeightfieldLayerSet, rcFreeHeightfieldLayerSet> layers(rcAllocHeightfieldLayerSet());
    // The ground shrinks by the radius before it is split, so that afterwards the walker counts as
    // a point.
    if (!open || !layers ||
        !rcBuildCompactHeightfield(&context, c.walkableHeight, c.walkableClimb, *solid, *open) ||
        !rcErodeWalkableArea(&context, c.walkableRadius, *open) ||
        !rcBuildHeightfieldLayers(&context, *open, c.borderSize, c.walkableHeight, *layers))
        return {};
    std::vector<TileLayer> packed;
    for (int i = 0; i < layers->nlayers; ++i)
        if (TileLayer layer = Pack(layers->layers[i], column, row, i); layer.data)
            packed.push_back(layer);
    return packed;
}

} // namespace

TileGrid GridFor(Vec3 min, Vec3 max) {
    TileGrid grid{min, max};
    // Rounded up: 100 m takes 11 columns of 9.6 m, and the last reaches 5.6 m beyond.
    grid.columns = std::max(1, int(std::ceil((max.x - min.x) / grid.tileSize)));
    grid.rows = std::max(1, int(std::ceil((max.z - min.z) / grid.tileSize)));
    return grid;
}

std::vector<std::vector<TileLayer>> BuildLayers(const Ground& ground, const TileGrid& grid,
                                                const WalkerSize& walker) {
    const rcConfig config = ConfigOf(walker);
    const int count = grid.columns * grid.rows;
    std::vector<std::vector<TileLayer>> tiles(static_cast<std::size_t>(count));
    std::atomic<int> next = 0;
    auto work = [&] {
        for (int i = next++; i < count; i = next++)
            tiles[std::size_t(i)] = BuildTile(ground, grid, config, i % grid.columns, i / grid.columns);
    };
    {
        // The threads join at the end of this block, so the tiles are complete before they are
        // returned.
        std::vector<std::jthread> helpers;
        // The calling thread works too, hence the loop from 1: 100 tiles on 8 or more threads get
        // 7 helpers. Below 16 tiles, or when the thread count is unknown and reads 0, there are
        // none.
        const int wanted = std::min({int(std::thread::hardware_concurrency()), count / 8, 8});
        for (int i = 1; i < wanted; ++i)
            helpers.emplace_back(work);
        work();
    }
    return tiles;
}

} // namespace rt
