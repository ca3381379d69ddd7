// The story can be played from its first word to its last, whenever the program is killed.
#include "app/whole_story.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "building/building_model.hpp"
#include "building/mechanism.hpp"
#include "characters/hunted.hpp"
#include "core/difficulty_type.hpp"
#include "core/first_steps.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "crafting/repair_ui.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "hud/menu_exit.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/puzzles/code_lock.hpp"
#include "quests/errands/quest.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "quests/raiders/raider_ui.hpp"
#include "quests/story/next_goal.hpp"
#include "quests/story/sight.hpp"
#include "quests/tutorial/tutorial_pointer.hpp"
#include "quests/tutorial/tutorial_progress.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/text/format.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/off_screen_indicator.hpp"

using namespace game;

namespace {

using StoryRules = StoryPlay;

} // namespace

TEST_F(StoryPlay, BeginsForWhoComesOutOfTheStartBunker) {
    device.Restart();
    PlayerPrefsExtend::DeleteKey("MiaQuests");
    Device::Save();
    Start("bunker_starting");
    EXPECT_EQ(Index(), 0);
    TravelState::Instance->SetCurrentLocation("Level01");
    rt::LoadScene("Level01");
    Play(5);
    EXPECT_TRUE(Speaks());
    EXPECT_EQ(Index(), 1);
}

TEST_F(StoryPlay, WhoWalksAwayFindsTheRadioWhereItCrackles) {
    PlayerPrefsExtend::DeleteKey("MiaQuests");
    rt::LoadScene("Level01");
    Play(0.1f);
    auto& hero = *PlayerMainCharacterController::Instance;
    const rt::Vec3 radio = rt::FindObject("walkie(Clone)")->transform.Position();
    hero.object->Get<rt::NavAgent>()->Warp(radio + rt::Vec3(-1, 0, 5));
    Play(0.3f); // he sets out for it
    hero.Work().StopMovingToInteractable();
    hero.object->Get<PlayerMovementController>()->MoveTo(radio + rt::Vec3(-1, 0, 8), 0.1f);
    Play(5);
    EXPECT_FALSE(Speaks());
    hero.object->Get<PlayerMovementController>()->MoveTo(radio + rt::Vec3(0, 0, 0.7f), 0.1f);
    Play(5);
    hero.Interact();
    Play(4);
    EXPECT_TRUE(Speaks());
}

TEST_F(StoryPlay, BeginsWithARadioThatTheHeroPicksUp) {
    EXPECT_TRUE(rt::FindObject("walkie(Clone)"));
    for (int i = 0; i < 40 && !Speaks(); ++i)
        Play(0.1f);
    ASSERT_TRUE(Speaks());
    EXPECT_EQ(Index(), 1);
    EXPECT_LT(rt::Time().scale, 0.01f) << "the world waits while he reads";
    MenuExit::CloseTopmost();
    Play(0.1f);
    EXPECT_TRUE(Speaks()) << "the back key skips nothing";
    Tap();
    Tap();
    EXPECT_EQ(Index(), 1) << "two quick taps were meant for what she speaks over";
    Play(0.3f);
    Tap(); // all of the message
    EXPECT_EQ(Index(), 1);
    Tap();
    EXPECT_EQ(Index(), 2);
    for (int i = 0; i < 10 && Speaks(); ++i)
        Tap();
    EXPECT_FALSE(Speaks());
    const rt::Object& use = *rt::FindObject("Hud")->FindPath("Actions/Use");
    const auto reached = [&use] { // by a finger on it
        const auto under = rt::WidgetsUnder(use.Get<rt::UiRect>()->OnScreen().Centre());
        return !under.empty() && (under.front() == &use || under.front()->Parent() == &use);
    };
    EXPECT_FALSE(reached()) << "one tap too many uses nothing";
    Play(1);
    EXPECT_TRUE(reached());
    const rt::Vec2 next = Radio().FindPath("Frame/Next")->Get<rt::UiRect>()->OnScreen().Centre();
    EXPECT_TRUE(rt::WidgetsUnder(next).empty()) << "nor does one that comes later";
    EXPECT_EQ(rt::Time().scale, 1);
    EXPECT_TRUE(rt::FindObject("Hud")->FindPath("Goal")->Active());
}

