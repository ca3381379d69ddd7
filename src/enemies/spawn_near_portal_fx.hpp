#pragma once

#include "enemies/spawn_enemy_portal.hpp"

namespace game {

// Stands beside the settings of a location that the hero may enter through a portal.
class SpawnNearPortalFX : public rt::Component {
public:
    static constexpr int order = -801; // before the settings bring the hero in
    rt::Ref<rt::Object> spawnPoint, lookAt;
    rt::Ref<SpawnEnemyPortal> portalFX; // played when he comes out

    void PortalFxOn(); // once he came through it, he starts and is revived there
    void OnCreate() override { PortalFxOn(); }
    void OnStart() override;
    DESCRIBE(SpawnNearPortalFX, (rt::Component), spawnPoint, lookAt, portalFX)
};

} // namespace game
