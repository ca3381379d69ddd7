/*
 * Shows a short fading text and, separately, makes an object drift. FloatingText arranges its own
 * removal at the start, then works out opacity and place on each update for OnGui to draw.
 * Floating3D moves a point of its own and pulls the object after it.
 */
#include "rpglayer/screens/floating_text.hpp"

#include "runtime/interface/screens.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(FloatingText)
REGISTER_COMPONENT(Floating3D)

void FloatingText::OnStart() {
    timeTemp = Time().now;
    Destroy(object, LifeTime);
    Follow();
}

void FloatingText::Follow() {
    const Camera* camera = Position3D ? Camera::Main() : nullptr;
    if (!camera)
        return;
    const Vec3 pixel = camera->WorldToScreen(object->transform.Position());
    Position = {pixel.x, static_cast<float>(Screen::Height()) - pixel.y};
    behind_ = pixel.z <= 0;
}

void FloatingText::OnUpdate() {
    const auto age = static_cast<float>(Time().now - timeTemp);
    // With LifeTime 3 and age 2.5, FadeEnd gives 0.5; at age 1 it is still held at 1, where the
    // even fade is already at 0.67.
    alpha = std::clamp(FadeEnd ? LifeTime - age : 1 - age / LifeTime, 0.f, 1.f);
    Follow();
}

void FloatingText::OnGui() {
    if (behind_)
        return;
    Gui::Style style{.fontSize = static_cast<float>(FontSize), .text = TextColor};
    style.text.a *= alpha;
    const Vec2 size = Gui::LabelSize(Text, &style);
    Gui::Label({Position.x - size.x / 2, Position.y, size.x, size.y}, Text, &style);
}

void Floating3D::OnStart() {
    positionTemp = object->transform.Position();
}

void Floating3D::OnUpdate() {
    const float dt = Time().delta;
    positionTemp += PositionDirection * dt;
    PositionDirection += PositionMult * dt;
    // Goes half the way to the moving point, so the object trails it smoothly.
    object->transform.SetPosition((object->transform.Position() + positionTemp) * 0.5f);
}

} // namespace game::rpg
