// Cuts the ground into square tiles and finds where a walker fits: the raw layers the tile cache builds on.
#pragma once

#include "runtime/navigation/ground.hpp"

namespace rt {

struct WalkerSize {
    float radius, height, climb, slope;
};

struct TileGrid {
    static constexpr float cell = 0.15f, cellHeight = 0.1f;
    static constexpr int tileCells = 64;
    static constexpr float tileSize = cell * tileCells;
    Vec3 min{0}, max{0};
    int columns = 0, rows = 0;
};

struct TileLayer { // in the tile cache's own format; freed by dtFree
    unsigned char* data = nullptr;
    int size = 0;
};

TileGrid GridFor(Vec3 min, Vec3 max);
// Layers of every tile, row by row. Works on several threads, returns when all is done.
std::vector<std::vector<TileLayer>> BuildLayers(const Ground& ground, const TileGrid& grid,
                                                const WalkerSize& walker);

} // namespace rt
