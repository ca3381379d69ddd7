#pragma once

#include "runtime/interface/screens.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"

namespace game::rpg {

// From the upper left corner, as screens count. In whole pixels: a button that trembles can't be pressed.
inline rt::Vec2 OnScreen(const rt::Camera& camera, rt::Vec3 place) {
    const rt::Vec3 pixel = camera.WorldToScreen(place);
    return glm::round(rt::Vec2(pixel.x, static_cast<float>(rt::Screen::Height()) - pixel.y));
}

inline bool IsBehind(const rt::Camera& camera, rt::Vec3 place) {
    const rt::Vec3 way = camera.object->transform.Position() - place;
    return glm::dot(way, camera.object->transform.Forward()) >= 0.6f * glm::length(way);
}

inline float Width() {
    return static_cast<float>(rt::Screen::Width());
}
inline float Height() {
    return static_cast<float>(rt::Screen::Height());
}

} // namespace game::rpg
