#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// A mark in the air over something, which is what the player means who taps it.
class MarkOver : public rt::Component {
public:
    rt::Ref<rt::Object> thing; // none: what it is a part of
    float size = 0.5f;         // metres from its middle to its rim
    DESCRIBE(MarkOver, (rt::Component), thing, size)
};

// Sends the hero there as if the player had tapped the thing itself.
void GoTo(rt::Object& thing);

} // namespace game
