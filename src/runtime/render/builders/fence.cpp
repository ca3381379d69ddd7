/*
 * Sets up the stakes one by one and then the rails, moving to.place for each piece from the frame
 * it was given, which is put back at the end for whatever is built next.
 */
#include "runtime/render/builders/builders.hpp"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>

namespace rt {

// A section along x of sharpened stakes on two rails; its outer side looks along z.
void BuildFence(MeshBuilder& to, const Recipe& recipe) {
    const float width = recipe.Number("width", 2), height = recipe.Number("height", 1.2f),
                thick = recipe.Number("stake", 0.15f) * 0.5f;
    const int stakes = std::max(1, recipe.Whole("stakes", 6, 40)), missing = recipe.Whole("missing", 0, 40);
    const Vec3 wood = recipe.Colour("colour", "fence"), rail = recipe.Colour("rail", "wood_dark"),
               cut = recipe.Colour("cut", "wood_cut");
    to.jitter = 0.05f;
    const float step = width / static_cast<float>(stakes);
    const Mat4 outer = to.place;
    for (int i = 0; i < stakes; ++i) {
        // Stakes stand in the middle of equal shares of the width: 6 over a width of 2 run from x
        // = -0.83 to 0.83.
        const float x = (static_cast<float>(i) + 0.5f) * step - width * 0.5f;
        // The missing stake is counted from 1 and leaves a stump of about a third of the height; 0
        // means none.
        const float tall = height * to.Random(0.88f, 1.1f) * (missing && i + 1 == missing ? 0.35f : 1);
        to.place = outer * glm::translate(Mat4(1), Vec3(x, -0.1f, to.Random(-0.02f, 0.02f))) *
                   glm::mat4_cast(FromEuler({to.Random(-3, 3), to.Random(0, 60), to.Random(-4, 4)}));
        to.colour = wood * to.Random(0.86f, 1.1f);
        to.Loft({{{}, thick, thick}, {{0, tall, 0}, thick * 0.9f, thick * 0.9f}},
                {.sides = 6, .capped = false});
        to.colour = cut;
        // The sharpened end starts with the stake's top ring, so the two meet without a gap.
        to.Loft({{{0, tall, 0}, thick * 0.9f, thick * 0.9f}, {{0, tall + thick * 2.6f, 0}, 0.006f, 0.006f}},
                {.sides = 6, .capped = false});
    }
    to.colour = rail;
    for (float y : {0.32f, 0.74f}) {
        to.place = outer * glm::translate(Mat4(1), Vec3(0, height * y, -thick * 1.1f)) *
                   glm::mat4_cast(FromEuler({0, 0, to.Random(-1.5f, 1.5f)}));
        to.Box({}, {width * 1.02f, 0.09f, 0.05f});
    }
    to.place = outer;
}

} // namespace rt
