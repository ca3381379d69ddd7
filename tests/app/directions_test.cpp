// Where the story leads him, and what it says is lacking.
#include "app/directions.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "building/building_model.hpp"
#include "building/mechanism.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/visited_place.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/building/ui_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/mails.hpp"
#include "items/player.hpp"
#include "locations/mining_object.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/pine_tree_object.hpp"
#include "locations/resource_node.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/place_on_map.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/travel/traveller.hpp"

using namespace game;

// Steps 2 to 17 must each give a target, and from step to step the kind of target has to fit the
// story. After the loop, four later steps are checked in scenes of their own.
TEST_F(Directions, SomethingAlwaysLeadsOn) {
    for (int step = 2; step <= 17; ++step) {
        SCOPED_TRACE(step);
        Stored(step);
        // A speech is tapped away before the goal is read. The loop has no limit, so it relies on
        // each tap bringing the speech nearer to its end.
        while (Speaks())
            Tap();
        Play(0.2f);
        const rt::Object* next = Leads();
        ASSERT_TRUE(next);
        // Comparing with a condition checks both directions: the wreck has to be the target at
        // step 2 and must not be it at the other steps. The next two lines work the same way, and
        // the last of them allows an exit at steps 15 and 16 alone.
        EXPECT_EQ(next->Name() == "CarWreck", step == 2);
        EXPECT_EQ(next->Name() == "OpenStore", step == 10);
        EXPECT_EQ(next->Get<LocationExit>() != nullptr, step >= 15 && step != 17) << next->Name();
        if (step != 5)
            continue;
        // At step 5 he starts without materials, so something to pick up is the target. With 3
        // logs and 3 limestone in the bag, the target has to move on to the crafting place.
        EXPECT_TRUE(next->Get<PickUpObject>()) << "he has nothing to make it of";
        InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 3));
        InventoryManager::AddItem(NewItem(ItemName::Resources_Limestone, 3));
        Play(1.1f);
        EXPECT_EQ(Leads()->Name(), "Craft");
        CraftingWindowStandard::Instance->window->Show();
        Play(0.1f);
        // Nothing in the test picks a recipe. Opening the window is all it does, and by then the
        // selected blueprint has to be 3.
        EXPECT_EQ(GameManager::Instance->selectCraftBlueprint, 3) << "after a restart too";
        CraftingWindowStandard::Instance->window->Hide();
    }
    Stored(45, "", "TentTown");
    while (Speaks())
        Tap();
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<BoxTrigger>()) << "it holds a part that the pump lacks";
    // He is given just what the goal itself reports as lacking, so the test needs no recipe of its
    // own. The list is copied first, because the goal may change while the items are being added.
    for (const auto& [part, count] : Needs(NextGoal::Now().lacking))
        InventoryManager::AddItem(NewItem(part, count));
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<CraftObject>()) << "the broken pump";
    Stored(48);
    while (Speaks())
        Tap();
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<PickUpObject>())
        << "he has no radio any more, and no pickaxe for the iron that it takes";
    Stored(50, "", "bunker_01");
    while (Speaks())
        Tap();
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "Hatch") << "the floor below is meant, not the map";
    Stored(50, "", "bunker_01_floor1");
    while (Speaks())
        Tap();
    rt::FindObject("Zombie_worker")->SetActive(false); // he can be reached; the others are behind doors
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "CorridorGate");
}

