// Furniture that the player takes out of the bag is placed in the base.
#include "building/building_assistant.hpp"
#include "inventory/inventory_window.hpp"

namespace game {

namespace {

const bool known = InventoryWindow::PlaceFurniture.Answer([](const CraftingBlueprint& blueprint) {
    if (BuildingAssistant::Instance)
        BuildingAssistant::Instance->AutoBuildFurniture(blueprint);
    return static_cast<bool>(BuildingAssistant::Instance);
});

} // namespace

} // namespace game
