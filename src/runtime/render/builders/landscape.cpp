/*
 * Tells how high the ground of a country lies at a point and how far that point is from roads,
 * open places and water. The constructor reads the recipe's rows once, stretches their places and
 * smooths the ways; the queries then only read. Height builds on the distances: ground near ways
 * and open places stays low and even, ridges raise it, and water pulls it under 0. Noise depends
 * on position and size alone, so the same point gets the same answer in every query.
 */
#include "runtime/render/builders/landscape.hpp"

#include <glm/gtc/noise.hpp>
#include <glm/gtx/spline.hpp>

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

constexpr float kStep = 24; // between points of a way
constexpr float kFar = 1e6f;

// Clamping the part makes points beyond an end measure to that end. The tiny minimum avoids a
// division by zero where a and b coincide.
float ToLine(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 along = b - a;
    const float part = std::clamp(glm::dot(p - a, along) / std::max(glm::dot(along, along), 1e-6f), 0.f, 1.f);
    return glm::distance(p, a + along * part);
}

// Needs at least one point. Indices past either end repeat the end point, so the curve has the
// four points it needs and still begins at the first one.
std::vector<Vec2> SoftCurve(const std::vector<Vec2>& through) {
    std::vector<Vec2> curve;
    const auto last = std::ptrdiff_t(through.size()) - 1;
    const auto at = [&](std::ptrdiff_t i) {
        return through[std::size_t(std::clamp(i, std::ptrdiff_t(0), last))];
    };
    for (std::ptrdiff_t i = 0; i < last; ++i) {
        // Points 60 apart give int(60 / 24) = 2 pieces of about 30; close ones still give one
        // piece.
        const int steps = std::max(1, int(glm::distance(at(i), at(i + 1)) / kStep));
        for (int k = 0; k < steps; ++k)
            curve.push_back(glm::catmullRom(at(i - 1), at(i), at(i + 1), at(i + 2), float(k) / float(steps)));
    }
    // Each piece leaves out its own end, as the next one starts there, so the very last point has
    // to be added.
    curve.push_back(through.back());
    return curve;
}

float ToNearest(const std::vector<Landscape::Way>& ways, Vec2 at) {
    float near = kFar;
    for (const auto& way : ways)
        near = std::min(near, way.To(at));
    return near;
}

} // namespace

// Adding the size moves each size to another part of the noise, so that the layers are not mere
// enlargements of one another.
float LandNoise(Vec2 at, float size) {
    return glm::perlin(at / size + size) * 1.4f;
}

float Landscape::Way::To(Vec2 at) const {
    float near = kFar;
    for (std::size_t i = 0; i + 1 < points.size(); ++i)
        near = std::min(near, ToLine(at, points[i], points[i + 1]));
    // Measured from the middle line first: 3 away from it on a way 10 wide gives -2, which is on
    // the way.
    return near - width * 0.5f;
}

// Rows of [width, x, y, x, y, ...]; those of ridges begin with [width, height, ...].
std::vector<Landscape::Way> Landscape::Ways(const Recipe& recipe, const char* name) const {
    std::vector<Way> ways;
    for (const auto& row : recipe.Rows(name)) {
        // The count alone tells the two forms apart: 5 numbers are a width and two points, 6 are a
        // width, a height and two points. An empty row counts as even and fails the test below.
        const std::size_t head = row.size() % 2 ? 1 : 2;
        if (row.size() < head + 4)
            throw RecipeError(std::string("\"") + name + "\" takes a width and two points or more");
        std::vector<Vec2> points;
        for (std::size_t i = head; i < row.size(); i += 2)
            points.push_back(Ground({row[i], row[i + 1]}));
        ways.push_back({row[0], head == 2 ? row[1] : 0, SoftCurve(points)});
    }
    return ways;
}

// Looking straight down gives a stretch of 1; a lean of 30 gives 2, so a place at y 100 on the map
// lies at 200 on the ground. The lower limit of 10 keeps the sine away from 0. The stretch must be
// set before any rows are read, as Ground uses it.
Landscape::Landscape(const Recipe& recipe)
    : stretch_(1 / std::sin(glm::radians(std::clamp(recipe.Number("lean", 90), 10.f, 90.f)))) {
    roads = Ways(recipe, "roads");
    paths = Ways(recipe, "paths");
    ridges_ = Ways(recipe, "ridges");
    rivers_ = Ways(recipe, "rivers");
    for (const auto& way : Ways(recipe, "coast"))
        coast_ = way.points;
    const auto rounds = [&](const char* name) {
        std::vector<Round> all;
        for (const auto& row : recipe.Rows(name)) {
            if (row.size() != 3)
                throw RecipeError(std::string("\"") + name + "\" takes rows of x, y and radius");
            all.push_back({Ground({row[0], row[1]}), row[2]});
        }
        return all;
    };
    open_ = rounds("open");
    lakes_ = rounds("lakes");
}

float Landscape::ToWay(Vec2 at) const {
    return std::min(ToNearest(roads, at), ToNearest(paths, at));
}

float Landscape::ToOpen(Vec2 at) const {
    float near = kFar;
    for (const Round& open : open_)
        near = std::min(near, glm::distance(at, open.at) - open.radius);
    return near;
}

float Landscape::ToWater(Vec2 at) const {
    float near = ToNearest(rivers_, at) + LandNoise(at, 45) * 6;
    const float ragged = LandNoise(at, 130) * 26 + LandNoise(at, 40) * 9;
    for (const Round& lake : lakes_)
        near = std::min(near, glm::distance(at, lake.at) - lake.radius + ragged);
    for (std::size_t i = 0; i + 1 < coast_.size(); ++i) // as high above the coast's line as it is
        if (at.x >= coast_[i].x && at.x < coast_[i + 1].x) {
            const float part = (at.x - coast_[i].x) / (coast_[i + 1].x - coast_[i].x);
            near = std::min(near, at.y - glm::mix(coast_[i].y, coast_[i + 1].y, part) + ragged);
        }
    return near;
}

float Landscape::Height(Vec2 at) const {
    const float free = std::min(ToWay(at), ToOpen(at));
    float height =
        7 + 3 * LandNoise(at, 260) + 9 * glm::smoothstep(20.f, 150.f, free) * (1 + LandNoise(at, 95));
    float mountain = 0;
    for (const Way& ridge : ridges_) {
        // 1 on the crest line, 0 a full width away from it. The curve below rounds it: half a
        // width away, 0.5 * 1.5 leaves 75% of the height.
        const float up = 1 - (ridge.To(at) + ridge.width * 0.5f) / ridge.width;
        if (up > 0)
            mountain = std::max(mountain, up * (2 - up) * ridge.height);
    }
    if (mountain > 0) {
        // Highest where the noise crosses 0, which breaks the ridge into peaks and saddles; the 0
        // further on keeps a mountain from becoming a pit.
        const float crest = 1 - std::abs(LandNoise(at, 260)) * 1.2f, rough = LandNoise(at, 75) * 0.1f;
        height += mountain * std::max(0.45f + 0.55f * crest + rough, 0.f) * glm::smoothstep(8.f, 190.f, free);
    }
    const float shore = ToWater(at);
    // At 60 from the shore the blend is exactly the plain height, so there is no step; from 22
    // inside the water the bottom is -16.
    return shore < 60 ? glm::mix(-16.f, height, glm::smoothstep(-22.f, 60.f, shore)) : height;
}

} // namespace rt