// One quest is followed through two places. While ore is lacking, the quest's location is Level03,
// where he stands; once he has the ore and a furnace stands, the location becomes Level01 and the
// exit is the target.
TEST_F(Directions, TheWayLeadsToWhatIsLackingThenHome) {
    const auto give = [](ItemName item, std::uint32_t count) {
        InventoryManager::AddItem(NewItem(item, count));
    };
    Stored(31);
    Start("Level03", DifficultyType::Easy);
    while (Speaks())
        Tap();
    give(ItemName::Resources_PineLogs, 3);
    // Slots count from 0, so this is the fourth quick slot. A search that looked at the first slot
    // alone, or at the bag alone, would miss the pickaxe.
    PlayerManager::currentInventory()->skillbarCollection->SetItem(
        3, NewItem(ItemName::Weapons_StonePickaxe, 1));
    Play(1.1f);
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "IronOre") << "a pickaxe in any quick slot serves";
    EXPECT_EQ(RunningQuests().front().location.scene, "Level03");
    // The count hangs on the name by a no-break space, so a search with a plain space would find
    // nothing. The escape takes exactly four hex digits, which makes the 6 the count itself.
    EXPECT_NE(NextGoal::Now().text.find("Iron ore\u00a06"), std::string::npos) << NextGoal::Now().text;
    give(ItemName::Resources_IronOre, 6);
    WholeStory::Stand(ItemName::Furniture_MeltingPlant, 1);
    Play(1.1f);
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << "the furnace stands at home";
    EXPECT_EQ(RunningQuests().front().location.scene, "Level01");
}

// The goal is checked twice: without an axe it names the axe as the first thing to make, and with
// one that sentence has to go and a resource node becomes the target. In the first state no exit
// may be shown.
TEST_F(Directions, WhoIsTooWeakForTheNextPlaceIsLedToWhatGivesExperience) {
    Told(19);
    EXPECT_TRUE(NextGoal::Now().text.starts_with("Reach level ")) << NextGoal::Now().text;
    EXPECT_NE(NextGoal::Now().text.find(". First make: Stone axe"), std::string::npos)
        << "his own has worn out, or lies where he fell: " << NextGoal::Now().text;
    ASSERT_TRUE(Leads());
    EXPECT_FALSE(Leads()->Get<LocationExit>()) << "all for it lies here";
    WholeStory::Give(ItemName::Weapons_StoneAxe, 1);
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().text.find("First make"), std::string::npos) << NextGoal::Now().text;
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<ResourceNode>()) << Leads()->Name();
}

TEST_F(Directions, WhatIsNotNamedIsCountedAndTheTasksListItAll) {
    // The goal text has room for three names and counts the others: with 5 things lacking it has
    // to say " and 2 more". The description in the task list has no such limit and must hold each
    // name with its count.
    const auto listed = [this](const Needs& lacking) {
        // Besides making sure that something is left to count, this keeps the unsigned subtraction
        // below from wrapping round. A failure here leaves the lambda, not the whole test.
        ASSERT_GT(lacking.size(), 3u);
        const std::string text = NextGoal::Now().text, more = fmt::format(" and {} more", lacking.size() - 3),
                          tasks = DetailOf(RunningQuests().front()).description;
        EXPECT_NE(text.find(more), std::string::npos) << text;
        for (const auto& [item, count] : lacking)
            EXPECT_NE(
                tasks.find(fmt::format("{}\u00a0{}", ItemManager::database()[item].nameLocalize(), count)),
                std::string::npos)
                << tasks;
    };
    Stored(57);
    while (Speaks())
        Tap();
    Play(1.1f);
    listed(NextGoal::Now().lacking); // for the gas cutter
    Stored(45, "", "TentTown");
    while (Speaks())
        Tap();
    Play(1.1f);
    listed(NextGoal::Now().lacking); // for the oil pump
}

TEST_F(Directions, ScrapMetalIsLookedForAsSuchAndNotAsWhatCouldBeMelted) {
    Stored(56);
    while (Speaks())
        Tap();
    ASSERT_TRUE(Story().CurrentQuest());
    EXPECT_NE(NextGoal::Now().text.find("Scrap metal"), std::string::npos) << NextGoal::Now().text;
    // A missing entry makes at() throw, so the test fails on that as well as on a wrong count.
    EXPECT_EQ(NextGoal::Now().lacking.at(ItemName::Resources_ScrapMetal), 10u);
}