TEST_F(WholeStory, IsPlayedThroughThoughTheProgramIsKilledAgainAndAgain) {
    Play(4);
    PlayFrom(1);
}

TEST_F(WholeStory, WhoGivesTheRaidersNothingIsRobbedAndMayTryAgain) {
    Stored(58);
    PlayerState::Instance->SaveLVL(30, false);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    kRaiderStatus.Set(RaiderStatus::SentOut);
    KillAndGo("RaiderCamp", DifficultyType::None);
    Read();
    TalkToTheBoss();
    rt::FindFirst<RaiderUI>()->OnNoShareButtonClicked();
    EXPECT_EQ(Status(), RaiderStatus::Offended);
    KillAndGo("Locations", DifficultyType::None);
    EXPECT_FALSE(kEventPlaces[kRaiderCamp].OnMap());
    for (const double hours : {3.1, 25.}) { // they come, and call again
        world->Pause(true);
        rt::TrustedClock::Advance(hours * 3600);
        Start("Locations");
        Start("Level01");
    }
    EXPECT_EQ(Status(), RaiderStatus::NoContact);
    PlayFrom(58);
}

TEST_F(StoryRules, WhoGoesDownTwoFloorsAtOnceIsThankedForEach) {
    Stored(60);
    Start("bunker_03_floor1");
    ReadOn();
    for (const MiaQuestType floor : {MiaQuestType::Kill_All_floor1, MiaQuestType::Kill_All_floor2}) {
        while (Speaks())
            Tap();
        Story().CloseQuest("", floor);
        for (EnemyCharacterController* enemy : rt::FindAll<EnemyCharacterController>())
            WholeStory::Kill(*enemy); // or she would wait for it
        AwaitHer();
        EXPECT_TRUE(Speaks());
        ReadOn();
    }
    EXPECT_EQ(Index(), 62);
}

TEST_F(StoryRules, TheGenomeIsMadeInItsLaboratory) {
    Stored(62);
    ReadOn();
    while (Speaks())
        Tap();
    EXPECT_EQ(NextGoal::Now().place.scene, "CKS_floor1");
    EXPECT_TRUE(NextGoal::Now().lacking.contains(ItemName::Resources_BrainsOfZombies));
}

TEST_F(StoryRules, AfterTheLastStepSheSaysFarewellOnce) {
    const MiaQuest last = ReadStory().back();
    Stored(last.index);
    PlayerPrefsExtend::SetString(
        "MiaQuests", rt::Replace(PlayerPrefsExtend::GetString("MiaQuests"), "Briefing", "Success"));
    Device::Save();
    std::vector<std::string> said;
    const int id = MiaQuests::Said.Add([&](const std::string& text) { said.push_back(text); });
    Start("Level01");
    for (int i = 0; i < 40 && Speaks(); ++i)
        Tap();
    EXPECT_FALSE(Speaks());
    const QuestEntry nobody;
    EXPECT_TRUE(DetailOf(nobody).description.starts_with("The adventurer's camp is on the map"));
    Start("Locations");
    Start("Level01");
    Play(3);
    EXPECT_FALSE(Speaks());
    EXPECT_FALSE(DetailOf(nobody).description.starts_with("Nobody")) << "Mia does";
    MiaQuests::Said.Remove(id);
    std::vector<std::string> terms = last.messagesFinish, words;
    terms.insert(terms.end(), {"Quest_popup/MiaQuestMsg_Farewell_1", "Quest_popup/MiaQuestMsg_Farewell_2"});
    for (const std::string& term : terms)
        words.push_back(*rt::Locale::Text(term));
    EXPECT_EQ(said, words);
}

TEST_F(StoryRules, AShareCountsAlsoBeforeItIsAskedFor) {
    Stored(56);
    ReadOn();
    Story().CloseQuest("", MiaQuestType::RaidersShare);
    std::vector<std::string> said;
    const int id = MiaQuests::Said.Add([&](const std::string& text) { said.push_back(text); });
    for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting}) {
        while (Speaks())
            Tap();
        Story().MiaQuestCraftPickupFinish(tool);
        Play(2);
        ReadOn();
    }
    EXPECT_EQ(Index(), 58);
    while (Speaks())
        Tap();
    Play(2);
    EXPECT_EQ(ReadOn(), 59);
    EXPECT_EQ(std::ranges::count(said, *rt::Locale::Text("Quest_popup/MiaQuestMsg_58_1")), 0)
        << "she doesn't explain what is over";
    MiaQuests::Said.Remove(id);
}

