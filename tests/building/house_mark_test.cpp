/*
 * Checks that the small map's mark for the house moves onto the floors that get built, and goes
 * back to its old place once the building data is reset.
 */
#include "app/in_place.hpp"
#include "building/building_assistant.hpp"
#include "items/inventory_manager.hpp"

using namespace game;

TEST_F(InPlace, TheSmallMapsHouseStandsOverHisOwnFloors) {
    device.TellStory(false);
    Start("Level01");
    const auto mark = [] { return rt::FindObject("Shack")->FindPath("OnMap")->transform.Position(); };
    const rt::Vec3 shack = mark();
    BuildingAssistant& assistant = *BuildingAssistant::Instance;
    for (const int row : {4, 5, 6})
        assistant.model()->AddItemToCollection({"",
                                                *InventoryManager::GetBuildingBlueprint("Building_Floor1"),
                                                *assistant.model()->grid.Find(row, 11), 0});
    assistant.DrawBuildedItems();
    Play(1.2f);
    EXPECT_GT(glm::distance(mark(), shack), 3);
    // The floors were added in rows 4, 5 and 6, so index 1 is row 5, the middle of the strip.
    const rt::Vec3 inTheMiddle = assistant.GetBuildedItemsGO()[1].buildingItemGO->transform.Position();
    EXPECT_LT(glm::distance(mark(), inTheMiddle), 0.01f);
    assistant.ResetBuildingData();
    Play(1.2f);
    EXPECT_EQ(mark(), shack);
}