TEST_F(Directions, WhatLiesReadyIsNotCalledMissingThoughItsCountIsLow) {
    Told(33);
    // Cuts one sentence out of the goal: from "Missing: " up to the next ". ", without that stop.
    // If the sentence is the last one, find gives npos and the length becomes huge, which substr
    // clips to the end of the text. Without such a sentence the result is empty.
    const auto missing = [] {
        const std::string& text = NextGoal::Now().text;
        const auto at = text.find("Missing: ");
        return at == std::string::npos ? "" : text.substr(at, text.find(". ", at) - at);
    };
    EXPECT_EQ(missing(), "") << "its own text counts them";
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    // The woodpile counts as looked into already, and then gets 20 bolts and 5 batteries.
    woodpile.firstCheck = false;
    woodpile.SetItems({NewItem(ItemName::Resources_Bolts, 20), NewItem(ItemName::Resources_Batteries, 5)});
    Play(1.2f);
    // Something else has to be missing now, or the next check would pass on an empty sentence
    // without proving anything about the bolts.
    EXPECT_NE(missing(), "") << NextGoal::Now().text;
    EXPECT_EQ(missing().find("Bolts"), std::string::npos) << NextGoal::Now().text;
}

TEST_F(Directions, APartThatHeHasNoPointToLearnIsLookedForAsSuch) {
    Told(33);
    PlayerState::Instance->SaveLVL(5, false);
    for (const int points : {1, 0}) {
        // ChangePoints takes a difference, so the wanted number is reached by subtracting what he
        // has: from 4 points, the first round would pass -3 and the second -1. That way the test
        // doesn't depend on how many points he starts with.
        PlayerState::Instance->ChangePoints(points - PlayerState::Instance->points);
        Play(1.2f);
        // With a point to spend, the tape may not count as lacking, as he could still learn to
        // make it. With none left it has to be listed itself.
        EXPECT_EQ(NextGoal::Now().lacking.contains(ItemName::Resources_InsulatingTape), points == 0);
    }
}

TEST_F(Directions, WhatHeHasFoundNeedNotBeMade) {
    Stored(14);
    while (Speaks())
        Tap();
    Play(1.5f);
    // She has to be silent here, so that the speech after the next step can be put down to the
    // bonfire.
    EXPECT_FALSE(Speaks());
    // The bonfire comes straight into his bag, without any crafting. Having it must be enough for
    // the story to go on from step 14 to 15.
    InventoryManager::AddItem(ItemName::Furniture_Bonfire);
    Play(3);
    EXPECT_TRUE(Speaks());
    EXPECT_EQ(ReadOn(), 15);
}

