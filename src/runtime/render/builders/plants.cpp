/*
 * Turns a recipe into a rock, a bush or a tuft of grass by adding simple shapes to the mesh
 * builder. The builder carries running state: colour, jitter, lift and skyward are set first and
 * hold for the shapes that follow, so moving an assignment changes other shapes. Sizes in the
 * recipe are full breadths and are halved on reading, because the shapes are laid out from their
 * middles. Scatter comes from the builder's own Random.
 */
#include "runtime/render/builders/builders.hpp"

#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include <cmath>

namespace rt {

void BuildRocks(MeshBuilder& to, const Recipe& recipe) {
    const Vec3 size = recipe.Vector("size", {1.6f, 1, 1.4f}) * 0.5f, stone = recipe.Colour("colour", "stone");
    const int pebbles = recipe.Whole("pebbles", 3, 30);
    to.jitter = 0.05f;
    to.lift = 0.1f;
    to.colour = stone;
    to.Stone({0, size.y * 0.6f, 0}, size * 1.15f);
    for (int i = 0; i < pebbles; ++i) {
        // Pebbles lie on an ellipse 1.2 times the rock's half size, so they peep out around its
        // foot. The divisor shrinks later ones: pebble 4 is divided by 2, so its share is 0.09 to
        // 0.25 instead of 0.18 to 0.5.
        const float angle = to.Random(0, glm::two_pi<float>()),
                    part = to.Random(0.18f, 0.5f) / (1 + 0.25f * static_cast<float>(i));
        to.colour = stone * to.Random(0.88f, 1.06f);
        to.Stone({std::cos(angle) * size.x * 1.2f, size.y * part * 0.4f, std::sin(angle) * size.z * 1.2f},
                 size * part, 0);
    }
    if (recipe.Has("moss")) {
        to.colour = recipe.Colour("moss", "moss");
        to.Blob({size.x * 0.1f, size.y * 1.42f, 0}, {size.x * 0.6f, size.y * 0.2f, size.z * 0.55f}, 0.3f, 0);
    }
}

void BuildBush(MeshBuilder& to, const Recipe& recipe) {
    const float size = recipe.Number("size", 1.2f) * 0.5f;
    const Vec3 leaf = recipe.Colour("leaf", "leaf"), top = recipe.Colour("leafTop", "leaf_light");
    const int clumps = recipe.Whole("clumps", 4, 12), fruit = recipe.Whole("fruit", 0, 60);
    to.jitter = 0.07f;
    to.lift = 0.22f;
    std::vector<Vec4> heaps; // middle and radius
    for (int i = 0; i < clumps; ++i) {
        const float angle =
            glm::two_pi<float>() * (static_cast<float>(i) + to.Random(0, 0.5f)) / static_cast<float>(clumps);
        // Clump 0 is the large core in the middle; the others ring it at 0.62 of the size. At the
        // default 1.2 the core's radius is 0.51 and the ring's are 0.3 to 0.41, set 0.37 out, so
        // they overlap the core.
        const float radius = size * (i ? to.Random(0.5f, 0.68f) : 0.85f), out = i ? size * 0.62f : 0;
        heaps.emplace_back(std::cos(angle) * out, radius * 0.62f, std::sin(angle) * out, radius);
        to.colour = glm::mix(leaf, top, to.Random(0, 0.7f));
        to.Blob(Vec3(heaps.back()), Vec3(radius, radius * 0.85f, radius), 0.22f, i ? 0 : 1);
    }
    to.lift = 0;
    // The empty check keeps the modulo below from dividing by zero when there are no clumps. Fruit
    // is dealt to the clumps in turn.
    for (int i = 0; i < fruit && !heaps.empty(); ++i) {
        const Vec4 heap = heaps[static_cast<std::size_t>(i) % heaps.size()];
        // The height is at least 0.15, so the vector can't have zero length when normalized, and
        // fruit stays on the upper half.
        const Vec3 out = glm::normalize(Vec3(to.Random(-1, 1), to.Random(0.15f, 1), to.Random(-1, 1)));
        to.colour = recipe.Colour("fruitColour", "berry");
        to.Box(Vec3(heap) + out * heap.w * Vec3(1, 0.86f, 1) - Vec3(0, 0.04f, 0), Vec3(0.08f), 0.8f);
    }
}

// Tufts of blades, each a bent leaf seen from both sides; flowers stand between them.
void BuildGrass(MeshBuilder& to, const Recipe& recipe) {
    const int blades = recipe.Whole("blades", 7, 60), flowers = recipe.Whole("flowers", 0, 30);
    const float height = recipe.Number("height", 0.4f), spread = recipe.Number("spread", 0.25f),
                width = recipe.Number("width", 0.07f) * 0.5f;
    const Vec3 green = recipe.Colour("colour", "grass_blade"), tips = recipe.Colour("tips", "grass_tip");
    to.skyward = 0.85f;
    to.jitter = 0.1f;
    // Also hands back the angle, so a blade can lean away from the centre. The square root spreads
    // feet evenly over the disc: a draw of 0.25 lands at half the spread, and that inner circle
    // holds a quarter of the area.
    const auto spot = [&](float& angle) {
        angle = to.Random(0, glm::two_pi<float>());
        const float out = std::sqrt(to.Random(0, 1)) * spread;
        return Vec3(std::cos(angle) * out, -0.02f, std::sin(angle) * out);
    };
    for (int i = 0; i < blades; ++i) {
        float angle = 0;
        // The foot has to be declared first: spot writes the angle that the outward direction then
        // reads.
        const Vec3 foot = spot(angle), away(std::cos(angle), 0, std::sin(angle)),
                   side = Vec3(-away.z, 0, away.x) * width;
        const float tall = height * to.Random(0.55f, 1);
        const Vec3 tip = foot + away * tall * to.Random(0.2f, 0.55f) + Vec3(0, tall, 0);
        to.colour = glm::mix(green, tips, to.Random(0, 1));
        to.Triangle(foot - side, tip, foot + side);
        to.Triangle(foot + side, tip, foot - side);
    }
    for (int i = 0; i < flowers; ++i) {
        float angle = 0;
        const Vec3 foot = spot(angle);
        const float tall = height * to.Random(0.8f, 1.25f), size = recipe.Number("flowerSize", 0.12f) * 0.5f;
        const Vec3 head = foot + Vec3(std::cos(angle), 0, std::sin(angle)) * 0.05f + Vec3(0, tall, 0);
        to.colour = green;
        const Vec3 side(std::sin(angle) * 0.015f, 0, -std::cos(angle) * 0.015f);
        to.Triangle(foot - side, head, foot + side);
        to.Triangle(foot + side, head, foot - side);
        to.colour = recipe.Colour("petals", "petal_white");
        for (int petal = 0; petal < 5; ++petal) {
            // Adding the flower's own angle keeps the five petals of neighbouring flowers from
            // lining up.
            const float turn = glm::two_pi<float>() * static_cast<float>(petal) / 5 + angle;
            const Vec3 out = Vec3(std::cos(turn), 0.25f, std::sin(turn)) * size * 1.5f,
                       across = Vec3(-std::sin(turn), 0, std::cos(turn)) * size * 0.6f;
            to.Triangle(head, head + out + across, head + out - across);
            to.Triangle(head, head + out - across, head + out + across);
        }
        to.colour = recipe.Colour("heart", "petal_yellow");
        to.Box(head, Vec3(size * 0.8f, size * 0.7f, size * 0.8f), 0.6f);
    }
}

} // namespace rt
