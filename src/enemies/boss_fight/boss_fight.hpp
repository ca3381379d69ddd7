#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// A boss that waits behind a door. Stands on the door; opening it starts the fight.
class BossFight : public rt::Component {
public:
    rt::Ref<rt::Object> BossSpawnPoint, BossObject; // the second is a template

    virtual void StartFight() {}
    void OnCreate() override;
    DESCRIBE(BossFight, (rt::Component), BossSpawnPoint, BossObject)
};

} // namespace game
