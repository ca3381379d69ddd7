// Where widgets lie, worked out from their rectangles when asked: nothing to invalidate.
#pragma once

#include "runtime/interface/rect.hpp"

namespace rt {

// Turns and scales what lies on the screen.
struct Warp {
    Vec2 x{1, 0}, y{0, 1}, at{0};

    Vec2 operator*(Vec2 p) const { return x * p.x + y * p.y + at; }
    Warp operator*(const Warp& inner) const;
    Vec2 Back(Vec2 p) const; // the inverse; far away when it has none
    bool operator==(const Warp&) const = default;

    static Warp About(Vec2 centre, Vec2 scale, float degrees = 0);
};

struct Place {
    Area area; // pixels, before the warp
    Warp warp;
    float scale = 1;     // pixels a reference unit, before the warp
    bool behind = false; // hangs in the world behind the camera

    bool Contains(Vec2 pixel) const { return !behind && area.Contains(warp.Back(pixel)); }
    Area OnScreen() const; // bounds after the warp
};

Place PlaceOf(const Canvas& canvas);
Place PlaceBelow(const Place& parent, const Object& object, const UiRect* rect);
Place PlaceOf(const Object& widget); // from its canvas down; without a canvas above, on the whole screen

// In reference units, from the lower left corner of the parent.
Area LocalArea(const UiRect& rect, Vec2 parentSize);
Vec2 ParentSize(const UiRect& rect);
Vec2 LaidSize(const UiRect& rect); // without arranging the groups above

void ArrangeAbove(const Object& widget);
void ArrangeAll();

} // namespace rt
