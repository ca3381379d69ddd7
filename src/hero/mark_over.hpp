#pragma once

#include "runtime/scene/object.hpp"

namespace rt {
class Camera;
class Text;
struct Area;
} // namespace rt

namespace game {

// A mark in the air over something, which is what the player means who taps it.
class MarkOver : public rt::Component {
public:
    rt::Ref<rt::Object> thing; // none: what it is a part of
    float size = 0.5f;         // metres from its middle to its rim
    rt::Ref<rt::Text> letters; // a name is touched on these alone
    bool givesWay = false;     // to what can be used under the finger: a walk there may end the visit
    DESCRIBE(MarkOver, (rt::Component), thing, size, letters, givesWay)
};

rt::Object& Marked(const MarkOver& mark);                         // what it stands for
const MarkOver* MarkAt(rt::Vec2 pixel, const rt::Camera& camera); // that a tap there meets, if any

rt::Area LettersOnScreen(const rt::Text& line); // pixels: without the empty ends of a centred line

} // namespace game