TEST_F(Directions, TellWhereToGoNext) {
    Told(13);
    EXPECT_EQ(NextGoal::Now().lacking.at(ItemName::Resources_PineLogs), 13u)
        << "a door takes one more than a wall";
    EXPECT_EQ(NextGoal::Now().stored.at(ItemName::Resources_PineLogs), 20u) << "on the woodpile";
    const rt::Vec3 woodpile = rt::FindObject("Woodpile")->transform.Position();
    // He is set on a walkable point within 2 of the woodpile. Near it, the 20 logs stored there
    // have to win over the trees as the target.
    Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(woodpile, 2));
    Play(1.2f);
    EXPECT_TRUE(Leads() && Leads()->Get<BoxTrigger>()) << "it spares him many trees";
    Told(6);
    EXPECT_NE(NextGoal::Now().text.find("Missing: Stone axe\u00a01"), std::string::npos)
        << NextGoal::Now().text;
    Told(23, "Adventurer");
    EXPECT_TRUE(Leads()) << "him";
    GameManager::Instance->SaveLVL(5, false); // else he first has to reach it
    Told(22, "Level02");
    // Found at position 0 means that the text has to begin with these words, not just contain
    // them.
    EXPECT_EQ(NextGoal::Now().text.find("Go to: "), 0u) << "the wrecks of this wood don't count";
    Told(39);
    Device::Save();
    Start("Level02", DifficultyType::Easy);
    Play(1.2f);
    const auto* crate = Leads() ? Leads()->Get<BoxTrigger>() : nullptr;
    EXPECT_TRUE(crate && crate->Holds(ItemName::CardAccess_SkiptoASector)) << "of many boxes";

    Stored(20, "", "Locations"); // nobody hears her on the map
    ASSERT_EQ(RunningQuests().size(), 1u);
    const QuestEntry calls = RunningQuests().front();
    EXPECT_EQ(calls.text, "Mia has news: enter any place");
    // On the map her news has no place of its own to send him to. The task points at the place
    // where he is already, and his whole task list is this one entry.
    EXPECT_EQ(PlaceOnMap(calls.location), CurrentLocation::Instance->Place());
    EXPECT_EQ(DetailOf(calls).description, *rt::Locale::Text("Quest_popup/MiaCalls"));
    EXPECT_EQ(DetailOf(calls).name, "Mia");

    kRaiderStatus.Set(RaiderStatus::SentOut);
    Told(55, "RaiderCamp");
    EXPECT_EQ(NextGoal::Now().place.scene, kTipOff) << "he has told where it is";
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    // Both steps need the same tool, so both must give the same words in the same two states:
    // first with an empty woodpile, then with the grinder lying in it.
    for (const int step : {56, 58}) {
        Told(step);
        BoxTrigger& box = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
        // With the box emptied, nothing in it can pass for the tool or its parts, and the text has
        // to start with what is missing.
        box.SetItems({});
        Play(1.2f);
        EXPECT_EQ(NextGoal::Now().text.find("Make an angle grinder. Missing: "), 0u) << NextGoal::Now().text;
        box.SetItems({NewItem(ItemName::Resources_AngleGrinder, 1)}); // found in some workshop
        Play(1.2f);
        EXPECT_EQ(NextGoal::Now().text, "Make an angle grinder. Fetch at home: Angle grinder\u00a0"
                                        "1");
        EXPECT_EQ(Leads()->Name(), "Woodpile");
    }
    // The loop above ended at step 58. With both tools in the bag nothing is left to make, so the
    // goal has to turn to the safe and its place to the tip-off.
    for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting})
        InventoryManager::AddItem(tool);
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().place.scene, kTipOff);
    EXPECT_EQ(NextGoal::Now().text, "Open the safe in the house from the tip-off")
        << "first there is nothing to share";
    kRaiderStatus.Set(RaiderStatus::NoContact);

    // The radio stands in the building model but isn't complete. What it lacks is read from the
    // blueprint of the completed one, so the parts handed over below fit that list by themselves.
    BuildingModel::Instance->AddItemToCollection(
        {"", *InventoryManager::GetBuildingBlueprint("Furniture_Radio"), Cell(), 0});
    Told(48);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << "the radio lacks its parts";
    for (const ItemAmountRow& part :
         InventoryManager::GetBuildingBlueprint("FurnitureCompleted_RadioCompleted")->requiredItems)
        InventoryManager::AddItem(NewItem(part.item, part.amount));
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<MechanismTrigger>()) << "he has them all";
}

