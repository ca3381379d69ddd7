// The sun's shadow picture around the focus. What stands still is drawn once and kept; moving things are
// added each frame. It moves in whole pixels and steps, so that edges stand still while the camera goes.
#pragma once

#include "runtime/render/gl/texture.hpp"
#include "runtime/render/gl/world_painter.hpp"

namespace rt::gl {

class SunShadow {
public:
    explicit SunShadow(int pixels);
    void Draw(WorldPainter& painter, RenderList& list, Vec3 focus, float reach, Vec3 towardSun,
              bool settledChanged);

    const Mat4& Matrix() const { return matrix_; } // world to 0..1
    float Pixel() const { return 1.0f / float(kept_.Width()); }
    const Texture& Picture() const { return shown_.Picture(); }

private:
    Target kept_, shown_;
    Mat4 view_{0}, matrix_{1};
    Vec3 sun_{0};
};

} // namespace rt::gl
