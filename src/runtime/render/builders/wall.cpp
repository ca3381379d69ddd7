/*
 * Builds one wall section: the surface first, then the trim and posts. BuildWall gathers the
 * recipe into a Wall, and the kind decides which rectangles go to Fill, which leaves openings by
 * simply not covering them. Fill then chooses boards, bricks or plates for each rectangle. Across
 * the section x runs from minus to plus half the width, y starts at the ground and z points
 * outwards. The builder's colour is shared by all steps and left changed by many of them, so each
 * step sets its own before drawing.
 */
#include "runtime/render/builders/builders.hpp"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

// Filled by position in BuildWall, so the order of the fields must match the list there. It only
// refers to the builder, which has to outlive it.
struct Wall {
    MeshBuilder& to;
    float width, height;
    Vec3 boards, frame;
    std::string fill = "boards";
    // Set when the recipe names a post. Boards then become flat faces over a dark core instead of
    // separate boxes.
    bool backed = false;
    static constexpr float thick = 0.1f;

    // Covers one rectangle of the wall. Slivers under 0.02 are dropped, and so are negative spans,
    // which come up when an opening is as wide as the wall or wider. A fill other than bricks or
    // plates counts as boards.
    void Fill(float left, float right, float low, float high) {
        if (right - left < 0.02f || high - low < 0.02f)
            return;
        to.colour = boards;
        if (fill == "bricks")
            return Bricks(left, right, low, high);
        if (fill == "plates")
            return Plates(left, right, low, high);
        if (backed) { // no light falls through between the boards
            to.colour = boards * 0.5f;
            // The core is half the wall's thickness, so its surfaces lie at 0.025 and those of the
            // boards at 0.05, and it shows only as a dark line in the gaps.
            Sides({(left + right) * 0.5f, low, 0}, {right - left, high - low, thick * 0.5f}, false);
            return Faces(left, right, low, high);
        }
        // Boards are about 0.25 wide, rounded to a whole number that fits: a stretch of 1.1 gets 4
        // boards of 0.275. At least one is laid, as a stretch of 0.1 would round to none.
        to.Boards({(left + right) * 0.5f, low, 0}, {right - left, high - low, thick},
                  std::max(1, static_cast<int>(std::lround((right - left) / 0.25f))), 0.018f);
    }
    // A box between two posts that hide its ends; nobody sees it from below.
    void Sides(Vec3 bottom, Vec3 size, bool top) {
        // Both broad sides list their corners in the same order, which would wind one of them the
        // wrong way. The middle gives OutwardQuad a point inside the box to tell which way is out.
        const Vec3 middle = bottom + Vec3(0, size.y * 0.5f, 0);
        const float x = size.x * 0.5f, high = size.y, z = size.z * 0.5f;
        for (float side : {-z, z})
            to.OutwardQuad(middle, bottom + Vec3(-x, 0, side), bottom + Vec3(x, 0, side),
                           bottom + Vec3(x, high, side), bottom + Vec3(-x, high, side));
        if (top)
            to.OutwardQuad(middle, bottom + Vec3(-x, high, -z), bottom + Vec3(x, high, -z),
                           bottom + Vec3(x, high, z), bottom + Vec3(-x, high, z));
    }
    // Boards of which only the broad sides can be seen: a base has hundreds of such walls.
    void Faces(float left, float right, float low, float high) {
        const int count = std::max(1, static_cast<int>(std::lround((right - left) / 0.25f)));
        const float step = (right - left) / static_cast<float>(count);
        for (int i = 0; i < count; ++i) {
            to.colour = boards * to.Random(0.84f, 1.1f);
            // Each board gives up 0.009 at either edge, which leaves the same 0.018 gap that
            // Boards is given for the unbacked wall.
            const float from = left + step * static_cast<float>(i) + 0.009f, to_ = from + step - 0.018f;
            for (float z : {-0.5f * thick, 0.5f * thick})
                to.OutwardQuad({from, low, 0}, {from, low, z}, {to_, low, z}, {to_, high, z},
                               {from, high, z});
        }
        to.colour = boards;
    }
    // Blocks of stone in courses, every other one beginning with half a block.
    void Bricks(float left, float right, float low, float high) {
        const Vec3 stone = to.colour;
        // A darker slab fills the whole rectangle and shows as mortar between the stones, which
        // stand 0.025 to 0.04 proud of it on each face.
        to.colour = stone * 0.62f;
        to.Box({(left + right) * 0.5f, low, 0}, {right - left, high - low, thick});
        // The height of a course is adjusted so that whole courses fit: 2.2 / 0.31 rounds to 7
        // courses of 0.314.
        const int courses = std::max(1, static_cast<int>(std::lround((high - low) / 0.31f)));
        const float rise = (high - low) / static_cast<float>(courses);
        // Odd courses start 0.26 outside the left edge and are clipped to it, which makes the half
        // block. Over a width of 2 an even course has three blocks of 0.52 and one of 0.44; an odd
        // one begins with 0.26 and ends with 0.18.
        for (int course = 0; course < courses; ++course)
            for (float from = left - (course % 2 ? 0.26f : 0); from < right - 0.04f; from += 0.52f) {
                const float start = std::max(from, left), end = std::min(from + 0.52f, right);
                // What is left at the right edge may be too narrow once the 0.024 joint is taken
                // off, so such scraps stay mortar.
                if (end - start < 0.06f)
                    continue;
                to.colour = stone * to.Random(0.86f, 1.12f);
                to.Box({(start + end) * 0.5f, low + rise * static_cast<float>(course) + 0.012f, 0},
                       {end - start - 0.024f, rise - 0.024f, thick + to.Random(0.05f, 0.08f)});
            }
    }
    // Sheets of metal, riveted to what stands behind them.
    void Plates(float left, float right, float low, float high) {
        const Vec3 metal = to.colour;
        to.colour = metal * 0.55f;
        to.Box({(left + right) * 0.5f, low, 0}, {right - left, high - low, thick * 0.8f});
        // Sheets are stretched to fit as well: 2 by 2.2 becomes 3 across and 2 up, each 0.667 by
        // 1.1.
        const int across = std::max(1, static_cast<int>(std::lround((right - left) / 0.66f))),
                  up = std::max(1, static_cast<int>(std::lround((high - low) / 1.1f)));
        const Vec2 size((right - left) / static_cast<float>(across), (high - low) / static_cast<float>(up));
        for (int i = 0; i < across * up; ++i) {
            // The index runs along a row first: with 3 across, sheet 4 is column 1 of row 1.
            const Vec3 foot(left + size.x * (static_cast<float>(i % across) + 0.5f),
                            low + size.y * static_cast<float>(i / across) + 0.015f, 0);
            to.colour = metal * to.Random(0.88f, 1.1f);
            to.Box(foot, {size.x - 0.03f, size.y - 0.03f, thick + 0.03f});
            to.colour = metal * 1.35f;
            // One rivet near each corner. The box goes right through the sheet and is 0.03 deeper,
            // so a single box gives a head on both faces.
            for (float side : {-0.5f, 0.5f})
                for (float rivet : {0.07f, size.y - 0.14f})
                    to.Box(foot + Vec3(side * (size.x - 0.16f), rivet, 0), {0.045f, 0.045f, thick + 0.06f});
        }
    }
    // A frame around an opening that stands out of both faces of the wall.
    void Frame(float half, float low, float high, float thickness) {
        // The uprights stand just outside the opening and leave its full width free. The lintel
        // sticks out past them by half a thickness at each end.
        to.colour = frame;
        for (float side : {-1.f, 1.f})
            to.Box({side * (half + thickness * 0.5f), low, 0}, {thickness, high - low, 0.2f});
        to.Box({0, high, 0}, {half * 2 + thickness * 3, thickness * 1.15f, 0.23f});
    }
};

