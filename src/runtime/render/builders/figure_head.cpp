/*
 * Builds the head from the neck up as stacked rings and small boxes: skull, face, hair, then a hat
 * if one is named. Head gives the builder a place that starts at the neck joint and is scaled by
 * the size of the head, and Face, Hair and Hat draw in it, so they count on being called from
 * there. Hair also looks at the recipe's hat, since it leaves out its top layer under one. Names
 * of hair or hats that no branch knows end in a RecipeError.
 */
#include "runtime/render/builders/figure.hpp"

#include <fmt/format.h>
#include <glm/gtc/matrix_transform.hpp>

namespace rt {

// Skull, beard, hair and most hats share these sides and this turn. Their corners thus fall at the
// same angles, and a layer slightly larger than the one beneath covers it without corners poking
// through.
static constexpr MeshBuilder::LoftStyle kRound{.sides = 8, .turn = 0.5f};

// Takes the height, the reach sideways, the reach front to back and a shift forward. The ring
// hangs on the head bone alone, so whatever is made of such rings turns as one piece.
static Ring Level(float y, float x, float z, float ahead) {
    return {{0, y, ahead}, x, z, Figure::On(Head), 0.8f};
}

// Heights here count from the neck joint, before headSize.
void Figure::Head() {
    // Kept to be put back at the end, because the scaled place below is meant for the head alone.
    const Mat4 outer = to.place;
    to.jitter = 0.02f;
    to.colour = skin * 0.9f;
    // The neck is made before the scaling, so it fits the body whatever the head's size. Its lower
    // ring is shared between chest and head and bends with both. At 1.6 it ends inside the skull,
    // which begins at 1.545 for a headSize of 1. Within this class plain Head means the method,
    // hence rt::Head for the bone.
    to.Loft({{{0, 1.46f, -0.005f}, 0.068f, 0.066f, Between(Chest, rt::Head, 0.2f)},
             {{0, 1.6f, 0.01f}, 0.064f, 0.064f, On(rt::Head)}},
            {.sides = 7});
    to.hold = On(rt::Head);
    // Scaling comes first and the move second, so the head grows from the joint and stays on the
    // neck. With a headSize of 1.2 the top ring at 0.325 lands at 1.525 + 0.39 = 1.915.
    to.place = outer * glm::translate(Mat4(1), Vec3(0, 1.525f, 0)) * glm::scale(Mat4(1), Vec3(headSize));
    to.colour = skin;
    to.Loft({Level(0.02f, 0.062f, 0.065f, 0.03f), Level(0.055f, 0.092f, 0.1f, 0.026f),
             Level(0.13f, 0.116f, 0.122f, 0.016f), Level(0.22f, 0.122f, 0.13f, 0.008f),
             Level(0.295f, 0.1f, 0.11f, 0), Level(0.325f, 0.05f, 0.06f, 0)},
            kRound);
    Face();
    const std::string worn = recipe.Text("hat", "");
    Hair(recipe.Text("hair", "short"));
    if (!worn.empty())
        Hat(worn);
    // Without this, whatever is built next would be scaled and raised like the head.
    to.place = outer;
}

void Figure::Face() {
    const Vec3 dark = PaletteColour("ink");
    to.colour = skin * 0.93f;
    to.Box({0, 0.115f, 0.142f}, {0.034f, 0.055f, 0.045f}, 0.55f);
    for (float s : {-1.f, 1.f})
        to.Box({s * 0.122f, 0.115f, 0.005f}, {0.028f, 0.06f, 0.045f}, 1.1f); // ears
    for (float s : {-1.f, 1.f}) {
        if (infected) {
            to.colour = skin * 0.5f;
            to.Box({s * 0.05f, 0.143f, 0.127f}, {0.058f, 0.052f, 0.02f});
            to.colour = recipe.Colour("eyes", "eye_infected");
            // The glow stays in the builder until it is changed, so it goes back to 0 right after
            // the eye; otherwise teeth and hair would shine too.
            to.glow = 0.8f;
            to.Box({s * 0.047f, 0.155f, 0.133f}, {0.03f, 0.022f, 0.02f});
            to.glow = 0;
        } else {
            to.colour = PaletteColour("eye_white");
            to.Box({s * 0.049f, 0.15f, 0.126f}, {0.042f, 0.036f, 0.02f});
            to.colour = dark;
            // The dark part lies 0.004 in front of the white to be seen, and 0.003 nearer the
            // nose, which turns both eyes slightly inward.
            to.Box({s * 0.046f, 0.15f, 0.13f}, {0.023f, 0.036f, 0.02f});
            to.colour = hair * 0.85f;
            to.Box({s * 0.051f, 0.196f, 0.127f}, {0.056f, 0.016f, 0.026f});
        }
    }
    // Sickness goes before the beard: an infected figure gets the jaw even if the recipe asks for
    // a beard.
    if (infected) { // a hanging jaw with a few teeth
        to.colour = PaletteColour("blood_dark");
        to.Box({0, 0.05f, 0.122f}, {0.08f, 0.048f, 0.02f}, 0.9f);
        to.colour = PaletteColour("bone");
        for (float x : {-0.024f, 0.004f, 0.026f})
            to.Box({x, 0.08f, 0.126f}, {0.015f, 0.017f, 0.02f});
    } else if (recipe.Flag("beard")) {
        to.colour = hair;
        // The beard is a shell around the lower skull. At height 0.1 it reaches 0.119 sideways
        // where the skull reaches about 0.106, so no skin shows through.
        to.Loft({Level(-0.015f, 0.05f, 0.05f, 0.05f), Level(0.035f, 0.098f, 0.108f, 0.028f),
                 Level(0.1f, 0.119f, 0.122f, 0.02f)},
                kRound);
        to.Box({0, 0.09f, 0.138f}, {0.085f, 0.024f, 0.03f}, 0.7f);
    } else {
        to.colour = skin * 0.62f;
        to.Box({0, 0.072f, 0.13f}, {0.05f, 0.012f, 0.01f});
    }
}

void Figure::Hair(const std::string& style) {
    if (style == "none")
        return;
    to.colour = hair;
    to.jitter = 0.06f;
    const bool covered = recipe.Has("hat");
    // This style returns early: it gets neither the shell of hair below nor the top layer, with or
    // without a hat.
    if (style == "thin") { // what the sickness left
        to.Box({0.03f, 0.3f, -0.03f}, {0.12f, 0.035f, 0.15f}, 0.6f);
        to.Box({0, 0.12f, -0.115f}, {0.19f, 0.08f, 0.04f}, 0.8f);
        return;
    }
    // Sides and back; a fringe above them unless a hat sits there.
    to.Loft({Level(style == "long" ? -0.05f : 0.1f, 0.115f, 0.09f, -0.055f),
             Level(0.2f, 0.132f, 0.115f, -0.032f), Level(0.235f, 0.132f, 0.118f, -0.03f)},
            kRound);
    // This layer reaches 0.134 sideways at its foot and a cap only 0.137, so uneven hair could
    // show through the hat.
    if (!covered)
        to.Loft({Level(0.22f, 0.134f, 0.143f, 0.004f), Level(0.3f, 0.122f, 0.135f, 0.002f),
                 Level(0.352f, 0.068f, 0.08f, -0.01f)},
                {.sides = 8, .turn = 0.5f, .wobble = 0.05f});
    // Tail and crest are additions to the shell that short hair has too; only "long" changes the
    // shell itself, by lowering its first ring.
    if (style == "tail") {
        to.Box({0, 0.2f, -0.16f}, {0.07f, 0.07f, 0.06f});
        to.Box({0, 0.02f, -0.185f}, {0.045f, 0.2f, 0.05f}, 1.7f);
    } else if (style == "crest") {
        // "short" and "long" are complete by now, so the last branch merely stops names that
        // nothing above knows.
        to.Box({0, 0.3f, -0.02f}, {0.045f, 0.11f, 0.22f}, 0.8f);
    } else if (style != "short" && style != "long") {
        throw RecipeError(fmt::format("no hair style \"{}\"", style));
    }
}

void Figure::Hat(const std::string& kind) {
    to.jitter = 0.03f;
    to.colour = hat;
    if (kind == "cap") {
        to.Loft({Level(0.215f, 0.137f, 0.146f, -0.002f), Level(0.3f, 0.126f, 0.134f, -0.006f),
                 Level(0.355f, 0.07f, 0.076f, -0.01f)},
                kRound);
        to.colour = hat * 0.8f;
        to.Box({0, 0.216f, 0.185f}, {0.2f, 0.02f, 0.13f}, 0.9f);
        to.colour = PaletteColour("cloth_cream");
        to.Box({0, 0.25f, 0.132f}, {0.075f, 0.055f, 0.02f}, 0.8f);
    } else if (kind == "beanie") {
        to.Loft({Level(0.25f, 0.133f, 0.141f, 0), Level(0.33f, 0.112f, 0.12f, -0.01f),
                 Level(0.385f, 0.045f, 0.05f, -0.02f)},
                kRound);
        to.colour = hat * 0.8f;
        // The folded rim: wider than the crown, 0.141 against 0.133, and overlapping its foot so
        // that no gap opens between them.
        to.Loft({Level(0.205f, 0.141f, 0.149f, 0), Level(0.262f, 0.14f, 0.148f, 0)}, kRound);
    } else if (kind == "fur") { // with ear flaps
        to.Loft({Level(0.24f, 0.138f, 0.142f, -0.004f), Level(0.36f, 0.125f, 0.13f, -0.01f),
                 Level(0.385f, 0.08f, 0.08f, -0.01f)},
                kRound);
        to.colour = recipe.Colour("fur", "fur");
        to.Box({0, 0.215f, 0.135f}, {0.22f, 0.1f, 0.05f}, 0.9f);
        for (float s : {-1.f, 1.f})
            to.Box({s * 0.14f, 0.06f, -0.015f}, {0.045f, 0.22f, 0.14f});
        to.Box({0, 0.12f, -0.14f}, {0.22f, 0.17f, 0.045f});
    } else if (kind == "straw") {
        to.Loft({Level(0.24f, 0.135f, 0.14f, 0), Level(0.37f, 0.105f, 0.11f, 0)}, kRound);
        // The brim falls from 0.25 at the crown to 0.215 at its outer edge, where it is about
        // twice as wide as the crown.
        to.Loft({Level(0.215f, 0.27f, 0.27f, 0), Level(0.25f, 0.14f, 0.145f, 0)}, {.sides = 10});
        to.colour = PaletteColour("cloth_red");
        // The ribbon starts where the brim meets the crown and stays some millimetres outside the
        // straw all the way up.
        to.Loft({Level(0.25f, 0.139f, 0.144f, 0), Level(0.285f, 0.134f, 0.138f, 0)}, kRound);
    } else if (kind == "helmet") {
        to.Loft(
            {Level(0.22f, 0.142f, 0.15f, 0), Level(0.31f, 0.13f, 0.138f, 0), Level(0.375f, 0.07f, 0.08f, 0)},
            kRound);
        to.Box({0, 0.22f, 0.165f}, {0.22f, 0.018f, 0.09f}, 0.85f);
        to.colour = hat * 0.85f;
        // "worn" is accepted and adds nothing here, so it must not fall through to the error.
        to.Box({0, 0.335f, -0.005f}, {0.045f, 0.055f, 0.22f}, 0.7f);
    } else if (kind != "worn") { // that is a mesh of its own
        throw RecipeError(fmt::format("no hat \"{}\"", kind));
    }
}

} // namespace rt
