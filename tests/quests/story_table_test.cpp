/*
 * Checks the story's table against what it refers to, and its texts against the room they get on
 * the screen. ReadStory supplies the quests for both tests. The first looks up their places, texts
 * and recipes in the content, the second lays the texts out in the real Hud, in English and
 * Russian. A failed lookup names the quest or the term, and mostly the run goes on, so one pass
 * shows many faults.
 */
#include "items/crafting_blueprint.hpp"
#include "items/item_database.hpp"
#include "quests/story/mia_quest.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <regex>

using namespace game;

// Collects what ReadStory itself complains of, then checks what it can't be seen to check here:
// that titles, scenes, terms and recipes named in the table exist.
TEST(StoryTable, IsWithoutFault) {
    std::vector<std::string> faults;
    const std::vector<MiaQuest> story = ReadStory(&faults);
    for (const std::string& fault : faults)
        ADD_FAILURE() << fault;
    // Without this an empty table would pass, since the loop below would have nothing to look at.
    EXPECT_FALSE(story.empty());
    for (const MiaQuest& quest : story) {
        SCOPED_TRACE(fmt::format("content/quests/story.json, index {}", quest.index));
        // A copy, so that the three single places can join the list and go through the same
        // checks. An empty title or scene is allowed and means that there is nothing to look up.
        std::vector<QuestLocation> places = quest.alsoAt;
        places.insert(places.end(), {quest.location, quest.way, quest.source});
        for (const QuestLocation& place : places) {
            EXPECT_TRUE(place.title.empty() || rt::Locale::EnglishText(place.title))
                << "no text " << place.title;
            EXPECT_TRUE(place.scene.empty() || rt::Content::Exists("scenes/" + place.scene + ".json"))
                << "no scene " << place.scene;
        }
        // The three single terms are made into a list of their own, so that one loop serves them
        // all. Unlike a place's title, an empty term gets no exception here.
        for (const auto& terms :
             {quest.messagesIn, quest.messagesFinish, {quest.shortMessage, quest.goal, quest.description}})
            for (const std::string& term : terms)
                EXPECT_TRUE(rt::Locale::EnglishText(term)) << "no text " << term << " in content/text/story";
        for (const ItemMiaQuest& wanted : quest.items) {
            // A negative ID means that no recipe belongs to this item.
            if (wanted.blueprintId < 0)
                continue;
            const CraftingBlueprint* recipe = nullptr;
            for (const CraftingCategory& category : ItemManager::database().craftingCategories)
                for (const CraftingBlueprint& blueprint : category.blueprints)
                    if (blueprint.ID == wanted.blueprintId)
                        recipe = &blueprint;
            // ASSERT, because the next line dereferences the recipe. Its first result has to be
            // the very item that the quest wants.
            ASSERT_TRUE(recipe) << quest.index;
            EXPECT_EQ(recipe->resultItems.front().item, wanted.itemId) << quest.index;
        }
    }
}

TEST(StoryTable, EachTextHasRoom) {
    rt::World world;
    const rt::Object& hud = Instantiate(*rt::LoadTemplate("Interface/Hud"));
    // A frame without any time passing, so that the Hud is laid out before its sizes are read.
    world.Frame(0);
    auto& message = *hud.FindPath("RadioMessage/Panel/Frame/Text")->Get<rt::Text>();
    auto& goal = *hud.FindPath("Goal/Text")->Get<rt::Text>();
    const rt::Vec2 room = message.object->Get<rt::UiRect>()->Size();
    // The goal's letters may shrink from fontSize to smallest, so a line holds fontSize / smallest
    // times as much. With a width of 200 and sizes 30 and 20 that is 300 a line, and 540 for two;
    // 1.8 in place of 2 allows for words that don't fill a line.
    const float twoLines = 1.8f * goal.object->Get<rt::UiRect>()->Size().x * goal.fontSize / goal.smallest;
    for (const char* language : {"en", "ru"}) {
        rt::Locale::SetLanguage(language);
        // Reports a missing text but returns an empty one, so that the remaining texts are still
        // measured.
        const auto says = [&](const std::string& term) {
            EXPECT_TRUE(rt::Locale::Text(term))
                << "no text " << term << " in content/text/story/" << language << ".json";
            return rt::Locale::TextOr(term, "");
        };
        for (const MiaQuest& quest : ReadStory()) {
            for (const auto& terms : {quest.messagesIn, quest.messagesFinish})
                for (const std::string& term : terms) {
                    message.text = says(term);
                    EXPECT_LE(message.SizeWithin(room.x).y, room.y) << message.text;
                }
            // A placeholder such as {[COUNT]} is measured as a number of two digits, since its own
            // name would be far wider than what the player sees.
            goal.text = std::regex_replace(says(quest.shortMessage), std::regex(R"(\{\[\w+\]\})"), "10");
            EXPECT_LE(goal.PreferredWidth(), twoLines) << goal.text;
        }
    }
    rt::Locale::SetLanguage("en");
}
