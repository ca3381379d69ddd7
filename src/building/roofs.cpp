/*
 * Works out which cells the roof of each room covers and which rooms lie inside others.
 * CreateRoofShingle covers the walls' own cells first and then the cells between them, so the
 * walls must already be sides of the inner cells. GetInternalRoomKeys compares the finished roofs
 * by shared cells and size.
 */
#include "building/roofs.hpp"

#include <algorithm>

namespace game {

namespace {

// Looks the cell up before it appends, so a corner cell with two walls gets one shingle with two
// gutters. The reference points into the vector and holds only until the next append.
RoofShingleItem& Cover(std::vector<RoofShingleItem>& roof, const BuildingGrid& grid, int j, int i) {
    const auto found = std::ranges::find_if(
        roof, [=](const RoofShingleItem& shingle) { return shingle.cellJ == j && shingle.cellI == i; });
    if (found != roof.end())
        return *found;
    return roof.emplace_back(RoofShingleItem{j,
                                             i,
                                             grid.cellWidth * static_cast<float>(i) + grid.cellOffsetX,
                                             grid.cellHeight * static_cast<float>(j) + grid.cellOffsetZ,
                                             {}});
}

bool Overlap(const std::vector<RoofShingleItem>& a, const std::vector<RoofShingleItem>& b) {
    return std::ranges::any_of(a, [&](const RoofShingleItem& one) {
        return std::ranges::any_of(b, [&](const RoofShingleItem& other) {
            return one.cellJ == other.cellJ && one.cellI == other.cellI;
        });
    });
}

} // namespace

Shingles CreateRoofShingle(const Rooms& rooms, const BuildingGrid& grid) {
    Shingles shingles;
    rooms.ForEach([&](const std::string& key, const Walls& room) {
        auto& roof = shingles[key];
        for (const Wall& wall : room)
            Cover(roof, grid, wall->mapJ, wall->mapI).positions.push_back(wall->position);
        // Fills the row strictly between two walls: with walls in columns 2 and 5 it covers 3 and
        // 4.
        for (const auto& [from, to] : SpansOf(room, true))
            for (int i = from->mapI + 1; i < to->mapI; ++i)
                Cover(roof, grid, from->mapJ, i);
    });
    return shingles;
}

std::vector<RAInternalRoomKey> GetInternalRoomKeys(const Shingles& shingles) {
    std::vector<RAInternalRoomKey> inside;
    shingles.ForEach([&](const std::string& outer, const std::vector<RoofShingleItem>& outerRoof) {
        shingles.ForEach([&](const std::string& inner, const std::vector<RoofShingleItem>& innerRoof) {
            // One shared cell is enough to relate two roofs, and the one with fewer cells counts
            // as inside. Roofs of equal size are left undecided.
            const bool known = std::ranges::any_of(inside, [&](const auto& one) { return one.key == inner; });
            if (inner == outer || known || innerRoof.size() == outerRoof.size() ||
                !Overlap(outerRoof, innerRoof))
                return;
            if (innerRoof.size() < outerRoof.size())
                inside.push_back({inner, outer});
            else
                inside.push_back({outer, inner});
        });
    });
    return inside;
}

} // namespace game
