/*
 * Builds a clothed character from lofted rings, boxes and loose triangles, each held by one or two
 * bones. BuildCharacter makes a Figure, which reads the common measures and colours once, and then
 * calls the parts in turn. They all add to the same MeshBuilder and leave its colour and hold as
 * they last set them, so each sets its own before adding. Torso goes first: it sets the jitter and
 * lift that the arms and legs go on with, and fills clothes_, from which Girdle, Front and Sew
 * learn where the surface of the clothes is.
 */
#include "runtime/render/builders/builders.hpp"
#include "runtime/render/builders/figure.hpp"

#include <glm/gtc/constants.hpp>

#include <cmath>

namespace rt {

// What an infected wears has lain in the mud for months: nobody takes him for a neighbour.
static Vec3 Soiled(Vec3 cloth) {
    // Nearly half of the result is mud, so even a white of 1 comes down to about 0.55.
    return glm::mix(cloth, Vec3(0.055f, 0.06f, 0.04f), 0.48f);
}

// The default skin depends on infected, which works because infected is declared before skin and
// members are set in the order of their declaration.
Figure::Figure(MeshBuilder& builder, const Recipe& from)
    : to(builder), recipe(from), infected(from.Flag("infected")), girth(from.Number("girth", 1)),
      headSize(from.Number("head", 1.16f)), skin(from.Colour("skin", infected ? "skin_infected" : "skin")),
      hair(from.Colour("hairColour", "hair_brown")), hat(from.Colour("hatColour", "cloth_blue")),
      top(from.Colour("top", "cloth_red")), trousers(from.Colour("trousers", "denim")),
      boots(from.Colour("boots", "leather_dark")), leather(from.Colour("leather", "leather")) {
    // Hat, boots and leather keep the recipe's colours, and the skin has a default of its own.
    if (infected)
        for (Vec3* cloth : {&top, &trousers, &hair})
            *cloth = Soiled(*cloth);
}

// Nine triangles, each on 40 degrees of the ring, hang down by a random 35 to 100 percent of the
// length: 0.05 to 0.14 for a length of 0.14. Their tips stand out a little further than the ring,
// clear of what is below.
void Figure::TornEdge(Vec3 centre, float x, float z, float length, Hold by) {
    const int rags = 9;
    to.hold = by;
    for (int i = 0; i < rags; ++i) {
        const auto at = [&](float step, float out) {
            const float angle = glm::two_pi<float>() * step / rags;
            return centre + Vec3(std::cos(angle) * x * out, 0, std::sin(angle) * z * out);
        };
        const auto k = static_cast<float>(i);
        const Vec3 a = at(k, 1), b = at(k + 1, 1),
                   tip = at(k + to.Random(0.2f, 0.8f), 1.06f) - Vec3(0, length * to.Random(0.35f, 1), 0);
        to.Triangle(a, b, tip);
        // The same triangle wound the other way, so that a rag can be seen from inside as well.
        to.Triangle(b, a, tip);
    }
}

// Blends the two rings of clothes around a height, and needs at least two of them. With girth 1, y
// = 1.12 lies 18 percent of the way from 1.08 to 1.3, which gives x = 0.185. Above or below the
// clothes the nearest ring's measures are used, still at the height asked for.
Ring Figure::Girdle(float y) const {
    std::size_t i = 1;
    while (i + 1 < clothes_.size() && clothes_[i].centre.y < y)
        ++i;
    const Ring &low = clothes_[i - 1], &high = clothes_[i];
    const float up = glm::clamp((y - low.centre.y) / (high.centre.y - low.centre.y), 0.f, 1.f);
    return {{0, y, glm::mix(low.centre.z, high.centre.z, up)},
            glm::mix(low.x, high.x, up),
            glm::mix(low.z, high.z, up),
            up < 0.5f ? low.hold : high.hold,
            low.square};
}

Figure::Skin Figure::Front(float x, float y) const {
    const Ring ring = Girdle(y);
    // Half of the eight-sided ring's width is its flat front; then it turns away.
    const float bend = glm::clamp((std::abs(x) / ring.x - 0.5f) / 0.445f, 0.f, 1.f);
    return {{x, y, ring.centre.z + ring.z * glm::mix(0.945f, 0.5f, bend)}, ring.hold};
}

void Figure::Sew(Vec3 colour, float x, float width, float low, float high, float proud, float narrow) {
    // The strip is cut wherever the clothes have a ring, so it bends where they bend. A tie from
    // 1.08 to 1.46 gets cuts at 1.3 and 1.42 and so has three pieces. Rings within a centimetre of
    // an end are left out, as they would give slivers.
    std::vector<float> heights{low};
    for (const Ring& ring : clothes_)
        if (ring.centre.y > low + 0.01f && ring.centre.y < high - 0.01f)
            heights.push_back(ring.centre.y);
    heights.push_back(high);
    to.colour = colour;
    for (std::size_t i = 0; i + 1 < heights.size(); ++i) {
        Skin corner[4]; // left below, left above, right above, right below
        for (int k = 0; k < 4; ++k) {
            const float y = heights[k == 1 || k == 2 ? i + 1 : i];
            // The width runs evenly from full at the bottom to narrow at the top, so high must lie
            // above low.
            const float half = width * 0.5f * glm::mix(1.f, narrow, (y - low) / (high - low));
            corner[k] = Front(x + (k < 2 ? -half : half), y);
        }
        const Vec3 out(0, 0, proud), in(0, 0, -0.01f);
        const auto face = [&](int a, Vec3 shiftA, int b, Vec3 shiftB, int c, Vec3 shiftC, int d,
                              Vec3 shiftD) {
            to.Quad({corner[a].point + shiftA, corner[b].point + shiftB, corner[c].point + shiftC,
                     corner[d].point + shiftD},
                    {corner[a].by, corner[b].by, corner[c].by, corner[d].by});
        };
        face(3, out, 2, out, 1, out, 0, out);
        // A strip that stands out this far would show a gap from the side, so it gets edges that
        // reach a centimetre into the clothes.
        if (proud > 0.01f) {
            face(0, out, 1, out, 1, in, 0, in);
            face(3, in, 2, in, 2, out, 3, out);
        }
    }
}

void Figure::Torso() {
    // Only a girth above 1 makes a belly: 1.4 pushes the rings forward by up to 0.064.
    const float g = girth, belly = std::max(0.f, g - 1) * 0.16f;
    const Hold hips = On(Hips), waist = Between(Hips, Spine, 0.4f), chest = On(Chest);
    const auto ring = [&](float y, float x, float z, Hold by, float ahead = 0, float square = 0.72f) {
        return Ring{{0, y, ahead}, x * g, z * g, by, square};
    };
    const MeshBuilder::LoftStyle style{.sides = 8, .turn = 0.5f};
    to.jitter = 0.03f;
    to.lift = 0.06f;
    to.colour = trousers;
    to.Loft({ring(0.82f, 0.145f, 0.115f, hips), ring(0.92f, 0.17f, 0.13f, hips),
             ring(1.02f, 0.165f, 0.125f, waist, belly * 0.5f)},
            style);
    // The top hangs over the belt, widest at the chest.
    const float hem = recipe.Number("hem", 0.96f);
    to.colour = top;
    // As ring multiplies by the girth, dividing by it keeps the neck the same for everyone, and
    // dividing by its root lets the shoulders grow more slowly than the chest.
    clothes_ = {ring(hem, 0.19f, 0.147f, hem < 0.9f ? hips : waist, belly * 0.6f),
                ring(1.08f, 0.178f, 0.138f, Between(Spine, Chest, 0.1f), belly),
                ring(1.3f, 0.217f, 0.152f, Between(Spine, Chest, 0.8f), 0.008f + belly * 0.4f),
                ring(1.42f, 0.224f, 0.138f, chest),
                ring(1.485f, 0.17f / std::sqrt(g), 0.11f, chest),
                ring(1.53f, 0.085f / g, 0.08f / g, chest, 0, 1)};
    to.Loft(clothes_, style);
    if (recipe.Flag("torn"))
        TornEdge({0, hem + 0.01f, belly * 0.6f}, 0.19f * g, 0.145f * g, 0.14f, hips);
    if (recipe.Has("shirt")) { // seen where the jacket is open
        // The shirt widens from 0.1 to 0.13 towards the neck and lies closer to the body than the
        // jacket's edges, which cover its sides.
        Sew(recipe.Colour("shirt", "cloth_cream"), 0, 0.1f, hem, 1.47f, 0.004f, 1.3f);
        for (float s : {-1.f, 1.f}) {
            Sew(top * 0.8f, s * 0.062f, 0.03f, hem, 1.46f, 0.014f);
            Sew(top * 0.8f, s * 0.125f * g, 0.085f, hem + 0.06f, hem + 0.15f, 0.014f);
        }
        to.hold = chest;
        to.colour = top * 0.88f;
        for (float s : {-1.f, 1.f})
            to.Box({s * 0.075f, 1.465f, 0.055f}, {0.085f, 0.06f, 0.1f}, 0.8f);
    }
    if (recipe.Has("stripes")) { // bands that shine back, or a knitted pattern
        to.colour = recipe.Colour("stripes", "cloth_cream");
        for (float y : {1.12f, 1.27f}) {
            Ring low = Girdle(y), high = Girdle(y + 0.05f);
            for (Ring* band : {&low, &high}) {
                // Slightly wider than the clothes, or the band would sink into them.
                band->x += 0.008f;
                band->z += 0.008f;
            }
            to.Loft({low, high}, style);
        }
    }
    if (recipe.Has("bib")) { // of overalls
        const Vec3 bib = recipe.Colour("bib", "denim");
        Sew(bib, 0, 0.175f * g, hem, 1.29f, 0.012f, 0.95f);
        Sew(bib * 0.8f, 0, 0.1f * g, 1.15f, 1.24f, 0.02f);
        for (float s : {-1.f, 1.f})
            Sew(bib, s * 0.085f * g, 0.035f, 1.27f, 1.47f, 0.012f);
    }
    if (recipe.Has("tie"))
        Sew(recipe.Colour("tie", "cloth_red"), 0.01f, 0.065f, 1.08f, 1.46f, 0.012f, 0.5f);
    // A top that hangs lower than this covers the belt.
    if (hem > 0.93f) {
        to.colour = leather;
        to.Loft({ring(0.935f, 0.179f, 0.138f, hips, belly * 0.4f),
                 ring(0.975f, 0.18f, 0.139f, waist, belly * 0.4f)},
                style);
        to.colour = PaletteColour("brass");
        to.hold = hips;
        to.Box({0, 0.93f, 0.135f * g + belly * 0.4f}, {0.05f, 0.045f, 0.02f});
    }
}

void Figure::Arm(int side) {
    // This counts on the bones of an arm following each other as upper arm, forearm and hand.
    const int upper = side > 0 ? ArmR : ArmL, fore = upper + 1, hand = upper + 2;
    const auto s = static_cast<float>(side);
    // Arms thicken less than the body, by 1.18 at a girth of 1.4, and move outwards by 0.048 there
    // to make room for it.
    const float g = 0.55f + girth * 0.45f,
                x = Skeleton::position[static_cast<std::size_t>(fore)].x + s * (girth - 1) * 0.12f;
    // Sleeves end at the wrist, are rolled up, short, or gone.
    std::string sleeves = recipe.Text("sleeves", "long");
    if (infected && recipe.Flag("torn"))
        sleeves = "short";
    const bool longOnes = sleeves == "long", rolled = sleeves == "rolled", none = sleeves == "none";
    // Tubes are left open because their ends lie inside the next piece: the upper arm starts at
    // 1.12, below the forearm's end at 1.14.
    const MeshBuilder::LoftStyle style{.sides = 7}, tube{.sides = 7, .capped = false};
    const auto ring = [&](float y, float across, float deep, Hold by, float shift = 0, float ahead = 0) {
        // A positive shift draws the ring towards the body on either side, which rounds the
        // shoulder.
        return Ring{{x - s * shift, y, ahead}, across * g, deep * g, by};
    };
    to.colour = none ? skin : top * 0.94f;
    to.Loft({ring(1.12f, 0.06f, 0.063f, Between(upper, fore, 0.55f)),
             ring(1.21f, 0.065f, 0.069f, Between(upper, fore, 0.1f)),
             ring(1.37f, 0.078f, 0.084f, On(upper), 0.01f),
             ring(1.455f, 0.062f, 0.074f, Between(upper, Chest, 0.35f), 0.045f),
             ring(1.485f, 0.03f, 0.04f, Between(upper, Chest, 0.6f), 0.08f)},
            tube);
    to.colour = longOnes ? top * 0.94f : skin;
    to.Loft({ring(0.905f, 0.045f, 0.048f, On(fore), 0, 0.004f), ring(1.04f, 0.054f, 0.058f, On(fore)),
             ring(1.14f, 0.057f, 0.06f, Between(upper, fore, 0.6f))},
            tube);
    if (rolled || longOnes) { // cuff
        const float y = rolled ? 1.08f : 0.915f, wide = rolled ? 0.064f : 0.053f;
        to.colour = top * 0.8f;
        to.Loft({ring(y, wide, wide * 1.05f, On(fore)), ring(y + 0.04f, wide, wide * 1.05f, On(fore))},
                style);
    }
    if (recipe.Flag("torn") && !longOnes) {
        to.colour = top * 0.85f;
        TornEdge({x, 1.15f, 0}, 0.064f * g, 0.068f * g, 0.09f, Between(upper, fore, 0.4f));
    }
    // A mitten with a thumb reads better from afar than fingers.
    to.colour = recipe.Has("gloves") ? recipe.Colour("gloves", "leather") : skin * 0.97f;
    to.Loft({ring(0.765f, 0.028f, 0.042f, On(hand), 0, 0.02f),
             ring(0.8f, 0.037f, 0.056f, On(hand), 0, 0.014f),
             ring(0.87f, 0.041f, 0.058f, On(hand), 0, 0.006f),
             ring(0.925f, 0.042f, 0.045f, Between(fore, hand, 0.5f))},
            {.sides = 6});
    // Rings bring their own hold, but a box has none, so it must be set for the thumb.
    to.hold = On(hand);
    to.Box({x - s * 0.02f, 0.81f, 0.062f * g}, {0.028f, 0.075f, 0.035f}, 1.1f);
}

void Figure::Leg(int side) {
    const int thigh = side > 0 ? LegR : LegL, shin = thigh + 1, foot = thigh + 2;
    // Heavier figures also stand wider: a girth of 1.4 moves each leg from 0.094 to 0.11.
    const float g = 0.58f + girth * 0.5f, x = static_cast<float>(side) * (0.094f + (girth - 1) * 0.04f);
    // Torn clothes bare only the left shin of an infected, so the two legs differ.
    const bool shorts = recipe.Flag("shorts"), bare = infected && recipe.Flag("torn") && side < 0;
    const MeshBuilder::LoftStyle style{.sides = 7, .turn = 0.25f},
        tube{.sides = 7, .turn = 0.25f, .capped = false};
    const auto ring = [&](float y, float across, float deep, Hold by, float ahead = 0) {
        return Ring{{x, y, ahead}, across * g, deep * g, by};
    };
    to.colour = trousers;
    to.Loft({ring(0.45f, 0.072f, 0.078f, Between(thigh, shin, 0.7f)),
             ring(0.55f, 0.078f, 0.084f, Between(thigh, shin, 0.15f)), ring(0.74f, 0.092f, 0.101f, On(thigh)),
             ring(0.9f, 0.086f, 0.106f, Between(Hips, thigh, 0.45f))},
            tube);
    to.colour = shorts || bare ? skin : trousers;
    // The shin's top ring has the same bones and share as the thigh's lowest, and the two overlap
    // from 0.45 to 0.48, so the knee stays closed when it bends.
    to.Loft({ring(0.2f, 0.06f, 0.066f, On(shin), -0.006f), ring(0.34f, 0.068f, 0.076f, On(shin), -0.006f),
             ring(0.48f, 0.07f, 0.077f, Between(thigh, shin, 0.7f))},
            tube);
    if (shorts || bare) {
        to.colour = trousers * 0.9f;
        TornEdge({x, 0.47f, 0}, 0.076f * g, 0.082f * g, 0.1f, Between(thigh, shin, 0.7f));
    } else if (recipe.Has("patches")) {
        to.colour = recipe.Colour("patches", "leather");
        to.hold = Between(thigh, shin, 0.6f);
        to.Box({x, 0.44f, 0.062f * g}, {0.085f, 0.12f, 0.04f}, 0.9f);
    }
    const bool low = recipe.Has("lowShoes"); // the trousers reach down to them
    // With low shoes the same rings become the end of the trouser leg instead of a boot's shaft;
    // the foot below keeps the boots' colour.
    to.colour = low ? trousers : boots;
    to.Loft({ring(0.06f, 0.066f, 0.078f, On(foot), -0.008f),
             ring(0.16f, 0.066f, 0.075f, Between(shin, foot, 0.5f), -0.008f),
             ring(0.28f, 0.077f, 0.085f, On(shin), -0.006f)},
            style);
    to.colour = boots;
    to.hold = On(foot);
    to.Box({x, 0.025f, 0.052f}, {0.128f, 0.095f, 0.27f}, 0.8f);
    to.colour = boots * 0.6f;
    to.Box({x, 0, 0.05f}, {0.138f, 0.03f, 0.29f});
}

void BuildCharacter(MeshBuilder& to, const Recipe& recipe) {
    Figure figure(to, recipe);
    figure.Torso();
    for (int side : {-1, 1}) {
        figure.Arm(side);
        figure.Leg(side);
    }
    figure.Head();
    if (recipe.Has("backpack"))
        figure.Backpack();
    if (figure.infected)
        figure.Wounds();
    // A recipe that names no tool gives an empty text, and the hands stay empty.
    if (const std::string tool = recipe.Text("tool", ""); !tool.empty())
        figure.Tool(tool);
}

} // namespace rt
