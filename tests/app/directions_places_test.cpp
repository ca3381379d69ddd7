// Where errands and the story lead him in other places: their floors, gates and yards.
#include "app/directions.hpp"
#include "building/building_assistant.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/shops_state.hpp"
#include "crafting/crafting_layout.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/tap_to_walk.hpp"
#include "hud/building/ui_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/ui_window.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/puzzles/code_lock.hpp"
#include "locations/puzzles/locked_door_object.hpp"
#include "locations/visitor.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/goal_here.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/navigation/navigation.hpp"
#include "trade/deal.hpp"
#include "worldmap/location_exit.hpp"

#include <ranges>

using namespace game;

// The errand's place is overwritten here, so the thing surely lies outside the Adventurer's scene.
// That splits the lead in two: first the exit towards the errand's scene, then, once that scene
// runs, the box that holds the thing.
TEST_F(Directions, AnErrandLeadsToTheThingBeforeItLeadsBackToHim) {
    GameManager::Instance->SaveLVL(5, false); // else he first has to reach it
    Told(23, "Adventurer");
    Quest& errands = *Quest::Instance;
    errands.ChekQuestTask();
    const int number = *errands.Current();
    // The new place is written to the book and saved before Accept, so that the errand he takes up
    // already points to TentTown.
    errands.book[number].location = {"TentTown", "", DifficultyType::None};
    errands.book.SaveQuest(number);
    errands.Accept(number);
    // Held as a copy, because its location and item are still needed after Start has changed the
    // scene.
    const Task errand = *errands.Sought();
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().place.scene, errand.location.scene);
    // Leads() can be null, and EXPECT goes on after a failure, so the pointer is tested before it
    // is used.
    EXPECT_TRUE(Leads() && Leads()->Get<LocationExit>()) << "the thing lies elsewhere";
    // The accepted errand has to outlast the change of place, hence the save before Start.
    Device::Save();
    Start(errand.location.scene, errand.location.difficulty);
    Play(1.2f);
    ASSERT_TRUE(Leads());
    ASSERT_TRUE(Leads()->Get<BoxTrigger>());
    // Being led to a box is not enough: it must be one that holds the very item of the errand.
    EXPECT_TRUE(Leads()->Get<BoxTrigger>()->Holds(errand.item.index));
}

// Takes up the errand on offer and puts its thing straight into the bag, with no search for it.
// The story must have come far enough for an errand to be on offer, since value() needs one. The
// name is returned so that the caller can move or lose the thing later.
static ItemName FindsWhatTheAdventurerWants() {
    Quest& errands = *Quest::Instance;
    errands.ChekQuestTask();
    const int number = errands.Current().value();
    errands.Accept(number);
    const ItemName thing = errands.book[number].item.index;
    InventoryManager::AddItem(thing);
    return thing;
}

// He unloads his bag at home, that thing too. At the adventurer's he was sent to find it once more.
TEST_F(Directions, WhatTheAdventurerWantsAndLiesInHisBoxIsFetchedThere) {
    GameManager::Instance->SaveLVL(5, false);
    Told(23);
    const ItemName thing = FindsWhatTheAdventurerWants();
    // With the thing in the bag there is nothing left to seek, so the errand yields no task
    // although it is still accepted.
    EXPECT_FALSE(Quest::Instance->Sought());
    // Moves the one piece from the bag to the woodpile. If it stayed in the bag as well, there
    // would be no reason to fetch it at home.
    InventoryManager::RemoveItem(thing, 1);
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    // The pile counts as searched already, so the star can only mean what is known to lie in it,
    // not a box he has yet to look into.
    woodpile.firstCheck = false;
    woodpile.AddItem(thing);
    Play(1.2f);
    EXPECT_EQ(Leads(), woodpile.object);
    world->Pause(true);
    // The same answer is asked for at the Adventurer's and at home itself: in both the goal's
    // place is Level01, and the quest list agrees with the star.
    for (const char* place : {"Adventurer", "Level01"}) {
        Device::Save();
        Start(place);
        Play(1.2f);
        EXPECT_EQ(NextGoal::Now().place.scene, "Level01") << NextGoal::Now().text;
        const auto quests = RunningQuests();
        // The list is kept in a variable because the iterator points into it. The last argument
        // makes the search compare the questStarter of each entry.
        const auto errand = std::ranges::find(quests, QuestStarter::Adventurer, &QuestEntry::questStarter);
        ASSERT_NE(errand, quests.end());
        EXPECT_EQ(errand->location.scene, "Level01");
        EXPECT_NE(DetailOf(*errand).goal.find("Home"), std::string::npos);
    }
}

