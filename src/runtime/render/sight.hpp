// From where the land is drawn, and into which part of a picture.
#pragma once

#include "runtime/render/camera.hpp"

#include <glm/gtc/matrix_transform.hpp>

namespace rt {

struct Sight {
    Vec3 eye;
    Mat4 clip; // from the world as seen from the eye to clip space: far from the origin numbers stay exact
    Vec4 area; // left, bottom, width, height in pixels
    Mat4 View() const { return glm::translate(clip, -eye); } // from the world to clip space
};

inline Sight SightOf(const Camera& camera, Vec2 pixels = Vec2(1)) { // of the picture, for one of the screen
    return {camera.object->transform.Position(), camera.Projection() * Mat4(glm::mat3(camera.View())),
            glm::round(camera.PixelArea() * Vec4(pixels, pixels))};
}

} // namespace rt
