#include "items/item_database.hpp"
#include "quests/story/mia_quest.hpp"

#include <gtest/gtest.h>

using namespace game;

TEST(StoryTable, IsWithoutFault) {
    std::vector<std::string> faults;
    const std::vector<MiaQuest> story = ReadStory(&faults);
    for (const std::string& fault : faults)
        ADD_FAILURE() << fault;
    for (const MiaQuest& quest : story)
        for (const ItemMiaQuest& wanted : quest.items) {
            if (wanted.blueprintId < 0)
                continue;
            const CraftingBlueprint* recipe = nullptr;
            for (const CraftingCategory& category : ItemManager::database().craftingCategories)
                for (const CraftingBlueprint& blueprint : category.blueprints)
                    if (blueprint.ID == wanted.blueprintId)
                        recipe = &blueprint;
            ASSERT_TRUE(recipe) << quest.index;
            EXPECT_EQ(recipe->resultItems.front().item, wanted.itemId) << quest.index;
        }
}
