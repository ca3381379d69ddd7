/*
 * Gives tests the player's home and gathers in told the news of both kinds. The constructor
 * subscribes and the destructor unsubscribes by number, because the listeners hold this. Build
 * changes the model alone, so Redraw has to follow before the scene shows the new piece. ComeHome
 * saves, goes by way of the map and loads the home again.
 */
#include "app/at_home.hpp"

#include "building/building_assistant.hpp"
#include "core/move_hero.hpp"
#include "core/news.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/inventory_manager.hpp"

#include <algorithm>

AtHome::AtHome()
    : urgent_(game::News::Urgent.Add([this](const std::string& news) { told.push_back(news); })),
      meanwhile_(game::News::Meanwhile.Add([this](const std::string& news) { told.push_back(news); })) {
    Device::TellStory(false);
}

AtHome::~AtHome() {
    game::News::Urgent.Remove(urgent_);
    game::News::Meanwhile.Remove(meanwhile_);
    // A static flag, which would otherwise pass into the next test.
    game::PlayerMainCharacterController::IsInvisibleGenomActive = false;
}

void AtHome::ComeHome() {
    Device::Save();
    for (const char* scene : {"Locations", "Level01"})
        MoveHero(game::SceneToEnter{scene});
    rt::LoadScene("Level01");
    Play(0.5f);
}

game::BuildingItem& AtHome::Build(game::ItemName makes, int mapJ, int mapI, game::Cell::Positions side,
                                  const std::string& uniqueName) {
    const auto& cells = Model().grid.cells;
    game::Cell cell = *std::ranges::find_if(
        cells, [&](const game::Cell& one) { return one.mapJ == mapJ && one.mapI == mapI; });
    // cell is a copy, so the side chosen here doesn't alter the grid.
    cell.position = side;
    return Model().GetAllBuildingItems().emplace_back(
        uniqueName, *game::InventoryManager::GetBuildingBlueprint(rt::EnumName(makes)), cell, 0.f);
}

void AtHome::Redraw() {
    game::BuildingAssistant::Instance->ResetBuildingContainer();
    game::BuildingAssistant::Instance->DrawBuildedItems();
    Play(0.1f);
}
