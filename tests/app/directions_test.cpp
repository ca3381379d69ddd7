// Where the story leads him, and what it says is lacking.
#include "app/directions.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "building/building_model.hpp"
#include "building/camera_controller.hpp"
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
#include "hero/tap_to_walk.hpp"
#include "hud/building/ui_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/mails.hpp"
#include "items/player.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/mining_object.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/pine_tree_object.hpp"
#include "locations/puzzles/code_lock.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/goal_here.hpp"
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

namespace {

// Its door is shut, and he stands outside.
void BuildHut(Directions& play, const char* furniture, int at = 5) {
    BuildingAssistant& assistant = *BuildingAssistant::Instance;
    BuildingModel& model = *assistant.model();
    using enum Cell::Positions;
    const auto build = [&](const char* part, int j, Cell::Positions side) {
        Cell cell = *model.grid.Find(j, 11);
        cell.position = side;
        model.AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint(part), cell, 0});
    };
    for (const int row : {4, 5}) {
        build("Building_Floor1", row, Left);
        build("Building_Wall1", row, Left);
        build("Building_Wall1", row, Right);
    }
    build("Building_Wall1", 5, Top);
    build("Building_Door1", 4, Bottom);
    build(furniture, at, Left);
    assistant.ResetBuildingContainer();
    assistant.DrawBuildedItems();
    play.Play(1);
}

} // namespace

TEST_F(Directions, SomethingAlwaysLeadsOn) {
    for (int step = 2; step <= 17; ++step) {
        SCOPED_TRACE(step);
        Stored(step);
        while (Speaks())
            Tap();
        Play(0.2f);
        const rt::Object* next = Leads();
        ASSERT_TRUE(next);
        EXPECT_EQ(next->Name() == "CarWreck", step == 2);
        EXPECT_EQ(next->Name() == "OpenStore", step == 10);
        EXPECT_EQ(next->Get<LocationExit>() != nullptr, step >= 15 && step != 17) << next->Name();
        if (step != 5)
            continue;
        EXPECT_TRUE(next->Get<PickUpObject>()) << "he has nothing to make it of";
        InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 3));
        InventoryManager::AddItem(NewItem(ItemName::Resources_Limestone, 3));
        Play(1.1f);
        EXPECT_EQ(Leads()->Name(), "Craft");
        CraftingWindowStandard::Instance->window->Show();
        Play(0.1f);
        EXPECT_EQ(GameManager::Instance->selectCraftBlueprint, 3) << "after a restart too";
        CraftingWindowStandard::Instance->window->Hide();
    }
    Stored(45, "", "TentTown");
    while (Speaks())
        Tap();
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<BoxTrigger>()) << "it holds a part that the pump lacks";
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

TEST_F(Directions, TheWayLeadsToWhatIsLackingThenHome) {
    const auto give = [](ItemName item, std::uint32_t count) {
        InventoryManager::AddItem(NewItem(item, count));
    };
    Stored(31);
    Start("Level03", DifficultyType::Easy);
    while (Speaks())
        Tap();
    give(ItemName::Resources_PineLogs, 3);
    PlayerManager::currentInventory()->skillbarCollection->SetItem(
        3, NewItem(ItemName::Weapons_StonePickaxe, 1));
    Play(1.1f);
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "IronOre") << "a pickaxe in any quick slot serves";
    EXPECT_EQ(RunningQuests().front().location.scene, "Level03");
    EXPECT_NE(NextGoal::Now().text.find("Iron ore\u00a06"), std::string::npos) << NextGoal::Now().text;
    give(ItemName::Resources_IronOre, 6);
    WholeStory::Stand(ItemName::Furniture_MeltingPlant, 1);
    Play(1.1f);
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << "the furnace stands at home";
    EXPECT_EQ(RunningQuests().front().location.scene, "Level01");
}

TEST_F(Directions, WhoeverLacksARadioIsSentToMakeOne) {
    for (const int step : {48, 53}) {
        Stored(step);
        while (Speaks())
            Tap();
        Play(1.1f);
        EXPECT_EQ(NextGoal::Now().text.find("Make a radio set. Missing: "), 0u) << NextGoal::Now().text;
        EXPECT_EQ(RunningQuests().front().location.scene, "Level02") << "for wire";
    }
    InventoryManager::AddItem(ItemName::Furniture_Radio);
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text, "Place the radio at home");
    EXPECT_EQ(Leads()->Name(), "Build");
    const auto stands = [this](const char* radio) {
        BuildingModel::Instance->AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(radio), Cell(), 0});
        Play(1.1f);
    };
    stands("Furniture_Radio");
    EXPECT_EQ(NextGoal::Now().text.find("Assemble the radio at home. Missing: "), 0u) << NextGoal::Now().text;
    EXPECT_EQ(NextGoal::Now().lacking.at(ItemName::Resources_Bolts), 5u);
    EXPECT_EQ(NextGoal::Now().place.scene, "Level02") << "its wrecks hold them";
    EXPECT_TRUE(NextGoal::Now().text.ends_with(". Search: Pinery")) << NextGoal::Now().text;
    EXPECT_EQ(DetailOf(RunningQuests().front()).goal,
              "Lay all parts into the radio at home, then assemble it");
    stands("FurnitureCompleted_RadioCompleted");
    EXPECT_EQ(NextGoal::Now().text, "Answer the raiders by radio, visit them");
    kRaiderStatus.Set(RaiderStatus::Called);
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text, "Visit the raiders' camp: it is on your map");
    kRaiderStatus.Set(RaiderStatus::NoContact);
    Stored(54); // they have gone before he was done with them
    while (Speaks())
        Tap();
    EXPECT_EQ(NextGoal::Now().text, "Answer the raiders by radio, visit them");
}

