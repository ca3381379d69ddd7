// Shapes, pictures and texts on a draw list. Pixels from the upper left corner.
#pragma once

#include "runtime/interface/atlas.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/render/screen.hpp"

namespace rt {

struct Frame {
    ImVec2 min, max;
    float Width() const { return max.x - min.x; }
    float Height() const { return max.y - min.y; }
};

// A rim needs both a width and a colour, which is transparent by default.
struct PanelLook {
    Colour upper, lower, rim{0, 0, 0, 0};
    float corner = 0, rimWidth = 0, shadow = 0; // pixels
};

// `scale` applies to the layout and the letter sizes, but not to outline and shadow, which are
// pixels already.
struct TextLook {
    Colour colour, outlineColour{0, 0, 0, 1};
    float outline = 0, shadow = 0; // pixels
    Align align = Align::Left;
    float scale = 1; // pixels a reference unit
};

// Holds references, so list and atlas have to outlive it. Calls paint in order, later ones on top.
class Brush {
public:
    Brush(ImDrawList& target, Atlas& atlas) : list(target), atlas_(atlas) {}
    ImDrawList& list;

    void Panel(Frame frame, const PanelLook& look);
    void Pie(Frame frame, Colour colour, float corner, float part); // clockwise from the top
    void Picture(Frame frame, const Sprite& sprite, Colour tint, float scale);
    void PicturePart(Frame frame, const Sprite& sprite, Colour tint, ImVec2 from, ImVec2 to);
    void Icon(Frame frame, char32_t icon, Colour colour);
    void Text(Frame frame, const TextLayout& layout, const TextLook& look);

private:
    // The corner is a copy because Plate flips its drop while drawing.
    void Plate(Frame frame, RoundCorner corner, Colour upper, Colour lower);
    void LargePanel(Frame frame, float corner, const PanelLook& look);
    // `start` is the size of the vertex buffer before the plate was added.
    void Blend(int start, Frame frame, Colour upper, Colour lower);
    void Shadow(Frame frame, float corner, float breadth, float strength);
    void Letter(const Font& font, char32_t letter, float pixels, float x, float foot, ImU32 colour,
                bool italic, float outline = 0);
    Atlas& atlas_;
};

ImU32 Packed(Colour colour);
// Scales the alpha instead of setting it: 0.5 faded by 0.5 gives 0.25.
inline Colour Faded(Colour colour, float alpha) {
    colour.a *= alpha;
    return colour;
}

} // namespace rt
