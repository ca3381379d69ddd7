// What the tile cache asks its user for.
#pragma once

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourTileCache.h>
#include <recastnavigation/DetourTileCacheBuilder.h>

#include <algorithm>
#include <cstring>

namespace rt {

// Layers of one scene are small: they stay as they are.
struct NoCompression : dtTileCacheCompressor {
    int maxCompressedSize(int size) override { return size; }
    dtStatus compress(const unsigned char* from, int size, unsigned char* to, int room,
                      int* written) override {
        return Copy(from, size, to, room, written);
    }
    dtStatus decompress(const unsigned char* from, int size, unsigned char* to, int room,
                        int* written) override {
        return Copy(from, size, to, room, written);
    }

private:
    static dtStatus Copy(const unsigned char* from, int size, unsigned char* to, int room, int* written) {
        if (size > room)
            return DT_FAILURE | DT_BUFFER_TOO_SMALL;
        std::memcpy(to, from, std::size_t(size));
        *written = size;
        return DT_SUCCESS;
    }
};

// Without a flag a polygon is never found.
struct AllWalkable : dtTileCacheMeshProcess {
    void process(dtNavMeshCreateParams* mesh, unsigned char* areas, unsigned short* flags) override {
        std::fill_n(areas, mesh->polyCount, static_cast<unsigned char>(0));
        std::fill_n(flags, mesh->polyCount, static_cast<unsigned short>(1));
    }
};

} // namespace rt
