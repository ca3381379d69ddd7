#pragma once

#include "characters/base_character_controller.hpp"
#include "locations/i_interactable.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// What a location tells the hero and the enemies; one a scene.
class LocationSettings : public rt::Component {
public:
    static constexpr int order = -800; // the ground is there; all others find the hero in his place
    static inline rt::Ref<LocationSettings> Instance;

    rt::Ref<rt::Object> PlayerSpawnPosition, PlayerSpawnLookAt;
    std::vector<rt::Ref<BaseCharacterController>> EnemyBaseControllers; // all characters but the hero
    std::vector<rt::Ref<IInteractable>> Interactables;                  // they add themselves when they start

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(LocationSettings, (rt::Component), PlayerSpawnPosition, PlayerSpawnLookAt)
};

} // namespace game
