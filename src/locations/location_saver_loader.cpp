#include "locations/location_saver_loader.hpp"

#include "core/player_prefs_x.hpp"
#include "runtime/scene/world.hpp"

namespace game {

REGISTER_COMPONENT(LocationSaverLoader)

void LocationSaverLoader::OnCreate() {
    Instance = this;
    if (PlayerPrefsX::GetBool("Die")) // while it is set, the bag is not saved
        PlayerPrefsX::SetBool("Die", false);
}

void LocationSaverLoader::OnStart() {
    isLoaded = true;
}

void LocationSaverLoader::SaveLocation(const std::string& SceneNameTo) {
    if (!SceneNameTo.empty())
        rt::LoadScene(SceneNameTo);
}

} // namespace game
