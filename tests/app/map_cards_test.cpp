// What the map tells of a place before he sets out is what he finds there.
#include "app/in_place.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "enemies/bot_spawn.hpp"
#include "locations/resource_node.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/place_card.hpp"
#include "worldmap/travel/danger_and_loot.hpp"

#include <map>
#include <set>

using namespace game;

// Compares the cards on the map with the scenes they lead to, and measures whether their texts
// fit. The first test gathers what the cards promise, then opens one scene after another and looks
// at its resource nodes and spawns. The other two lay out labels in English and Russian and
// compare their widths with the room they have.
TEST_F(InPlace, TheMapTellsWhatCanBeGatheredAndWhetherArmedMenCome) {
    // Plain values are copied from the map, because the second loop leaves it for other scenes.
    struct Card {
        std::string scene;
        DifficultyType difficulty;
        bool wood, rock, steel, armed;
    };
    std::map<std::string, Card> cards;
    Start("Locations");
    for (const auto* place : rt::FindAll<FindWayToLocation>(true)) {
        const auto* entrance = place->Entrance();
        // Places without an entrance or without such a card are passed over. A level above zero
        // counts as a promise, however high it is.
        if (const auto* told = place->object->Get<LocationDangerAndLootToPopup>(); told && entrance)
            cards[place->nameID] = {entrance->nameLocation, entrance->difficulty, told->WoodLevel > 0,
                                    told->RockLevel > 0,    told->SteelLevel > 0, told->armed};
    }
    // Keeps the loop below from passing because hardly any card was found.
    EXPECT_GT(cards.size(), 15u);
    for (const auto& [name, card] : cards) {
        SCOPED_TRACE(name + " in content/templates/Map/Place, which leads to " + card.scene);
        Start(card.scene, 0.1f);
        std::set<ItemName> gives;
        for (const auto* node : rt::FindAll<ResourceNode>())
            gives.insert(node->LootItem);
        using enum ItemName;
        // Wood and rock must agree both ways: a promise without a node fails just like a node
        // without a promise. Either kind of log will do.
        EXPECT_EQ(card.wood, gives.contains(Resources_PineLogs) || gives.contains(Resources_OakLogs))
            << "WoodLevel";
        EXPECT_EQ(card.rock, gives.contains(Resources_Limestone)) << "RockLevel";
        // Holds one way only: ore in the scene needs a promise on the card.
        EXPECT_TRUE(card.steel || !gives.contains(Resources_IronOre))
            << "SteelLevel"; // or it lies in boxes and wrecks
        for (const auto* men : rt::FindAll<BotSpawn>())
            for (const BotPrefab& one : men->BotPrefabsArray)
                EXPECT_TRUE(card.armed ||
                            (card.difficulty != DifficultyType::None && card.difficulty != one.difficulty))
                    << "armed";
    }
}

TEST_F(InPlace, TheDangerHasRoomOnTheCard) {
    Start("Locations");
    for (const char* language : {"en", "ru"}) {
        rt::Locale::SetLanguage(language);
        Play(0.1f);
        for (const auto* card : rt::FindAll<LocationNameTransformUI>(true)) {
            const float room = card->danger->object->Get<rt::UiRect>()->Size().x;
            // Laid out at the width it has on the card, the text must not come out wider than
            // that.
            EXPECT_LE(card->danger->LayoutIn({room, 15})->size.x, room) << card->danger->text;
        }
    }
    // The language is set for the whole program, so later tests would otherwise run in Russian.
    rt::Locale::SetLanguage("en");
}

TEST_F(InPlace, TheTimeStandsApartFromTheWordsBeforeIt) {
    Start("Locations");
    const auto* card = rt::FindFirst<LocationNameTransformUI>();
    // The timer is switched on by hand, so the test does not need a place that is counting down.
    card->timer->SetActive(true);
    rt::Text &words = *card->timerLabel, &time = *card->timerText;
    const rt::UiRect &before = *words.object->Get<rt::UiRect>(), &after = *time.object->Get<rt::UiRect>();
    for (const char* language : {"en", "ru"}) {
        rt::Locale::SetLanguage(language);
        for (const char* term : {"Event_Popup/Gone", "Danger/Renews"}) {
            words.SetText(rt::Locale::TextOr(term, ""));
            time.SetText("07:01:52");
            Play(0.1f);
            // Screen pixels for one unit of the interface: 200 pixels for a width of 100 give 2.
            // Dividing the gap by it makes it comparable with the font size, so at size 20 more
            // than 5 units must lie between the two.
            const float pixels = before.OnScreen().Size().x / before.Size().x;
            EXPECT_GT((after.OnScreen().min.x - before.OnScreen().max.x) / pixels, words.fontSize / 4);
            // The gap is measured between the frames, so it says something about the words only if
            // both texts stay within theirs.
            EXPECT_LE(words.PreferredWidth(), before.Size().x) << words.text;
            EXPECT_LE(time.PreferredWidth(), after.Size().x);
        }
    }
    rt::Locale::SetLanguage("en");
}
