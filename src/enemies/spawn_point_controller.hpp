#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// Knows whether an enemy has left its area and none stands in it.
class SpawnPointController : public rt::Component {
public:
    bool AreaFree() const { return areaFree_; }

    void OnTriggerStay(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(SpawnPointController, (rt::Component))

private:
    bool areaFree_ = false;
};

} // namespace game