void Window(Wall& wall, const Recipe& recipe) {
    MeshBuilder& to = wall.to;
    const float half = recipe.Number("opening", 1) * 0.5f, low = 0.88f, high = 1.66f,
                middle = (low + high) * 0.5f;
    const float side = wall.width * 0.5f;
    // Four rectangles surround the hole: below, above, left and right. The opening's heights are
    // fixed, so a taller wall only gains above the window.
    wall.Fill(-side, side, 0, low);
    wall.Fill(-side, side, high, wall.height);
    wall.Fill(-side, -half, low, high);
    wall.Fill(half, side, low, high);
    wall.Frame(half, low, high, 0.07f);
    // Sill and bars take the colour that Frame has just set, so they have to come before the pane
    // changes it.
    to.Box({0, low - 0.06f, 0.03f}, {half * 2 + 0.24f, 0.07f, 0.3f}); // sill
    to.Box({0, low, 0}, {0.05f, high - low, 0.06f});
    to.Box({0, middle, 0}, {half * 2, 0.045f, 0.06f});
    to.colour = recipe.Colour("pane", "window_light");
    // Glow stays on for whatever is drawn next, so it is cleared straight after the pane.
    to.glow = recipe.Number("glow", 0.55f);
    to.Box({0, low, 0}, {half * 2, high - low, 0.02f});
    to.glow = 0;
    if (recipe.Has("curtains")) {
        to.colour = recipe.Colour("curtains", "cloth_red");
        for (float s : {-1.f, 1.f})
            to.Box({s * half * 0.82f, low + 0.04f, 0}, {half * 0.34f, high - low - 0.05f, 0.05f}, 0.9f);
    }
    if (recipe.Has("shutters")) {
        to.colour = recipe.Colour("shutters", "paint_blue");
        for (float s : {-1.f, 1.f}) {
            // Half the opening, the frame's 0.07, then 0.19 to the shutter's middle. With the
            // shutter 0.34 wide, that leaves 0.02 between it and the frame.
            const float x = s * (half + 0.07f + 0.19f);
            to.Boards({x, low - 0.02f, 0.09f}, {0.34f, high - low + 0.06f, 0.04f}, 3, 0.012f);
            for (float y : {low + 0.08f, high - 0.14f})
                to.Box({x, y, 0.12f}, {0.34f, 0.06f, 0.03f});
        }
    }
    if (recipe.Flag("flowers")) { // a box of them under the sill
        to.colour = wall.frame * 1.15f;
        to.Box({0, low - 0.26f, 0.2f}, {half * 1.8f, 0.17f, 0.2f}, 1.05f);
        for (int i = 0; i < 9; ++i) {
            // Runs from -1 to 1 over the nine plants, scaled to stay within the box, whose half
            // width is 0.9 of the opening's.
            const float x = (static_cast<float>(i) / 4 - 1) * half * 0.8f;
            to.colour = PaletteColour("leaf");
            to.Blob({x, low - 0.06f, 0.2f}, Vec3(0.09f), 0.3f, 0);
            to.colour = PaletteColour(i % 3 ? "petal_red" : "petal_white");
            to.Box({x + to.Random(-0.04f, 0.04f), low + to.Random(-0.03f, 0.04f),
                    0.25f + to.Random(-0.03f, 0.04f)},
                   Vec3(0.065f), 0.6f);
        }
    }
}

