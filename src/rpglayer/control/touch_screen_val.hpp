#pragma once

#include "runtime/input/input.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/kind.hpp"
#include "runtime/scene/routine.hpp"

namespace game::rpg {

struct TouchArea { // pixels from the lower left corner, edges included
    float x = 0, y = 0, width = 0, height = 0;
    bool Contains(rt::Vec2 p) const { return p.x >= x && p.y >= y && p.x <= x + width && p.y <= y + height; }
};

// Reads the fingers on a part of the screen: as a button, as a place or as a stick. Fingers that came down on
// a button of the interface are not its own.
class TouchScreenVal {
public:
    TouchArea AreaTouch;                                           // may change between two questions
    rt::Vec2 controllerPositionTemp{0}, controllerPositionNext{0}; // where the drag began, and is; from above

    TouchScreenVal() = default;
    explicit TouchScreenVal(TouchArea area) : AreaTouch(area) {}

    bool OnTouchPress();         // a finger is down and does not move
    bool OnTap();                // a finger left where it came down
    rt::Vec2 OnTouchPosition();  // of the last such finger; zero without one
    rt::Vec2 OnTouchDirection(); // of the drag, of length 1, up is y; zero without one
    void Draw(const rt::Asset<rt::Sprite>& circle, bool bg) const;

private:
    std::vector<rt::Input::Touch> Fingers(); // of its own, now in its area
    std::vector<int> foreign_;               // came down on the interface
    std::vector<rt::Input::Touch> began_;    // of its own, as they came down
};

} // namespace game::rpg
