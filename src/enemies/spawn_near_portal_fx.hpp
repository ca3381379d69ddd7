#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// Stands beside the settings of a location that the hero may enter through a portal.
class SpawnNearPortalFX : public rt::Component {
public:
    rt::Ref<rt::Object> spawnPoint;

    void PortalFxOn(); // once he came through it, he starts and is revived there
    DESCRIBE(SpawnNearPortalFX, (rt::Component), spawnPoint)
};

} // namespace game
