#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// The streak of a shot on its way from the muzzle.
class ShotTrail : public rt::Component {
public:
    float speed = 110, length = 1.6f; // metres a second, metres

    void Fire(rt::Vec3 goal); // from where this object is now
    void OnEnable() override;
    void OnLateUpdate() override;
    DESCRIBE(ShotTrail, (rt::Component), speed, length)

private:
    rt::Vec3 from_{0}, goal_{0};
    float flown_ = -1; // metres; below 0: none is on its way
};

} // namespace game