// She sends him to a supply drop while he stands in one that he has emptied.
TEST_F(Directions, WhoHasEmptiedThePlaceBeforeSheAskedFindsItFreshAfterALookAtTheMap) {
    // At step 19 a hero of too low a level is told to reach a higher one first, which would hide
    // the way to the drop.
    PlayerState::Instance->SaveLVL(5, false);
    // The key ends in the nameID of the place, space included, and the same name is set as his
    // place on the map just below.
    PlayerPrefsExtend::SetInt("ActiveLockSaveHumanitarian aid", 1);
    kLocName.Set("Humanitarian aid");
    // Counts the boxes that he hasn't looked into yet, leaving out those marked as loot. Contents
    // don't matter to it, so empty() has to clear firstCheck as well as the items.
    const auto left = [] {
        return std::ranges::count_if(rt::FindAll<BoxTrigger>(),
                                     [](const BoxTrigger* box) { return box->firstCheck && !box->isLoot; });
    };
    const auto empty = [] {
        for (BoxTrigger* box : rt::FindAll<BoxTrigger>()) {
            box->SetItems({});
            box->firstCheck = false;
        }
    };
    Stored(19, "", "HumanitarianAid");
    // The same bound is used after each return. Having it hold before anything is emptied shows
    // that the place really has that many boxes to renew.
    EXPECT_GE(left(), 4);
    empty();
    while (Speaks())
        Tap();
    Play(1.2f);
    // With nothing left to look into, the way out has to be the target, although he stands in the
    // very place that he is sent to.
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<LocationExit>());
    // Out to the map and back in, saving before each change of scene. After this round trip the
    // boxes have to be full again and one of them the target.
    Device::Save();
    Start("Locations");
    EXPECT_EQ(CurrentLocation::Instance->Place()->nameID, "Humanitarian aid");
    EXPECT_TRUE(CurrentLocation::Instance->CurLocation->Active());
    Device::Save();
    Start("HumanitarianAid");
    EXPECT_GE(left(), 4);
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<BoxTrigger>());

    // The same once more, but now he dies in the emptied drop with watches on him. The drop he
    // comes back to has to be a fresh one, and the watches must not be lost with the old: they
    // have to come as the newest mail.
    empty();
    WholeStory::Give(ItemName::Resources_GoldWatches, 1);
    PlayerMainCharacterController::Instance->Die();
    AfterDeath::GoHome();
    Play(2);
    Stored(19);
    while (Speaks())
        Tap();
    Device::Save();
    Start("Locations");
    Device::Save();
    Start("HumanitarianAid");
    EXPECT_GE(left(), 4) << "it is another drop";
    EXPECT_EQ(Mails::At(Mails::Count() - 1).item, ItemName::Resources_GoldWatches) << "from where he fell";
}

// The big rocks at home hold what he lacks, and the small stones are picked up.
TEST_F(Directions, BeforeHeTravelsForWhatStandsHereHeMakesTheToolForIt) {
    const auto is = [](const std::string& text) {
        return NextGoal::Now().text.find(text) != std::string::npos;
    };
    // The first element names std::pair and so settles the type of the list for the bare braces
    // after it. The suffix on 13u keeps the counts unsigned.
    for (const auto& [item, count] : {std::pair{ItemName::Resources_Limestone, 13u},
                                      {ItemName::Resources_PineLogs, 3u},
                                      {ItemName::Weapons_StoneAxe, 1u}})
        InventoryManager::AddItem(NewItem(item, count));
    Device::Save();
    Told(30); // a furnace
    rt::FindObject("Woodpile")->Get<BoxTrigger>()->SetItems({NewItem(ItemName::Resources_PineBoard, 5)});
    // Loose stones would be an easier source of limestone than the rocks. With all of them
    // switched off, the missing 7 have to come from what needs a pickaxe.
    for (const PickUpObject* thing : rt::FindAll<PickUpObject>())
        thing->object->SetActive(false);
    Play(1.2f);
    // The whole text is compared, so the order counts too: what is missing, what to make first,
    // what to fetch. The target follows the tool, as the boards at home are no use to him before
    // the stone is there.
    EXPECT_EQ(NextGoal::Now().text, "Make a melting furnace. Missing: Limestone\u00a0"
                                    "7. First make: Stone pickaxe\u00a0"
                                    "1. Fetch at home: Pine boards\u00a0"
                                    "5");
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "Craft");
    ASSERT_TRUE(NextGoal::Now().recipe);
    // The recipe has to be that of the tool to make first, not that of the furnace, which is the
    // goal as a whole.
    EXPECT_EQ(NextGoal::Now().recipe->resultItems.front().item, ItemName::Weapons_StonePickaxe);
    // Without these logs the pickaxe can't be made, so the goal has to reach one step deeper:
    // furnace, pickaxe, logs. He still has his axe, which makes a tree the target.
    InventoryManager::RemoveItem(ItemName::Resources_PineLogs, 3);
    Play(1.2f);
    EXPECT_TRUE(is("First make: Stone pickaxe")) << NextGoal::Now().text;
    EXPECT_TRUE(is("Pine logs\u00a0"
                   "3"))
        << NextGoal::Now().text;
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<PineTreeObject>()) << Leads()->Name();
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    // The 3 logs now lie at home beside the boards. They have to move into the sentence of what to
    // fetch, and the woodpile has to replace the tree as the target.
    woodpile.SetItems({NewItem(ItemName::Resources_PineBoard, 5), NewItem(ItemName::Resources_PineLogs, 3)});
    Play(1.2f);
    EXPECT_TRUE(is(". Fetch at home: Pine boards\u00a0"
                   "5, Pine logs\u00a0"
                   "3"))
        << NextGoal::Now().text;
    EXPECT_EQ(Leads(), woodpile.object);
    // Once he has the tool, the sentence about making it goes and the rocks themselves become the
    // target.
    InventoryManager::AddItem(ItemName::Weapons_StonePickaxe);
    Play(1.2f);
    EXPECT_FALSE(is("First make")) << NextGoal::Now().text;
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<MiningObject>()) << Leads()->Name();
    // Axe, pickaxe and stored logs are all taken away, which breaks the chain at its deepest step.
    // Now another place has to be named.
    InventoryManager::RemoveItem(ItemName::Weapons_StonePickaxe, 1);
    InventoryManager::RemoveItem(ItemName::Weapons_StoneAxe, 1);
    woodpile.SetItems({});
    Play(1.2f);
    EXPECT_TRUE(is("Search: Far cliffs")) << "no log to be had here: " << NextGoal::Now().text;
}

