// Home with a base of so many pieces: floors, walls and furniture.
#pragma once

#include "app/places.hpp"
#include "building/building_assistant.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_x.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"

#include <algorithm>

// The benchmarks share this fixture. Its constructor loads the home scene, replaces the list of
// pieces by its own and draws it; world and assistant stay open for them to use.
struct LargeBase {
    static constexpr float kFrame = 1.0f / 30;
    rt::World world;
    game::BuildingAssistant* assistant;

    explicit LargeBase(std::size_t pieces) {
        // Content and stored values must be there before the scene starts, and the setting below
        // before the scene can read it.
        rt::Content::Mount(PROJECT_DIRECTORY "/content");
        rt::ValueStore::Open(rt::Files::DataDirectory());
        game::PlayerPrefsX::SetBool("MiaQuestsOn", false); // time nearly stands still while she speaks
        UseSceneFiles(world);
        app::StartIn("Level01");
        // The scene gets some frames to start in before the assistant is fetched.
        for (int i = 0; i < 10; ++i)
            world.Frame(kFrame);
        assistant = game::BuildingAssistant::Instance.Get();
        // A reference, so clearing and filling it changes the model itself.
        auto& items = assistant->model()->GetAllBuildingItems();
        items.clear(); // of an earlier run
        // Does nothing once the number is reached, so the base may end in the middle of a cell.
        // With four pieces to a cell, 500 fill 125 cells and 1,500 fill 375; a smaller grid gives
        // fewer pieces.
        const auto add = [&](game::ItemName makes, game::Cell cell, game::Cell::Positions side) {
            cell.position = side;
            if (items.size() < pieces)
                items.emplace_back("", *game::InventoryManager::GetBuildingBlueprint(rt::EnumName(makes)),
                                   cell, 0.f);
        };
        // A copy, so that sorting leaves the grid in its order.
        std::vector<game::Cell> cells = assistant->model()->grid.cells; // from the middle outwards
        std::ranges::sort(cells, {}, [this](const game::Cell& cell) {
            return glm::length(rt::Vec3(cell.PosX, 0, cell.PosZ) + assistant->gridCont->transform.Position());
        });
        for (const game::Cell& cell : cells) {
            add(game::ItemName::Building_Floor1, cell, game::Cell::Positions::Left);
            add(game::ItemName::Building_Wall1, cell, game::Cell::Positions::Left);
            add(game::ItemName::Building_Wall1, cell, game::Cell::Positions::Bottom);
            add(game::ItemName::Furniture_HomePlant, cell, game::Cell::Positions::Left);
        }
        // Only now do the listed pieces appear in the scene; the 30 frames after it, one second,
        // let them settle.
        Draw();
        for (int i = 0; i < 30; ++i)
            world.Frame(kFrame);
    }
    // The reset comes first, so the same list can be drawn again and again.
    void Draw() const {
        assistant->ResetBuildingContainer();
        assistant->DrawBuildedItems();
    }
};
