/*
 * Keeps one inventory root alive across scenes and adapts it to the active one. OnStart reports
 * the inventory as loaded only if no ObjectSaverLoader lies below it. OnUpdate compares scene
 * names each frame and does its work only when the name has changed, which includes the first
 * frame in a named scene.
 */
#include "inventory/inventory_main.hpp"

#include "core/game_scenes.hpp"
#include "inventory/inventory_window.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(InventoryMain)

void InventoryMain::OnCreate() {
    // A second root removes itself and returns here, before it could reset the loaded flag that
    // the first one's inventory relies on.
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

void InventoryMain::OnUpdate() {
    if (sceneNameSave == ActiveSceneName())
        return;
    sceneNameSave = ActiveSceneName();
    const bool walks = sceneNameSave != "MainMenu" && sceneNameSave != "IntermediateScene" &&
                       sceneNameSave != GameScenes::map;
    if (areaAffector)
        areaAffector->SetActive(walks);
    if (walks && InventoryWindow::Instance)
        InventoryWindow::Instance->ShowRadiation();
}

int InventoryMain::CountSlotsInTransport() const {
    if (!transportItems)
        return 0;
    const auto slots = transportItems->GetAllInChildren<ItemCollectionSlot>();
    return static_cast<int>(
        std::ranges::count_if(slots, [](const auto* slot) { return slot->item() != nullptr; }));
}

} // namespace game
