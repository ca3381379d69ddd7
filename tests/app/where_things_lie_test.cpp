// What the game tells of where things lie is so, and a day's task can be done in a day.
#include "app/in_place.hpp"
#include "app/things_here.hpp"
#include "app/whole_story.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "crafting/learning.hpp"
#include "effects/map_marker.hpp"
#include "enemies/loot_character_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_contents.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "inventory/loot_generator.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_item_base.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "locations/container_object.hpp"
#include "locations/hinted_pick_up.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/daily/daily_tasks.hpp"
#include "quests/daily/straight_days.hpp"
#include "quests/errands/quest_tables.hpp"
#include "quests/guide/for_raiders.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/travel/danger_and_loot.hpp"

#include <algorithm>
#include <set>
#include <sstream>

using namespace game;

namespace {

// What the cards of items and the tasks call a sort of box or body, and the tables of content/loot behind it.
struct Source {
    // The card is compared with the parts of an item's card, the task with the "where" of a daily
    // item. Both must match to the letter.
    std::string card, task;
    std::vector<std::string> tables;
};
// An item belongs to a source as soon as one of its tables holds it, so a source with two tables
// doesn't promise that both do. Several sources may share a table, as homes and kitchens do.
const std::vector<Source> kSources{{"crates", "crates", {"crate"}},
                                   {"chests", "chests", {"chest"}},
                                   {"suitcases", "suitcases", {"luggage"}},
                                   {"tool chests", "workshops", {"toolbox", "workshop"}},
                                   {"the tool chest on the High ridge", "", {"workshop"}},
                                   {"cars", "cars", {"roadside", "car"}},
                                   {"lockers", "lockers", {"locker"}},
                                   {"supply crates", "supplies", {"supplies"}},
                                   {"wild animals", "animals", {"game_animal", "beast"}},
                                   {"the infected", "infected", {"infected", "walker"}},
                                   {"the largest infected", "", {"mutant"}},
                                   {"homes", "", {"household"}},
                                   {"kitchens and homes", "", {"household"}},
                                   {"safes", "", {"town_safe", "vault"}},
                                   {"wares", "", {"wares"}},
                                   {"supply drops", "", {"airdrop"}},
                                   {"laboratory chests in bunkers", "", {"laboratory"}},
                                   {"below the radar station", "", {"laboratory"}},
                                   {"bunkers", "", {"laboratory", "vault"}},
                                   {"crates among radioactive waste", "", {"hazard"}},
                                   {"the plane crash", "", {"aircraft"}}};

// Splits the English text of the card at its commas and drops the blanks before each part, so that
// "crates, cars" gives "crates" and "cars", ready to be compared with Source::card.
std::vector<std::string> ToldOnTheCard(ItemName item) {
    std::vector<std::string> told;
    std::istringstream all(
        rt::Locale::EnglishText("Items_From/Item_" + std::to_string(NumberOf(item))).value_or(""));
    for (std::string one; std::getline(all >> std::ws, one, ',');)
        told.push_back(one);
    return told;
}

// One box of that table holds on average.
const Amounts& Average(const std::string& table) {
    // Drawing a thousand boxes is done once for each table. References to the elements of a
    // std::map outlive later insertions, so callers may keep what they got while they ask for
    // other tables.
    static std::map<std::string, Amounts> known;
    const auto [found, isNew] = known.try_emplace(table);
    constexpr int boxes = 1000;
    // Each stack adds its thousandth part: 50 boxes with 2 pieces each come to 0.1 a box. What was
    // never drawn has no entry at all, so callers must compare with end() before they read an
    // amount.
    if (isNew)
        for (int i = 0; i < boxes; ++i) {
            const auto& settings = *LoadAsset(static_cast<LootGeneratorSettings*>(nullptr), table);
            for (const ItemPtr& item : DrawLoot(settings, DrawCells(settings)))
                found->second[item->ID()] += static_cast<float>(item->currentStackSize) / boxes;
        }
    return found->second;
}

// Goes by the first result of a recipe alone, and doesn't ask whether the hero has learned it.
// Recipes without a result are passed over, as front() needs one.
bool IsMadeByHand(ItemName item) {
    return std::ranges::any_of(HandCategories(), [item](const CraftingCategory* category) {
        return std::ranges::any_of(category->blueprints, [item](const CraftingBlueprint& recipe) {
            return !recipe.resultItems.empty() && recipe.resultItems.front().item == item;
        });
    });
}

struct Ground {
    // InTwoVisits counts such a ground twice, for he can come back to it at once. Explore sets
    // this for each place whose difficulty isn't None.
    bool wild;                        // new as soon as he has been in another one of these
    std::map<std::string, int> boxes; // by their table
    Amounts grows;
};

struct DaysTasks : InPlace {
    std::vector<Ground> grounds; // that a beginner can go to on any day