TEST_F(Directions, WhatABenchHasToMakeFirstIsTold) {
    Stored(35); // he made the radio set once, and lost it
    while (Speaks())
        Tap();
    for (const auto& [item, count] :
         {std::pair{ItemName::Resources_PineLogs, 20u}, std::pair{ItemName::Resources_IronIngot, 5u},
          std::pair{ItemName::Resources_Wire, 1u}})
        InventoryManager::AddItem(NewItem(item, count));
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text.find("Make a carpenter's bench. Missing: "), 0u)
        << "his own is gone, and he has no nails for the old one: " << NextGoal::Now().text;
    InventoryManager::AddItem(NewItem(ItemName::Resources_Nails, 10));
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text, "Make a radio set. Carpenter's bench: first make Pine boards\u00a03");
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "CarpentryTable");
    EXPECT_EQ(RunningQuests().front().location.scene, "Level01");
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineBoard, 3));
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text, "Make a radio set");
}

TEST_F(Directions, WhoIsTooWeakForTheNextPlaceIsLedToWhatGivesExperience) {
    WholeStory::Give(ItemName::Weapons_StoneAxe, 1);
    Told(19);
    EXPECT_TRUE(NextGoal::Now().text.starts_with("Reach level ")) << NextGoal::Now().text;
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<ResourceNode>()) << Leads()->Name();
}

TEST_F(Directions, NobodyFetchesAFewNailsWhileTheRestIsStillLacking) {
    Stored(35); // he made the radio set once, and lost it
    while (Speaks())
        Tap();
    for (const auto& [item, count] :
         {std::pair{ItemName::Resources_PineLogs, 20u}, std::pair{ItemName::Resources_IronIngot, 5u},
          std::pair{ItemName::Resources_Wire, 1u}})
        InventoryManager::AddItem(NewItem(item, count));
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.firstCheck = false;
    woodpile.SetItems({NewItem(ItemName::Resources_Nails, 4)});
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_NE(Leads(), woodpile.object) << NextGoal::Now().text;
}

TEST_F(Directions, WhatIsNotNamedIsCountedAndTheTasksListItAll) {
    const auto listed = [this](const Needs& lacking) {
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
    EXPECT_EQ(NextGoal::Now().lacking.at(ItemName::Resources_ScrapMetal), 10u);
}

TEST_F(Directions, WhatLiesReadyIsNotCalledMissingThoughItsCountIsLow) {
    Told(33);
    const auto missing = [] {
        const std::string& text = NextGoal::Now().text;
        const auto at = text.find("Missing: ");
        return at == std::string::npos ? "" : text.substr(at, text.find(". ", at) - at);
    };
    EXPECT_EQ(missing(), "") << "its own text counts them";
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.firstCheck = false;
    woodpile.SetItems({NewItem(ItemName::Resources_Bolts, 20), NewItem(ItemName::Resources_Batteries, 5)});
    Play(1.2f);
    EXPECT_NE(missing(), "") << NextGoal::Now().text;
    EXPECT_EQ(missing().find("Bolts"), std::string::npos) << NextGoal::Now().text;
}

TEST_F(Directions, WhatHeHasFoundNeedNotBeMade) {
    Stored(14);
    while (Speaks())
        Tap();
    Play(1.5f);
    EXPECT_FALSE(Speaks());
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
    EXPECT_EQ(PlaceOnMap(calls.location), CurrentLocation::Instance->Place());
    EXPECT_EQ(DetailOf(calls).description, *rt::Locale::Text("Quest_popup/MiaCalls"));
    EXPECT_EQ(DetailOf(calls).name, "Mia");

    kRaiderStatus.Set(RaiderStatus::SentOut);
    Told(55, "RaiderCamp");
    EXPECT_EQ(NextGoal::Now().place.scene, kTipOff) << "he has told where it is";
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    Told(58);
    EXPECT_EQ(NextGoal::Now().text.find("Make an angle grinder. Missing: "), 0u) << NextGoal::Now().text;
    rt::FindObject("Woodpile")->Get<BoxTrigger>()->SetItems({NewItem(ItemName::Resources_AngleGrinder, 1)});
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().text, "Make an angle grinder. Fetch at home: Angle grinder\u00a0"
                                    "1");
    EXPECT_EQ(Leads()->Name(), "Woodpile");
    for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting})
        InventoryManager::AddItem(tool);
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().place.scene, kTipOff);
    EXPECT_EQ(NextGoal::Now().text, "Open the safe in the house from the tip-off")
        << "first there is nothing to share";
    kRaiderStatus.Set(RaiderStatus::NoContact);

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
    PlayerState::Instance->SaveLVL(5, false);
    PlayerPrefsExtend::SetInt("ActiveLockSaveHumanitarian aid", 1);
    kLocName.Set("Humanitarian aid");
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
    EXPECT_GE(left(), 4);
    empty();
    while (Speaks())
        Tap();
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<LocationExit>());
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

TEST_F(Directions, AnErrandLeadsToTheThingBeforeItLeadsBackToHim) {
    GameManager::Instance->SaveLVL(5, false); // else he first has to reach it
    Told(23, "Adventurer");
    Quest& errands = *Quest::Instance;
    errands.ChekQuestTask();
    const int number = *errands.Current();
    errands.book[number].location = {"TentTown", "", DifficultyType::None};
    errands.book.SaveQuest(number);
    errands.Accept(number);
    const Task errand = *errands.Sought();
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().place.scene, errand.location.scene);
    EXPECT_TRUE(Leads() && Leads()->Get<LocationExit>()) << "the thing lies elsewhere";
    Device::Save();
    Start(errand.location.scene, errand.location.difficulty);
    Play(1.2f);
    ASSERT_TRUE(Leads());
    ASSERT_TRUE(Leads()->Get<BoxTrigger>());
    EXPECT_TRUE(Leads()->Get<BoxTrigger>()->Holds(errand.item.index));
}