TEST_F(StoryRules, ADamagedStepCostsNoOther) {
    const std::string whole =
        "<quest index=\"14\"><countFact>0</countFact><status>Completed</status><items>1</items></quest>";
    const auto with = [&](const std::string& first, const std::string& last) {
        PlayerPrefsExtend::SetString("MiaQuests",
                                     "<MiaQuests><Quests>" + first + whole + last + "</Quests></MiaQuests>");
        Device::Save();
        Start("Level01");
        return Index();
    };
    const std::string count = "<quest index=\"15\"><countFact>2</countFact>";
    EXPECT_EQ(with("", count + "<status>Agree</status></quest>"), 15);
    EXPECT_EQ(with("", count + "<status>Lost</status></quest>"), 15) << "it is told anew";
    EXPECT_EQ(with("<quest index=\"x\"/>", ""), 15);
    EXPECT_EQ(with("<quest index=\"3\"><items>1</itemz></quest>", ""), 15);
    EXPECT_EQ(with("", "<quest index=\"37\"><status>Agree</status></quest>"), 39) << "of an older version";
    EXPECT_FALSE(rt::FindObject("walkie(Clone)")) << "it doesn't begin again";
}

TEST_F(StoryRules, WhoHasTheThingIsSparedTheWayToIt) {
    Stored(3);
    ReadOn();
    for (int i = 0; i < 3; ++i)
        Story().MiaQuestKillFinish("Bloodless");
    InventoryManager::AddItem(ItemName::Weapons_Axe);
    Play(3);
    EXPECT_EQ(ReadOn(), 7) << "neither wood nor axe nor trees";
}

TEST_F(StoryRules, APumpThatRunsAlreadyNeedsNoRepair) {
    Start("TentTown");
    for (CraftObject* bench : rt::FindAll<CraftObject>())
        if (bench->IsBroken())
            bench->Repaired();
    Device::Save();
    Stored(45);
    ReadOn();
    while (Speaks())
        Tap();
    Device::Save();
    Start("TentTown");
    Play(2);
    EXPECT_TRUE(Speaks());
    EXPECT_EQ(ReadOn(), 46);
}

TEST_F(StoryRules, ARepairedStationStaysRepairedThoughTheProgramIsKilled) {
    for (const char* place : {"TentTown", "CKS_floor1", "bunker_01_floor1"}) {
        SCOPED_TRACE(place);
        Start(place);
        CraftObject* broken = nullptr;
        for (CraftObject* station : rt::FindAll<CraftObject>())
            if (station->IsBroken())
                broken = station;
        ASSERT_TRUE(broken);
        const std::string name = broken->UniqueName();
        broken->ApplyIteraction();
        const auto& repairs = InventoryManager::GetBlueprints(BlueprintCategory::Repair);
        for (const CraftingBlueprint& repair : repairs)
            if (repair._ID == broken->repairOptions)
                for (const ItemAmountRow& part : repair.requiredItems)
                    InventoryManager::AddItem(NewItem(part.item, part.amount));
        RepairUI::Instance->Repair();
        EXPECT_FALSE(broken->IsBroken());
        Start(place);
        for (const CraftObject* station : rt::FindAll<CraftObject>())
            EXPECT_FALSE(station->UniqueName() == name && station->IsBroken());
    }
}

TEST_F(StoryRules, WhatWasMadeBeforeIsPassedOver) {
    Stored(13);
    Story().MiaQuestCraftPickupFinish(ItemName::Furniture_Bonfire);
    for (int i = 0; i < 8; ++i) {
        Cell cell;
        cell.mapJ = i;
        for (const ItemName part : {ItemName::Building_Wall1, ItemName::Building_Floor1})
            BuildingModel::Instance->AddItemToCollection(
                {"", *InventoryManager::GetBuildingBlueprint(rt::EnumName(part)), cell, 0});
    }
    ReadOn();
    Play(1.5f);
    EXPECT_TRUE(Speaks()) << "his house stands";
    EXPECT_EQ(ReadOn(), 15);
}

