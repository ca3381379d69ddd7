// Plates: what windows, buttons and bars stand on.
#include "runtime/interface/brush.hpp"

#include "runtime/render/interface_draw.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace rt {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kLargest = 64; // radius in pixels: the pictures of larger corners would fill the atlas
constexpr float kPlain = 5000; // pixels: from here on a draw call of its own pays

// Points of a rounded rectangle, clockwise from the left end of its upper edge.
void Outline(Frame frame, float corner, int perCorner, std::vector<ImVec2>& points) {
    points.clear();
    // Even with a radius of 0 there are perCorner + 1 points a corner, then all in one place.
    // Shadow counts on the fixed number, LargePanel removes the doubles.
    corner = std::clamp(corner, 0.f, std::min(frame.Width(), frame.Height()) / 2);
    const ImVec2 centres[] = {{frame.min.x + corner, frame.min.y + corner},
                              {frame.max.x - corner, frame.min.y + corner},
                              {frame.max.x - corner, frame.max.y - corner},
                              {frame.min.x + corner, frame.max.y - corner}};
    for (int c = 0; c < 4; ++c)
        for (int i = 0; i <= perCorner; ++i) {
            // Half a turn plus a quarter for each corner: the first arc runs from its leftmost
            // point to its topmost.
            float angle =
                kPi *
                (1 + 0.5f * (static_cast<float>(c) + static_cast<float>(i) / static_cast<float>(perCorner)));
            points.emplace_back(centres[c].x + std::cos(angle) * corner,
                                centres[c].y + std::sin(angle) * corner);
        }
}

Colour Mix(Colour a, Colour b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// A plate that hides its shadow takes its darkness in: what shines through looks the same.
Colour OnShadow(Colour plate, float shadow) {
    // A plate with alpha 0.5 on a shadow of 0.4 gets 1 - 0.5 * 0.6 = 0.7, its colour scaled by 0.5
    // / 0.7. The ground still shows at 0.3, as it would through both layers. An opaque plate stays
    // as it is.
    const float a = 1 - (1 - plate.a) * (1 - shadow), part = a > 0 ? plate.a / a : 0;
    return {plate.r * part, plate.g * part, plate.b * part, a};
}

} // namespace

// Rings around the frame, fainter outward.
void Brush::Shadow(Frame frame, float corner, float breadth, float strength) {
    struct Ring {
        float out, alpha;
    };
    // `out` is a share of the breadth, `alpha` of the strength: a breadth of 10 puts the rings at
    // -3.5, 1, 4.5, 7.5 and 10.
    constexpr Ring rings[] = {{-0.35f, 1}, {0.1f, 0.72f}, {0.45f, 0.3f}, {0.75f, 0.08f}, {1, 0}};
    constexpr int kCorner = 6, kPoints = 4 * (kCorner + 1), kRings = 5;
    std::vector<ImVec2> points;
    const ImVec2 white = ImGui::GetIO().Fonts->TexUvWhitePixel;
    // Has to match what is written below: 26 triangles inside and two for each of 28 points
    // between neighbouring rings, 750 indices and 140 vertices.
    list.PrimReserve((kPoints - 2) * 3 + (kRings - 1) * kPoints * 6, kPoints * kRings);
    // Read after reserving, which may restart the count for 16 bit indices, and before writing,
    // which moves it on.
    const auto first = list._VtxCurrentIdx;
    for (const Ring& ring : rings) {
        float out = ring.out * breadth;
        Outline({{frame.min.x - out, frame.min.y - out}, {frame.max.x + out, frame.max.y + out}},
                std::max(1.f, corner + out), kCorner, points);
        for (const ImVec2& point : points)
            list.PrimWriteVtx(point, white, Packed({0, 0, 0, strength * ring.alpha}));
    }
    auto triangle = [&](unsigned a, unsigned b, unsigned c) {
        for (unsigned i : {a, b, c})
            list.PrimWriteIdx(static_cast<ImDrawIdx>(first + i));
    };
    // A fan fills the innermost ring, which works because it is convex.
    for (unsigned i = 2; i < kPoints; ++i)
        triangle(0, i - 1, i);
    for (unsigned ring = 1; ring < kRings; ++ring)
        for (unsigned i = 0; i < kPoints; ++i) {
            // The last point, 27, joins up with point 0 to close the ring.
            unsigned next = (i + 1) % kPoints, in = (ring - 1) * kPoints, out = ring * kPoints;
            triangle(in + i, out + i, out + next);
            triangle(in + i, out + next, in + next);
        }
}