// Each round drops an accepted errand while its thing is owned, loses the thing, asks again,
// regains it and asks once more. The same number must then be on offer, with the same blueprint as
// before.
TEST_F(Directions, TheAdventurerStillWantsWhatIsFetchedWhereHeFell) {
    GameManager::Instance->SaveLVL(5, false);
    Told(23, "Adventurer");
    Quest& errands = *Quest::Instance;
    for (int i = 0; i < 3; ++i) { // of dozens
        errands.ChekQuestTask();
        const int number = errands.Current().value();
        // Copied before the errand is dropped, so that the later comparison does not depend on
        // what the book holds by then.
        const QuestThing thing = errands.book[number].item;
        errands.Accept(number);
        InventoryManager::AddItem(thing.index);
        errands.QuestDelete();
        InventoryManager::RemoveItem(thing.index, 1); // it lies there
        errands.ChekQuestTask();                      // he thinks it over
        InventoryManager::AddItem(thing.index);
        errands.ChekQuestTask();
        // An assertion, because the rest of the round accepts this number and would otherwise test
        // a different errand.
        ASSERT_EQ(errands.Current(), number);
        errands.Accept(number);
        EXPECT_EQ(errands.GetBlueprint(), thing.blueprint);
        // Closes the errand, so that the next round does not begin with this one still under way.
        errands.QuestFinish();
    }
}

// The thing is in his bag when he dies in TentTown, so it stays behind there. The goal must name
// that place and list the thing as stored; once he has it again, the goal turns to the Adventurer.
TEST_F(Directions, WhoFellWithTheAdventurersThingIsLedToItFirst) { // not to another errand
    GameManager::Instance->SaveLVL(5, false);
    Told(23, "TentTown");
    const ItemName thing = FindsWhatTheAdventurerWants();
    Hero().Die();
    AfterDeath::GoHome();
    Play(3);
    EXPECT_EQ(NextGoal::Now().place.scene, "TentTown") << NextGoal::Now().text;
    EXPECT_TRUE(NextGoal::Now().stored.contains(thing)) << NextGoal::Now().text;
    // Stands for taking the thing back from where he fell, without the walk there.
    InventoryManager::AddItem(thing);
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().place.scene, "Adventurer") << NextGoal::Now().text;
}

