// What is reported of the base.
#include "analytics/analytics_manager.hpp"
#include "building/building_assistant.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"

namespace game {

namespace {

using Hub = AnalyticsManager;

// A blueprint goes by the first thing it yields, so resultItems must hold at least one entry;
// further results aren't named.
const std::string& Made(const CraftingBlueprint& blueprint) {
    return ItemManager::database()[blueprint.resultItems.front().item].name;
}

// Nothing reads these constants: initialising them is what hangs the listener on its event.
const int begun = BuildingAssistant::Begun.Add([] {
    if (Hub::Instance)
        Hub::Instance->buildingMenuIsOpen = true;
});
const int finished = BuildingAssistant::Finished.Add([] {
    // The report goes out before the flag is cleared, so that during the call the hub still has
    // the state of the menu being closed.
    Hub::Report(Reported::BuildingMenuOpen);
    if (Hub::Instance)
        Hub::Instance->buildingMenuIsOpen = false;
});

const int choices = BuildingAssistant::Chosen.Add([](const CraftingBlueprint& blueprint, bool begins) {
    // Furniture is told at each choice, begun or not. Furniture that is begun gives both reports,
    // this one first.
    if (BuildingAssistant::Instance->currentBuildingType == BuildingAssistant::Types::Furniture)
        Hub::Report(Reported::FurnitureItemSelect,
                    {Made(blueprint), rt::EnumName(blueprint.blueprintCategory)});
    if (begins)
        Hub::Report(Reported::BuildingItemSelect, {Made(blueprint)});
});
const int placed = BuildingAssistant::Placed.Add([](const CraftingBlueprint& blueprint) {
    Hub::Report(Reported::PlacingBuildingItem, {rt::EnumName(blueprint.blueprintCategory), Made(blueprint)});
});
const int improved = BuildingAssistant::Improved.Add([](const CraftingBlueprint& better, bool done) {
    // An upgrade that wasn't done goes out with an empty name and false.
    Hub::Report(Reported::ConstructionUpgrade, {done ? Made(better) : "", done});
});

} // namespace

} // namespace game
