/*
 * Puts a passing component on the player's camera object, which writes a fading vertical offset
 * for OrbitObject to add to its aim.
 */
#include "rpglayer/control/shake_camera.hpp"

#include "rpglayer/control/orbit.hpp"

#include <cmath>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(ShakeCamera)

ShakeCamera* ShakeCamera::Shake(float magnitude, float duration) {
    const auto* camera = FindFirst<OrbitObject>();
    if (!camera)
        return nullptr;
    auto& shake = camera->object->Add<ShakeCamera>();
    shake.Magnitude = magnitude;
    shake.Duration = duration;
    return &shake;
}

void ShakeCamera::OnUpdate() {
    Duration -= Time().delta;
    if (Duration < 0)
        Destroy(this);
    // The time left scales the swing: with Magnitude 0.5 it reaches 0.5 at one second, 0.1 at 0.2
    // seconds.
    if (auto* camera = object->Get<OrbitObject>())
        camera->ShakeVal.y = static_cast<float>(std::sin(Time().now * 1000)) * Duration * Magnitude;
}

} // namespace game::rpg
