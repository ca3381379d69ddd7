#include "runtime/interface/round_corner.hpp"

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

// From the edge of a corner, which is round about `centre`; less than 0 inside.
float Distance(Vec2 at, Vec2 centre, float radius) {
    const Vec2 out = centre - at;
    return glm::length(glm::max(out, Vec2(0))) + std::min(std::max(out.x, out.y), 0.f) - radius;
}

float Filled(Vec2 at, float radius) {
    return std::clamp(0.5f - Distance(at, Vec2(radius), radius), 0.f, 1.f);
}

// Of a shadow's strength, by the part of its breadth that a point lies outside.
float Softness(float out) {
    constexpr Vec2 steps[] = {{-0.35f, 1}, {0.1f, 0.72f}, {0.45f, 0.3f}, {0.75f, 0.08f}, {1, 0}};
    if (out <= steps[0].x)
        return 1;
    for (std::size_t i = 1; i < std::size(steps); ++i)
        if (out < steps[i].x)
            return std::lerp(steps[i - 1].y, steps[i].y,
                             (out - steps[i - 1].x) / (steps[i].x - steps[i - 1].x));
    return 0;
}

} // namespace

Vec2 RoundCorner::Outside() const {
    return part == PlatePart::Shadow ? glm::ceil(Vec2(breadth, breadth - drop)) : Vec2(0);
}

Vec2 RoundCorner::Inside() const {
    return glm::ceil(glm::max(Vec2(radius, radius + std::max(drop, 0.f)), Edge()));
}

float RoundCorner::Edge() const {
    return part == PlatePart::Rim ? breadth + 1 : 0;
}

float RoundCorner::Cover(Vec2 at) const {
    switch (part) {
    case PlatePart::Rim: { // half a pixel inside: so its outer edge is as soft as the inner one
        const float middle = (breadth + 1) / 2;
        return std::clamp(middle - std::abs(Distance(at, Vec2(radius), radius) + middle), 0.f, 1.f);
    }
    case PlatePart::Shadow: // only where its plate doesn't hide it
        return Softness(Distance(at, Vec2(radius, radius + drop), radius) / breadth) *
               (1 - Filled(at, radius));
    default:
        return Filled(at, radius);
    }
}

} // namespace rt
