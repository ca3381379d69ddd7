#include "locations/location_settings.hpp"

#include "characters/player_main_character_controller.hpp"
#include "runtime/scene/content.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationSettings)

void LocationSettings::OnCreate() {
    Instance = this;
    if (PlayerMainCharacterController::Instance || !PlayerSpawnPosition)
        return;
    if (const Object* hero = LoadTemplate("Characters/Hero")) // a location opened by itself
        Instantiate(*hero).SetName("Hero");
}

void LocationSettings::OnStart() {
    if (PlayerMainCharacterController::Instance && PlayerSpawnPosition)
        PlayerMainCharacterController::Instance->PlaceAt(PlayerSpawnPosition->transform.Position(),
                                                         PlayerSpawnLookAt.Get());
}

} // namespace game
