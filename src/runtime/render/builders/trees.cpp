/*
 * Builds three full-size trees, each from a lofted trunk and a crown or branches hung on it. The
 * helpers place their points by turns around the vertical axis and draw in the builder's current
 * colour, so the caller sets that before calling them. In the pine and the leafy tree, jitter and
 * lift are raised only once the wood is laid, which keeps them to the foliage. Heights are shares
 * of the recipe's height, and trunks start 0.2 below ground.
 */
#include "runtime/render/builders/builders.hpp"

#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

// Angles are in whole turns: 0 points along x and 0.25 along z. Values below 0 or above 1 just
// wrap round, so callers may add jitter freely.
Vec3 Around(float turns, float radius, float y = 0) {
    const float angle = turns * glm::two_pi<float>();
    return {std::cos(angle) * radius, y, std::sin(angle) * radius};
}

// A tier of hanging boughs: a cone whose rim goes out and in, with the tips drooping.
void Tier(MeshBuilder& to, Vec3 foot, float radius, float height, int boughs) {
    // The colour on entry is the tier's base shade; it is varied per facet and put back at the
    // end. The inside point sits a little above the foot, which makes the underside hollow.
    const Vec3 green = to.colour, top = foot + Vec3(0, height, 0), inside = foot + Vec3(0, height * 0.18f, 0);
    std::vector<Vec3> rim, shoulder;
    const float turn = to.Random(0, 1);
    for (int i = 0; i < boughs * 2; ++i) {
        // Rim points alternate between tips and gaps. The jitter is at most 0.2 of a step, so
        // neighbours stay at least 0.6 of a step apart and never change order, which would fold
        // the facets over.
        const float at =
            (static_cast<float>(i) + turn + to.Random(-0.2f, 0.2f)) / static_cast<float>(boughs * 2);
        const bool tip = i % 2 == 0;
        const float out = radius * (tip ? to.Random(0.95f, 1.12f) : to.Random(0.7f, 0.8f));
        rim.push_back(foot + Around(at, out, tip ? -0.1f * radius : 0.07f * radius));
        if (tip)
            shoulder.push_back(foot + Around(at, radius * 0.42f, height * 0.52f));
    }
    const std::size_t n = rim.size();
    // Each pass covers one bough, from its tip over the gap to the next tip. The shoulders hold
    // one point per tip, hence i / 2, and the modulo closes the ring: with 7 boughs the last pass
    // uses rim points 12, 13 and 0, and shoulders 6 and 0.
    for (std::size_t i = 0; i < n; i += 2) {
        const Vec3 tip = rim[i], gap = rim[(i + 1) % n], next = rim[(i + 2) % n];
        const Vec3 up = shoulder[i / 2], upNext = shoulder[(i / 2 + 1) % shoulder.size()];
        to.colour = green;
        to.Triangle(tip, up, gap);
        to.Triangle(gap, up, upNext);
        to.Triangle(gap, upNext, next);
        to.colour = green * 1.06f;
        to.Triangle(up, top, upNext);
        // The underside is darkened to set it off from the top of the boughs.
        to.colour = green * 0.62f;
        to.Triangle(inside, tip, gap);
        to.Triangle(inside, gap, next);
    }
    to.colour = green;
}

void Branch(MeshBuilder& to, Vec3 from, float turns, float length, float radius, int forks) {
    // The second stretch is steeper than the first, so the branch curves upwards. At length 1 the
    // elbow is 0.41 out and 0.33 up, the end 0.75 out and 0.85 up.
    const Vec3 out = Around(turns, length * 0.75f, length * 0.6f);
    const Vec3 elbow = from + out * 0.55f, end = from + out + Vec3(0, length * 0.25f, 0);
    to.Beam(from, elbow, radius, radius * 0.65f, 4, false);
    to.Beam(elbow, end, radius * 0.65f, radius * 0.12f, 4, false);
    // Twigs are made with no forks, so the recursion stops after one level. Twig 0 leaves three
    // quarters of the way to the elbow and twig 1 at the elbow; a third would start past the end
    // of that beam.
    for (int i = 0; i < forks; ++i)
        Branch(to, glm::mix(from, elbow, 0.75f + 0.25f * static_cast<float>(i)),
               turns + (i % 2 ? -0.13f : 0.14f), length * 0.5f, radius * 0.5f, 0);
}