    // Notes the scenes and difficulties while the map is loaded, and only then loads them one by
    // one. The names are copies, so nothing of the map's objects is needed once the first of these
    // scenes is there.
    void Explore() {
        constexpr int deadly = 3;
        std::vector<std::pair<std::string, DifficultyType>> places;
        Start("Locations");
        for (const auto* place : rt::FindAll<FindWayToLocation>(true)) {
            const auto* told = place->object->Get<LocationDangerAndLootToPopup>();
            // Danger levels up to 2 pass and 3 doesn't. Places without an entrance or without a
            // popup about their danger are left out, and so are those of events, which a beginner
            // can't count on finding every day.
            if (const auto* way = place->Entrance();
                way && told && told->DangerLevel < deadly && !EventPlace::Named(place->nameID))
                places.emplace_back(way->nameLocation, way->difficulty);
        }
        device.TellStory(false);
        for (const auto& [scene, difficulty] : places) {
            Load(scene);
            SetOutFor(scene);
            SetDifficulty(difficulty);
            Play(0.1f);
            // The reference from emplace_back is only used until LookRound returns. The next round
            // may move the elements of grounds.
            LookRound(grounds.emplace_back(Ground{difficulty != DifficultyType::None, {}, {}}));
        }
    }
    // Sorts what lies here in two: boxes that draw their loot are counted by table, to be
    // multiplied by Average later, and for the rest the amounts they hold are added up. So the
    // result doesn't hang on what a box happened to draw this time.
    static void LookRound(Ground& ground) {
        for (const Thing& thing : ThingsHere()) {
            const rt::Object* box =
                thing.creature ? thing.creature->LootContainer.Get() : thing.object->object;
            if (const auto* drawn = box->Get<InventoryItemPercentageLootGenerator>()) {
                // A box that has a BoxInit beside its generator isn't counted under its table, and
                // the continue below keeps its contents out of grows as well.
                if (!box->Get<BoxInit>())
                    ++ground.boxes[drawn->GeneratorSettings.name];
                continue;
            }
            for (const auto& [item, amount] : thing.holds)
                ground.grows[item] += amount;
            // Seeds come on top of what the plant itself holds: five plants of wheat count as 2
            // seeds.
            constexpr float seeds = 0.4f; // of one plant
            if (const auto* wheat = dynamic_cast<const WheatObject*>(thing.object.Get()))
                ground.grows[wheat->pickupSeeds] += seeds;
            if (const auto* yucca = dynamic_cast<const YuccaObject*>(thing.object.Get()))
                ground.grows[yucca->pickupSeeds] += seeds;
        }
    }
    // Tells how much of the item two visits yield on average, at best: twice to the same wild
    // ground, or once each to the two richest grounds. With 4 on a wild ground and 5 and 3 on two
    // others, the first way gives 8 and the second 9, so the answer is 9.
    float InTwoVisits(ItemName item, const std::vector<std::string>& tables) const {
        float most = 0;
        std::vector<float> each;
        for (const Ground& ground : grounds) {
            const auto grown = ground.grows.find(item);
            float here = grown == ground.grows.end() ? 0 : grown->second;
            // Two boxes of a table that holds 1.5 on average add 3. Tables without a box here, or
            // without the item, add nothing.
            for (const std::string& table : tables)
                if (const auto boxes = ground.boxes.find(table); boxes != ground.boxes.end())
                    if (const auto held = Average(table).find(item); held != Average(table).end())
                        here += static_cast<float>(boxes->second) * held->second;
            each.push_back(here);
            most = std::max(most, ground.wild ? 2 * here : here);
        }
        // Sorted from most to least, so the first two are the best pair. There must be at least
        // two grounds, which is why Explore has to come first.
        std::ranges::sort(each, std::greater());
        return std::max(most, each[0] + each[1]);
    }
};

// Adds up the stacks, not the slots: stacks of 3 and 2 give 5. Empty slots are null and have to be
// skipped before the ID is read.
int InBoxesHere(ItemName wanted) {
    int count = 0;
    for (const BoxTrigger* box : Boxes())
        for (const ItemPtr& item : box->items())
            if (item && item->ID() == wanted)
                count += static_cast<int>(item->currentStackSize);
    return count;
}

} // namespace