// What the star stands over, or the button that is pointed at.
const rt::Object* Leads() {
    const OffScreenIndicator* arrow = StoryPlay::Star();
    const auto* pointer = rt::FindObject("Hud")->FindPath("GoalWay/Press")->Get<TutorialPointer>();
    return arrow->target ? arrow->target.Get() : pointer->At() ? pointer->At()->object : nullptr;
}

TEST_F(StoryRules, SomethingAlwaysLeadsOn) {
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
    for (const auto& [part, count] : Needs(NextGoal::Now().forRepair))
        InventoryManager::AddItem(NewItem(part, count));
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<CraftObject>()) << "the broken pump";
    Stored(48);
    while (Speaks())
        Tap();
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << "he has no radio any more, and only the wood for one";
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

TEST_F(StoryRules, TheWayLeadsToWhatIsLackingThenHome) {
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
    Play(1.1f);
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << "the furnace stands at home";
    EXPECT_EQ(RunningQuests().front().location.scene, "Level01");
}

TEST_F(StoryRules, WhoeverLacksARadioIsSentToMakeOne) {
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

TEST_F(StoryRules, WhatABenchHasToMakeFirstIsTold) {
    Stored(35); // he made the radio set once, and lost it
    while (Speaks())
        Tap();
    for (const auto& [item, count] :
         {std::pair{ItemName::Resources_PineLogs, 20u}, std::pair{ItemName::Resources_IronIngot, 5u},
          std::pair{ItemName::Resources_Wire, 1u}})
        InventoryManager::AddItem(NewItem(item, count));
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text, "Make a radio set. Carpenter's bench: first make Pine boards\u00a03"
                                    ". For its repair I still lack: Nails\u00a0"
                                    "10");
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "CarpentryTable");
    EXPECT_EQ(RunningQuests().front().location.scene, "Level01");
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineBoard, 3));
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text, "Make a radio set");
}

TEST_F(StoryRules, WhatIsNotNamedIsCountedAndTheTasksListItAll) {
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
    listed(NextGoal::Now().forRepair); // of the oil pump
}

TEST_F(StoryRules, ScrapMetalIsLookedForAsSuchAndNotAsWhatCouldBeMelted) {
    Stored(56);
    while (Speaks())
        Tap();
    ASSERT_TRUE(Story().CurrentQuest());
    EXPECT_NE(NextGoal::Now().text.find("Scrap metal"), std::string::npos) << NextGoal::Now().text;
    EXPECT_EQ(NextGoal::Now().lacking.at(ItemName::Resources_ScrapMetal), 10u);
}

TEST_F(StoryRules, ATapOnTheHeadOfTheRaidersBossTalksToHim) {
    kRaiderStatus.Set(RaiderStatus::RaidProposed);
    Stored(55, "", "RaiderCamp");
    while (Speaks())
        Tap();
    Play(6);
    rt::Object& boss = *rt::FindObject("LivingRoom")->FindPath("Boss");
    const OffScreenIndicator* arrow = Star();
    EXPECT_TRUE(NextGoal::Now().text.starts_with("Make an angle grinder")) << "the house won't wait for it";
    for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting})
        InventoryManager::AddItem(NewItem(tool));
    Play(2);
    EXPECT_EQ(arrow->target.Get(), &boss) << "he alone knows where the house stands";
    EXPECT_EQ(NextGoal::Now().text, "Ask the raiders' boss where the house is");
    PlayerMainCharacterController::Instance->object->Get<rt::NavAgent>()->Warp(boss.transform.Position() +
                                                                               rt::Vec3(0, 0, -4));
    Play(2);
    const rt::Vec3 head = boss.transform.Position() + rt::Vec3(0, 1.6f, 0);
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, rt::Vec2(rt::Camera::Main()->WorldToScreen(head)));
    Play(0.1f);
    rt::Input::FeedTouch(0, rt::Input::Phase::Ended, rt::Vec2(rt::Camera::Main()->WorldToScreen(head)));
    Play(4);
    EXPECT_TRUE(RaiderDialog::Instance->window->shown);
}

