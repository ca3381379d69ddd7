#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Fades from one colour to the other and back.
class PortalLightController : public rt::Component {
public:
    rt::Colour firstColor, secondColor;
    float duration = 1; // seconds of a fade

    void OnEnable() override { fading_ = StartRoutine(Shine()); }
    void OnDisable() override { fading_.Stop(); }
    DESCRIBE(PortalLightController, (rt::Component), firstColor, secondColor, duration)

private:
    rt::Routine Shine();
    rt::RoutineHandle fading_;
};

} // namespace game