// The raiders' task is to complete one of the Adventurer's errands, so the lead has two stages: to
// the Adventurer while no errand of his is accepted, then to the exit towards the place of that
// errand's thing.
TEST_F(Directions, AnErrandForTheRaidersLeadsToTheAdventurerThenToItsThing) {
    GameManager::Instance->SaveLVL(5, false);
    kRaiderStatus.Set(RaiderStatus::Working);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    Told(54, "Adventurer");
    QuestBook& book = RaiderQuests::Instance->book;
    // Only tasks of the type that needs the Adventurer are agreed to; another accepted task could
    // draw the star elsewhere.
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

TEST_F(Directions, BelowTheRadarStationTheStarLeadsToWhatTheGenomeTakes) {
    GameManager::Instance->SaveLVL(30, false);
    Told(62, "CKS");
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "Hatch");
    Device::Save();
    Start("CKS_floor1");
    // The enemies are switched off because only the route counts here, and a fight would disturb
    // the timed walks.
    for (rt::Object* infected : rt::FindTagged("Enemy"))
        infected->SetActive(false);
    std::string way;
    // Follows the star target by target and writes down the names. The expected way has ten
    // entries, so twelve rounds leave two spare, and a star that goes in circles still ends the
    // loop.
    for (int i = 0; i < 12 && !way.ends_with("Safe2 "); ++i) {
        Play(1.2f);
        rt::Object* next = Star()->target.Get();
        ASSERT_TRUE(next) << way;
        way += next->Name() + " ";
        GoTo(*next);
        // Gives him time to walk there and act before the next target is read. If the target is
        // the same in two rounds, its name stands twice in the way, as EngineGate does.
        Play(7);
        // A window opened by what he reached would otherwise stay up during the next round.
        for (UIWindow* window : rt::FindAll<UIWindow>())
            window->Hide();
        if (auto* keypad = rt::FindFirst<CodeLock>()) {
            // The buttons are counted from 0 and start with the digit 1, so '4', '4', '1', '7'
            // press the buttons 3, 3, 0 and 6. A '0' has no place in this scheme: it would turn
            // into a huge index.
            for (const char digit : std::string("4417"))
                keypad->allButtons[static_cast<std::size_t>(digit - '1')]->Click();
            keypad->EnterPass();
            Play(2);
        }
    }
    EXPECT_EQ(way,
              "Locker ArchiveGate Crate Locker ArchiveGate EngineGate EngineGate Parts CommandGate Safe2 ")
        << "the archive tells the code";
    // Two of the things the genome takes are supplied, yet the star must stay on Safe2, because
    // the repair of the laboratory has needs of its own.
    InventoryManager::AddItem(NewItem(ItemName::Trash_CapacityWithLiquidNitrogen, 1));
    InventoryManager::AddItem(NewItem(ItemName::Heal_BloodbloomTincture, 2));
    Play(1.2f);
    EXPECT_EQ(Leads()->Name(), "Safe2") << "it holds a part that the laboratory lacks";
    EXPECT_NE(NextGoal::Now().text.find("For its repair I still lack: "), std::string::npos)
        << NextGoal::Now().text;
    InventoryManager::AddItem(NewItem(ItemName::Trash_MilitaryMicrocircuit, 1));
    Play(1.2f);
    const auto* box = Leads()->Get<BoxTrigger>();
    // Which box comes next is left open: it need only hold one of the parts still lacking. The box
    // is tested first, as the star may stand over something without a BoxTrigger.
    EXPECT_TRUE(box && std::ranges::any_of(NextGoal::Now().forRepair,
                                           [box](const auto& part) { return box->Holds(part.first); }))
        << "so does that: " << Leads()->Name();
    // Needs(...) copies the list, so the loop does not depend on what each added item does to the
    // current goal.
    for (const auto& [part, count] : Needs(NextGoal::Now().forRepair))
        InventoryManager::AddItem(NewItem(part, count));
    Play(1.2f);
    EXPECT_TRUE(Leads() && Leads()->Get<LocationExit>()) << "brains are found elsewhere";
}

// The genome's things are given at the start, which leaves the repair to steer the star. The
// archive's gate has been opened and shut again, and the star must still choose it before the gate
// that asks for the code.
TEST_F(Directions, WhoSteppedBackFromTheArchiveIsLedInBeforeHeIsAskedForItsCode) {
    Told(62, "CKS_floor1");
    for (const auto& [item, count] : Needs(NextGoal::Now().lacking))
        InventoryManager::AddItem(NewItem(item, count));
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        box->firstCheck = box->object->Parent()->Name() == "Archive";
    rt::FindObject("EngineGate")->Get<DoorObject>()->OpenDoor();
    auto& gate = *rt::FindObject("ArchiveGate")->Get<DoorObject>();
    gate.OpenDoor();
    gate.CloseTheDoor();
    // In the first round the archive is still unsearched and its gate is expected. The end of that
    // round marks each box as searched, so the second round expects CommandGate.
    for (const char* next : {"ArchiveGate", "CommandGate"}) {
        Play(1.2f);
        ASSERT_TRUE(Leads());
        EXPECT_EQ(Leads()->Name(), next);
        for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
            box->firstCheck = false;
    }
    // Fires the unlock event directly instead of entering the code at the keypad.
    rt::FindObject("CommandGate")->Get<LockedDoorObject>()->onUnlock.Invoke();
    Play(1.2f);
    // Taken as a copy, since the goal is worked out anew while the test plays on.
    const auto part = NextGoal::Now().forRepair.begin()->first;
    // The part is put only into the archive's boxes and the others are emptied, which leaves
    // ArchiveGate as the one right answer.
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        box->SetItems(box->object->Parent()->Name() == "Archive" ? ItemList{NewItem(part)} : ItemList());
    Play(1.2f);
    EXPECT_EQ(Leads()->Name(), "ArchiveGate") << "he left there what the laboratory's repair takes";
}