TEST_F(Directions, AnErrandForTheRaidersLeadsToTheAdventurerThenToItsThing) {
    GameManager::Instance->SaveLVL(5, false);
    kRaiderStatus.Set(RaiderStatus::Working);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    Told(54, "Adventurer");
    QuestBook& book = RaiderQuests::Instance->book;
    for (const int i : book.Numbers())
        if (book[i].type == QuestType::CompleteQuestAdventurer)
            book.AgreeQuest(i);
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().place.scene, "Adventurer");
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "Adventurer");
    Quest& errands = *Quest::Instance;
    errands.ChekQuestTask();
    errands.Accept(*errands.Current());
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().place.scene, errands.Sought()->location.scene);
    EXPECT_TRUE(Leads() && Leads()->Get<LocationExit>());
}

TEST_F(Directions, WhatLiesInHisHutIsLookedForThereThoughTheDoorIsShut) {
    Told(24);
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << "he has no cloth";
    BuildHut(*this, "Furniture_Box", 4); // right behind the door
    const auto boxes = rt::FindAll<BoxTrigger>();
    const auto his = std::ranges::find_if(
        boxes, [](const BoxTrigger* box) { return box->object->Get<BuildingController>() != nullptr; });
    ASSERT_NE(his, boxes.end());
    (*his)->firstCheck = false;
    (*his)->AddItem(ItemName::Resources_PieceofCloth);
    Play(1.2f);
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << "one piece is not enough";
    for (int i = 0; i < 20; ++i)
        (*his)->AddItem(ItemName::Resources_PieceofCloth);
    Play(1.2f);
    EXPECT_EQ(Leads(), (*his)->object) << Leads()->Name();
}

TEST_F(Directions, HisOwnBenchServesThoughOneSideOfItIsShutOff) {
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 5));
    Device::Save();
    Told(29);
    BuildingAssistant& assistant = *BuildingAssistant::Instance;
    Cell besideTheBeds = *assistant.model()->grid.Find(13, 14);
    besideTheBeds.position = Cell::Positions::Left;
    for (const char* part : {"Building_Floor1", "Furniture_CarpentryTable"})
        assistant.model()->AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(part), besideTheBeds, 0});
    assistant.ResetBuildingContainer();
    assistant.DrawBuildedItems();
    Play(2.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<BuildingController>()) << Leads()->Name() << ": " << NextGoal::Now().text;
}

TEST_F(Directions, HisOwnStationInAShutHutComesBeforeTheBrokenOneInTheYard) {
    for (const auto& [step, station, materials] :
         {std::tuple(29, "Furniture_CarpentryTable", Needs{{ItemName::Resources_PineLogs, 5}}),
          std::tuple(31, "Furniture_MeltingPlant",
                     Needs{{ItemName::Resources_PineLogs, 3}, {ItemName::Resources_IronOre, 6}})}) {
        SCOPED_TRACE(station);
        for (const auto& [item, count] : materials)
            InventoryManager::AddItem(NewItem(item, count));
        Device::Save();
        Told(step);
        BuildHut(*this, station);
        Play(1.2f);
        ASSERT_TRUE(Leads());
        EXPECT_TRUE(Leads()->Get<BuildingController>()) << Leads()->Name() << ": " << NextGoal::Now().text;
        EXPECT_TRUE(NextGoal::Now().forRepair.empty()) << NextGoal::Now().text;
        SetUp();
    }
}

TEST_F(Directions, WhatLiesInTheFurnaceAlreadyIsNotFetchedOnceMore) {
    Told(31);
    BuildHut(*this, "Furniture_MeltingPlant");
    const auto stations = rt::FindAll<CraftingLayout>();
    CraftingLayout& furnace = **std::ranges::find_if(stations, [](const CraftingLayout* station) {
        return station->object->Get<BuildingController>() != nullptr;
    });
    CraftingLayout& old = **std::ranges::find_if(stations, [&](const auto* one) {
        return one != &furnace && &one->Category() == &furnace.Category();
    });
    old.object->Get<CraftObject>()->Repaired();
    Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(old.object->transform.Position(), 3));
    furnace.Use();
    furnace.Materials().SetItem(0, NewItem(ItemName::Resources_IronOre, 6));
    furnace.Materials().SetItem(1, NewItem(ItemName::Resources_PineLogs, 8));
    furnace.UnUse();
    rt::FindObject("Woodpile")->Get<BoxTrigger>()->SetItems({NewItem(ItemName::Resources_IronOre, 1)});
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().text, "Melt iron ingots: 0/3");
    EXPECT_EQ(Leads(), furnace.object);
}

TEST_F(Directions, WhoHasTheGoodsForABenchOfHisOwnNeedNotRepairTheBrokenOne) {
    GameManager::Instance->SaveLVL(5, false);
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 5));
    Device::Save();
    Told(29);
    rt::FindObject("Woodpile")->Get<BoxTrigger>()->SetItems({NewItem(ItemName::Resources_Nails, 4)});
    for (const ItemName goods : {ItemName::Resources_PineLogs, ItemName::Resources_IronOre})
        InventoryManager::AddItem(NewItem(goods, 20));
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().text, "Make a carpenter's bench");
    EXPECT_EQ(Leads()->Name(), "Craft");
    InventoryManager::AddItem(ItemName::Furniture_CarpentryTable);
    Play(1.2f);
    EXPECT_EQ(Leads()->Name(), "Build");
}