TEST_F(StoryRules, WhatHeHasFoundNeedNotBeMade) {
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

TEST_F(StoryRules, WhoIsTaughtSeesButtonsWhenTheStoryNeedsThem) {
    const auto shown = [](const char* button) {
        return rt::FindObject("Hud")->FindPath(std::string("Actions/") + button)->ActiveSelf();
    };
    for (const bool taught : {true, false}) {
        kTutorialAccept.Set(taught);
        Stored(5); // she is about to ask for an axe
        Play(1);
        EXPECT_TRUE(shown("Auto"));
        EXPECT_EQ(shown("Craft"), !taught);
        ReadOn();
        EXPECT_TRUE(shown("Craft"));
        EXPECT_EQ(shown("Build"), !taught);
    }
}

TEST_F(StoryRules, AnExperiencedPlayerBeginsLater) {
    PlayerPrefsExtend::SetInt("Inventory_HintBox_TakeAll", 1);
    Stored(1);
    PlayerState::Instance->LVL = 6;
    EXPECT_EQ(ReadOn(), 19);
}

TEST_F(StoryRules, ARadioThatStandsEndsTheDayAndSparesTheSearchForIt) {
    Stored(34);
    BuildingModel::Instance->AddItemToCollection(
        {"", *InventoryManager::GetBuildingBlueprint("Furniture_Radio"), Cell(), 0});
    ReadOn();
    while (Speaks())
        Tap();
    Story().MiaQuestCraftPickupFinish(ItemName::Furniture_Radio);
    Play(2);
    ReadOn();
    while (Speaks())
        Tap();
    EXPECT_EQ(Story().NumberTasks(), 0);
    Device::Save();
    Start("Level01");
    EXPECT_EQ(Index(), 40);
}

TEST_F(StoryRules, TheWorldGoesOnWhenNobodyCanListen) {
    Stored(15);
    ASSERT_TRUE(Speaks());
    PlayerMainCharacterController::Instance->Die();
    Play(0.2f);
    EXPECT_FALSE(Speaks());
    EXPECT_EQ(rt::Time().scale, 1);
    Stored(15);
    ASSERT_TRUE(Speaks());
    rt::LoadScene("Resources");
    Play(0.2f);
    EXPECT_EQ(rt::Time().scale, 1);
}

TEST_F(StoryRules, WithoutTheStoryTheFirstCarIsATrapOnce) {
    Device::TellStory(false);
    Start("Level01");
    const auto infected = [] { return rt::FindAll<EnemyCharacterController>().size(); };
    const auto before = infected();
    PlayerPrefsX::SetBool("HintAttackStart", true);
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        if (box->_uniqueName == "box_car")
            for (int i = 0; i < 2; ++i) {
                EXPECT_TRUE(box->Use());
                box->UnUse();
            }
    EXPECT_EQ(infected(), before + 3);
}

TEST_F(StoryRules, WhoArrivesIsThankedBeforeHeHearsMore) {
    std::vector<std::string> said;
    const int id = MiaQuests::Said.Add([&](const std::string& text) { said.push_back(text); });
    Stored(15);
    ReadOn();
    while (Speaks())
        Tap();
    Device::Save();
    said.clear();
    Start("Level03", DifficultyType::Easy);
    Play(2);
    MiaQuests::Said.Remove(id);
    EXPECT_EQ(said, std::vector{*rt::Locale::Text("Quest_popup/MiaQuestMsg_15_9")});
}

TEST_F(StoryRules, SheWaitsUntilNobodyHuntsHimOrTheNextPlaceBegins) {
    for (const bool leaves : {false, true}) {
        Stored(14);
        ReadOn();
        while (Speaks())
            Tap();
        Hunted::Instance->HuntingEnemiesCount = 1;
        InventoryManager::AddItem(NewItem(ItemName::Furniture_Bonfire));
        Play(6);
        EXPECT_FALSE(Speaks());
        EXPECT_EQ(Story().CurrentQuest()->status, MiaQuestStatus::Success);
        if (leaves) {
            Device::Save();
            Start("Level01");
        } else {
            Hunted::Instance->HuntingEnemiesCount = 0;
        }
        Play(4);
        EXPECT_TRUE(Speaks());
        EXPECT_EQ(Story().CurrentQuest()->status, MiaQuestStatus::NextQuest);
    }
}

TEST_F(StoryRules, WhereSheSentHimToSeeSomethingHeHasToGoThere) {
    struct Visit {
        int step;
        const char* place;
        DifficultyType difficulty;
    };
    for (const auto& [step, place, difficulty] :
         {Visit{20, "Level02", DifficultyType::Easy}, Visit{40, "Level02", DifficultyType::Medium},
          Visit{41, "Level03", DifficultyType::Medium}, Visit{42, "Graveyard", DifficultyType::None},
          Visit{46, "Level03", DifficultyType::Hard}, Visit{47, "Level02", DifficultyType::Hard}}) {
        SCOPED_TRACE(step);
        Stored(step);
        while (Speaks())
            Tap();
        Device::Save();
        Start(place, difficulty);
        Play(2);
        EXPECT_FALSE(Speaks());
        const rt::Object* sight = StillToSee(step);
        ASSERT_TRUE(sight);
        const OffScreenIndicator* arrow = Star();
        EXPECT_EQ(arrow->target.Get(), sight);
        const auto walkable = rt::NearestWalkable(sight->transform.Position(), 1.5f);
        ASSERT_TRUE(walkable);
        const auto* hero = PlayerMainCharacterController::Instance.Get();
        EXPECT_EQ(rt::FindPath(hero->object->transform.Position(), *walkable).status,
                  rt::PathStatus::Complete);
        GoAndSee(*sight);
        Play(1);
        EXPECT_FALSE(Speaks()) << "she answers what he sees there, and the player is still reading it";
        Play(3);
        EXPECT_TRUE(Speaks());
    }
}

// Reads all that she says before that step.
struct Directions : StoryPlay {
    void Told(int step, const char* place = "Level01") {
        Stored(step, "", place);
        while (Speaks())
            Tap();
        Play(1.2f);
    }
    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    // Its door is shut, and he stands outside.
    void BuildHut(const char* furniture) {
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
        build(furniture, 5, Left);
        assistant.ResetBuildingContainer();
        assistant.DrawBuildedItems();
        Play(1);
    }
    void TapAt(rt::Vec2 pixel) {
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, pixel);
        Play(0.1f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, pixel);
        Play(0.1f);
    }
};

