// A home base drawn as text, the highest row first. Between the cells stand the walls:
//
//   +-+-+     '.' a floor, ' ' none; on a floor 'b' a box, 's' stakes (a defence of 1 cell)
//   |. .|     '-' '|' walls of wood, '=' '!' of stone
//   +-+-+
//
// The lowest left cell is (2, 2). Walls are built as sides of the cell above or right of them, or below or
// left of them where none is.
#pragma once

#include "building/building_model.hpp"
#include "core/device.hpp"
#include "core/item_names.hpp"
#include "core/make_hub.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/codec.hpp"

#include <optional>
#include <sstream>

class Base {
public:
    Device device;
    std::optional<rt::World> world;

    explicit Base(const std::string& plan = "") {
        Start();
        Draw(plan);
    }
    void Start() {
        world.emplace();
        world->fillScene = [](rt::Scene&) {};
        MakeHub().Add<game::BuildingModel>();
        Model().grid.Fill(20, 20, 1, 1, 0);
    }
    game::BuildingModel& Model() { return *game::BuildingModel::Instance; }

    static const game::CraftingBlueprint& Blueprint(game::ItemName makes) {
        return *game::InventoryManager::GetBuildingBlueprint(rt::EnumName(makes));
    }
    game::BuildingItem& Build(game::ItemName makes, int j, int i, game::Cell::Positions side = {}) {
        game::Cell cell;
        cell.mapJ = j;
        cell.mapI = i;
        cell.position = side;
        return Model().AddItemToCollection({"", Blueprint(makes), cell, 0});
    }

    void Draw(const std::string& plan) {
        using enum game::Cell::Positions;
        std::vector<std::string> lines;
        std::stringstream text(plan);
        for (std::string line; std::getline(text, line);)
            if (line.find_first_not_of(' ') != line.npos)
                lines.push_back(line);
        const int rows = static_cast<int>(lines.size()) / 2;
        const auto at = [&](int y, int x) {
            return y < 0 || x < 0 || y >= int(lines.size()) || x >= int(lines[std::size_t(y)].size())
                       ? ' '
                       : lines[std::size_t(y)][std::size_t(x)];
        };
        const auto cellAt = [&](int y, int x) { return at(y, x) != ' '; };
        for (int y = 0; y < int(lines.size()); ++y)
            for (int x = 0; x < int(lines[std::size_t(y)].size()); ++x) {
                const int j = rows + 1 - y / 2, i = 2 + x / 2; // of the cell right of and below this corner
                const char c = at(y, x);
                const game::ItemName wall =
                    c == '=' || c == '!' ? game::ItemName::Building_Wall2 : game::ItemName::Building_Wall1;
                if (y % 2 && x % 2 && c != ' ') {
                    Build(game::ItemName::Building_Floor1, j, i);
                    if (c == 'b')
                        Build(game::ItemName::Furniture_Box, j, i);
                    if (c == 's')
                        Build(game::ItemName::Furniture_Stakes, j, i);
                } else if (y % 2 && (c == '|' || c == '!')) {
                    cellAt(y, x + 1) ? Build(wall, j, i, Left) : Build(wall, j, i - 1, Right);
                } else if (x % 2 && (c == '-' || c == '=')) {
                    cellAt(y - 1, x) ? Build(wall, j + 1, i, Bottom) : Build(wall, j, i, Top);
                }
            }
    }
};