TEST_F(Directions, WhatTheLaboratorysRepairTakesAndLiesOnHisBodyThereIsNotSaidToLieAtHome) {
    Told(62, "CKS_floor1");
    // Both lists are copied before anything is handed out, because having the items changes what
    // the goal says is lacking.
    const Needs repair = ForRepair(NextGoal::Now().step.repairs), genome = NextGoal::Now().lacking;
    const auto give = [](const Needs& things) {
        for (const auto& [item, count] : things)
            InventoryManager::AddItem(NewItem(item, count));
    };
    // The order matters: the repair parts are in the bag when he dies and stay on his body, while
    // the genome's things come only afterwards. So what the goal calls stored must equal the
    // repair list exactly.
    give(repair);
    // The gates are opened first, so that none of them becomes the target in place of his body.
    for (const char* gate : {"ArchiveGate", "EngineGate"})
        rt::FindObject(gate)->Get<DoorObject>()->OpenDoor();
    rt::FindObject("CommandGate")->Get<LockedDoorObject>()->onUnlock.Invoke();
    Play(2);
    Hero().Die();
    AfterDeath::GoHome();
    Play(3);
    give(genome);
    Device::Save();
    Start("CKS_floor1");
    Play(1.2f);
    const NextGoal& goal = NextGoal::Now();
    // Must hold before the next check, which uses the thing's BoxTrigger.
    ASSERT_TRUE(goal.thing && goal.stored == repair) << goal.text;
    EXPECT_TRUE(goal.thing->Get<BoxTrigger>()->_uniqueName.starts_with(kHisBody)) << goal.thing->Name();
    EXPECT_EQ(goal.text.find("at home"), std::string::npos) << goal.text;
}

TEST_F(Directions, WhatTheTraderWantsAndLiesInHisBoxIsFetchedThere) {
    GameManager::Instance->SaveLVL(5, false); // else he first has to reach it
    Told(26);
    ShopsState::Instance->CallTrader();
    rt::TrustedClock::Advance(2);
    const Deal deal = Deal::Today("Trader");
    ASSERT_TRUE(deal.offer);
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.firstCheck = false;
    const auto& asked = deal.offer->requiredItems;
    // AddItem lays in one piece per call, so a row that asks for 3 pieces takes three calls.
    const auto layIn = [&](const ItemAmountRow& row) {
        for (std::uint32_t i = 0; i < row.amount; ++i)
            woodpile.AddItem(row.item);
    };
    // Only the first row of the offer is laid in. The check below needs an offer of at least two
    // rows, or nothing would be lacking.
    layIn(asked.front());
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().place.scene, "Trader") << "he lacks the rest: " << NextGoal::Now().text;
    // Skips the row that is already in the pile, so each row is laid in once.
    std::ranges::for_each(asked | std::views::drop(1), layIn);
    Play(1.2f);
    EXPECT_EQ(Leads(), woodpile.object) << NextGoal::Now().text;
    EXPECT_NE(NextGoal::Now().text.find("Fetch at home"), std::string::npos) << NextGoal::Now().text;
    Device::Save();
    Start("Trader");
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().place.scene, "Level01") << NextGoal::Now().text;
}

// The same question is asked twice about a thing in a chest behind the gate. While the gate is
// shut the answer is the gate, and once it is open the answer is the chest.
TEST_F(Directions, AShutGateWithATerminalIsShownWhenAnErrandLiesBehindIt) {
    Told(17, "bunker_01");
    rt::Object& gate = *rt::FindObjectAt("Entrance/Gate");
    // The other boxes count as searched, so the chest behind the gate is the only one left to look
    // into.
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
        box->firstCheck = false;
    BoxTrigger& behind = *rt::FindObjectAt("Entrance/Chest")->Get<BoxTrigger>();
    behind.firstCheck = true;
    behind.SetItems({NewItem(ItemName::Weapons_Katana)});
    EXPECT_EQ(WhereItLies({{ItemName::Weapons_Katana, 1}}), &gate);
    gate.Get<DoorObject>()->OpenDoor();
    // Lets the opening take effect before the question is put again.
    Play(1);
    EXPECT_EQ(WhereItLies({{ItemName::Weapons_Katana, 1}}), behind.object);
}