TEST(Items, LieWhereTheirCardsSay) {
    // Looks at the list of the table instead of drawing from it, so that even what turns up very
    // seldom is found. A table that can't be loaded holds nothing.
    const auto holds = [](ItemName item, const std::string& table) {
        const auto* loot = LoadAsset(static_cast<LootGeneratorSettings*>(nullptr), table);
        return loot && std::ranges::find(loot->ItemIds, item, &InventoryItemGeneratorItemID::item) !=
                           loot->ItemIds.end();
    };
    std::set<ItemName> materials; // that he makes himself, most of them much later
    for (const CraftingBlueprint& recipe :
         ItemManager::database()
             .craftingCategories[static_cast<std::size_t>(BlueprintCategory::Resources)]
             .blueprints)
        materials.insert(recipe.resultItems.front().item);
    // Words on cards that no entry of kSources stands for, though the item may lie in boxes too. A
    // new phrase of this sort has to be added here, or the check below fails for an item that some
    // table holds.
    const std::set<std::string> inNoBox{"tinned food", "yellow rocks", "a pickaxe",
                                        "the supply crate at the Pinery's checkpoint",
                                        "the large military bunker"};
    for (const auto& name : rt::NamesOf<ItemName>()) {
        const auto item = static_cast<ItemName>(name.value);
        const auto isIn = [&](const Source& source) {
            return std::ranges::any_of(source.tables,
                                       [&](const std::string& table) { return holds(item, table); });
        };
        const bool inBoxes = std::ranges::any_of(kSources, isIn);
        EXPECT_TRUE(!inBoxes || !materials.contains(item) || !ToldOnTheCard(item).empty())
            << name.text << " lies in boxes, and its card only tells him to make it";
        for (const std::string& told : ToldOnTheCard(item)) {
            const auto source = std::ranges::find(kSources, told, &Source::card);
            // Works both ways. A phrase known to kSources needs the item in one of its tables, as
            // "crates" needs it in "crate". An unknown phrase is only right if no table holds the
            // item, or if it is listed in inNoBox.
            EXPECT_TRUE(source == kSources.end() ? !inBoxes || inNoBox.contains(told) : isIn(*source))
                << "Items_From/Item_" << name.value << " says \"" << told << "\", and there is no "
                << name.text;
            // The check above is content if only "workshop" holds the item, so "toolbox" is asked
            // for on its own.
            EXPECT_TRUE(told != "tool chests" || holds(item, "toolbox"))
                << "Items_From/Item_" << name.value << ": those in the woods never hold " << name.text;
        }
    }
}

// Each day three laboratories hold something new.
TEST(Items, FourPiecesOfAScrollTurnUpWithinAFortnight) {
    rt::Random::Seed(1);
    // In 42 boxes there must be 4 pieces, so a box has to hold at least 4 / 42, about 0.095 of
    // each scroll.
    constexpr float boxes = 3 * 14, pieces = 4;
    for (const ItemDefinition& item : ItemManager::database().items)
        if (item.learnsBlueprint >= 0) {
            const auto held = Average("laboratory").find(item.ID);
            // Must stop the test here, because the next line reads through held. Both calls of
            // Average give the same map, so their iterators can be compared.
            ASSERT_NE(held, Average("laboratory").end()) << item.name;
            EXPECT_GE(boxes * held->second, pieces) << item.name;
        }
}