// Both places use the scene Level02, Pinery at Easy and Far forest at Medium, so what he has
// searched has to be kept by more than the name of the scene.
TEST_F(Directions, WhoHasSearchedAllOfAPlaceInVainIsSentToAnother) {
    const auto goal = []() -> const NextGoal& { return NextGoal::Now(); };
    const auto toTheMap = [this] {
        kLocName.Set("Pinery");
        Device::Save();
        Start("Locations");
    };
    Told(56); // an angle grinder
    EXPECT_TRUE(goal().text.ends_with(". Search: Pinery")) << goal().text;
    Start("Level02", DifficultyType::Easy);
    Play(1.2f);
    ASSERT_TRUE(Leads() && Leads()->Get<BoxTrigger>());
    toTheMap();
    // He left while boxes were still unopened. Leaving alone must not cross the place off.
    EXPECT_TRUE(goal().text.ends_with(". Search: Pinery")) << "he fled: " << goal().text;
    Start("Level02", DifficultyType::Easy);
    // Now all boxes are empty and looked into. Only then may the goal move on to Far forest and
    // the exit become the target.
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>()) {
        box->SetItems({});
        box->firstCheck = false;
    }
    Play(1.2f);
    EXPECT_TRUE(goal().text.ends_with(". Search: Far forest")) << goal().text;
    ASSERT_TRUE(Leads() && Leads()->Get<LocationExit>());
    toTheMap();
    // The finding has to outlast the save and the change to the map, or he would be sent straight
    // back.
    EXPECT_TRUE(goal().text.ends_with(". Search: Far forest")) << goal().text;
    EXPECT_EQ(goal().place.difficulty, DifficultyType::Medium);
    EXPECT_NE(DetailOf(RunningQuests().front()).description.find("Pinery: nothing more"), std::string::npos);
    // On foot he is still travelling when the goal is read next, and it has to stay the same on
    // the way.
    ASSERT_EQ(Traveller::Instance->Go(*FindWayToLocation::Find("ForestFar"), Travel::Walk),
              Traveller::Answer::Goes);
    Play(1.2f);
    EXPECT_TRUE(goal().text.ends_with(". Search: Far forest")) << "on his way: " << goal().text;
    Start("Level02", DifficultyType::Medium);
    Play(1.2f);
    EXPECT_EQ(goal().text.find("Search: Pinery"), std::string::npos)
        << "he would go to and fro: " << goal().text;
    // A save in the middle of the visit must not bring the searched place back into the text.
    Device::Save();
    Play(1.2f);
    EXPECT_EQ(goal().text.find("Search: Pinery"), std::string::npos) << goal().text;
    Start("Level01"); // by now it has renewed itself
    EXPECT_TRUE(goal().text.ends_with(". Search: Pinery")) << goal().text;
}

