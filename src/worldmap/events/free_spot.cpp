/*
 * Draws random points in the rectangle until one keeps its distance from the origin, the taken
 * places and the closed circles, and gives up after 10000 tries, so callers must handle an empty
 * result.
 */
#include "worldmap/events/free_spot.hpp"

#include "runtime/math/random.hpp"

#include <algorithm>

namespace game {
using namespace rt;

std::optional<Vec3> FreeSpot(Vec2 least, Vec2 most, std::span<const Vec3> taken,
                             std::span<const Vec3> closed) {
    constexpr float fromHome = 400, fromOthers = 300; // units of the map
    for (int tries = 0; tries < 10000; ++tries) {
        const Vec3 spot{Random::Float(least.x, most.x), Random::Float(least.y, most.y), 0};
        // Exactly 400 from the origin is far enough, but exactly 300 from another place is not. A
        // circle's z is its radius, so it must stay out of the distance: (500, 0, 200) rules out
        // (650, 0), which is 150 away.
        if (glm::length(spot) >= fromHome &&
            std::ranges::none_of(taken,
                                 [&](Vec3 other) { return glm::distance(spot, other) <= fromOthers; }) &&
            std::ranges::none_of(
                closed, [&](Vec3 circle) { return glm::distance(Vec2(spot), Vec2(circle)) < circle.z; }))
            return spot;
    }
    return {};
}

} // namespace game
