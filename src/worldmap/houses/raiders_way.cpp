/*
 * Searches the grid with Dijkstra's algorithm, moving in four directions and comparing cost first,
 * then steps. Each tile remembers the one before it, from which the way is read backwards at the
 * end.
 */
#include "worldmap/houses/raiders_way.hpp"

#include <algorithm>
#include <limits>
#include <queue>
#include <tuple>

namespace game::Neighbor {

std::vector<Tile> CheapestWay(const Costs& costs, Tile from, Tile to) {
    struct Known {
        std::pair<int, int> cost{std::numeric_limits<int>::max(), 0}; // of equal ones, the way of fewer steps
        Tile before;
    };
    std::array<std::array<Known, kGrid>, kGrid> known;
    using Next = std::tuple<int, int, int, int>; // cost, steps, row, column
    std::priority_queue<Next, std::vector<Next>, std::greater<>> next;
    known[from.row][from.column].cost = {0, 0};
    next.emplace(0, 0, from.row, from.column);
    while (!next.empty()) {
        const auto [cost, steps, row, column] = next.top();
        next.pop();
        // Costs are not negative, so the goal's cost is final once it comes off the queue.
        if (Tile{row, column} == to)
            break;
        for (const Tile& tile :
             {Tile{row + 1, column}, Tile{row - 1, column}, Tile{row, column + 1}, Tile{row, column - 1}}) {
            if (std::min(tile.row, tile.column) < 0 || std::max(tile.row, tile.column) >= kGrid)
                continue;
            const std::pair total(cost + costs[tile.row][tile.column], steps + 1);
            // Older, dearer entries of a tile stay in the queue; they improve nothing when their
            // turn comes.
            if (Known& there = known[tile.row][tile.column]; total < there.cost) {
                there = {total, {row, column}};
                next.emplace(total.first, total.second, tile.row, tile.column);
            }
        }
    }
    std::vector<Tile> way;
    // The start is left out, and if it is also the goal the way is empty.
    for (Tile tile = to; tile != from; tile = known[tile.row][tile.column].before)
        way.push_back(tile);
    std::ranges::reverse(way);
    return way;
}

} // namespace game::Neighbor