TEST_F(Directions, WhatTheRepairTakesIsFetchedFromHisBoxes) {
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 20));
    Device::Save();
    Told(29);
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.SetItems({NewItem(ItemName::Resources_Nails, 10)});
    Play(1.2f);
    EXPECT_TRUE(NextGoal::Now().text.ends_with("Fetch at home: Nails\u00a010")) << NextGoal::Now().text;
    EXPECT_EQ(Leads(), woodpile.object);
}

TEST_F(Directions, WhatLiesInHisBoxesAtHomeIsNotMissingButFetched) {
    const auto is = [](const std::string& text) {
        return NextGoal::Now().text.find(text) != std::string::npos;
    };
    for (const auto& [item, count] :
         {std::pair{ItemName::Resources_IronOre, 60u}, {ItemName::Resources_PineLogs, 60u}})
        InventoryManager::AddItem(NewItem(item, count));
    Device::Save();
    Told(30); // a furnace
    EXPECT_TRUE(is("Missing: Limestone\u00a020")) << NextGoal::Now().text;
    BuildHut(*this, "Furniture_Box");
    const auto boxes = rt::FindAll<BoxTrigger>();
    BoxTrigger& his = **std::ranges::find_if(
        boxes, [](const BoxTrigger* box) { return box->object->Get<BuildingController>() != nullptr; });
    his.firstCheck = false;
    for (int i = 0; i < 22; ++i)
        his.AddItem(ItemName::Resources_Limestone);
    Play(1.2f);
    EXPECT_FALSE(is("Missing")) << NextGoal::Now().text;
    EXPECT_TRUE(is(". Fetch at home: Limestone\u00a020")) << NextGoal::Now().text;
    EXPECT_EQ(Leads(), his.object);
    Device::Save();
    Start("Locations");
    EXPECT_FALSE(is("Missing")) << NextGoal::Now().text;
    EXPECT_TRUE(is(". Fetch at home: Limestone\u00a020")) << NextGoal::Now().text;
    EXPECT_EQ(NextGoal::Now().place.scene, "Level01") << "on the map he knows what he has at home";
    Start("Level02", DifficultyType::Easy);
    Play(1.2f);
    EXPECT_FALSE(is("Missing")) << NextGoal::Now().text;
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<LocationExit>());
    Start("Level01");
    InventoryManager::RemoveAllItemsInventory();
    InventoryManager::AddItem(NewItem(ItemName::Furniture_MeltingPlant, 1));
    Told(31);
    EXPECT_EQ(NextGoal::Now().text, "Build > furniture: place the Melting furnace");
    EXPECT_EQ(NextGoal::Now().place.scene, "Level01") << "the cliffs come later";
}

// The big rocks at home hold what he lacks, and the small stones are picked up.
TEST_F(Directions, BeforeHeTravelsForWhatStandsHereHeMakesTheToolForIt) {
    const auto is = [](const std::string& text) {
        return NextGoal::Now().text.find(text) != std::string::npos;
    };
    for (const auto& [item, count] : {std::pair{ItemName::Resources_Limestone, 13u},
                                      {ItemName::Resources_PineLogs, 3u},
                                      {ItemName::Weapons_StoneAxe, 1u}})
        InventoryManager::AddItem(NewItem(item, count));
    Device::Save();
    Told(30); // a furnace
    rt::FindObject("Woodpile")->Get<BoxTrigger>()->SetItems({NewItem(ItemName::Resources_PineBoard, 5)});
    for (const PickUpObject* thing : rt::FindAll<PickUpObject>())
        thing->object->SetActive(false);
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().text, "Make a melting furnace. Missing: Limestone\u00a0"
                                    "7. First make: Stone pickaxe\u00a0"
                                    "1. Fetch at home: Pine boards\u00a0"
                                    "5");
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "Craft");
    ASSERT_TRUE(NextGoal::Now().recipe);
    EXPECT_EQ(NextGoal::Now().recipe->resultItems.front().item, ItemName::Weapons_StonePickaxe);
    InventoryManager::RemoveItem(ItemName::Resources_PineLogs, 3);
    Play(1.2f);
    EXPECT_TRUE(is("First make: Stone pickaxe")) << NextGoal::Now().text;
    EXPECT_TRUE(is("Pine logs\u00a0"
                   "3"))
        << NextGoal::Now().text;
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<PineTreeObject>()) << Leads()->Name();
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.SetItems({NewItem(ItemName::Resources_PineBoard, 5), NewItem(ItemName::Resources_PineLogs, 3)});
    Play(1.2f);
    EXPECT_TRUE(is(". Fetch at home: Pine boards\u00a0"
                   "5, Pine logs\u00a0"
                   "3"))
        << NextGoal::Now().text;
    EXPECT_EQ(Leads(), woodpile.object);
    InventoryManager::AddItem(ItemName::Weapons_StonePickaxe);
    Play(1.2f);
    EXPECT_FALSE(is("First make")) << NextGoal::Now().text;
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<MiningObject>()) << Leads()->Name();
    InventoryManager::RemoveItem(ItemName::Weapons_StonePickaxe, 1);
    InventoryManager::RemoveItem(ItemName::Weapons_StoneAxe, 1);
    woodpile.SetItems({});
    Play(1.2f);
    EXPECT_TRUE(is("Search: Far cliffs")) << "no log to be had here: " << NextGoal::Now().text;
}

