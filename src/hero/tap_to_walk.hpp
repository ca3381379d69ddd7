#pragma once

#include "runtime/scene/object.hpp"

namespace rt {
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

rt::Area LettersOnScreen(const rt::Text& line); // pixels: without the empty ends of a centred line

// He is on his way to something that he is to use: where that leads him past, or where he waits, he has no
// wish to be.
bool IsSentToUse(const rt::Object& hero);

// By a finger that rests on the ground before him: the player steers him as by the keys.
bool IsLed(const rt::Object& hero);

// Sends the hero there as if the player had tapped the thing itself.
void GoTo(rt::Object& thing);

} // namespace game
