#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// The streak of a shot on its way from the muzzle, and the glow that it leaves all along for a moment: so the
// player sees who fired.
class ShotTrail : public rt::Component {
public:
    float speed = 110, length = 1.6f; // metres a second, metres
    float glows = 0.3f;               // seconds after it has arrived; 0: leaves nothing

    void Fire(rt::Vec3 goal); // from where this object is now
    void OnCreate() override;
    void OnEnable() override;
    void OnLateUpdate() override;
    DESCRIBE(ShotTrail, (rt::Component), speed, length, glows)

private:
    rt::Vec3 from_{0}, goal_{0};
    float flown_ = -1; // metres; below 0: none is on its way
    float bright_ = 1; // the line's own alpha
};

} // namespace game
