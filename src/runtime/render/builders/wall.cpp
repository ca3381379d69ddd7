#include "runtime/render/builders/builders.hpp"

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

struct Wall {
    MeshBuilder& to;
    float width, height;
    Vec3 boards, frame;
    static constexpr float thick = 0.1f;

    void Boards(float left, float right, float low, float high) {
        if (right - left < 0.02f || high - low < 0.02f)
            return;
        to.colour = boards;
        to.Boards({(left + right) * 0.5f, low, 0}, {right - left, high - low, thick},
                  std::max(1, static_cast<int>(std::lround((right - left) / 0.25f))), 0.018f);
    }
    // A frame around an opening that stands out of both faces of the wall.
    void Frame(float half, float low, float high, float thickness) {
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
    wall.Boards(-side, side, 0, low);
    wall.Boards(-side, side, high, wall.height);
    wall.Boards(-side, -half, low, high);
    wall.Boards(half, side, low, high);
    wall.Frame(half, low, high, 0.07f);
    to.Box({0, low - 0.06f, 0.03f}, {half * 2 + 0.24f, 0.07f, 0.3f}); // sill
    to.Box({0, low, 0}, {0.05f, high - low, 0.06f});
    to.Box({0, middle, 0}, {half * 2, 0.045f, 0.06f});
    to.colour = recipe.Colour("pane", "window_light");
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
    wall.Boards(-side, -half, 0, wall.height);
    wall.Boards(half, side, 0, wall.height);
    wall.Boards(-half, half, high, wall.height);
    wall.Frame(half, 0, high, 0.09f);
    to.colour = wall.frame * 1.1f;
    to.Box({0, 0, 0.1f}, {half * 2 + 0.1f, 0.07f, 0.42f}); // step
}

} // namespace

// A section along x, its outer side looking along z. Openings leave the wall's way free.
void BuildWall(MeshBuilder& to, const Recipe& recipe) {
    Wall wall{to, recipe.Number("width", 2), recipe.Number("height", 2.2f), recipe.Colour("colour", "wall"),
              recipe.Colour("frame", "wood_dark")};
    const float side = wall.width * 0.5f;
    const std::string kind = recipe.Text("kind", "plain");
    const bool door = kind == "door";
    if (kind == "plain")
        wall.Boards(-side, side, 0, wall.height);
    else if (kind == "window")
        Window(wall, recipe);
    else if (door)
        Doorway(wall, recipe);
    else
        throw RecipeError("\"kind\" must be \"plain\", \"window\" or \"door\"");
    to.colour = wall.frame;
    to.Box({0, wall.height - 0.03f, 0}, {wall.width + 0.16f, 0.13f, 0.2f}, 1, 0.015f);
    if (!door)
        to.Box({0, 0, 0}, {wall.width, 0.15f, 0.17f});
    for (float s : {-1.f, 1.f}) // half a post at each end: two sections make a whole one
        to.Box({s * (side - 0.035f), 0, 0}, {0.07f, wall.height, 0.16f});
    to.DarkenFoot(0.22f, 0.6f);
}

} // namespace rt