TEST_F(DaysTasks, AreDoneInTwoVisitsToPlacesOfABeginner) {
    rt::Random::Seed(1); // of the infected some days more come than on others
    Explore();
    // What is asked for, what he has to find for it, and how many pieces he gets from one of
    // these. With 3 seeds lying in two visits, 6 yuccas count as found.
    const std::map<ItemName, std::pair<ItemName, float>> made{
        {ItemName::Resources_Leather, {ItemName::Resources_AnimalSkin, 1}}, // dried
        {ItemName::Food_Yucca, {ItemName::Resources_YuccaSeeds, 2}}};       // from each seed
    for (const DailyKind& kind : DailyTables::Get().kinds)
        if (!kind.rare && kind.type == DailyTaskType::CollectItems)
            for (const DailyItem& asked : kind.items) {
                // Tasks above level 0 aren't for a beginner, and what is made by hand with no
                // "where" needn't lie anywhere.
                if (asked.level > 0 || (asked.where.empty() && IsMadeByHand(asked.item)))
                    continue;
                EXPECT_NE(DailyTables::Get().WhereToFind(asked.item), "")
                    << rt::EnumName(asked.item) << " in content/quests/daily.json: no \"where\"";
                const auto from = made.find(asked.item);
                const auto [item, times] = from == made.end() ? std::pair(asked.item, 1.f) : from->second;
                // This is the card of what he has to find, so for leather it is that of the skin.
                // The tables come from the sources this card names, together with those the task
                // itself names.
                const std::vector<std::string> card = ToldOnTheCard(item);
                std::vector<std::string> tables;
                for (const Source& source : kSources)
                    if (source.task == asked.where || std::ranges::find(card, source.card) != card.end())
                        tables.insert(tables.end(), source.tables.begin(), source.tables.end());
                // Measured against the largest count the task may ask for: with counts of 5 and
                // 10, two visits have to yield 10.
                EXPECT_GE(times * InTwoVisits(item, tables),
                          static_cast<float>(*std::ranges::max_element(asked.counts)))
                    << rt::EnumName(asked.item)
                    << " in content/quests/daily.json: too little of it lies there";
            }
}

TEST_F(DaysTasks, WhatIsRareLiesWhereverHeGoes) {
    rt::Random::Seed(1);
    device.TellStory(false);
    kStraightDays.Set(4);
    int asked = 0;
    std::set<ItemName> made;
    for (int day = 0; day < 24; ++day) {
        // One second more than a day, so that each round falls on a new day. The three places are
        // then visited on the same day.
        rt::TrustedClock::Advance(86401);
        for (const auto& [scene, difficulty] : {std::pair("Level02", DifficultyType::Easy),
                                                {"Level03", DifficultyType::Easy},
                                                {"TentTown", DifficultyType::None}}) {
            Load(scene);
            SetOutFor(scene);
            SetDifficulty(difficulty);
            // The first twelve days are played at level 9 and the other twelve at level 16, so
            // that tasks for both come up.
            GameManager::Instance->SaveLVL(day < 12 ? 9 : 16, false);
            Play(0.1f);
            for (const DailyTask& task : DailyTasks::Instance->taskList()) {
                if (DailyTables::Get().IsRare(task.itemID)) {
                    ++asked;
                    // One visit must do: the boxes of this place alone have to hold the whole
                    // count, whichever of the three places he chose.
                    EXPECT_GE(InBoxesHere(task.itemID), task.count)
                        << rt::EnumName(task.itemID) << " in " << scene;
                }
                using enum ItemName;
                // For these he needs the herb, not the product, in the boxes. A task for 3
                // bandages with snakeleaf tincture needs 3 * 2 = 6 snakeleaves in each place.
                for (const auto& [product, herb, each] :
                     {std::tuple(Heal_BandageSnakeleafTincture, Resources_Snakeleaf, 2),
                      {Heal_DeadleafTincture, Resources_Deadleaf, 3},
                      {Heal_GreenStimulants, Resources_Snakeleaf, 5}}) // its tincture and its medicine
                    if (task.itemID == product) {
                        made.insert(product);
                        EXPECT_GE(InBoxesHere(herb), each * task.count)
                            << rt::EnumName(product) << " in " << scene;
                    }
            }
        }
    }
    // Without these two the test would also pass if no rare task or none of the three products had
    // ever been asked for.
    EXPECT_GT(asked, 0);
    EXPECT_EQ(made.size(), 3u);
}