// With the better one in his box he is told to make none; elsewhere a stone one is made in a minute.
TEST_F(Directions, AToolThatLiesInHisBoxIsTakenAndNotMade) {
    for (const auto& [step, better, stone] : {std::tuple(30, ItemName::Weapons_Pickaxe, "Stone pickaxe"),
                                              {12, ItemName::Weapons_Pickaxe, "Stone pickaxe"},
                                              {6, ItemName::Weapons_Axe, "Stone axe"}}) {
        SCOPED_TRACE(step);
        InventoryManager::RemoveAllItemsInventory();
        for (const auto& [item, count] :
             {std::pair{ItemName::Resources_Limestone, 13u}, {ItemName::Resources_PineLogs, 20u}})
            InventoryManager::AddItem(NewItem(item, count));
        Device::Save();
        Told(step);
        for (const PickUpObject* thing : rt::FindAll<PickUpObject>())
            thing->object->SetActive(false);
        BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
        woodpile.firstCheck = false;
        woodpile.SetItems({});
        Play(1.2f);
        EXPECT_NE(NextGoal::Now().text.find(stone), std::string::npos) << NextGoal::Now().text;
        woodpile.SetItems({NewItem(better, 1)});
        Play(1.2f);
        EXPECT_EQ(NextGoal::Now().text.find(stone), std::string::npos) << NextGoal::Now().text;
        EXPECT_EQ(Leads(), woodpile.object) << NextGoal::Now().text;
        InventoryManager::AddItem(better);
        Play(1.2f);
        EXPECT_TRUE(Leads() && Leads()->Get<ResourceNode>()) << NextGoal::Now().text;
    }
}

TEST_F(Directions, WhatHeMakesForHisHomeOnTheMapLeadsHimThere) {
    GameManager::Instance->SaveLVL(5, false);
    Told(28);
    Device::Save();
    Start("Locations");
    Play(1.2f);
    InventoryManager::AddItem(ItemName::Furniture_CarpentryTable);
    Story().MiaQuestCraftPickupFinish(ItemName::Furniture_CarpentryTable);
    Play(5);
    EXPECT_EQ(NextGoal::Now().text, "Build > furniture: place the Carpenter's bench");
    ASSERT_FALSE(RunningQuests().empty());
    EXPECT_EQ(RunningQuests().front().location.scene, "Level01");
    EXPECT_TRUE(RunningQuests().front().alsoAt.empty());
}

TEST_F(Directions, WhoStandsInTheWoodsIsLedToHisLandBeforeHeBuilds) {
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 40));
    Device::Save();
    Told(13);
    const auto goTo = [this](rt::Vec3 place) {
        Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(place, 4));
        Play(1.2f);
    };
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "Build");
    goTo({-34, 0, 0});
    ASSERT_TRUE(Leads());
    EXPECT_NE(Leads()->Name(), "Build");
    CameraController& camera = *CameraController::Instance;
    camera.SetBuildingMode(true);
    EXPECT_TRUE(BuildingAssistant::Instance->IsOnLand(camera.object->transform.Position() - camera.offset))
        << "who presses it all the same sees his land";
    camera.SetNormalMode();
    goTo(Leads()->transform.Position());
    EXPECT_EQ(Leads()->Name(), "Build");
}

TEST_F(Directions, WhatAFireHasMadeCountsThoughNobodyHasOpenedItSince) {
    GameManager::Instance->SaveLVL(10, false);
    for (const auto& [item, count] : {std::pair{ItemName::Resources_MetalPipe, 3u},
                                      {ItemName::Resources_CanisterWithGasoline, 1u},
                                      {ItemName::Resources_RubberParts, 4u},
                                      {ItemName::Resources_DenseFabric, 2u},
                                      {ItemName::Resources_ScrapMetal, 2u}})
        InventoryManager::AddItem(NewItem(item, count));
    Device::Save();
    Told(57); // a gas cutter
    const auto says = [](const char* text) {
        EXPECT_TRUE(NextGoal::Now().text.ends_with(text)) << NextGoal::Now().text;
    };
    says(". Campfire: first make Charcoal\u00a06. Fetch at home: Pine logs\u00a09"); // no box
                                                                                     // holds it
    const auto fire = [] {
        const auto stations = rt::FindAll<CraftingLayout>();
        return *std::ranges::find(stations, "Home bonfire 1", &CraftingLayout::_uniqueName);
    };
    fire()->Use();
    fire()->Materials().SetItem(0, NewItem(ItemName::Resources_PineLogs, 8));
    fire()->Materials().SetItem(1, NewItem(ItemName::Resources_PineLogs, 4));
    Play(1.2f);
    fire()->UnUse();
    says(". Campfire: first make Charcoal\u00a06");
    EXPECT_EQ(Leads(), fire()->object);
    Device::Save();
    Start("Locations");
    says(". Fetch at home: Charcoal\u00a0"
         "6");
    rt::TrustedClock::Advance(600);
    Start("Level01");
    Play(1.2f);
    says(". Fetch at home: Charcoal\u00a0"
         "6");
    EXPECT_EQ(Leads(), fire()->object);
    EXPECT_TRUE(fire()->Results().isEmpty()) << "till he opens it";
}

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
    EXPECT_TRUE(goal().text.ends_with(". Search: Pinery")) << "he fled: " << goal().text;
    Start("Level02", DifficultyType::Easy);
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>()) {
        box->SetItems({});
        box->firstCheck = false;
    }
    Play(1.2f);
    EXPECT_TRUE(goal().text.ends_with(". Search: Far forest")) << goal().text;
    ASSERT_TRUE(Leads() && Leads()->Get<LocationExit>());
    toTheMap();
    EXPECT_TRUE(goal().text.ends_with(". Search: Far forest")) << goal().text;
    EXPECT_EQ(goal().place.difficulty, DifficultyType::Medium);
    EXPECT_NE(DetailOf(RunningQuests().front()).description.find("Pinery: nothing more"), std::string::npos);
    ASSERT_EQ(Traveller::Instance->Go(*FindWayToLocation::Find("ForestFar"), Travel::Walk),
              Traveller::Answer::Goes);
    Play(1.2f);
    EXPECT_TRUE(goal().text.ends_with(". Search: Far forest")) << "on his way: " << goal().text;
    Start("Level02", DifficultyType::Medium);
    Play(1.2f);
    EXPECT_EQ(goal().text.find("Search: Pinery"), std::string::npos)
        << "he would go to and fro: " << goal().text;
    Device::Save();
    Play(1.2f);
    EXPECT_EQ(goal().text.find("Search: Pinery"), std::string::npos) << goal().text;
    Start("Level01"); // by now it has renewed itself
    EXPECT_TRUE(goal().text.ends_with(". Search: Pinery")) << goal().text;
}