TEST_F(Directions, ATapOnAMarkMeansWhatItStandsOver) {
    InventoryManager::AddItem(ItemName::Weapons_Axe);
    Device::Save();
    Told(12);
    ASSERT_TRUE(Star()->target);
    rt::Object& rock = *Star()->target;
    ASSERT_TRUE(rock.Get<PickUpObject>()) << "he has no pickaxe yet";
    const auto near = rt::NearestWalkable(rock.transform.Position() + rt::Vec3(2.5f, 0, 2.5f), 3);
    ASSERT_TRUE(near);
    Hero().object->Get<rt::NavAgent>()->Warp(*near);
    Play(1.2f);
    rt::Object& next = *Star()->target;
    const rt::Object& mark = *rt::FindObject("GoalMark(Clone)");
    ASSERT_TRUE(mark.Active());
    TapAt(rt::Vec2(rt::Camera::Main()->WorldToScreen(mark.transform.Position())));
    EXPECT_EQ(Hero().Work().interactionTarget.Get(), &next);

    Told(15); // the way out lies beyond the picture's edge
    ASSERT_TRUE(Star()->Points());
    const rt::Vec3 exit = Star()->target->transform.Position();
    const float before = glm::distance(exit, Hero().object->transform.Position());
    TapAt(Star()->object->Get<rt::UiRect>()->OnScreen().Centre());
    Play(2);
    EXPECT_LT(glm::distance(exit, Hero().object->transform.Position()), before - 4);
    Play(15);
    EXPECT_EQ(rt::ActiveSceneName(), "Level01") << "he stops before it";
    EXPECT_LT(glm::distance(exit, Hero().object->transform.Position()), 3);
    Star()->object->Get<rt::Button>()->Click();
    Play(3);
    EXPECT_TRUE(MenuExit::AnyOpen()) << "touched again, it is meant: he is asked whether to leave so early";
}

// The edge or the panels hide its star, and the arrow stands beside its name instead.
TEST_F(Directions, OneTouchOfTheArrowBesideTheNameOfAWayOutLeadsOut) {
    for (const rt::Vec3 from : {rt::Vec3(0, 0, -7), rt::Vec3(-9, 0, -3)}) {
        kNeverLeftHome.Set(false);
        Told(15);
        const rt::Transform& exit = Star()->target->transform;
        Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(exit.ToWorld(from), 1));
        Play(1.2f);
        ASSERT_TRUE(Star()->Points());
        Star()->object->Get<rt::Button>()->Click();
        Play(8);
        EXPECT_NE(rt::ActiveSceneName(), "Level01");
    }
}

