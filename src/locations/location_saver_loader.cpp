#include "locations/location_saver_loader.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "inventory/object_saver_loader.hpp"
#include "locations/location_memory.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationSaverLoader)

void LocationSaverLoader::OnCreate() {
    Instance = this;
    const std::string scene = object->InScene().Name();
    Loaded = LocationMemory::Get().Knows(scene);
    if (Loaded) // once all stands, and before the ground is measured
        World::Current().sceneLoaded.Add(*this, [scene](Scene& loaded, LoadMode) {
            if (loaded.Name() == scene)
                LocationMemory::Get().Restore(scene);
        });
    if (PlayerPrefsX::GetBool("Die")) { // while it is set, the bag is not saved
        DeleteInventory();
        PlayerPrefsX::SetBool("Die", false);
    }
}

void LocationSaverLoader::DeleteInventory() {
    for (const ObjectSaverLoader* saver : FindAll<ObjectSaverLoader>(true))
        if (saver->HoldsThePlayersThings() && !saver->saveName().empty())
            PlayerPrefsExtend::DeleteKey(saver->saveName());
}

void LocationSaverLoader::OnStart() {
    isLoaded = true;
}

void LocationSaverLoader::SaveLocation(const std::string& SceneNameTo) {
    if (isLoaded)
        LocationMemory::Get().Note(object->InScene().Name());
    if (!SceneNameTo.empty())
        LoadScene(SceneNameTo);
}

} // namespace game
