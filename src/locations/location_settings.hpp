#pragma once

#include "characters/base_character_controller.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// What a location tells the hero and the enemies; one a scene.
class LocationSettings : public rt::Component {
public:
    static inline rt::Ref<LocationSettings> Instance;

    rt::Ref<rt::Object> PlayerSpawnPosition, PlayerSpawnLookAt;
    std::vector<rt::Ref<BaseCharacterController>> EnemyBaseControllers; // all characters but the hero

    void OnCreate() override { Instance = this; }
    DESCRIBE(LocationSettings, (rt::Component), PlayerSpawnPosition, PlayerSpawnLookAt)
};

} // namespace game
