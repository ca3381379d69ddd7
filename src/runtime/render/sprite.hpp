// Pictures for widgets, immediate-mode screens and the world, by name:
// - "hat": content/sprites/hat.png or .jpg, with an optional hat.json beside it ({"border": [left, top,
// right,
//   bottom]}: pixels that keep their size when the middle stretches)
// - "icon:hand": a letter of the icon font
// - "item:27": a cell of the sheet item.png, whose item.json says {"cell": 96}: pixels a side; counted from 0
// in
//   rows from the top
#pragma once

#include "runtime/math/math.hpp"
#include "runtime/render/assets.hpp"

#include <span>

namespace rt {

struct Sprite {
    std::string name;
    int width = 0, height = 0;     // pixels; square for icons
    Vec4 border{0};                // left, top, right, bottom, in pixels
    char32_t icon = 0;             // not 0: draw this letter with the icon font, there is no picture
    const Sprite* sheet = nullptr; // this is the part of it between `from` and `to`, as parts of its size
    Vec2 from{0}, to{1};
    int cell = 0;     // pixels a side of this sheet's cells; 0: no sheet
    int revision = 0; // rises when AddSprite replaces the picture
};

// Names and letters of content/sprites/icons.json. Bake exactly these into the icon font.
struct Icon {
    std::string name;
    char32_t letter;
};
std::span<const Icon> Icons();

// Gives a PNG or JPEG from elsewhere (a download) a name that Asset<Sprite> finds. False when it is no
// picture.
bool AddSprite(const std::string& name, std::string_view encoded);

std::string SpriteFile(const Sprite& sprite); // the encoded picture; empty when it is gone

} // namespace rt