// Colours the corners since `start`; the library's soft edges stay soft.
void Brush::Blend(int start, Frame frame, Colour upper, Colour lower) {
    for (int i = start; i < list.VtxBuffer.Size; ++i) {
        ImDrawVert& vertex = list.VtxBuffer[i];
        // Plates are first drawn in white, so the alpha found here is the cover alone. A second
        // run over the same vertices would fade them twice.
        const float cover = static_cast<float>(vertex.col >> IM_COL32_A_SHIFT) / 255.f;
        // Clamped because shadows reach beyond the frame. The height can't be 0, as Panel turns
        // such frames away.
        const float t = std::clamp((vertex.pos.y - frame.min.y) / frame.Height(), 0.f, 1.f);
        vertex.col = Packed(Faded(Mix(upper, lower, t), cover));
    }
}

// Each quarter has its corner, and edges from there to the middle.
void Brush::Plate(Frame frame, RoundCorner corner, Colour upper, Colour lower) {
    const int start = list.VtxBuffer.Size;
    // Split at a whole pixel: 101 wide gives 51 on the left and 50 on the right.
    const Vec2 size(frame.Width(), frame.Height()), half = glm::floor(size / 2.f);
    const auto rectangle = [&](ImVec2 a, ImVec2 c, ImVec2 from, ImVec2 to) {
        // Tested for equality and not for order, since mirrored quarters have a.x greater than
        // c.x.
        if (a.x == c.x || a.y == c.y)
            return;
        list.PrimReserve(6, 4);
        list.PrimRectUV(a, c, from, to, IM_COL32_WHITE);
    };
    for (const bool below : {false, true}) {
        // Fetched for each half, because the drop changes sign below and makes another picture.
        // Copied, because a restart of the atlas would empty the map it comes from.
        const Atlas::Picture picture = atlas_.Get(corner);
        // `last` is the middle of the extra pixel at the picture's end: with 0 outside and 8
        // inside the picture is 9 wide, and 8.5 is the centre of its ninth column.
        const Vec2 outside = corner.Outside(), inside = corner.Inside(), last = outside + inside + 0.5f;
        for (const bool right : {false, true}) {
            const Vec2 quarter(right ? half.x : size.x - half.x, below ? half.y : size.y - half.y);
            // Places count from the plate's corner inward, `from` and `to` are pixels of the picture.
            const auto draw = [&](Vec2 a, Vec2 c, Vec2 from, Vec2 to) {
                const auto onScreen = [&](Vec2 p) {
                    return ImVec2(right ? frame.max.x - p.x : frame.min.x + p.x,
                                  below ? frame.max.y - p.y : frame.min.y + p.y);
                };
                const auto inAtlas = [&](Vec2 p) {
                    return ImVec2(std::lerp(picture.from.x, picture.to.x, p.x / picture.width),
                                  std::lerp(picture.from.y, picture.to.y, p.y / picture.height));
                };
                rectangle(onScreen(a), onScreen(c), inAtlas(from), inAtlas(to));
            };
            // On a plate smaller than its corners the pictures are cut off at the middle, not
            // squeezed.
            const Vec2 round = glm::min(inside, quarter), edge = glm::min(Vec2(corner.Edge()), quarter);
            draw(-outside, round, Vec2(0), outside + round);
            // Both strips take a single column or row of the picture and stretch it, so an edge of
            // any length needs no pixels of its own.
            draw({round.x, -outside.y}, {quarter.x, edge.y}, {last.x, 0}, {last.x, outside.y + edge.y});
            draw({-outside.x, round.y}, {edge.x, quarter.y}, {0, last.y}, {outside.x + edge.x, last.y});
        }
        corner.drop = -corner.drop;
    }
    if (corner.part == PlatePart::Fill) {
        const ImVec2 white = ImGui::GetIO().Fonts->TexUvWhitePixel;
        // The left and upper quarters have size - half, the right and lower ones half, just as
        // above.
        const Vec2 far = glm::min(corner.Inside(), half), near = glm::min(corner.Inside(), size - half);
        const ImVec2 a{frame.min.x + near.x, frame.min.y + near.y},
            c{frame.max.x - far.x, frame.max.y - far.y};
        // A plate of 100 by 60 has 6000 pixels and gets the separate call for its middle column.
        // The pop has to come before the next rectangles, which need the atlas again.
        const bool large = size.x * size.y > kPlain;
        if (large)
            list.PushTextureID(NoTexture());
        rectangle({a.x, frame.min.y}, {c.x, frame.max.y}, white, white);
        if (large)
            list.PopTextureID();
        rectangle({frame.min.x, a.y}, {a.x, c.y}, white, white);
        rectangle({c.x, a.y}, {frame.max.x, c.y}, white, white);
    }
    Blend(start, frame, upper, lower);
}

