// Building the mesh and cutting into it.
#include "runtime/navigation/nav_mesh.hpp"

#include "runtime/text/log.hpp"

#include <bit>
#include <cmath>

namespace rt {

std::unique_ptr<NavMesh> NavMesh::Build(Ground ground, Vec3 min, Vec3 max, const WalkerSize& walker) {
    // Has to come first: the bounds used for the grid and the floor marks are set here.
    ground.Finish(walker.slope);
    // The grid covers what the asked box and the ground have in common, with half a metre to spare
    // round the ground.
    const TileGrid grid = GridFor(glm::max(min, ground.Min() - 0.5f), glm::min(max, ground.Max() + 0.5f));
    if (ground.Triangles().empty() || glm::any(glm::lessThanEqual(grid.max, grid.min)))
        return nullptr;
    std::unique_ptr<NavMesh> mesh(new NavMesh);
    const auto tiles = BuildLayers(ground, grid, walker);
    // The layers are built by now, so the ground can move in. Init reads the walker's sizes and
    // CutRoofs needs both, so they are set before either runs.
    mesh->ground_ = std::move(ground);
    mesh->walker_ = walker;
    if (!mesh->Init(grid, tiles))
        return nullptr;
    mesh->CutRoofs();
    return mesh;
}

// Takes over the data of all layers: the cache frees what it accepts, and the loop below frees the
// rest, also when the setup failed.
bool NavMesh::Init(const TileGrid& grid, const std::vector<std::vector<TileLayer>>& tiles) {
    std::size_t layers = 0;
    for (auto& tile : tiles)
        layers += tile.size();
    // Tile and polygon numbers share the bits of a reference, so the tile count is rounded up to a
    // power of two. 64 tiles take 6 of the 22 bits and leave 16, which is 65536 polygons in each.
    const int most = int(std::bit_ceil(std::max<std::size_t>(layers, 1)));

    dtTileCacheParams cache{};
    std::copy_n(&grid.min.x, 3, cache.orig);
    cache.cs = grid.cell;
    cache.ch = grid.cellHeight;
    cache.width = cache.height = grid.tileCells;
    cache.walkableHeight = walker_.height;
    cache.walkableRadius = walker_.radius;
    cache.walkableClimb = walker_.climb;
    cache.maxSimplificationError = 1.1f;
    cache.maxTiles = most;
    cache.maxObstacles = 2048;
    dtNavMeshParams mesh{};
    std::copy_n(&grid.min.x, 3, mesh.orig);
    mesh.tileWidth = mesh.tileHeight = grid.tileSize;
    mesh.maxTiles = most;
    mesh.maxPolys =
        1 << std::max(8, 22 - std::countr_zero(unsigned(most))); // a reference has 22 bits for both

    cache_.reset(dtAllocTileCache());
    mesh_.reset(dtAllocNavMesh());
    query_.reset(dtAllocNavMeshQuery());
    bool ready = cache_ && mesh_ && query_ &&
                 dtStatusSucceed(cache_->init(&cache, &allocator_, &compressor_, &process_)) &&
                 dtStatusSucceed(mesh_->init(&mesh)) && dtStatusSucceed(query_->init(mesh_.get(), 4096));
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        for (const TileLayer& layer : tiles[i])
            if (!ready ||
                dtStatusFailed(cache_->addTile(layer.data, layer.size, DT_COMPRESSEDTILE_FREE_DATA, nullptr)))
                dtFree(layer.data);
        // Tiles are stored row by row: with 5 columns, number 7 is column 2 of row 1. All layers
        // of a tile must be in the cache before it is built.
        if (ready)
            cache_->buildNavMeshTilesAt(int(i) % grid.columns, int(i) / grid.columns, mesh_.get());
    }
    if (!ready)
        Log::Error("The walkable mesh could not be set up");
    return ready && layers > 0;
}

// Runs the request at once, though its effect on the mesh waits for Update. Because a full queue
// is worked off here, a large cut can raise the revision before its caller gets to Update. A
// failed request counts as waiting too.
void NavMesh::Request(const std::function<dtStatus()>& request) {
    // The cache drops tiles beyond 64 waiting ones without a word; one request touches 8 at most.
    if (waiting_ == 8)
        Update();
    ++waiting_;
    if (dtStatusFailed(request()))
        Log::Error("The walkable mesh takes no more obstacles");
}

NavMesh::Cuts NavMesh::Cut(const UprightBox& box) {
    // Whatever hangs lower than a walker's head stops it too.
    const float bottom = box.centre.y - box.half.y - walker_.height + TileGrid::cellHeight;
    // A very flat box is still treated as three cells high, measured from its underside.
    const float top =
        std::max(box.centre.y + box.half.y, box.centre.y - box.half.y + 3 * TileGrid::cellHeight);
    const Vec3 half{box.half.x + walker_.radius, (top - bottom) / 2, box.half.z + walker_.radius};

    // A piece must stay small enough to touch no more tiles than an obstacle can remember.
    constexpr float largest = TileGrid::tileSize * 0.7f;
    const int across = std::max(1, int(std::ceil(2 * half.x / largest)));
    const int along = std::max(1, int(std::ceil(2 * half.z / largest)));
    // Equal pieces fill the widened box exactly. With half.x 3 and three pieces, piece.x is 1 and
    // the centres lie at -2, 0 and 2 along the box's own x axis.
    const Vec3 piece{half.x / float(across), half.y, half.z / float(along)};
    const Vec3 right{std::cos(box.yaw), 0, -std::sin(box.yaw)},
        forward{std::sin(box.yaw), 0, std::cos(box.yaw)};
    Cuts cuts;
    for (int x = 0; x < across; ++x)
        for (int z = 0; z < along; ++z) {
            Vec3 centre = box.centre + right * (piece.x * float(2 * x + 1) - half.x) +
                          forward * (piece.z * float(2 * z + 1) - half.z);
            centre.y = (top + bottom) / 2;
            Request([&] {
                dtObstacleRef cut = 0;
                const dtStatus status = cache_->addBoxObstacle(&centre.x, &piece.x, box.yaw, &cut);
                // A refused piece leaves the reference at 0 and is not listed, so the caller gets
                // back just what GiveBack can remove.
                if (cut)
                    cuts.push_back(cut);
                return status;
            });
        }
    return cuts;
}

// Removing is a request like cutting: the ground opens again with the next Update.
void NavMesh::GiveBack(const Cuts& cuts) {
    for (dtObstacleRef cut : cuts)
        Request([&] { return cache_->removeObstacle(cut); });
}

void NavMesh::Update() {
    if (!waiting_)
        return;
    // One call rebuilds at most one tile, so it is repeated until the cache has nothing left. A
    // tile that fails is logged and the rest still get their turn.
    for (bool done = false; !done;)
        if (dtStatusFailed(cache_->update(0, mesh_.get(), &done)))
            Log::Error("A tile of the walkable mesh could not be rebuilt");
    waiting_ = 0;
    // Tells holders of island numbers that theirs are out of date.
    ++revision_;
}

} // namespace rt