// He reads to look in his boxes and in any other place.
TEST_F(WholeStory, WhatTheDayAsksForLiesElsewhereAlsoForWhoFellWithIt) {
    rt::Random::Seed(1);
    kStraightDays.Set(4);
    Stored(40);
    rt::TrustedClock::Advance(86401);
    KillAndGo("Level03", DifficultyType::Easy);
    const auto& tasks = DailyTasks::Instance->taskList();
    const auto rare = std::ranges::find_if(
        tasks, [](const DailyTask& task) { return DailyTables::Get().IsRare(task.itemID); });
    ASSERT_NE(rare, tasks.end());
    // Copied now, since the death and the journeys that follow may change the list that rare
    // points into.
    const ItemName asked = rare->itemID;
    const int count = rare->count;
    // He carries the whole count when he dies, so what the next place lays out can't be explained
    // by his having found too little.
    Give(asked, static_cast<std::uint32_t>(count));
    PlayerMainCharacterController::Instance->Die();
    Play(1);
    AfterDeath::GoHome();
    Play(3);
    // Only if he has really lost everything does it mean something that the next place holds the
    // full count again.
    ASSERT_EQ(InventoryManager::GetItemCount(asked), 0u);
    KillAndGo("TentTown", DifficultyType::None);
    EXPECT_GE(InBoxesHere(asked), count) << rt::EnumName(asked);
}

// Surveys a place when it is first asked about and remembers the result by scene and difficulty.
// That first question loads the scene, so a test has to finish whatever it needs from the present
// one before it calls In or Of.
struct SentThere : InPlace {
    const Amounts& In(const QuestLocation& place) { // on average
        const auto [known, isNew] = known_.try_emplace({place.scene, place.difficulty});
        if (isNew) {
            device.TellStory(false);
            Load(place.scene);
            SetOutFor(place.scene);
            SetDifficulty(place.difficulty);
            Play(0.1f);
            known->second = Survey().things;
        }
        return known->second;
    }
    // The second call of In finds the place known and returns the same map, so end() fits the
    // iterator. What doesn't lie there counts as 0.
    float Of(ItemName item, const QuestLocation& place) {
        const auto lies = In(place).find(item);
        return lies == In(place).end() ? 0 : lies->second;
    }

private:
    std::map<std::pair<std::string, DifficultyType>, Amounts> known_;
};

TEST_F(SentThere, ByTheStoryHeFindsAllThatIsLackingInTwoVisits) {
    rt::Random::Seed(1);
    Start("Level02");
    GameManager::Instance->SaveLVL(10, false);
    std::vector<MiaQuest> steps = ReadStory();
    std::ranges::copy(ReadStoryFirst(), std::back_inserter(steps));
    // Steps without a scene to search have no place to survey, so they go too.
    std::erase_if(steps, [](const MiaQuest& step) { // one great creature a visit carries brains for it
        return step.source.scene.empty() || step.way.scene == "CKS_floor1";
    });
    std::vector<Needs> lacking;
    // The lists come one after the other, first for all steps with one point and then for all
    // without. They are complete before the first call of Of leads to other scenes.
    for (const int points : {1, 0}) { // without any he can't learn to make insulating tape
        // ChangePoints is given the difference: from 3 points to 1 it is -2.
        GameManager::Instance->ChangePoints(points - GameManager::Instance->points);
        for (const MiaQuest& step : steps)
            lacking.push_back(StillNeeded(step));
    }
    for (std::size_t i = 0; i < lacking.size(); ++i) {
        // Each step has two lists: with 10 steps, lists 3 and 13 both belong to step 3.
        const MiaQuest& step = steps[i % steps.size()];
        SCOPED_TRACE(fmt::format("content/quests/story.json, index {}", step.index));
        // The loop and the sum below take alsoAt.front() as the one other place, so the test must
        // stop if there is none.
        ASSERT_EQ(step.alsoAt.size(), 1u);
        EXPECT_FALSE(lacking[i].empty());
        for (const QuestLocation& place : {step.source, step.alsoAt.front()})
            EXPECT_NE(rt::Content::Read("scenes/" + place.scene + ".json")->find("\"AfterMoving\""),
                      std::string::npos)
                << place.scene << " isn't new when he is sent there again";
        for (const auto& [item, count] : lacking[i]) {
            if (item == ItemName::Resources_PineLogs) // these grow at home
                continue;
            // If 12 are lacking, 7 here and 5 at the other place will do. None here and 12 there
            // won't, because his first visit must already bring him something.
            const float first = Of(item, step.source);
            EXPECT_GT(first, 0) << rt::EnumName(item);
            EXPECT_GE(first + Of(item, step.alsoAt.front()), static_cast<float>(count)) << rt::EnumName(item);
        }
    }
}

