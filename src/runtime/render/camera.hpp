#pragma once

#include "runtime/scene/world.hpp"

namespace rt {

class Camera : public Component {
public:
    float fieldOfView = 41; // degrees, vertical
    float flatHeight = 0;   // above 0: no perspective, so many metres from the lower to the upper edge
    float near = 0.5f, far = 90;
    unsigned layers = ~0u;
    int depth = 0;               // higher ones are drawn later
    Vec2 areaMin{0}, areaMax{1}; // the part of the screen that it fills

    static Camera* Main(); // the first active one whose object is tagged "MainCamera"
    // Pixels from the lower left corner; z is the distance ahead, negative behind the camera.
    Vec3 WorldToScreen(Vec3 world) const;
    struct Ray {
        Vec3 from, direction;
    };
    Ray ScreenRay(Vec2 pixel) const;
    Ray ViewportRay(Vec2 zeroToOne) const;
    Mat4 View() const;
    Mat4 Projection() const;
    Vec4 PixelArea() const; // left, bottom, width, height
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(Camera, (Component), fieldOfView, flatHeight, near, far, layers, depth, areaMin, areaMax)
};

} // namespace rt