TEST_F(Directions, ALongGoalLeavesRoomForTheEnemysHealth) {
    Told(57);
    rt::Locale::SetLanguage("ru");
    Play(0.1f);
    const rt::Object& hud = *rt::FindObject("Hud");
    const rt::UiRect &goal = *hud.FindPath("Goal")->Get<rt::UiRect>(),
                     &enemy = *hud.FindPath("Enemy")->Get<rt::UiRect>();
    EXPECT_GT(goal.Size().y, 50) << "three lines: " << NextGoal::Now().text;
    enemy.object->SetActive(true);
    Play(0.1f);
    EXPECT_LE(enemy.OnScreen().max.y, goal.OnScreen().min.y);
    rt::Locale::SetLanguage("en");
}

TEST_F(Directions, ByHimselfHeGathersAllThatTheFirstAxeTakes) {
    Told(4);
    std::string why;
    const int id = HeroAutoPlay::Stopped.Add([&](const auto&, const std::string& text) { why = text; });
    Hero().Auto();
    for (int i = 0; i < 300 && Hero().AutoPlay().AutoFlag(); ++i)
        Play(1);
    HeroAutoPlay::Stopped.Remove(id);
    EXPECT_EQ(why, rt::Locale::TextOr("HUD/GoalGathered", "?"));
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Resources_PineLogs), 3u);
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Resources_Limestone), 3u);
}

TEST_F(Directions, WhoGatheredAllButWhatLiesAtHomeIsNotToldThatHeHasAll) {
    Told(13);
    const rt::Object& told = *rt::FindObject("Hud")->FindPath("Hints/Stopped");
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>(); // 20 of the 33 that a hut takes
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 12));
    Play(1.2f);
    Hero().Auto();
    for (int i = 0; i < 60 && Hero().AutoPlay().AutoFlag(); ++i)
        Play(1);
    EXPECT_TRUE(NextGoal::Now().text.ends_with(". Fetch at home: Pine logs\u00a020")) << NextGoal::Now().text;
    EXPECT_TRUE(told.Active());
    EXPECT_EQ(told.GetInChildren<rt::Text>()->text, "Enough gathered. For the rest, see the task");
    woodpile.SetItems({});
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 20));
    Play(0.1f);
    EXPECT_FALSE(told.Active());
}

TEST_F(Directions, BelowTheRadarStationTheStarLeadsToWhatTheGenomeTakes) {
    GameManager::Instance->SaveLVL(30, false);
    Told(62, "CKS");
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "Hatch");
    Device::Save();
    Start("CKS_floor1");
    for (rt::Object* infected : rt::FindTagged("Enemy"))
        infected->SetActive(false);
    std::string way;
    for (int i = 0; i < 12 && !way.ends_with("Safe2 "); ++i) {
        Play(1.2f);
        rt::Object* next = Star()->target.Get();
        ASSERT_TRUE(next) << way;
        way += next->Name() + " ";
        GoTo(*next);
        Play(7);
        for (UIWindow* window : rt::FindAll<UIWindow>())
            window->Hide();
        if (auto* keypad = rt::FindFirst<CodeLock>()) {
            for (const char digit : std::string("4417"))
                keypad->allButtons[static_cast<std::size_t>(digit - '1')]->Click();
            keypad->EnterPass();
            Play(2);
        }
    }
    EXPECT_EQ(way,
              "Locker ArchiveGate Crate Locker ArchiveGate EngineGate EngineGate Parts CommandGate Safe2 ")
        << "the archive tells the code";
    InventoryManager::AddItem(NewItem(ItemName::Trash_CapacityWithLiquidNitrogen, 1));
    InventoryManager::AddItem(NewItem(ItemName::Heal_BloodbloomTincture, 2));
    Play(1.2f);
    EXPECT_EQ(Leads()->Name(), "Safe2") << "it holds a part that the laboratory lacks";
    EXPECT_NE(NextGoal::Now().text.find("For its repair I still lack: "), std::string::npos)
        << NextGoal::Now().text;
    InventoryManager::AddItem(NewItem(ItemName::Trash_MilitaryMicrocircuit, 1));
    Play(1.2f);
    const auto* box = Leads()->Get<BoxTrigger>();
    EXPECT_TRUE(box && std::ranges::any_of(NextGoal::Now().forRepair,
                                           [box](const auto& part) { return box->Holds(part.first); }))
        << "so does that: " << Leads()->Name();
    for (const auto& [part, count] : Needs(NextGoal::Now().forRepair))
        InventoryManager::AddItem(NewItem(part, count));
    Play(1.2f);
    EXPECT_TRUE(Leads() && Leads()->Get<LocationExit>()) << "brains are found elsewhere";
}

TEST_F(Directions, AShutGateWithATerminalIsShownWhenAnErrandLiesBehindIt) {
    Told(17, "bunker_01");
    rt::Object& gate = *rt::FindObjectAt("Entrance/Gate");
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        box->firstCheck = false;
    BoxTrigger& behind = *rt::FindObjectAt("Entrance/Chest")->Get<BoxTrigger>();
    behind.firstCheck = true;
    behind.SetItems({NewItem(ItemName::Weapons_Katana)});
    EXPECT_EQ(WhereItLies({{ItemName::Weapons_Katana, 1}}), &gate);
    gate.Get<DoorObject>()->OpenDoor();
    Play(1);
    EXPECT_EQ(WhereItLies({{ItemName::Weapons_Katana, 1}}), behind.object);
}

