#include "runtime/render/builders/ground.hpp"

#include "runtime/render/builders/builders.hpp"

#include <glm/gtc/noise.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <ranges>

namespace rt {
namespace {

constexpr float kSize = 82; // metres
// Past its last cell the land only fills the picture of who stands at its edge: the lines of the grid part.
constexpr std::array<float, 5> kPast{2, 5, 10, 17, 26};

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
        if (path.size() < 2)
            return;
        const float edge = recipe.Number("size", kSize) * 0.5f;
        GoOn(path[0], path[1], edge);
        GoOn(path.back(), path[path.size() - 2], edge);
    }
    // A path that leads out of the land ends out of sight.
    static void GoOn(std::vector<float>& end, const std::vector<float>& before, float edge) {
        if (std::max(std::abs(end[0]), std::abs(end[1])) < edge)
            return;
        const Vec2 at(end[0], end[1]), ahead = glm::normalize(at - Vec2(before[0], before[1])) * kPast.back();
        end[0] += ahead.x, end[1] += ahead.y;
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

std::vector<Corners> Faces(std::size_t row) { // of so many points
    std::vector<Corners> faces;
    const std::size_t across = row - 1;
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
    std::vector<std::vector<Corners>> around(points.size());
    for (const Corners& face : faces)
        for (const std::size_t corner : face)
            around[corner].push_back(face);
    // A face turned over would lie on its neighbours and flicker.
    const auto turnsOver = [&](const Corners& face) {
        const Vec2 a = points[face[0]], b = points[face[1]] - a, c = points[face[2]] - a;
        return b.x * c.y > b.y * c.x;
    };
    for (std::size_t i = 0; i < points.size(); ++i) {
        if (!moves[i])
            continue;
        constexpr float kStep = 0.05f;
        const Vec2 p = points[i], slope = Vec2(earth.Outside(p + Vec2(kStep, 0)) - outside[i],
                                               earth.Outside(p + Vec2(0, kStep)) - outside[i]) /
                                          kStep;
        Vec2 way = slope * (outside[i] / std::max(glm::dot(slope, slope), 0.3f));
        points[i] = p - way;
        for (; way != Vec2(0) && std::ranges::any_of(around[i], turnsOver); points[i] = p - way)
            way = glm::length(way) > kStep ? way * 0.5f : Vec2(0);
    }
}

// Where the lines of the grid lie, on both axes.
std::vector<float> Lines(int cells, float cell) {
    const float half = static_cast<float>(cells) * 0.5f * cell;
    std::vector<float> lines;
    for (const float past : kPast | std::views::reverse)
        lines.push_back(-half - past);
    for (int i = 0; i <= cells; ++i)
        lines.push_back(static_cast<float>(i) * cell - half);
    for (const float past : kPast)
        lines.push_back(half + past);
    return lines;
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
    const float cell = recipe.Number("size", kSize) / static_cast<float>(std::max(cells, 1));
    const Vec3 grass = recipe.Colour("grass", "grass"), lush = recipe.Colour("lush", "grass_lush"),
               dry = recipe.Colour("dry", "grass_dry"), soil = recipe.Colour("soil", "sand"),
               trodden = recipe.Colour("trodden", "sand_dark"),
               forest = recipe.Colour("forest", "forest_floor");
    const float woods = recipe.Number("woods", land.flat * 1.25f);
    const std::vector<float> lines = Lines(cells, cell);
    constexpr float kMost = 0.25f; // farther astray, points could turn a face over
    std::vector<Vec2> points;
    for (const float z : lines)
        for (const float x : lines) {
            points.emplace_back(x + to.Random(-kMost, kMost) * cell, z);
            points.back().y += to.Random(-kMost, kMost) * cell;
        }
    const auto faces = Faces(lines.size());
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
