/*
 * Checks that a building model other than the player's can be drawn under an object of its own. A
 * second model gets four walls round one cell, its items are drawn into a yard, and the roofs go
 * under a child of that yard. The player's home, built first, is the control: its item count and
 * stored string must stay as they were.
 */
#include "building/base_drawing.hpp"

#include "base.hpp"
#include "core/player_prefs_extend.hpp"
#include "runtime/scene/content.hpp"

using namespace game;
using enum Cell::Positions;

TEST(BaseDrawing, SomebodyElsesHouseStandsAndThePlayersOwnIsUntouched) {
    Base home("+-+\n"
              "|.|\n"
              "+-+\n");
    const std::string stored = PlayerPrefsExtend::GetString("buildingCollection");
    rt::Object& yard = rt::Create("Neighbour");
    auto& house = yard.Add<BuildingModel>();
    house.grid.Fill(20, 20, 2, 2, 0);
    const CraftingBlueprint& wall = Base::Blueprint(ItemName::Building_Wall1);
    for (const Cell::Positions side : {Left, Right, Top, Bottom}) {
        // A copy, so choosing a side leaves the grid's own cell unchanged.
        Cell cell = *house.grid.Find(5, 3);
        cell.position = side;
        house.AddItemToCollection({"", wall, cell, 0});
    }
    for (const BuildingItem& item : house.GetAllBuildingItems())
        DrawBuilding(wall, item.CellItem(house.grid), item.rotateAngle, house.grid, &yard);
    ASSERT_EQ(yard.Children().size(), 4u);
    const Cell& cell = *house.grid.Find(5, 3);
    // Left was added first, so child 0 is the wall one unit towards lower x.
    EXPECT_EQ(yard.Children()[0]->transform.LocalPosition(), rt::Vec3(cell.PosX - 1, 0, cell.PosZ));

    // Created after the count of four, since it becomes another child of the yard.
    rt::Object& roofs = rt::Create("Roofs", &yard);
    DrawRoofs(house, *rt::LoadTemplate("Built/RoofShingle"), roofs);
    ASSERT_EQ(roofs.Children().size(), 1u);
    EXPECT_EQ(roofs.Children()[0]->transform.LocalPosition().z, cell.PosZ);
    // One floor and four walls from the plan.
    EXPECT_EQ(home.Model().GetCollectionItemsCount(), 5);
    EXPECT_EQ(PlayerPrefsExtend::GetString("buildingCollection"), stored);
}