// Large ones, whose corners would fill the atlas.
void Brush::LargePanel(Frame frame, float corner, const PanelLook& look) {
    std::vector<ImVec2> points;
    const auto outline = [&](float inside) {
        Outline({{frame.min.x + inside, frame.min.y + inside}, {frame.max.x - inside, frame.max.y - inside}},
                corner - inside, 40, points);
        // The corners of a disc meet; a line can't turn on the spot.
        const auto same = [](ImVec2 a, ImVec2 b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y) < 0.1f; };
        // Drops neighbouring doubles only, so the first and last point are compared separately
        // below.
        points.erase(std::unique(points.begin(), points.end(), same), points.end());
        if (same(points.front(), points.back()))
            points.pop_back();
        return static_cast<int>(points.size());
    };
    if (look.shadow > 0) {
        const float drop = look.shadow * 0.3f;
        Shadow({{frame.min.x, frame.min.y + drop}, {frame.max.x, frame.max.y + drop}}, corner, look.shadow,
               0.42f * std::max(look.upper.a, look.rim.a));
    }
    // Taken after the shadow, which has its final colours and must stay out of Blend.
    const int start = list.VtxBuffer.Size;
    int count = outline(0);
    list.AddConvexPolyFilled(points.data(), count, IM_COL32_WHITE);
    Blend(start, frame, look.upper, look.lower);
    if (look.rimWidth > 0 && look.rim.a > 0) {
        // A line spreads to both sides of its path, so the path moves in by half its width: a rim
        // of 2 runs 1 pixel inside and covers 0 to 2.
        count = outline(look.rimWidth / 2);
        list.AddPolyline(points.data(), count, Packed(look.rim), ImDrawFlags_Closed, look.rimWidth);
    }
}

void Brush::Panel(Frame frame, const PanelLook& look) {
    if (frame.Width() <= 0 || frame.Height() <= 0)
        return;
    // Limited before the size test: a radius of 100 on a button 40 high becomes 20 and still comes
    // from the atlas.
    const float corner = std::min(look.corner, std::min(frame.Width(), frame.Height()) / 2);
    if (corner > kLargest)
        return LargePanel(frame, corner, look);
    Colour upper = look.upper, lower = look.lower;
    if (look.shadow > 0) {
        const float strength = 0.42f * std::max(look.upper.a, look.rim.a);
        Plate(frame, {PlatePart::Shadow, corner, look.shadow, look.shadow * 0.3f}, {0, 0, 0, strength},
              {0, 0, 0, strength});
        // Even a fully transparent plate gets the shadow's alpha here, so the test below lets it
        // through and its inside is darkened.
        upper = OnShadow(upper, strength);
        lower = OnShadow(lower, strength);
    }
    if (upper.a > 0 || lower.a > 0)
        Plate(frame, {PlatePart::Fill, corner}, upper, lower);
    if (look.rimWidth > 0 && look.rim.a > 0)
        Plate(frame, {PlatePart::Rim, corner, look.rimWidth}, look.rim, look.rim);
}

} // namespace rt
