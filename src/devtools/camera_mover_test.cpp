/*
 * Lets a finger drag the object this component sits on, within fixed bounds. OnUpdate follows the
 * first touch and notes where finger and camera were when it began; OnLateUpdate measures the
 * swipe from there and places the camera. The two share the start points and the flags for a held
 * finger and a running drag.
 */
#include "runtime/input/input.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

namespace {

// A finger drags the camera over the land, as far as the largest place reaches.
class CameraMoverTest : public Component {
public:
    Vec3 offset{0};
    int dragSpeed = 100; // pixels a metre

    static bool IsPointerOverUIObject() { return PointerOverInterface(Input::Pointer()); }

    void OnStart() override {
        // The offset is added once, before the start position is noted, so a drag begins from the
        // shifted place.
        object->transform.SetPosition(object->transform.Position() + offset);
        startCameraPosition = object->transform.Position();
    }
    void OnUpdate() override {
        if (Input::Touches().empty())
            return;
        const Input::Phase phase = Input::Touches()[0].phase;
        if (phase == Input::Phase::Began) {
            isMouseDown = true;
            if (!IsPointerOverUIObject()) {
                isDraging = false;
                startTouch = Input::Pointer();
                startCameraPosition = object->transform.Position();
            }
        } else if (phase == Input::Phase::Ended) {
            isMouseDown = false;
            if (!IsPointerOverUIObject())
                isDraging = false;
        }
    }
    void OnLateUpdate() override {
        if (isMouseDown && !IsPointerOverUIObject()) {
            swipeDelta = Input::Pointer() - startTouch;
            // A swipe of 5 pixels or less is still a tap. Once past that the flag stays set, so
            // bringing the finger back near its start does not stop the drag.
            isDraging |= glm::length(swipeDelta) > 5;
        }
        if (!isDraging)
            return;
        // Negated so that the land follows the finger: 200 pixels to the right at 100 a metre move
        // the camera 2 metres to the left. dragSpeed must not be 0.
        const Vec2 moved = -swipeDelta / static_cast<float>(dragSpeed);
        // Reckoned from the start of the drag and not from the last frame, so nothing adds up over
        // time. Turning by the yaw makes it follow the way the camera looks, at unchanged height.
        Vec3 place = startCameraPosition + FromYaw(object->transform.Yaw()) * Vec3(moved.x, 0, moved.y);
        place.x = glm::clamp(place.x, -380.f, 380.f);
        place.z = glm::clamp(place.z, -130.f, 130.f);
        object->transform.SetPosition(place);
    }
    DESCRIBE(CameraMoverTest, (Component), offset, dragSpeed)

private:
    Vec2 startTouch{0}, swipeDelta{0};
    Vec3 startCameraPosition{0};
    bool isMouseDown = false, isDraging = false;
};
REGISTER_COMPONENT(CameraMoverTest)

} // namespace
} // namespace game
