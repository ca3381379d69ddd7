#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// Lets the creatures of a spawn point out when the hero comes by: once for all such places of the game.
class ZombieSpawnPortal : public rt::Component {
public:
    rt::Ref<rt::Object> SpawnPoint; // carries the SpawnController
    bool isSpawned = false;

    void PowerUp();

    void OnEnable() override;
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(ZombieSpawnPortal, (rt::Component), SpawnPoint, PowerUp)
};

} // namespace game
