// A plate's upper left corner as a picture, with its shadow or rim. The other three are its mirror images,
// and whatever lies between them is stretched: a plate takes a few rectangles where its outline as triangles
// takes hundreds, which a computer without a graphics card feels.
#pragma once

#include "runtime/math/math.hpp"

#include <compare>

namespace rt {

enum class PlatePart { Fill, Rim, Shadow };

struct RoundCorner {
    PlatePart part = PlatePart::Fill;
    float radius = 0;
    float breadth = 0; // of the rim or the shadow
    float drop = 0;    // the shadow lies lower than its plate by this
    auto operator<=>(const RoundCorner&) const = default;

    Vec2 Outside() const;       // whole pixels that the picture reaches beyond the plate
    Vec2 Inside() const;        // and into it, until nothing changes any more
    float Edge() const;         // what straight edges take of that
    float Cover(Vec2 at) const; // how much of a pixel is covered; `at` counts from the plate's corner inward
};

} // namespace rt