// The mark over his goal bobs, and a tap on an arrow that is gone just then would mean the ground.
TEST_F(Directions, TheArrowAtTheEdgeDoesNotFlicker) {
    Told(49, "bunker_01");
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
        EXPECT_LT(changes, 3) << "from " << z;
    }
}

// Past a car that bars a pen, through the beams of the only open way, and not to the gate that jams.
TEST_F(Directions, TheMilitaryBunkerIsClearedByTapsOnTheStar) {
    for (const auto& [step, place] : {std::pair(49, "bunker_01"), {50, "bunker_01_floor1"}}) {
        SCOPED_TRACE(place);
        Told(step, place);
        std::string way;
        for (int i = 0; i < 400 && Index() == step; ++i) {
            rt::Object* next = Star()->target.Get();
            if (next && !Hero().object->Get<rt::NavAgent>()->HasPath()) {
                if (!way.ends_with(next->Name() + " "))
                    way += next->Name() + " ";
                GoTo(*next);
            }
            Play(0.2f);
            while (Speaks())
                Tap();
            for (UIWindow* window : rt::FindAll<UIWindow>())
                window->Hide();
            for (auto* infected : rt::FindAll<EnemyCharacterController>()) // he strikes first, and far
                if (const rt::Path there = rt::FindPath(Hero().object->transform.Position(),
                                                        infected->object->transform.Position());
                    there.status == rt::PathStatus::Complete && there.Length() < 8)
                    infected->Die();
            EXPECT_EQ(Hero().Health, Hero().StartHealth) << way;
            if (way.ends_with("Engineer ") &&
                !InventoryManager::GetItemCount(ItemName::CardAccess_SkiptoBSector))
                InventoryManager::AddItem(ItemName::CardAccess_SkiptoBSector); // it lies in his chest
            if (way.ends_with("StoreGate "))
                rt::FindObject("StoreGate")->Get<DoorObject>()->OpenDoor();
        }
        EXPECT_NE(Index(), step) << way;
    }
}

TEST_F(Directions, WhatLiesInTheLaboratoryIsNotFetchedOnceMore) {
    GameManager::Instance->SaveLVL(30, false);
    Told(62, "CKS_floor1");
    const auto stations = rt::FindAll<CraftingLayout>();
    CraftingLayout& laboratory =
        **std::ranges::find(stations, "Radar genomes 1", &CraftingLayout::_uniqueName);
    const auto layIn = [&](std::uint32_t brains) {
        laboratory.Materials().Clear();
        for (const auto& [item, count] : {std::pair{ItemName::Resources_BrainsOfZombies, brains},
                                          {ItemName::Trash_CapacityWithLiquidNitrogen, 1u},
                                          {ItemName::Heal_BloodbloomTincture, 2u}})
            laboratory.Materials().AddItem(NewItem(item, count));
        Device::Save();
    };
    layIn(4);
    Start("CKS");
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_NE(Leads()->Name(), "Hatch") << "the last one is found elsewhere";
    EXPECT_EQ(NextGoal::Now().lacking, Needs({{ItemName::Resources_BrainsOfZombies, 1}}))
        << NextGoal::Now().text;
    InventoryManager::AddItem(ItemName::Resources_BrainsOfZombies);
    Play(1.2f);
    EXPECT_EQ(Leads()->Name(), "Hatch");
    Device::Save();
    for (const char* place : {"Level01", "Locations"}) {
        Start(place);
        Play(1.2f);
        EXPECT_EQ(NextGoal::Now().text, "Make a stable scent genome");
        EXPECT_EQ(NextGoal::Now().place.scene, "CKS_floor1");
    }
}

TEST_F(Directions, InTheRaidersCampTheStarStandsOverTheirBossOnlyWhileHeHasSomethingToSay) {
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    for (const auto& [step, status, speaks] : {std::tuple(54, RaiderStatus::Called, true),
                                               {54, RaiderStatus::Working, false},
                                               {58, RaiderStatus::RaidProposed, true},
                                               {58, RaiderStatus::Offended, false}}) {
        SCOPED_TRACE(status);
        kRaiderStatus.Set(status);
        for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting})
            InventoryManager::AddItem(tool);
        Told(step, "RaiderCamp");
        ASSERT_TRUE(Leads());
        EXPECT_EQ(Leads()->Name() == "Boss", speaks) << Leads()->Name();
    }
}

// The ore of the far cliffs takes a pickaxe. Logs lie at home, and here as long as he hasn't picked them up.
TEST_F(Directions, WhatLiesAtHomeForAToolIsGatheredHereOrHeIsSentHomeForIt) {
    rt::FindObject("Woodpile")->Get<BoxTrigger>()->firstCheck = false;
    Told(31);
    Device::Save();
    Start("Level03", DifficultyType::Easy);
    InventoryManager::AddItem(NewItem(ItemName::Resources_Limestone, 5));
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>()) {
        box->SetItems({});
        box->firstCheck = false;
    }
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<PineLogPickUpObject>()) << Leads()->Name() << ": " << NextGoal::Now().text;
    for (const PineLogPickUpObject* log : rt::FindAll<PineLogPickUpObject>())
        log->object->SetActive(false);
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << Leads()->Name();
    EXPECT_EQ(NextGoal::Now().place.scene, "Level01") << NextGoal::Now().text;
    kLocName.Set("FarCliffs");
    Device::Save();
    Start("Locations");
    EXPECT_EQ(NextGoal::Now().place.scene, "Level01") << NextGoal::Now().text;
    Start("Level01");
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "Woodpile") << NextGoal::Now().text;
}

