#pragma once

#include "runtime/scene/world.hpp"

namespace game::rpg {

// One shake of the player's camera; it takes itself away at its end.
class ShakeCamera : public rt::Component {
public:
    float Magnitude = 1, Duration = 1; // metres; seconds left

    static ShakeCamera* Shake(float magnitude, float duration); // none without such a camera

    void OnUpdate() override;
    DESCRIBE(ShakeCamera, (rt::Component), Magnitude, Duration)
};

} // namespace game::rpg