TEST_F(Directions, TheStarIsSeenOrTheArrowPointsAtIt) {
    Told(15);
    const rt::Object& exit = *Star()->target;
    const rt::Object& hud = *rt::FindObject("Hud");
    int seen = 0, pointed = 0;
    for (float right = -12; right <= 12; right += 3)
        for (float back = -2; back <= 14; back += 2) {
            const auto spot = rt::NearestWalkable(exit.transform.Position() - rt::Vec3(right, 0, back), 0.3f);
            if (!spot)
                continue;
            Hero().object->Get<rt::NavAgent>()->Warp(*spot);
            Play(1);
            const rt::Vec2 star(
                rt::Camera::Main()->WorldToScreen(rt::FindObject("GoalMark(Clone)")->transform.Position()));
            const auto covers = [&](const char* panel) {
                return hud.FindPath(panel)->Get<rt::UiRect>()->OnScreen().Contains(star);
            };
            const bool hidden = !rt::Area{{0, 0}, rt::Vec2(1280, 720)}.Contains(star) || covers("Status") ||
                                covers("Goal") || covers("Message") || covers("Map");
            EXPECT_TRUE(!hidden || Star()->Points()) << right << " " << back;
            ++(Star()->Points() ? pointed : seen);
        }
    EXPECT_GT(seen, 5);
    EXPECT_GT(pointed, 5);
}

TEST_F(Directions, ThePanelOfTheTaskOpensTheTasksAndNoTapGoesThroughAPanel) {
    Told(2);
    const rt::Object& hud = *rt::FindObject("Hud");
    const rt::Object& task = *hud.FindPath("Goal");
    ASSERT_TRUE(task.Active());
    const auto isTapped = [&hud](const char* panel) {
        const rt::Area area = hud.FindPath(panel)->Get<rt::UiRect>()->OnScreen();
        return rt::PointerOverInterface({area.max.x - 5, area.Centre().y});
    };
    EXPECT_TRUE(isTapped("Goal"));
    hud.FindPath("Enemy")->SetActive(true);
    EXPECT_FALSE(isTapped("Enemy"));
    News::Urgent("Something is told");
    Play(1);
    EXPECT_TRUE(isTapped("Message"));
    EXPECT_TRUE(isTapped("Goal")) << "below it";
    Hunted::Instance->HuntingEnemiesCount = 1;
    Play(0.1f);
    EXPECT_FALSE(isTapped("Goal")) << "he runs for his life";
    EXPECT_FALSE(isTapped("Message"));
    Hunted::Instance->HuntingEnemiesCount = 0;
    Play(0.1f);
    TapAt(task.Get<rt::UiRect>()->OnScreen().Centre());
    EXPECT_TRUE(MenuExit::AnyOpen());
    MenuExit::CloseTopmost();
    Play(1);
    TapAt(task.FindPath("Icon")->Get<rt::UiRect>()->OnScreen().Centre());
    EXPECT_TRUE(MenuExit::AnyOpen());
}

TEST_F(Directions, ATapOnTheArrowToHisThingsBringsHimThere) {
    Told(15);
    const auto boxes = rt::FindAll<BoxTrigger>();
    const auto car =
        std::ranges::find(boxes, "box_car", [](const BoxTrigger* box) { return box->_uniqueName; });
    ASSERT_NE(car, boxes.end());
    (*car)->SetUniqueName(std::string(kHisBody));
    (*car)->AddItem(ItemName::Weapons_Axe);
    Play(0.7f);
    const auto& arrow = *rt::FindObject("Hud")->FindPath("Quests/Clear/Way")->Get<OffScreenIndicator>();
    ASSERT_EQ(arrow.target.Get(), (*car)->object);
    ASSERT_TRUE(arrow.Points());
    TapAt(arrow.object->Get<rt::UiRect>()->OnScreen().Centre());
    EXPECT_EQ(Hero().Work().interactionTarget.Get(), (*car)->object);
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
    ASSERT_TRUE(RunningQuests().empty());
    EXPECT_EQ(DetailOf({}).description, *rt::Locale::Text("Quest_popup/MiaCalls"));
    EXPECT_EQ(DetailOf({}).name, "Mia");

    kRaiderStatus.Set(RaiderStatus::SentOut);
    Told(55, "RaiderCamp");
    EXPECT_EQ(NextGoal::Now().place.scene, kTipOff) << "he has told where it is";
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    Told(58);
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
    EXPECT_GE(left(), 4) << "also where his things lie";
    EXPECT_TRUE(LocationSaverLoader::HeroLiesAt("HumanitarianAid", DifficultyType::None));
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

TEST_F(Directions, WhatLiesInHisHutIsLookedForThereThoughTheDoorIsShut) {
    Told(24);
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << "he has no cloth";
    BuildHut("Furniture_Box");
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
        BuildHut(station);
        Play(1.2f);
        ASSERT_TRUE(Leads());
        EXPECT_TRUE(Leads()->Get<BuildingController>()) << Leads()->Name() << ": " << NextGoal::Now().text;
        EXPECT_TRUE(NextGoal::Now().forRepair.empty()) << NextGoal::Now().text;
        SetUp();
    }
}