// Hardly one chest in five holds spirit.
TEST_F(Directions, WhereHeIsSentForThingsSomeOfThemLie) {
    kRaiderStatus.Set(RaiderStatus::Working);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    Told(54);
    QuestBook& book = RaiderQuests::Instance->book;
    for (const int i : book.Numbers())
        if (book[i].item.index == ItemName::Resources_Spirit)
            book.AgreeQuest(i);
    Device::Save();
    for (int seed = 1; seed <= 5; ++seed) {
        rt::Random::Seed(seed);
        PlayerPrefsExtend::DeleteKey("LocationDynDataSave"); // he has been elsewhere
        Start("Level03", DifficultyType::Easy);
        EXPECT_TRUE(std::ranges::any_of(rt::FindAll<BoxTrigger>(), [](const BoxTrigger* box) {
            return box->Holds(ItemName::Resources_Spirit);
        })) << seed;
    }
}

TEST_F(Directions, AnErrandOnAnotherFloorLeadsThere) {
    GameManager::Instance->SaveLVL(5, false);
    Told(23, "Adventurer");
    Quest& errands = *Quest::Instance;
    errands.ChekQuestTask();
    const int number = *errands.Current();
    for (const auto& [place, below] :
         {std::pair("bunker_01", "bunker_01_floor1"), std::pair("CKS", "CKS_floor1")}) {
        Quest::Instance->book[number].location = {below, "", DifficultyType::None};
        Quest::Instance->book.SaveQuest(number);
        Quest::Instance->Accept(number);
        Device::Save();
        Start(place);
        Play(1.2f);
        ASSERT_TRUE(Leads());
        EXPECT_EQ(Leads()->Name(), "Hatch") << place;
    }
}

TEST_F(Directions, TheBuildingWindowOpensWhereTheTasksThingIs) {
    const auto opensOn = [] {
        rt::FindFirst<UIController>()->EnterBuildingMode();
        const auto page = BuildingAssistant::Instance->currentBuildingType;
        BuildingAssistant::Instance->HideBuildingMode();
        return page;
    };
    using enum BuildingInventoryType::BuildingInventoryTypes;
    Told(13);
    EXPECT_EQ(opensOn(), Building);
    InventoryManager::AddItem(ItemName::Furniture_Bonfire);
    EXPECT_EQ(opensOn(), Building) << "first the hut";
    InventoryManager::RemoveItem(ItemName::Furniture_Bonfire, 1);
    Told(31);
    EXPECT_EQ(opensOn(), Building) << "he has nothing to place";
    InventoryManager::AddItem(ItemName::Furniture_MeltingPlant);
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().text, "Build > furniture: place the Melting furnace");
    EXPECT_EQ(opensOn(), Furniture);
}

struct BarredYard : Directions, testing::WithParamInterface<rt::Vec3> {};

TEST_F(Directions, AnErrandBehindTheYardsCarLeadsToTheCarFirst) {
    Told(17, "bunker_01");
    constexpr int bottle = 14; // "Look round the large bunker, above ground."
    Quest::Instance->Accept(bottle);
    BoxTrigger& crate = *rt::FindObject("Yard")->FindPath("SupplyCrate")->Get<BoxTrigger>();
    crate.AddItem(Quest::Instance->book[bottle].item.index);
    crate.SearchingForQuestItem();
    const rt::Vec3 here = Hero().object->transform.Position();
    for (auto* infected : rt::FindAll<EnemyCharacterController>())
        if (rt::FindPath(here, infected->object->transform.Position()).status == rt::PathStatus::Complete)
            infected->Die();
    Play(0.7f);
    const auto& arrow = *rt::FindObject("Hud")->FindPath("Quests/Clear/Way")->Get<OffScreenIndicator>();
    ASSERT_TRUE(arrow.target);
    EXPECT_EQ(arrow.target->Name(), "Car");
    GoTo(*arrow.target);
    for (int i = 0; i < 60 && arrow.target->Name() == "Car"; ++i)
        Play(0.2f);
    EXPECT_EQ(arrow.target.Get(), crate.object);
    GoTo(*arrow.target);
    EXPECT_TRUE(Hero().Work().IsMovingToInteract());
}

// A message covers the star by then, so that one tap has to do.
TEST_P(BarredYard, OpensByOneTapOnTheStarOverItsCar) {
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    kRaiderStatus.Set(RaiderStatus::Working);
    Told(54, "bunker_01");
    QuestBook& book = RaiderQuests::Instance->book;
    const auto numbers = book.Numbers();
    book.AgreeQuest(
        *std::ranges::find_if(numbers, [&](int i) { return book[i].location.scene == "bunker_01"; }));
    const rt::Vec3 here = Hero().object->transform.Position();
    for (auto* infected : rt::FindAll<EnemyCharacterController>())
        if (rt::FindPath(here, infected->object->transform.Position()).status == rt::PathStatus::Complete)
            infected->Die();
    Hero().object->Get<rt::NavAgent>()->Warp(GetParam());
    Play(1.2f);
    ASSERT_TRUE(Star()->target);
    ASSERT_EQ(Star()->target->Name(), "Car");
    GoTo(*Star()->target);
    const rt::Object& burnt = *rt::FindObject("Yard")->FindPath("BurntCar");
    for (int i = 0; i < 40 && !burnt.Active(); ++i)
        Play(0.2f);
    EXPECT_TRUE(burnt.Active());
    Play(0.6f);
    EXPECT_EQ(Hero().Health, Hero().StartHealth);
}
INSTANTIATE_TEST_SUITE_P(FromAfarAndBesideIt, BarredYard,
                         testing::Values(rt::Vec3(1, 0, -12), rt::Vec3(0.2f, 0, 1.3f), rt::Vec3(-0.9f, 0, 1),
                                         rt::Vec3(1.5f, 0, -3)));