void Doorway(Wall& wall, const Recipe& recipe) {
    MeshBuilder& to = wall.to;
    const float half = recipe.Number("opening", 1.1f) * 0.5f, high = 1.96f, side = wall.width * 0.5f;
    // The sides go up to the full height and the third piece closes the gap above the lintel.
    // Nothing is filled below it, so the way stays open.
    wall.Fill(-side, -half, 0, wall.height);
    wall.Fill(half, side, 0, wall.height);
    wall.Fill(-half, half, high, wall.height);
    wall.Frame(half, 0, high, 0.09f);
    to.colour = wall.frame * 1.1f;
    to.Box({0, 0, 0.1f}, {half * 2 + 0.1f, 0.07f, 0.42f}); // step
}

} // namespace

// What is left of a wall: boards or stones broken off at their own heights, and pieces on the ground.
static void Ruin(Wall& wall) {
    MeshBuilder& to = wall.to;
    const float side = wall.width * 0.5f, step = wall.width / 7;
    for (int i = 0; i < 7; ++i)
        if (i != 3) {
            const float from = -side + step * static_cast<float>(i);
            wall.Fill(from, from + step - 0.01f, 0, to.Random(0.15f, 0.9f));
        }
    for (int i = 0; i < 6; ++i) {
        to.colour = (i % 3 ? wall.boards : wall.frame) * to.Random(0.75f, 1.05f);
        const Mat4 upright = to.place;
        // Moves after turning, so each piece spins about its own spot rather than the wall's
        // centre. The saved transform is put back each time; otherwise the offsets would add up
        // from piece to piece.
        to.place = upright *
                   glm::translate(Mat4(1), {to.Random(-side, side) * 0.8f, 0, to.Random(-0.6f, 0.6f)}) *
                   glm::mat4_cast(FromEuler({0, to.Random(0, 180), to.Random(-6, 6)}));
        to.Box({}, {to.Random(0.25f, 0.6f), 0.09f, 0.16f});
        to.place = upright;
    }
}

