// The home of a player, as it ships.
#pragma once

#include "app/in_place.hpp"
#include "building/building_model.hpp"
#include "core/item_name.hpp"

struct AtHome : InPlace {
    std::vector<std::string> told;

    AtHome(); // nothing stands still meanwhile
    ~AtHome() override;
    void Enter(const char* scene = "Level01") { Start(scene, 0.2f); }
    void ComeHome(); // as from another place: this one is stored and read again
    static game::BuildingModel& Model() { return *game::BuildingModel::Instance; }
    static game::BuildingItem& Build(game::ItemName makes, int mapJ, int mapI, game::Cell::Positions side,
                                     const std::string& uniqueName = "");
    void Redraw();

private:
    const int urgent_, meanwhile_;
};
