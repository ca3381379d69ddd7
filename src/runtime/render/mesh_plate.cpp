// Things cut from a plate: blades, stocks of guns, signs.
#include "runtime/render/mesh_builder.hpp"

#include <algorithm>
#include <array>

namespace rt {
namespace {

float Turn(Vec2 a, Vec2 b, Vec2 c) { // above 0: to the left
    // Twice the signed area of the triangle: (0, 0), (1, 0), (0, 1) gives 1, and the other way
    // round -1.
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

// Cuts off one corner after another that holds no other point. The outline runs to the left.
std::vector<std::array<std::size_t, 3>> Triangles(const std::vector<Vec2>& points) {
    // Indices of the points not yet cut off. Each cut removes one, so a plain outline of n points
    // ends as n - 2 triangles.
    std::vector<std::size_t> left(points.size());
    for (std::size_t i = 0; i < left.size(); ++i)
        left[i] = i;
    std::vector<std::array<std::size_t, 3>> triangles;
    while (left.size() > 3) {
        const std::size_t n = left.size();
        std::size_t ear = n;
        for (std::size_t i = 0; i < n && ear == n; ++i) {
            const Vec2 a = points[left[(i + n - 1) % n]], b = points[left[i]], c = points[left[(i + 1) % n]];
            // Corners are compared by place, so a second point on the same spot does not block the
            // cut. A point on an edge does.
            const bool free = std::ranges::none_of(left, [&](std::size_t k) {
                const Vec2 p = points[k];
                return p != a && p != b && p != c && Turn(a, b, p) >= 0 && Turn(b, c, p) >= 0 &&
                       Turn(c, a, p) >= 0;
            });
            // A corner that turns right or runs straight on is passed over.
            if (Turn(a, b, c) > 0 && free)
                ear = i;
        }
        if (ear == n)
            return triangles; // the outline crosses itself
        triangles.push_back({left[(ear + n - 1) % n], left[ear], left[(ear + 1) % n]});
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(ear));
    }
    triangles.push_back({left[0], left[1], left[2]});
    return triangles;
}

} // namespace

// Cuts the outline into triangles for front and back, then joins the two with a rim. It needs
// three points or more.
void MeshBuilder::Plate(std::span<const Vec2> outline, float thickness, float taper) {
    std::vector<Vec2> points(outline.begin(), outline.end());
    float area = 0;
    Vec2 middle(0);
    for (std::size_t i = 0; i < points.size(); ++i) {
        area += Turn({}, points[i], points[(i + 1) % points.size()]);
        middle += points[i] / static_cast<float>(points.size());
    }
    // The faces and the rim below count on an outline that runs to the left.
    if (area < 0)
        std::ranges::reverse(points);
    const float half = thickness * 0.5f;
    // Taper draws the front towards the mean of the corners: at 0.5 a corner 0.2 away from it
    // comes to 0.1. The back keeps its full size.
    const auto front = [&](std::size_t i) { return Vec3(glm::mix(middle, points[i], taper), half); };
    const auto back = [&](std::size_t i) { return Vec3(points[i], -half); };
    const float brightness = Jitter();
    for (const auto [a, b, c] : Triangles(points)) {
        Triangle({front(a), front(b), front(c)}, {hold, hold, hold}, brightness);
        // Two corners are swapped so that the back looks the other way from the front.
        Triangle({back(a), back(c), back(b)}, {hold, hold, hold}, brightness);
    }
    for (std::size_t i = 0; i < points.size(); ++i) {
        const std::size_t next = (i + 1) % points.size();
        Quad(back(i), back(next), front(next), front(i));
    }
}

} // namespace rt