// Roots that grip the ground; they keep a trunk from looking stuck in.
void Roots(MeshBuilder& to, float radius, int count) {
    for (int i = 0; i < count; ++i) {
        const float at = (static_cast<float>(i) + to.Random(-0.2f, 0.2f)) / static_cast<float>(count);
        // A root starts inside the trunk and ends below ground, so neither end shows. For a radius
        // of 0.2 it runs from 0.1 out and 0.26 up to 0.46 out and 0.08 down.
        to.Beam(Around(at, radius * 0.5f, radius * 1.3f), Around(at, radius * 2.3f, -0.08f), radius * 0.45f,
                radius * 0.15f, 4, false);
    }
}

} // namespace

void BuildPine(MeshBuilder& to, const Recipe& recipe) {
    const float height = recipe.Number("height", 5.2f), width = recipe.Number("width", 3.3f) * 0.5f;
    const int tiers = std::max(2, recipe.Whole("tiers", 5, 12));
    const Vec3 low = recipe.Colour("leaf", "pine_dark"), high = recipe.Colour("leafTop", "pine_light");
    to.colour = recipe.Colour("bark", "bark");
    to.Loft({{{0, -0.2f, 0}, width * 0.16f, width * 0.16f},
             {{0, 0.25f, 0}, width * 0.1f, width * 0.1f},
             {{0, height * 0.75f, 0}, 0.04f, 0.04f}},
            {.sides = 6, .wobble = 0.06f, .capped = false});
    const float foot = height * recipe.Number("stem", 0.17f), crown = height - foot;
    to.jitter = 0.07f;
    to.lift = 0.12f;
    for (int i = 0; i < tiers; ++i) {
        const float up = static_cast<float>(i) / static_cast<float>(tiers);
        const float y = foot + crown * (up * 0.94f + 0.05f * up * up);
        // Lower tiers take 0.62 of the height that is left, the last one all of it, so the tip
        // meets the full height. The minimum of 0.16 of the height, applied below, can push the
        // tip beyond that when there are many tiers.
        const float tall = (height - y) * (i + 1 == tiers ? 1 : 0.62f);
        to.colour = glm::mix(low, high, up * up * 0.6f + up * 0.4f);
        // Upper tiers are narrower and have fewer boughs: with 5 tiers the counts are 7, 7, 6, 6,
        // 5.
        Tier(to, {to.Random(-0.05f, 0.05f), y, to.Random(-0.05f, 0.05f)},
             width * (1 - up * 0.78f) * to.Random(0.93f, 1.06f), std::max(tall, height * 0.16f),
             i < tiers / 2   ? 7
             : i + 1 < tiers ? 6
                             : 5);
    }
}

