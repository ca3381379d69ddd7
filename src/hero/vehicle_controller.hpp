#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// A vehicle on which the hero comes into a location, driven or, without fuel, pushed.
class VehicleController : public rt::Component {
public:
    rt::Ref<rt::Object> PlayerParentNode; // he moves with it

    void Arrive(rt::Vec3 start, rt::Vec3 end, float time, bool drive);
    void EnableObstacle();
    void OnCreate() override;
    void OnStart() override; // with its cargo, under the name it has at home
    DESCRIBE(VehicleController, (rt::Component), PlayerParentNode, EnableObstacle)

private:
    rt::Routine Roll(rt::Vec3 start, rt::Vec3 end, float time, bool drive);
};

} // namespace game