// A section along x, its outer side looking along z. Openings leave the wall's way free. With "post" a whole
// one of that breadth stands at each end: sections that meet there, at whatever angle, share it.
void BuildWall(MeshBuilder& to, const Recipe& recipe) {
    Wall wall{to,
              recipe.Number("width", 2),
              recipe.Number("height", 2.2f),
              recipe.Colour("colour", "wall"),
              recipe.Colour("frame", "wood_dark"),
              recipe.Text("fill", "boards"),
              recipe.Has("post")};
    const float side = wall.width * 0.5f, post = recipe.Number("post", 0);
    const std::string kind = recipe.Text("kind", "plain");
    const bool door = kind == "door", ruin = kind == "ruin";
    // An unknown kind throws before any shape has been added.
    if (kind == "plain")
        wall.Fill(-side, side, 0, wall.height);
    else if (kind == "window")
        Window(wall, recipe);
    else if (door)
        Doorway(wall, recipe);
    else if (ruin)
        Ruin(wall);
    else
        throw RecipeError("\"kind\" must be \"plain\", \"window\", \"door\" or \"ruin\"");
    // Filling and window details leave other colours behind, so the trim sets its own again.
    to.colour = wall.frame;
    if (post > 0) {
        // All posts of a kind are the same to the last shade, so two in one place don't flicker.
        const float length = wall.width - post;
        if (!ruin)
            wall.Sides({0, wall.height - 0.03f, 0}, {length, 0.12f, post * 0.9f}, true);
        // A door gets no bottom rail, which would lie across the way through.
        if (!door)
            wall.Sides({0, 0, 0}, {length, 0.15f, post * 0.85f}, true);
        to.jitter = 0;
        for (float s : {-1.f, 1.f})
            to.Box({s * side, 0, 0}, {post, ruin ? 0.7f : wall.height + 0.14f, post});
    } else {
        to.Box({0, wall.height - 0.03f, 0}, {wall.width + 0.16f, 0.13f, 0.2f}, 1, 0.015f);
        if (!door)
            to.Box({0, 0, 0}, {wall.width, 0.15f, 0.17f});
        for (float s : {-1.f, 1.f}) // half a post at each end: two sections make a whole one
            to.Box({s * (side - 0.035f), 0, 0}, {0.07f, wall.height, 0.16f});
    }
    // Runs after every piece is in the builder, so keep new shapes above it.
    to.DarkenFoot(0.22f, 0.6f);
}

} // namespace rt
