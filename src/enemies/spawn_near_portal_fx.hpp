#pragma once

#include "enemies/spawn_enemy_portal.hpp"

namespace game {

// Stands beside the settings of a location that the hero may enter through a portal.
class SpawnNearPortalFX : public rt::Component {
public:
    rt::Ref<rt::Object> spawnPoint, lookAt;
    rt::Ref<SpawnEnemyPortal> portalFX; // played when he comes out

    void PortalFxOn(); // once he came through it, he starts and is revived there
    void OnStart() override;
    DESCRIBE(SpawnNearPortalFX, (rt::Component), spawnPoint, lookAt, portalFX)
};

} // namespace game
