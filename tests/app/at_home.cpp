#include "app/at_home.hpp"

#include "building/building_assistant.hpp"
#include "core/news.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/inventory_manager.hpp"

#include <algorithm>

AtHome::AtHome()
    : listener_(game::News::Urgent.Add([this](const std::string& news) { told.push_back(news); })) {
    Device::TellStory(false);
}

AtHome::~AtHome() {
    game::News::Urgent.Remove(listener_);
    game::PlayerMainCharacterController::IsInvisibleGenomActive = false;
}

void AtHome::ComeHome() {
    Device::Save();
    SetOutFor("Level01");
    rt::LoadScene("Level01");
    Play(0.5f);
}

game::BuildingItem& AtHome::Build(game::ItemName makes, int mapJ, int mapI, game::Cell::Positions side,
                                  const std::string& uniqueName) {
    const auto& cells = Model().grid.cells;
    game::Cell cell = *std::ranges::find_if(
        cells, [&](const game::Cell& one) { return one.mapJ == mapJ && one.mapI == mapI; });
    cell.position = side;
    return Model().GetAllBuildingItems().emplace_back(
        uniqueName, *game::InventoryManager::GetBuildingBlueprint(rt::EnumName(makes)), cell, 0.f);
}

void AtHome::Redraw() {
    game::BuildingAssistant::Instance->ResetBuildingContainer();
    game::BuildingAssistant::Instance->DrawBuildedItems();
    Play(0.1f);
}
