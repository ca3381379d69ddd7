// Furniture that the player has made waits in his bag: he hears of it, and places it from there.
#include "building/building_assistant.hpp"
#include "core/news.hpp"
#include "crafting/item_crafted.hpp"
#include "inventory/inventory_window.hpp"
#include "items/item_database.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

namespace game {

namespace {

const bool known = InventoryWindow::PlaceFurniture.Answer([](const CraftingBlueprint& blueprint) {
    if (BuildingAssistant::Instance)
        BuildingAssistant::Instance->AutoBuildFurniture(blueprint);
    return static_cast<bool>(BuildingAssistant::Instance);
});

const int made = OnItemCrafted.Add([](const ItemCrafted& crafted) {
    if (!crafted.byHand ||
        crafted.blueprint.constructionType != CraftingBlueprint::ConstructionTypes::Furniture)
        return;
    const std::string text =
        BuildingAssistant::Instance
            ? rt::Locale::TextOr("Building_Popup/WaitsInBag", "{0}: place it with the building button")
            : rt::Locale::TextOr("Building_Popup/WaitsForHome", "{0}: you can place it at home");
    News::Urgent(rt::Replace(text, "{0}", ItemManager::database()[crafted.item].nameLocalize()));
});

} // namespace

} // namespace game
