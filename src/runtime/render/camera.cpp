/*
 * Turns a camera object's transform and settings into matrices, screen points and rays. Nothing is
 * cached: each call reads the transform and the screen's size anew. PixelArea() feeds the
 * projection, WorldToScreen() and both kinds of ray, so they agree on place and aspect.
 */
#include "runtime/render/render_list.hpp"
#include "runtime/render/screen.hpp"

#include <glm/gtc/matrix_transform.hpp>

#include <cmath>

namespace rt {

REGISTER_COMPONENT(Camera)

Camera* Camera::Main() {
    for (Object* object : FindTagged("MainCamera"))
        for (Camera* camera : object->GetAll<Camera>())
            if (camera->ActiveAndEnabled())
                return camera;
    return nullptr;
}

Mat4 Camera::View() const {
    const Transform& place = object->transform; // its scale has no say
    // For a turn of unit length the conjugate is the inverse. The world is first moved to the
    // camera, then turned back.
    return glm::mat4_cast(glm::conjugate(place.Rotation())) * glm::translate(Mat4(1), -place.Position());
}

Vec4 Camera::PixelArea() const {
    const Vec2 screen(Screen::Width(), Screen::Height());
    // At least one pixel each way, so that the divisions by width and height below never meet 0.
    return {areaMin * screen, glm::max((areaMax - areaMin) * screen, Vec2(1))};
}

Mat4 Camera::Projection() const {
    const Vec4 area = PixelArea();
    if (flatHeight > 0) {
        const Vec2 half = Vec2(area.z / area.w, 1) * (flatHeight * 0.5f);
        return glm::orthoLH_NO(-half.x, half.x, -half.y, half.y, near, far);
    }
    return glm::perspectiveLH_NO(glm::radians(fieldOfView), area.z / area.w, near, far);
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
    const Vec4 seen = View() * Vec4(world, 1);
    const Vec4 clip = Projection() * seen;
    // Keeps a point level with the camera from dividing by 0. Points behind keep their negative w
    // and land mirrored; z tells them apart.
    const float w = std::abs(clip.w) < 1e-6f ? 1e-6f : clip.w;
    const Vec4 area = PixelArea();
    return {area.x + (clip.x / w * 0.5f + 0.5f) * area.z, area.y + (clip.y / w * 0.5f + 0.5f) * area.w,
            seen.z};
}

Camera::Ray Camera::ScreenRay(Vec2 pixel) const {
    const Vec4 area = PixelArea();
    return ViewportRay({(pixel.x - area.x) / area.z, (pixel.y - area.y) / area.w});
}

Camera::Ray Camera::ViewportRay(Vec2 zeroToOne) const {
    const Vec4 area = PixelArea();
    const float up = flatHeight > 0 ? flatHeight * 0.5f : std::tan(glm::radians(fieldOfView) * 0.5f);
    const Vec2 side = (zeroToOne * 2.0f - 1.0f) * Vec2(up * area.z / area.w, up);
    if (flatHeight > 0)
        return {object->transform.Position() + object->transform.Rotation() * Vec3(side, near),
                object->transform.Forward()};
    const Vec3 ahead = object->transform.Rotation() * Vec3(side, 1);
    // `ahead` is 1 deep before it is normalized, so times `near` it ends on the near plane.
    return {object->transform.Position() + ahead * near, glm::normalize(ahead)};
}

} // namespace rt
