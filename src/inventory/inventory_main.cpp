#include "inventory/inventory_main.hpp"

#include "inventory/inventory_manager.hpp"
#include "inventory/object_saver_loader.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(InventoryMain)

void InventoryMain::OnCreate() {
    if (Instance) {
        Destroy(object);
        return;
    }
    Instance = this;
    InventoryManager::wasInventoryLoaded = false; // a run before this one may have set it
    KeepAcrossScenes(*object);
}

void InventoryMain::OnStart() {
    if (!object->GetInChildren<ObjectSaverLoader>(true)) // nothing to wait for; else the last one reports
        InventoryManager::wasInventoryLoaded = true;
}

} // namespace game