TEST_F(Directions, ALongGoalLeavesRoomForTheEnemysHealth) {
    Told(57);
    // Russian makes the goal long enough to take three lines. The height is checked first, since a
    // short goal would leave room for the other panel anyway.
    rt::Locale::SetLanguage("ru");
    Play(0.1f);
    const rt::Object& hud = *rt::FindObject("Hud");
    const rt::UiRect &goal = *hud.FindPath("Goal")->Get<rt::UiRect>(),
                     &enemy = *hud.FindPath("Enemy")->Get<rt::UiRect>();
    EXPECT_GT(goal.Size().y, 50) << "three lines: " << NextGoal::Now().text;
    // The health panel is switched on by hand, so no enemy is needed.
    enemy.object->SetActive(true);
    Play(0.1f);
    // The two panels may touch but not overlap.
    EXPECT_LE(enemy.OnScreen().max.y, goal.OnScreen().min.y);
    // The language is shared by the whole program, so later tests would run in Russian. EXPECT
    // goes on after a failure and this line is still reached; an ASSERT above it would return too
    // early.
    rt::Locale::SetLanguage("en");
}

TEST_F(Directions, WhoeverIsAfterHimComesBeforeTheNearest) {
    Told(3);
    Play(8); // by now three come for him
    for (const BoxTrigger* box : rt::FindAll<BoxTrigger>())
        if (box->_uniqueName == kFirstCar)
            GoAndSee(*box->object); // others sleep nearer to it
    Play(0.6f);
    // Without a target this gives null, and the next line fails instead of the test crashing.
    const auto* enemy = Leads() ? Leads()->Get<EnemyCharacterController>() : nullptr;
    ASSERT_TRUE(enemy);
    EXPECT_TRUE(enemy->hunter.Hunts());
}

TEST_F(Directions, ByHimselfHeGathersAllThatTheFirstAxeTakes) {
    Told(4);
    std::string why;
    // The callback writes into the local string above it, so it has to be removed before the test
    // ends.
    const int id = HeroAutoPlay::Stopped.Add([&](const auto&, const std::string& text) { why = text; });
    Hero().Auto();
    // Waits in steps of one second, at most 300, and stops as soon as he no longer acts by
    // himself. If he never stopped, the reason would stay empty and the comparison below would
    // fail.
    for (int i = 0; i < 300 && Hero().AutoPlay().AutoFlag(); ++i)
        Play(1);
    HeroAutoPlay::Stopped.Remove(id);
    EXPECT_EQ(why, rt::Locale::TextOr("HUD/GoalGathered", "?"));
    // Exact counts: he has to stop at 3 of each, neither short of it nor beyond.
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Resources_PineLogs), 3u);
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Resources_Limestone), 3u);
}

// The mark over his goal bobs, and a tap on an arrow that is gone just then would mean the ground.
TEST_F(Directions, TheArrowAtTheEdgeDoesNotFlicker) {
    Told(49, "bunker_01");
    // From -7 to -0.25 in quarters, 28 places in all. A quarter is exact in binary, so the sum
    // doesn't drift.
    for (float z = -7; z < 0; z += 0.25f) {
        ASSERT_TRUE(Hero().object->Get<rt::NavAgent>()->Warp({-1, 0, z}));
        Play(2);
        const auto shown = [] { return Star()->object->Get<rt::Image>()->touchable; };
        int changes = 0; // in two of its rounds
        for (int i = 0; i < 64; ++i) {
            const bool before = shown();
            Play(0.05f);
            changes += shown() != before;
        }
        // An arrow that came and went with the bobbing would change twice a round, so 4 times
        // here. One or two changes are let through.
        EXPECT_LT(changes, 3) << "from " << z;
    }
}

