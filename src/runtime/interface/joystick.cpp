/*
 * Turns the place of one finger into two input axes. The first finger down owns the stick until it
 * lifts or the component is disabled; press and drag both end in Follow, which moves the knob and
 * writes the axes, and Release puts knob, ring and axes back to rest.
 */
#include "runtime/input/input.hpp"
#include "runtime/interface/place.hpp"
#include "runtime/interface/widgets.hpp"

namespace rt {

REGISTER_COMPONENT(Joystick)

UiRect* Joystick::Ring() const {
    // A knob that hangs directly below the joystick has no ring; Follow then measures from the
    // joystick's own centre.
    Object* above = knob ? knob->object->Parent() : nullptr;
    return above && above != object ? above->Get<UiRect>() : nullptr;
}

void Joystick::OnPointerDown(const PointerEvent& event) {
    if (finger_ >= 0 || !Usable())
        return; // a second finger changes nothing
    finger_ = event.finger;
    pressed_ = true;
    if (UiRect* ring = Ring()) {
        ringAtRest_ = ring->position;
        if (comesToFinger) {
            Place place = PlaceOf(*ring->object);
            ring->position += (place.warp.Back(event.position) - place.area.Centre()) / place.scale;
        }
    }
    pressedDown();
    Follow(event.position);
}

void Joystick::OnDrag(const PointerEvent& event) {
    if (event.finger == finger_)
        Follow(event.position);
}

void Joystick::Follow(Vec2 pixel) {
    if (finger_ < 0)
        return; // a listener let go
    const UiRect* ring = Ring();
    Place place = PlaceOf(ring ? *ring->object : *object);
    Vec2 away = (place.warp.Back(pixel) - place.area.Centre()) / place.scale;
    float length = glm::length(away);
    if (length > reach)
        away *= reach / length;
    if (knob)
        knob->position = away;
    // With a reach of 50, 30 units to the right give 0.6, 80 are cut to 50 and give 1, and 5 give
    // 0.1, which counts as rest.
    Vec2 part = away / std::max(reach, 1.f);
    if (glm::length(part) < 0.12f)
        part = Vec2(0); // a resting thumb trembles
    Input::SetAxis(horizontal, part.x);
    Input::SetAxis(vertical, part.y);
}

void Joystick::OnPointerUp(const PointerEvent& event) {
    if (event.finger == finger_)
        Release();
}

void Joystick::Release() {
    // OnDisable comes here even without a finger, when ringAtRest_ belongs to no press.
    if (finger_ < 0)
        return;
    finger_ = -1;
    pressed_ = false;
    if (knob)
        knob->position = Vec2(0);
    if (UiRect* ring = Ring())
        ring->position = ringAtRest_;
    Input::SetAxis(horizontal, 0);
    Input::SetAxis(vertical, 0);
}

void Joystick::OnDisable() {
    Release();
    Control::OnDisable();
}

} // namespace rt