TEST_F(SentThere, ByTheRaidersHeGoesWhereMostOfItLies) {
    rt::Random::Seed(1);
    const QuestTables& tables = QuestTables::Get();
    Start("Level02");
    GameManager::Instance->SaveLVL(10, false);
    std::vector<std::pair<Task, Needs>> sought;
    // All needs are gathered before any place is surveyed, as surveying loads other scenes.
    for (const Task& task : RaidersTasks()) {
        const auto made = ToMakeForRaiders(task);
        if (!made && task.type != QuestType::TakeItem)
            continue;
        const auto count = static_cast<std::uint32_t>(task.count);
        // What has to be made is broken down into what he still lacks for it. Anything else is
        // itself the one thing to look for, in the count of the task.
        sought.emplace_back(task, made ? StillNeeded(*made) : Needs{{task.item.index, count}});
        sought.back().second.erase(ItemName::Resources_PineLogs); // these grow at home
    }
    for (const auto& [task, lacking] : sought) {
        // Each thing counts for 1 at most, so plenty of one can't make up for another. With 10 and
        // 4 lacking, a place that has 5 and 8 gets 0.5 + 1 = 1.5.
        const auto share = [this, &lacking = lacking](const QuestLocation& place) { // that lies there
            float all = 0;
            for (const auto& [item, count] : lacking)
                all += std::min(1.f, Of(item, place) / static_cast<float>(count));
            return all;
        };
        if (lacking.empty())
            continue;
        SCOPED_TRACE(fmt::format("{} in content/quests/errands.json", rt::EnumName(task.item.index)));
        float most = 0;
        // Only the first gentleLocations entries of the table compete, so their order in the table
        // matters.
        for (int i = 0; i < tables.gentleLocations; ++i)
            most = std::max(most, share(tables.locations[static_cast<std::size_t>(i)]));
        ASSERT_EQ(task.grounds.size(), 2u) << "the second for who has searched all of the first";
        // The first ground needn't be the very best: if the best place gets 2, anything above 1.6
        // will do.
        EXPECT_GT(share(task.grounds.front()), 0.8f * most);
        // The share could hide a thing that is missing altogether, so each one has to lie at both
        // grounds.
        for (const auto& [item, count] : lacking)
            for (const QuestLocation& place : task.grounds)
                EXPECT_GT(Of(item, place), 0) << rt::EnumName(item) << " in " << place.title;
    }
}

// Empties all boxes of the town, goes away, lets a day pass and comes back, four times over. The
// marker has to go with the contents and return with them.
TEST_F(DaysTasks, ABoxThatHoldsSomethingRareAgainIsBackOnTheSmallMap) {
    rt::Random::Seed(1);
    device.TellStory(false);
    kStraightDays.Set(4);
    Visit("TentTown");
    int laid = 0;
    for (int day = 0; day < 4; ++day) {
        for (BoxTrigger* box : Boxes()) {
            const auto before = rt::NearestWalkable(box->object->transform.Position(), 2);
            ASSERT_TRUE(before);
            TheHero::object->Get<rt::NavAgent>()->Warp(*before);
            Play(0.1f);
            auto& opened = *box->object->Get<ContainerObject>();
            opened.ApplyIteraction();
            // Opening takes InteractionTime, and the little extra lets it finish before the window
            // is looked for.
            Play(opened.InteractionTime + 0.2f);
            ASSERT_TRUE(BoxWindow::Instance->isVisible());
            // Cleared while the window is still open, since its collection is that of the box just
            // opened. The marker is checked a moment after closing.
            BoxWindow::Instance->collection->Clear();
            BoxWindow::Instance->window->Hide();
            Play(0.1f);
            EXPECT_FALSE(box->object->Get<MapMarker>()->isVisible());
        }
        Visit("Level01");
        rt::TrustedClock::Advance(86401); // the town is renewed a day after he has been on the map
        Visit("TentTown");
        for (const BoxTrigger* box : Boxes())
            if (std::ranges::any_of(box->items(), [](const ItemPtr& item) { return item != nullptr; })) {
                ++laid;
                EXPECT_TRUE(box->object->Get<MapMarker>()->isVisible()) << "day " << day;
            }
    }
    // If no box had been filled again, the loop above would have checked no returning marker at
    // all.
    EXPECT_GT(laid, 0);
}
