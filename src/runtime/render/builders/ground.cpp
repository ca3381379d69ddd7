#include "runtime/render/builders/ground.hpp"

#include "runtime/render/builders/builders.hpp"

#include <glm/gtc/noise.hpp>

#include <algorithm>

namespace rt {
namespace {

float Noise(float x, float z) { // 0 to 1
    return std::clamp(0.5f + 0.6f * glm::perlin(Vec2(x, z)), 0.f, 1.f);
}

float DistanceToLine(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 along = b - a;
    const float part = std::clamp(glm::dot(p - a, along) / std::max(glm::dot(along, along), 1e-6f), 0.f, 1.f);
    return glm::distance(p, a + along * part);
}

// Bare earth: round clearings [x, z, radius] and a trodden path through points [x, z, width].
struct Earth {
    std::vector<std::vector<float>> clearings, path;

    explicit Earth(const Recipe& recipe) : clearings(recipe.Rows("clearings")), path(recipe.Rows("path")) {
        for (const auto* rows : {&clearings, &path})
            for (const auto& row : *rows)
                if (row.size() != 3)
                    throw RecipeError("\"clearings\" and \"path\" take points of 3 numbers");
    }
    // 1 where feet have left no grass.
    float Bare(Vec2 p, float ragged) const {
        float bare = 0;
        for (const auto& c : clearings)
            bare = std::max(bare, 1 - glm::smoothstep(c[2] * 0.55f, c[2],
                                                      glm::distance(p, Vec2(c[0], c[1])) + ragged * 2.5f));
        for (std::size_t i = 0; i + 1 < path.size(); ++i) {
            const float width = path[i][2];
            const float away = DistanceToLine(p, {path[i][0], path[i][1]}, {path[i + 1][0], path[i + 1][1]});
            bare = std::max(bare, 1 - glm::smoothstep(width * 0.4f, width, away + ragged * 0.9f));
        }
        return bare;
    }
};

} // namespace

Land::Land(const Recipe& recipe)
    : flat(recipe.Number("flat", 10)), hills(recipe.Number("hills", 26)),
      height(recipe.Number("height", 1.75f)) {}

float Land::Height(float x, float z) const {
    const float share = glm::smoothstep(flat, std::max(hills, flat + 0.1f), glm::length(Vec2(x, z)));
    return share > 0 ? share * Noise(x * 0.09f + 9, z * 0.09f + 4) * height : 0;
}

void BuildGround(MeshBuilder& to, const Recipe& recipe) {
    const Land land(recipe);
    const Earth earth(recipe);
    const int cells = recipe.Whole("cells", 96, 200);
    const float cell = recipe.Number("size", 82) / static_cast<float>(std::max(cells, 1));
    const Vec3 grass = recipe.Colour("grass", "grass"), lush = recipe.Colour("lush", "grass_lush"),
               dry = recipe.Colour("dry", "grass_dry"), soil = recipe.Colour("soil", "sand"),
               trodden = recipe.Colour("trodden", "sand_dark"),
               forest = recipe.Colour("forest", "forest_floor");
    const float woods = recipe.Number("woods", land.flat * 1.25f);
    const int row = cells + 1;
    std::vector<Vec3> points;
    for (int i = 0; i < row * row; ++i) {
        const float x =
            (static_cast<float>(i % row) - static_cast<float>(cells) * 0.5f + to.Random(-0.27f, 0.27f)) *
            cell;
        const float z =
            (static_cast<float>(i / row) - static_cast<float>(cells) * 0.5f + to.Random(-0.27f, 0.27f)) *
            cell;
        points.emplace_back(x, land.Height(x, z), z);
    }
    to.jitter = 0.045f;
    const auto face = [&](int a, int b, int c) {
        const Vec3 p[] = {points[static_cast<std::size_t>(a)], points[static_cast<std::size_t>(b)],
                          points[static_cast<std::size_t>(c)]};
        const Vec2 middle = Vec2(p[0].x + p[1].x + p[2].x, p[0].z + p[1].z + p[2].z) / 3.f;
        const float patch = Noise(middle.x * 0.16f + 3, middle.y * 0.16f),
                    fine = Noise(middle.x * 0.45f, middle.y * 0.45f + 7);
        const float bare = earth.Bare(middle, fine);
        Vec3 green = patch < 0.5f ? glm::mix(lush, grass, patch * 2) : glm::mix(grass, dry, patch * 2 - 1);
        green = glm::mix(green, forest,
                         0.75f * glm::smoothstep(woods, std::max(land.hills, woods + 1),
                                                 glm::length(middle) + patch * 6 - 3));
        // Worn grass lies between the green and the soil.
        const Vec3 earthy = glm::mix(soil, trodden, fine * 0.9f);
        to.colour = bare < 0.5f ? glm::mix(green, dry, bare * 1.6f)
                                : glm::mix(dry, earthy, std::min(1.f, bare * 2.4f - 1));
        to.Triangle(p[0], p[1], p[2]);
    };
    for (int z = 0; z < cells; ++z)
        for (int x = 0; x < cells; ++x) {
            const int a = z * row + x, b = a + 1, c = a + row, d = c + 1;
            if ((x + z) % 2) {
                face(a, c, d);
                face(a, d, b);
            } else {
                face(a, c, b);
                face(b, c, d);
            }
        }
}

} // namespace rt