// Hardly one chest in five holds spirit.
TEST_F(Directions, WhereHeIsSentForThingsSomeOfThemLie) {
    kRaiderStatus.Set(RaiderStatus::Working);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    Told(54);
    QuestBook& book = RaiderQuests::Instance->book;
    // Accepts the raiders' quests that ask for spirit, so that he is really sent for it before the
    // places are filled.
    for (const int i : book.Numbers())
        if (book[i].item.index == ItemName::Resources_Spirit)
            book.AgreeQuest(i);
    Device::Save();
    for (int seed = 1; seed <= 5; ++seed) {
        // The seed is set before the scene starts, so that its boxes are filled from it and a
        // failure can be repeated with the number shown.
        rt::Random::Seed(seed);
        PlayerPrefsExtend::DeleteKey("LocationDynDataSave"); // he has been elsewhere
        Start("Level03", DifficultyType::Easy);
        EXPECT_TRUE(std::ranges::any_of(rt::FindAll<BoxTrigger>(), [](const BoxTrigger* box) {
            return box->Holds(ItemName::Resources_Spirit);
        })) << seed;
    }
}

// He was sent for a second one, cloth for cloth.
TEST_F(Directions, WhatTheRaidersWantAndHeWearsIsOnlyToBeTakenOff) {
    kRaiderStatus.Set(RaiderStatus::Working);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    Told(54);
    QuestBook& book = RaiderQuests::Instance->book;
    for (const int i : book.Numbers())
        if (book[i].item.index == ItemName::Clothes_ReinforcedShirt)
            book.AgreeQuest(i);
    // Picks the raiders' entry from the tasks and returns a copy, as the list itself ends with the
    // call. Such an entry has to exist, for the result of the search isn't compared with the end.
    const auto asked = [] {
        const auto quests = RunningQuests();
        return *std::ranges::find(quests, QuestStarter::Raiders, &QuestEntry::questStarter);
    };
    EXPECT_NE(asked().location.scene, "RaiderCamp");
    WholeStory::Give(ItemName::Clothes_ReinforcedShirt, 1);
    // First the shirt lies in his bag, then he wears it. Both times the way leads to the camp, but
    // only the carried one is enough to hand over; for the worn one the description has to tell
    // him to take it off.
    for (const bool worn : {false, true}) {
        if (worn)
            InventoryManager::FindItemInventory(ItemName::Clothes_ReinforcedShirt)->Use();
        Play(1.2f);
        EXPECT_EQ(asked().location.scene, "RaiderCamp");
        EXPECT_EQ(NextGoal::Now().place.scene, "RaiderCamp");
        EXPECT_EQ(DetailOf(asked()).enough, !worn);
        EXPECT_EQ(DetailOf(asked()).description.find("Take it off") != std::string::npos, worn);
    }
}

// There he finds the rest. He read to fetch at home what lies where he died; and in a place that looks like
// that one, that he has to find it anew.
TEST_F(Directions, WhereHeDiedIsNotAtHomeNorInAPlaceThatLooksLikeIt) {
    Told(33);
    // He dies in Level03 at Hard with 5 transistors on him. The loop then visits another scene and
    // the same scene at Easy, and both times the 5 have to be called lying ready, as the last
    // words of the goal.
    Start("Level03", DifficultyType::Hard);
    WholeStory::Give(ItemName::Resources_Transistor, 5);
    PlayerMainCharacterController::Instance->Die();
    AfterDeath::GoHome();
    Play(2);
    Device::Save();
    for (const char* scene : {"Level02", "Level03"}) {
        SCOPED_TRACE(scene);
        rt::Random::Seed(2); // not every time the place holds some of it
        Start(scene, DifficultyType::Easy);
        Play(1.2f);
        EXPECT_TRUE(NextGoal::Now().text.ends_with(". Lying ready: Transistor\u00a0"
                                                   "5"))
            << NextGoal::Now().text;
    }
}