// Past a car that bars a pen, through the beams of the only open way, and not to the gate that jams.
TEST_F(Directions, TheMilitaryBunkerIsClearedByTapsOnTheStar) {
    for (const auto& [step, place] : {std::pair(49, "bunker_01"), {50, "bunker_01_floor1"}}) {
        SCOPED_TRACE(place);
        Told(step, place);
        std::string way;
        // At most 400 rounds of 0.2 seconds, about 80 seconds of play for each step. The loop ends
        // as soon as the story moves on from the step.
        for (int i = 0; i < 400 && Index() == step; ++i) {
            rt::Object* next = Star()->target.Get();
            // Taps only when he has no path, so that a walk under way is not begun anew in each
            // round. A name is noted once for as long as it stays the target.
            if (next && !Hero().object->Get<rt::NavAgent>()->HasPath()) {
                if (!way.ends_with(next->Name() + " "))
                    way += next->Name() + " ";
                GoTo(*next);
            }
            Play(0.2f);
            // A conversation waits for taps, so it is tapped through before the walk goes on.
            while (Speaks())
                Tap();
            for (UIWindow* window : rt::FindAll<UIWindow>())
                window->Hide();
            for (auto* infected : rt::FindAll<EnemyCharacterController>()) // he strikes first, and far
                if (const rt::Path there = rt::FindPath(Hero().object->transform.Position(),
                                                        infected->object->transform.Position());
                    there.status == rt::PathStatus::Complete && there.Length() < 8)
                    infected->Die();
            // Checked in each round, so a failure shows by the way walked so far where he was
            // first hurt.
            EXPECT_EQ(Hero().Health, Hero().StartHealth) << way;
            // The count is tested because this runs again in each round while Engineer is the last
            // name; the card must be added only once.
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
    // The first star turns the iterator into a pointer from the list, the second turns that into
    // the station. A station of this name must exist, and the list must outlive the search.
    CraftingLayout& laboratory =
        **std::ranges::find(stations, "Radar genomes 1", &CraftingLayout::_uniqueName);
    // Clears the materials before filling them, so the amounts are exactly those given, and saves
    // them for the scenes started later. It refers to the laboratory of this scene, so it has to
    // be called before the next Start.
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
    // Four brains lie in the laboratory and one is still lacking, so five are needed. The nitrogen
    // and the tincture that lie there must not be listed again.
    EXPECT_EQ(NextGoal::Now().lacking, Needs({{ItemName::Resources_BrainsOfZombies, 1}}))
        << NextGoal::Now().text;
    // The fifth brain is in his bag, not in the laboratory. Together they suffice, and the star
    // turns to the hatch that leads down.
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
    // Each row gives the story step, the raiders' status and whether the boss should have the
    // star. Step 54 with Called and step 58 with RaidProposed are the two cases where he should.
    for (const auto& [step, status, speaks] : {std::tuple(54, RaiderStatus::Called, true),
                                               {54, RaiderStatus::Working, false},
                                               {58, RaiderStatus::Working, false},
                                               {58, RaiderStatus::RaidProposed, true},
                                               {58, RaiderStatus::Offended, false}}) {
        SCOPED_TRACE(status);
        kRaiderStatus.Set(status);
        for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting})
            InventoryManager::AddItem(tool);
        Told(step, "RaiderCamp");
        ASSERT_TRUE(Leads());
        // Compares two truth values, so a star over the boss when he has nothing to say fails just
        // like a missing one.
        EXPECT_EQ(Leads()->Name() == "Boss", speaks) << Leads()->Name();
        // True for both rows of step 54, and for step 58 only while the status is Working; in its
        // other two rows the text must begin differently.
        EXPECT_EQ(NextGoal::Now().text.starts_with("Finish the raiders' tasks"),
                  step == 54 || status == RaiderStatus::Working)
            << NextGoal::Now().text;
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
        // The instance is looked up afresh in each round, because the round before has started
        // another scene.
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

TEST_F(Directions, WhoRanFartherDownBeforeSheAskedIsLedBackToTheStairsThatCount) {
    // From the vault the way is up at both steps. From the reactor it is up at step 60 and down at
    // step 61, so only there does the step decide.
    for (const auto& [step, leads] : {std::pair(60, "Up"), {61, "Down"}}) {
        Told(step, "bunker_03_floor1");
        // Removes the enemies, so that nothing disturbs him while the star settles after each
        // change of place.
        for (rt::Object* infected : rt::FindTagged("Enemy"))
            rt::DestroyNow(infected);
        for (const auto& [arrival, way] : {std::pair("Vault/Arrival", "Up"), {"Reactor/Arrival", leads}}) {
            Visitor::Instance->PlaceAt(rt::FindObjectAt(arrival)->transform.Position(), nullptr);
            Play(2.4f);
            EXPECT_TRUE(Leads() && Leads()->Name() == way) << step << " from " << arrival;
        }
    }
}

// Runs the yard test from several starting points; the parameter is the position to which the hero
// is moved before the star is read.
struct BarredYard : Directions, testing::WithParamInterface<rt::Vec3> {};

TEST_F(Directions, AnErrandBehindTheYardsCarLeadsToTheCarFirst) {
    Told(17, "bunker_01");
    constexpr int bottle = 14; // "Look round the large bunker, above ground."
    Quest::Instance->Accept(bottle);
    BoxTrigger& crate = *rt::FindObject("Yard")->FindPath("SupplyCrate")->Get<BoxTrigger>();
    crate.AddItem(Quest::Instance->book[bottle].item.index);
    crate.SearchingForQuestItem();
    const rt::Vec3 here = Hero().object->transform.Position();
    // Kills only the enemies he could reach now. Those beyond the car have no complete path and
    // stay alive.
    for (auto* infected : rt::FindAll<EnemyCharacterController>())
        if (rt::FindPath(here, infected->object->transform.Position()).status == rt::PathStatus::Complete)
            infected->Die();
    Play(0.7f);
    const auto& arrow = *rt::FindObject("Hud")->FindPath("Quests/Clear/Way")->Get<OffScreenIndicator>();
    ASSERT_TRUE(arrow.target);
    EXPECT_EQ(arrow.target->Name(), "Car");
    GoTo(*arrow.target);
    // Waits up to 12 seconds for the arrow to leave the car. It must then point to the crate,
    // which shows that the car was only in the way.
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
    // One of the raiders' tasks must lie in bunker_01, since the result is used without a check.
    // The numbers are kept in a variable so that the iterator stays valid.
    book.AgreeQuest(
        *std::ranges::find_if(numbers, [&](int i) { return book[i].location.scene == "bunker_01"; }));
    const rt::Vec3 here = Hero().object->transform.Position();
    for (auto* infected : rt::FindAll<EnemyCharacterController>())
        if (rt::FindPath(here, infected->object->transform.Position()).status == rt::PathStatus::Complete)
            infected->Die();
    // Moved only after the enemies have been dealt with, as their reachability was judged from
    // where he first stood.
    Hero().object->Get<rt::NavAgent>()->Warp(GetParam());
    Play(1.2f);
    ASSERT_TRUE(Star()->target);
    ASSERT_EQ(Star()->target->Name(), "Car");
    GoTo(*Star()->target);
    const rt::Object& burnt = *rt::FindObject("Yard")->FindPath("BurntCar");
    // Waits up to 8 seconds for the burnt car to appear. GoTo is called just once, so that single
    // tap must carry the whole action.
    for (int i = 0; i < 40 && !burnt.Active(); ++i)
        Play(0.2f);
    EXPECT_TRUE(burnt.Active());
    // Plays on a little after the car has burnt, so that harm which comes late would still show in
    // his health.
    Play(0.6f);
    EXPECT_EQ(Hero().Health, Hero().StartHealth);
}
// Four starting points, each run as a test of its own, so a failure tells from which of them the
// tap did not suffice.
INSTANTIATE_TEST_SUITE_P(FromAfarAndBesideIt, BarredYard,
                         testing::Values(rt::Vec3(1, 0, -12), rt::Vec3(0.2f, 0, 1.3f), rt::Vec3(-0.9f, 0, 1),
                                         rt::Vec3(1.5f, 0, -3)));