void BuildLeafyTree(MeshBuilder& to, const Recipe& recipe) {
    const float height = recipe.Number("height", 4.8f), width = recipe.Number("width", 3.2f) * 0.5f;
    const float stem = height * recipe.Number("stem", 0.42f), thick = recipe.Number("trunk", 0.2f);
    const int clumps = recipe.Whole("clumps", 6, 20);
    const Vec3 leaf = recipe.Colour("leaf", "leaf"), top = recipe.Colour("leafTop", "leaf_light");
    // Both the top of the stem and its direction: lean * 0.5 is the point halfway up the axis. The
    // trunk runs on to 1.15 of it, into the crown.
    const Vec3 lean(to.Random(-0.2f, 0.2f), stem, to.Random(-0.2f, 0.2f));
    to.colour = recipe.Colour("bark", "bark");
    to.Loft({{{0, -0.2f, 0}, thick * 1.5f, thick * 1.5f},
             {{0, 0.3f, 0}, thick, thick},
             {lean * 0.6f, thick * 0.8f, thick * 0.8f},
             {lean * 1.15f, thick * 0.6f, thick * 0.6f}},
            {.sides = 7, .wobble = 0.06f, .capped = false});
    Roots(to, thick, 4);
    if (recipe.Has("marks")) { // dark strokes on pale bark
        to.colour = recipe.Colour("marks", "bark_dark");
        for (int i = 0; i < 7; ++i) {
            const float up = to.Random(0.12f, 0.95f), at = to.Random(0, 1);
            // The distance from the axis shrinks with height to follow the tapering trunk, so the
            // strokes stay at its surface.
            const Vec3 middle = lean * up + Around(at, thick * (1 - 0.22f * up), 0);
            to.Box(middle, {thick * 0.75f, 0.045f, thick * 0.75f});
        }
    }
    const float crown = height - stem;
    for (int i = 0; i < 4; ++i) {
        const float at = static_cast<float>(i) / 4 + 0.1f;
        to.colour = recipe.Colour("bark", "bark");
        // Limbs start within the trunk and end inside the big middle blob, which hides their tips.
        to.Beam(lean * 0.85f, lean + Around(at, width * 0.6f, crown * 0.3f), thick * 0.4f, thick * 0.15f, 4,
                false);
    }
    to.jitter = 0.06f;
    to.lift = 0.2f;
    to.colour = glm::mix(leaf, top, 0.35f);
    // The core reaches from 0.02 to 1.02 of the crown's height, so it fills the middle whatever
    // the number of clumps.
    to.Blob(lean + Vec3(0, crown * 0.52f, 0), {width * 0.78f, crown * 0.5f, width * 0.78f}, 0.16f);
    for (int i = 0; i < clumps; ++i) {
        // One draw sets height, shade and distance: higher clumps are lighter and sit closer in,
        // at 0.73 of the width for 0.15 and 0.56 for 0.62, which rounds off the crown.
        const float up = to.Random(0.15f, 0.62f), size = width * to.Random(0.4f, 0.56f);
        to.colour = glm::mix(leaf, top, up);
        to.Blob(lean + Around((static_cast<float>(i) + to.Random(-0.15f, 0.15f)) / static_cast<float>(clumps),
                              width * (0.78f - up * 0.35f), crown * up),
                {size, size * 0.8f, size}, 0.2f, i % 3 ? 0 : 1);
    }
}

void BuildDeadTree(MeshBuilder& to, const Recipe& recipe) {
    const float height = recipe.Number("height", 4), thick = recipe.Number("trunk", 0.2f);
    to.colour = recipe.Colour("bark", "bark_dead");
    to.jitter = 0.07f;
    const Vec3 bend(0.08f * height, height, 0.05f * height);
    // The sideways part grows with the square of the height, so the trunk leaves the ground
    // upright and bends towards the top. At height 4, halfway up, it is 0.08 off in x, against
    // 0.32 at the tip. Branches use the same curve and so start on the axis.
    const auto at = [&](float up) { return Vec3(bend.x * up * up, bend.y * up, bend.z * up * up); };
    to.Loft({{{0, -0.2f, 0}, thick * 1.6f, thick * 1.6f},
             {at(0.08f), thick, thick},
             {at(0.35f), thick * 0.72f, thick * 0.72f},
             {at(0.7f), thick * 0.42f, thick * 0.42f},
             {at(1), 0.015f, 0.015f}},
            {.sides = 6, .wobble = 0.08f, .capped = false});
    Roots(to, thick, 5);
    const int branches = recipe.Whole("branches", 6, 20);
    for (int i = 0; i < branches; ++i) {
        // Six branches start at 0.34, 0.43, 0.51, 0.6, 0.69 and 0.77 of the height. Each turns
        // 0.382 of a circle, about 137 degrees, from the last, so they don't stack above one
        // another; higher ones are shorter and thinner, and only the lowest three fork.
        const float up = 0.34f + 0.52f * static_cast<float>(i) / static_cast<float>(std::max(branches, 1));
        Branch(to, at(up), static_cast<float>(i) * 0.382f + to.Random(-0.05f, 0.05f),
               height * (0.42f - 0.26f * up), thick * (0.55f - 0.4f * up), i < 3 ? 1 : 0);
    }
}

} // namespace rt