TEST_F(Directions, WhoHasTheGoodsForABenchOfHisOwnNeedNotRepairTheBrokenOne) {
    GameManager::Instance->SaveLVL(5, false);
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 5));
    Device::Save();
    Told(29);
    EXPECT_FALSE(NextGoal::Now().forRepair.empty());
    for (const ItemName goods : {ItemName::Resources_PineLogs, ItemName::Resources_IronOre})
        InventoryManager::AddItem(NewItem(goods, 20));
    Play(1.2f);
    EXPECT_TRUE(NextGoal::Now().forRepair.empty());
    EXPECT_TRUE(NextGoal::Now().text.ends_with("Missing: Carpenter's bench\u00a01")) << NextGoal::Now().text;
    EXPECT_EQ(Leads()->Name(), "Craft");
    InventoryManager::AddItem(ItemName::Furniture_CarpentryTable);
    Play(1.2f);
    EXPECT_EQ(Leads()->Name(), "Build");
}

TEST_F(Directions, WhatTheRepairTakesIsFetchedFromHisBoxes) {
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 20));
    Device::Save();
    Told(29);
    EXPECT_TRUE(NextGoal::Now().text.ends_with("I still lack: Nails\u00a010")) << NextGoal::Now().text;
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.SetItems({NewItem(ItemName::Resources_Nails, 10)});
    Play(1.2f);
    EXPECT_TRUE(NextGoal::Now().text.ends_with("In your boxes and stations: Nails\u00a010"))
        << NextGoal::Now().text;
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
    BuildHut("Furniture_Box");
    const auto boxes = rt::FindAll<BoxTrigger>();
    BoxTrigger& his = **std::ranges::find_if(
        boxes, [](const BoxTrigger* box) { return box->object->Get<BuildingController>() != nullptr; });
    his.firstCheck = false;
    for (int i = 0; i < 22; ++i)
        his.AddItem(ItemName::Resources_Limestone);
    Play(1.2f);
    EXPECT_FALSE(is("Missing")) << NextGoal::Now().text;
    EXPECT_TRUE(is(". In your boxes and stations: Limestone\u00a020")) << NextGoal::Now().text;
    EXPECT_EQ(Leads(), his.object);
    Device::Save();
    Start("Locations");
    EXPECT_FALSE(is("Missing")) << NextGoal::Now().text;
    EXPECT_TRUE(is(". In your boxes and stations: Limestone\u00a020")) << NextGoal::Now().text;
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
    says(". Campfire: first make Charcoal\u00a06. In your boxes and stations: Pine logs\u00a09"); // no box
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
    says(". In your boxes and stations: Charcoal\u00a0"
         "6");
    rt::TrustedClock::Advance(600);
    Start("Level01");
    Play(1.2f);
    says(". In your boxes and stations: Charcoal\u00a0"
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
    EXPECT_TRUE(Leads() && Leads()->Get<LocationExit>()) << "brains are found elsewhere";
    InventoryManager::AddItem(NewItem(ItemName::Resources_BrainsOfZombies, 5));
    Play(1.2f);
    EXPECT_EQ(Leads()->Name(), "Safe2") << "it holds a part that the laboratory lacks";
    InventoryManager::AddItem(NewItem(ItemName::Trash_MilitaryMicrocircuit, 1));
    Play(1.2f);
    EXPECT_EQ(Leads()->Name(), "Parts") << "so does that";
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
