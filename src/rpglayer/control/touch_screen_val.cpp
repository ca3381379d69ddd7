/*
 * Answers questions about the fingers in AreaTouch. The four questions go through Fingers(), which
 * reads the current touches anew and leaves out those that began on the interface. That mark, the
 * start kept by OnTap() and the start of the drag are all set while a touch is in its Began phase,
 * so a question has to be asked in that frame for its later answers to hold.
 */
#include "rpglayer/control/touch_screen_val.hpp"

#include "rpglayer/screens/on_screen.hpp"
#include "runtime/interface/pointer.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

std::vector<Input::Touch> TouchScreenVal::Fingers() {
    std::vector<Input::Touch> mine;
    for (const Input::Touch& touch : Input::Touches()) {
        if (touch.phase == Input::Phase::Began) {
            // The id may belong to an earlier finger, so its old mark goes before the new landing
            // is judged. This also avoids double entries when several questions are asked in one
            // frame.
            std::erase(foreign_, touch.id);
            if (PointerOverInterface(touch.position))
                foreign_.push_back(touch.id);
        }
        if (std::ranges::count(foreign_, touch.id) == 0 && AreaTouch.Contains(touch.position))
            mine.push_back(touch);
    }
    return mine;
}

static bool Rests(const Input::Touch& touch) {
    return touch.phase == Input::Phase::Began || touch.phase == Input::Phase::Stationary;
}

bool TouchScreenVal::OnTouchPress() {
    return std::ranges::any_of(Fingers(), Rests);
}

bool TouchScreenVal::OnTap() {
    bool tapped = false;
    for (const Input::Touch& touch : Fingers()) {
        const auto began = std::ranges::find(began_, touch.id, &Input::Touch::id);
        if (touch.phase == Input::Phase::Began) {
            // A start left under this id, by an earlier call in the frame or by a finger lifted
            // outside the area, gives way to the new one.
            if (began != began_.end())
                began_.erase(began);
            began_.push_back(touch);
        } else if (touch.phase == Input::Phase::Ended && began != began_.end()) {
            tapped |= glm::distance(began->position, touch.position) < DragThreshold();
            began_.erase(began);
        }
    }
    return tapped;
}

Vec2 TouchScreenVal::OnTouchPosition() {
    Vec2 place(0);
    for (const Input::Touch& touch : Fingers())
        if (Rests(touch))
            place = touch.position;
    return place;
}

Vec2 TouchScreenVal::OnTouchDirection() {
    Vec2 direction(0);
    for (const Input::Touch& touch : Fingers()) {
        // Touches count y from below, these places from above: at a height of 600, a move from y
        // 100 to 150 goes from 500 to 450. The drag of -50 is negated below, so up is positive
        // again.
        const Vec2 place(touch.position.x, Height() - touch.position.y);
        controllerPositionNext = place;
        if (touch.phase == Input::Phase::Began)
            controllerPositionTemp = place;
        const Vec2 drag = place - controllerPositionTemp;
        direction += Vec2(drag.x, -drag.y);
    }
    // Normalizing a zero vector would divide by zero.
    return direction == Vec2(0) ? direction : glm::normalize(direction);
}

void TouchScreenVal::Draw(const Asset<Sprite>& circle, bool bg) const {
    if (bg)
        Gui::Picture(
            {AreaTouch.x, Height() - AreaTouch.y - AreaTouch.height, AreaTouch.width, AreaTouch.height},
            circle);
    for (const Vec2 place : {controllerPositionNext, controllerPositionTemp})
        Gui::Picture({place.x - 25, place.y - 25, 50, 50}, circle);
}

} // namespace game::rpg
