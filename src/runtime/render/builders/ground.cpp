#include "runtime/render/builders/ground.hpp"

#include "runtime/render/builders/builders.hpp"

#include <glm/gtc/noise.hpp>

#include <algorithm>
#include <array>
#include <cmath>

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
// "ragged" is 0 for edges as straight as a street's.
struct Earth {
    std::vector<std::vector<float>> clearings, path;
    float ragged;

    explicit Earth(const Recipe& recipe)
        : clearings(recipe.Rows("clearings")), path(recipe.Rows("path")), ragged(recipe.Number("ragged", 1)) {
        for (const auto* rows : {&clearings, &path})
            for (const auto& row : *rows)
                if (row.size() != 3)
                    throw RecipeError("\"clearings\" and \"path\" take points of 3 numbers");
    }
    // Metres from the earth's edge, below 0 within it.
    float Outside(Vec2 p) const {
        const float eaten = ragged * Uneven(p);
        float away = 1e3f;
        for (const auto& c : clearings)
            away = std::min(away, glm::distance(p, Vec2(c[0], c[1])) + eaten * 2.5f - c[2] * 0.78f);
        for (std::size_t i = 0; i + 1 < path.size(); ++i)
            away =
                std::min(away, DistanceToLine(p, {path[i][0], path[i][1]}, {path[i + 1][0], path[i + 1][1]}) +
                                   eaten * 0.9f - path[i][2] * 0.75f);
        return away;
    }
    static float Uneven(Vec2 p) { return Noise(p.x * 0.45f, p.y * 0.45f + 7); }
};

using Corners = std::array<std::size_t, 3>;

std::vector<Corners> Faces(int cells) {
    std::vector<Corners> faces;
    const std::size_t across = static_cast<std::size_t>(cells), row = across + 1;
    for (std::size_t z = 0; z < across; ++z)
        for (std::size_t x = 0; x < across; ++x) {
            const std::size_t a = z * row + x, b = a + 1, c = a + row, d = c + 1;
            if ((x + z) % 2)
                faces.insert(faces.end(), {{a, c, d}, {a, d, b}});
            else
                faces.insert(faces.end(), {{a, c, b}, {b, c, d}});
        }
    return faces;
}

// Faces that lie half on earth, half on grass would give a path the teeth of a saw: of each side that crosses
// the edge, the nearer end moves onto it.
void LayAlongEdge(std::vector<Vec2>& points, const std::vector<Corners>& faces, const Earth& earth) {
    std::vector<float> outside;
    for (const Vec2 p : points)
        outside.push_back(earth.Outside(p));
    std::vector<bool> moves(points.size());
    for (const Corners& face : faces)
        for (std::size_t i = 0; i < 3; ++i) {
            const std::size_t a = face[i], b = face[(i + 1) % 3];
            if (outside[a] * outside[b] < 0)
                moves[std::abs(outside[a]) < std::abs(outside[b]) ? a : b] = true;
        }
    for (std::size_t i = 0; i < points.size(); ++i) {
        if (!moves[i])
            continue;
        constexpr float kStep = 0.05f;
        const Vec2 p = points[i], slope = Vec2(earth.Outside(p + Vec2(kStep, 0)) - outside[i],
                                               earth.Outside(p + Vec2(0, kStep)) - outside[i]) /
                                          kStep;
        points[i] -= slope * (outside[i] / std::max(glm::dot(slope, slope), 0.3f));
    }
}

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
    std::vector<Vec2> points;
    for (int i = 0; i < row * row; ++i) {
        const float x = static_cast<float>(i % row), z = static_cast<float>(i / row);
        const float half = static_cast<float>(cells) * 0.5f;
        points.emplace_back((x - half + to.Random(-0.27f, 0.27f)) * cell, 0);
        points.back().y = (z - half + to.Random(-0.27f, 0.27f)) * cell;
    }
    const auto faces = Faces(cells);
    LayAlongEdge(points, faces, earth);
    to.jitter = 0.02f;
    for (const auto& corners : faces) {
        Vec3 p[3];
        Vec2 middle(0);
        for (int i = 0; i < 3; ++i) {
            const Vec2 at = points[corners[i]];
            p[i] = {at.x, land.Height(at.x, at.y), at.y};
            middle += at / 3.f;
        }
        const float patch = glm::mix(0.5f, Noise(middle.x * 0.16f + 3, middle.y * 0.16f), 0.5f),
                    outside = earth.Outside(middle);
        Vec3 green = patch < 0.5f ? glm::mix(lush, grass, patch * 2) : glm::mix(grass, dry, patch * 2 - 1);
        green = glm::mix(green, forest,
                         0.75f * glm::smoothstep(woods, std::max(land.hills, woods + 1),
                                                 glm::length(middle) + patch * 6 - 3));
        // Worn grass lies between the green and the soil.
        to.colour = outside > 0 ? glm::mix(dry, green, glm::smoothstep(-0.3f, 1.6f, outside))
                                : glm::mix(soil, trodden, Earth::Uneven(middle) * 0.9f);
        to.Triangle(p[0], p[1], p[2]);
    }
}

} // namespace rt
