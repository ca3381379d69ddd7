#pragma once

#include "runtime/input/input.hpp"
#include "runtime/render/camera.hpp"

namespace game::rpg {

// Where W A S D, the arrows or the joystick lead, as the camera sees it; zero without them.
inline rt::Vec3 KeyedWay() {
    const rt::Camera* camera = rt::Camera::Main();
    if (!camera)
        return rt::Vec3(0);
    rt::Vec3 right = camera->object->transform.Right();
    right.y = 0;
    const rt::Vec3 ahead = rt::FromYaw(-90) * right;
    return ahead * rt::Input::Axis("Vertical") + right * rt::Input::Axis("Horizontal");
}

} // namespace game::rpg
