// The home of a player, as it ships.
#pragma once

#include "app/in_place.hpp"
#include "building/building_assistant.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/scene/content.hpp"

#include <algorithm>

struct AtHome : InPlace {
    std::vector<std::string> told;
    const int listener = game::News::Urgent.Add([this](const std::string& news) { told.push_back(news); });

    AtHome() { Device::TellStory(false); } // nothing stands still meanwhile
    ~AtHome() override {
        game::News::Urgent.Remove(listener);
        game::PlayerMainCharacterController::IsInvisibleGenomActive = false;
    }
    void Enter(const char* scene = "Level01") { Start(scene, 0.2f); }
    void ComeHome() { // as from another place: this one is stored and read again
        game::PlayerPrefsExtend::Save();
        SetOutFor("Level01");
        rt::LoadScene("Level01");
        Play(0.5f);
    }
    static game::BuildingModel& Model() { return *game::BuildingModel::Instance; }
    static game::BuildingItem& Build(game::ItemName makes, int mapJ, int mapI, game::Cell::Positions side,
                                     const std::string& uniqueName = "") {
        const auto& cells = Model().grid.cells;
        game::Cell cell = *std::ranges::find_if(
            cells, [&](const game::Cell& one) { return one.mapJ == mapJ && one.mapI == mapI; });
        cell.position = side;
        return Model().GetAllBuildingItems().emplace_back(
            uniqueName, *game::InventoryManager::GetBuildingBlueprint(rt::EnumName(makes)), cell, 0.f);
    }
    void Redraw() {
        game::BuildingAssistant::Instance->ResetBuildingContainer();
        game::BuildingAssistant::Instance->DrawBuildedItems();
        Play(0.1f);
    }
};
