/*
 * Builds a tree from a handful of shapes, with every length a multiple of size, so one call scales
 * the whole tree. Pines are stacked cones, leafy and autumn trees two overlapping blobs, and the
 * remaining kinds a bare stem with two arms. Only the colour is set here; the builder's other
 * settings stay as the caller left them.
 */
#include "runtime/render/builders/landscape.hpp"

#include <cmath>

namespace rt {

void BuildSmallTree(MeshBuilder& to, Trees kind, float size) {
    // An open cone without a base. The random turn is drawn once per cone, so the sides share
    // their corners and the ring closes.
    const auto cone = [&](float low, float high, float radius) {
        constexpr int sides = 6;
        const float turn = to.Random(0, 1);
        const auto at = [&](int i) {
            const float angle = (float(i) + turn) * 6.2832f / sides;
            return Vec3(std::cos(angle) * radius, low, std::sin(angle) * radius);
        };
        for (int i = 0; i < sides; ++i)
            to.Triangle(at(i), {0, high, 0}, at(i + 1));
    };
    if (kind == Trees::Pine) {
        const Vec3 low = glm::mix(PaletteColour("pine_dark"), PaletteColour("pine_blue"), to.Random(0, 1));
        const Vec3 high = glm::mix(low, PaletteColour("pine_light"), 0.45f);
        for (int i = 0; i < 3; ++i) {
            to.colour = glm::mix(low, high, float(i) * 0.5f);
            // At size 1 the cones span 0.1 to 0.55, 0.37 to 0.775 and 0.64 to 1, each starting
            // below the previous tip so no gap shows.
            cone(size * (0.1f + 0.27f * float(i)), size * (0.55f + 0.225f * float(i)),
                 size * (0.31f - 0.07f * float(i)));
        }
    } else if (kind == Trees::Leafy || kind == Trees::Autumn) {
        const Vec3 leaf =
            kind == Trees::Leafy
                ? glm::mix(PaletteColour("leaf"), PaletteColour("leaf_light"), to.Random(0, 0.6f))
                : glm::mix(PaletteColour("leaf_autumn"), PaletteColour("leaf_gold"), to.Random(0, 1));
        to.colour = leaf;
        to.Blob({0, size * 0.45f, 0}, Vec3(0.33f, 0.36f, 0.33f) * size, 0.2f, 0);
        to.colour = leaf * 1.1f;
        to.Blob(Vec3(to.Random(-0.15f, 0.15f), 0.66f, to.Random(-0.15f, 0.15f)) * size, Vec3(0.22f) * size,
                0.2f, 0);
    } else {
        to.colour = PaletteColour(kind == Trees::Burnt ? "ink" : "birch");
        to.Beam({}, Vec3(0.05f, 0.8f, 0) * size, size * 0.055f, size * 0.015f, 4, false);
        for (const float side : {-1.f, 1.f})
            to.Beam(Vec3(0.02f, 0.35f + 0.08f * side, 0) * size,
                    Vec3(0.22f * side, 0.68f + 0.08f * side, to.Random(-0.2f, 0.2f)) * size, size * 0.03f,
                    size * 0.01f, 3, false);
    }
}

} // namespace rt
