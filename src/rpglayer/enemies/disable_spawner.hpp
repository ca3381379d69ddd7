#pragma once

#include "runtime/scene/world.hpp"

namespace game::rpg {

// From its start on no spawner of the scene works. One way only: it finds active ones alone.
class DisableSpawner : public rt::Component {
public:
    void ActiveEnemySpawner(bool eneble);
    void OnStart() override { ActiveEnemySpawner(false); }
    DESCRIBE(DisableSpawner, (rt::Component), ActiveEnemySpawner)
};

} // namespace game::rpg
