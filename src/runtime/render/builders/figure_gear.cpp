/*
 * Adds what a figure carries and has suffered: a backpack with a bedroll, a tool in the right
 * hand, and wounds. The methods set colour, jitter and the bone to hang on in the shared builder,
 * then add boxes and beams. A setting lasts until it is assigned again, so moving a line can
 * recolour a piece or tie it to another bone.
 */
#include "runtime/render/builders/figure.hpp"

#include <fmt/format.h>
#include <glm/gtc/matrix_transform.hpp>

namespace rt {

void Figure::Backpack() {
    const Vec3 cloth = recipe.Colour("backpack", "canvas");
    to.jitter = 0.03f;
    to.hold = On(Chest);
    to.colour = cloth;
    to.Box({0, 1.07f, -0.235f}, {0.31f, 0.38f, 0.18f}, 0.9f, 0.025f);
    to.colour = cloth * 0.85f;
    to.Box({0, 1.4f, -0.23f}, {0.32f, 0.09f, 0.2f}, 0.85f, 0.02f); // lid
    to.Box({0, 1.1f, -0.345f}, {0.21f, 0.17f, 0.07f}, 0.9f);
    for (float s : {-1.f, 1.f})
        to.Box({s * 0.175f, 1.09f, -0.23f}, {0.06f, 0.15f, 0.12f}, 0.9f);
    to.colour = leather;
    for (float s : {-1.f, 1.f}) {
        Sew(leather, s * 0.125f, 0.036f, 1.1f, 1.47f, 0.018f);
        to.Box({s * 0.125f, 1.455f, -0.01f}, {0.038f, 0.05f, 0.29f});
        to.Box({s * 0.07f, 1.25f, -0.335f}, {0.024f, 0.19f, 0.03f});
    }
    to.colour = recipe.Colour("bedroll", "cloth_ochre");
    to.Beam({-0.2f, 1.535f, -0.25f}, {0.2f, 1.535f, -0.25f}, 0.062f, 0.062f, 8);
    to.colour = leather;
    // Straps run around the same axis as the roll, and their 0.068 against its 0.062 keeps the
    // leather outside the cloth.
    for (float x : {-0.11f, 0.09f})
        to.Beam({x, 1.535f, -0.25f}, {x + 0.025f, 1.535f, -0.25f}, 0.068f, 0.068f, 8);
}

// Lies in the right hand and points forward.
void Figure::Tool(const std::string& kind) {
    // A stouter figure holds the tool further out: a girth of 1.5 adds 0.06 to the hand's x, a
    // girth of 1 adds nothing.
    const float x = Skeleton::position[HandR].x + (girth - 1) * 0.12f, y = 0.825f;
    const Vec3 steel = PaletteColour("steel"), edge = PaletteColour("steel_light");
    to.hold = On(HandR);
    to.jitter = 0.02f;
    to.colour = PaletteColour("wood_light");
    if (kind == "axe") {
        to.Beam({x, y, -0.18f}, {x, y + 0.02f, 0.46f}, 0.017f, 0.019f, 6);
        to.colour = steel;
        to.Box({x, y - 0.07f, 0.42f}, {0.032f, 0.12f, 0.08f});
        to.colour = PaletteColour("paint_red");
        // Slightly wider and longer than the steel but less tall, so the paint shows as a band
        // around the head instead of vanishing inside it.
        to.Box({x, y - 0.045f, 0.415f}, {0.036f, 0.05f, 0.1f});
        to.colour = edge;
        to.Box({x, y - 0.135f, 0.42f}, {0.012f, 0.07f, 0.15f}, 0.65f);
    } else if (kind == "bat") {
        to.Beam({x, y, -0.1f}, {x, y + 0.02f, 0.62f}, 0.018f, 0.04f, 7);
        to.colour = leather;
        to.Beam({x, y, -0.11f}, {x, y + 0.006f, 0.08f}, 0.022f, 0.022f, 6);
    } else if (kind == "machete") {
        to.colour = leather;
        to.Box({x, y - 0.02f, 0.01f}, {0.03f, 0.04f, 0.16f});
        to.colour = edge;
        to.Box({x, y - 0.035f, 0.32f}, {0.01f, 0.07f, 0.46f}, 0.92f);
    } else {
        throw RecipeError(fmt::format("no tool \"{}\"", kind));
    }
}

void Figure::Wounds() {
    to.jitter = 0.03f;
    const Vec3 blood = PaletteColour("blood"), dark = PaletteColour("blood_dark");
    if (recipe.Flag("torn")) { // ribs show through the cloth
        Sew(skin * 0.85f, -0.085f, 0.13f, 1.1f, 1.29f, 0.008f, 0.6f);
        for (float y : {1.13f, 1.18f, 1.23f})
            Sew(dark, -0.08f, 0.08f, y, y + 0.016f, 0.011f);
    }
    Sew(blood, 0.09f, 0.1f, 1.26f, 1.37f, 0.009f, 0.5f);
    Sew(dark, 0.06f, 0.035f, 1.17f, 1.28f, 0.01f);
    // Sets the bone on each call because the stains move with different limbs; after the last one
    // the builder still holds on to the right forearm.
    const auto stain = [&](Vec3 at, Vec3 size, int bone) {
        to.colour = blood;
        to.hold = On(bone);
        to.Box(at, size, 0.7f);
    };
    stain({-0.1f, 0.68f, 0.09f}, {0.055f, 0.1f, 0.03f}, LegL);
    stain({0.265f, 0.98f, 0.04f}, {0.05f, 0.08f, 0.03f}, ForearmR);
}

} // namespace rt
