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

inline float Width() { // may change at any time
    return static_cast<float>(rt::Screen::Width());
}
inline float Height() {
    return static_cast<float>(rt::Screen::Height());
}

// For what has its place by the screen's sides: true at first, and once after each change of its size.
class ScreenChange {
public:
    bool operator()() {
        const rt::Vec2 size(Width(), Height());
        return std::exchange(known_, size) != size;
    }

private:
    rt::Vec2 known_{0};
};

} // namespace game::rpg
