// The story can be played from its first word to its last, whenever the program is killed.
#include "app/whole_story.hpp"
#include "building/building_assistant.hpp"
#include "building/building_model.hpp"
#include "characters/hunted.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/shops_state.hpp"
#include "core/travel_state.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/repair_ui.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hud/menu_exit.hpp"
#include "hud/status.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/item_collection_slot.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/raiders/raider_ui.hpp"
#include "quests/story/find.hpp"
#include "quests/story/sight.hpp"
#include "quests/tutorial/tutorial_progress.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/text/format.hpp"
#include "trade/deal.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/off_screen_indicator.hpp"

using namespace game;

namespace {

using StoryRules = StoryPlay;

} // namespace

// Begins from nothing: the stored story is deleted and that is saved, so in the bunker the index
// is 0. Entering Level01 then has to start the first step by itself.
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

// He sets out for the radio of his own accord, but is called off and sent eight metres away from
// it. The story mustn't begin without him; it waits until he comes back and interacts.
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
    // The four taps follow within the time in which she heeds none. After 0.3 seconds the next one
    // merely completes the message, and the one after it leads to step 2.
    for (int i = 0; i < 4; ++i)
        Tap();
    EXPECT_EQ(Index(), 1) << "quick taps were meant for what she speaks over";
    Play(0.3f);
    Tap(); // all of the message
    EXPECT_EQ(Index(), 1);
    Tap();
    EXPECT_EQ(Index(), 2);
    for (int i = 0; i < 20 && Speaks(); ++i)
        Tap();
    EXPECT_FALSE(Speaks());
    const rt::Object& use = *rt::FindObject("Hud")->FindPath("Actions/Use");
    // True when the topmost widget at the middle of the button is the button itself or a direct
    // child of it. Anything that her window leaves lying over it would be found first and make
    // this false.
    const auto reached = [&use] { // by a finger on it
        const auto under = rt::WidgetsUnder(use.Get<rt::UiRect>()->OnScreen().Centre());
        return !under.empty() && (under.front() == &use || under.front()->Parent() == &use);
    };
    EXPECT_FALSE(reached()) << "one tap too many uses nothing";
    Play(0.3f);
    EXPECT_TRUE(reached()) << "but the next one is meant for it";
    // Her window is gone, but its Next button still has a place on the screen. Nothing there may
    // catch a tap, or the game beneath would be deaf at that spot.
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
    Play(0.1f);
    auto& share = *rt::FindFirst<RaiderUI>();
    EXPECT_NE(share.description->text.find("owners are back"), std::string::npos)
        << "nobody accuses who has missed the house";
    share.OnNoShareButtonClicked();
    EXPECT_EQ(Status(), RaiderStatus::Offended);
    KillAndGo("Locations", DifficultyType::None);
    EXPECT_FALSE(kEventPlaces[kRaiderCamp].OnMap());
    // The clock goes on by 3.1 hours and then by 25 more. The world is paused before each jump, as
    // when nobody plays, and both the map and his home are opened after it, so that whatever has
    // fallen due can happen.
    for (const double hours : {3.1, 25.}) { // they come, and call again
        world->Pause(true);
        rt::TrustedClock::Advance(hours * 3600);
        Start("Locations");
        Start("Level01");
    }
    EXPECT_EQ(Status(), RaiderStatus::NoContact);
    PlayFrom(58);
    const std::string after = DetailOf({}).description;
    // The escape takes exactly four hex digits, so the 1 after it is a character of its own: the
    // amount, joined to the name by a no-break space.
    EXPECT_NE(after.find("Satellite dish\u00a01: lockers"), std::string::npos)
        << "the neighbours answer who has one: " << after;
}

TEST_F(WholeStory, TheRaidersTakeNoMoreThanTheyThankFor) {
    Stored(58);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    kRaiderStatus.Set(RaiderStatus::SentOut);
    KillAndGo("RaiderCamp", DifficultyType::None);
    Read();
    InventoryManager::RemoveAllItemsInventory();
    Give(ItemName::Resources_DenseFabric, 60); // three stacks: two earn the most
    TalkToTheBoss();
    Play(0.1f);
    auto& share = *rt::FindFirst<RaiderUI>();
    for (const auto& slot : share.bag->Slots())
        if (slot->item()) {
            share.Tapped(*slot->object->Get<ShopSlot>());
            Play(0.1f);
        }
    EXPECT_EQ(share.currentReputation, RaiderUI::mostReputation);
    share.OnShareButtonClicked();
    // The 60 pieces lie in three stacks of twenty. Two of them reach the most reputation that can
    // be earned, so the tap on the third has to leave it in the bag: 60 - 40 = 20.
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Resources_DenseFabric), 20u);
}

TEST_F(WholeStory, SheDoesntPraiseWhoCheatsTheRaiders) {
    Stored(58);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    kRaiderStatus.Set(RaiderStatus::SentOut);
    KillAndGo(kTipOff, DifficultyType::None);
    Read();
    Search(*BoxOfFind(58)->Get<BoxTrigger>());
    Read();
    KillAndGo("RaiderCamp", DifficultyType::None);
    Read();
    InventoryManager::RemoveAllItemsInventory();
    Give(ItemName::Resources_PineLogs, 1);
    TalkToTheBoss();
    Play(0.1f);
    auto& share = *rt::FindFirst<RaiderUI>();
    for (const auto& slot : share.bag->Slots())
        if (slot->item())
            share.Tapped(*slot->object->Get<ShopSlot>());
    Play(0.1f);
    std::vector<std::string> said;
    // The listener writes into a vector that lives in this test. It has to be removed before the
    // end, or a later message would write into memory that is gone.
    const int id = MiaQuests::Said.Add([&](const std::string& text) { said.push_back(text); });
    share.OnShareButtonClicked();
    EXPECT_TRUE(share.reallySoLittle->shown);
    share.OnCraftButtonClicked();
    EXPECT_EQ(Status(), RaiderStatus::Offended);
    Read();
    MiaQuests::Said.Remove(id);
    EXPECT_EQ(std::ranges::count(said, *rt::Locale::Text("Quest_popup/MiaQuestMsg_58_9")), 0);
    EXPECT_EQ(std::ranges::count(said, *rt::Locale::Text("Quest_popup/MiaQuestMsg_58_9_Cheated")), 1);
}

TEST_F(StoryRules, TheTaskNamesWhatTheTraderWantsOnceHeHasSaidIt) {
    Stored(26);
    while (Speaks())
        Tap();
    PlayerState::Instance->SaveLVL(5);
    ShopsState::Instance->CallTrader(); // his stall stands on the map
    rt::TrustedClock::Advance(2);
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().text, "Trade with the travelling trader");
    const Deal deal = Deal::Today("Trader"); // at his stall, or over the radio
    ASSERT_TRUE(deal.offer);
    Play(1.2f);
    const auto about = [] { return DetailOf(RunningQuests().front()).description; };
    // Each thing is looked at before and after he has it. Without it, the goal names the thing
    // with its amount and the details say where it comes from; once the whole amount is in his
    // bag, the details no longer mention it.
    for (const ItemAmountRow& asked : deal.offer->requiredItems) {
        const std::string thing =
            ItemManager::database()[asked.item].nameLocalize() + "\u00a0" + std::to_string(asked.amount);
        EXPECT_NE(NextGoal::Now().text.find(thing), std::string::npos) << NextGoal::Now().text;
        EXPECT_NE(about().find(thing + ": "), std::string::npos) << "where it comes from: " << about();
        for (std::uint32_t i = 0; i < asked.amount; ++i)
            InventoryManager::AddItem(NewItem(asked.item));
        EXPECT_EQ(about().find(thing), std::string::npos) << "he has it: " << about();
    }
}

// Who had to fetch it, and came too late or ended his evening on the way.
TEST_F(StoryRules, TheTraderComesBackForWhatHeHasAskedFor) {
    // The waits are 50 minutes and nearly 22 hours. Each is tried three times with everything
    // stored wiped in between, because a single run shows just one of his wishes.
    for (const int later : {3000, 79000, 3000, 79000, 3000, 79000}) { // he has three things to choose from
        PlayerPrefsExtend::DeleteAll();
        Stored(26);
        while (Speaks())
            Tap();
        PlayerState::Instance->SaveLVL(12); // who fells trees has it soon
        const CraftingBlueprint* asked = nullptr;
        for (const int wait : {0, later}) {
            Device::Save();
            rt::TrustedClock::Advance(wait);
            Start("Locations");
            Play(1);
            ASSERT_TRUE(kEventPlaces[kVendor].OnMap());
            rt::TrustedClock::Advance(2);
            // The former offer moves into before as the new one is stored. In the first pass
            // before is null and nothing is compared; in the second the very same blueprint has to
            // come back.
            const CraftingBlueprint* before = std::exchange(asked, Deal::Today("Trader").offer);
            ASSERT_TRUE(asked);
            EXPECT_TRUE(!before || asked == before) << later;
            EXPECT_EQ(asked->accessLevel, 0) << "it takes no search for rare things";
        }
    }
}

TEST_F(StoryRules, OneTapDrinksNothingThatTheStepNeeds) {
    Stored(62);
    while (Speaks())
        Tap();
    PlayerState::Instance->SaveHP(20);
    constexpr ItemName tincture = ItemName::Heal_BloodbloomTincture;
    ItemCollectionBase::FindByName("Skillbar")->AddItem(NewItem(tincture, 3));
    // Uses the pocket so many times and returns how many tinctures are left; with 0 it merely
    // counts. Health is put back to 20 after each press, so that a refusal can't be due to his
    // being well again.
    const auto left = [](int presses) {
        for (int i = 0; i < presses; ++i) {
            Status::Instance->OnPocketUse();
            PlayerState::Instance->SaveHP(20);
        }
        return InventoryManager::GetItemCount(tincture);
    };
    // Of three tinctures one is to spare, so the first press drinks it: 3 - 1 = 2. From here on
    // the stock is just what the step needs.
    EXPECT_EQ(left(1), 2u) << "two are wanted";
    Play(10); // the next one would come too soon
    rt::FindObject("Hud")->FindPath("Quick")->GetInChildren<ItemCollectionSlot>()->CheckMobileInput(1);
    EXPECT_EQ(left(0), 2u) << "nor does a tap on its slot";
    rt::TrustedClock::Advance(60);
    // Both presses fall on the same moment, so the second isn't taken for an answer. A second
    // later a press is, and 2 becomes 1. After another minute the question has lapsed, and a press
    // merely asks again.
    EXPECT_EQ(left(2), 2u) << "a double tap only asks";
    rt::TrustedClock::Advance(1);
    EXPECT_EQ(left(1), 1u) << "and means it";
    Play(10);
    EXPECT_EQ(left(1), 1u);
    rt::TrustedClock::Advance(60);
    EXPECT_EQ(left(1), 1u) << "he has forgotten the question";
}

TEST_F(StoryRules, WhoGoesDownTwoFloorsAtOnceIsThankedForEach) {
    Stored(60);
    Start("bunker_03_floor1");
    ReadOn();
    // Both floors are finished without his leaving in between. She has to speak after each of
    // them, so that the thanks for one aren't swallowed by the other, and the two steps lead from
    // 60 to 62.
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

TEST_F(StoryRules, WhoHasRunAllErrandsBeforeSheAsksNeedNotWaitForAnother) {
    for (int i = 0; i < 4; ++i) { // then the adventurer rests
        // Four errands are run from beginning to end before step 23 is loaded. The calls follow
        // the order in which a player gets to them: hear, accept, find, take the reward, finish.
        Quest& his = *Quest::Instance;
        his.ChekQuestTask();
        const int errand = his.Current().value();
        his.Accept(errand);
        his.FindThing(errand);
        his.GetBlueprint();
        his.QuestFinish();
    }
    Stored(23);
    ReadOn();
    Play(2);
    EXPECT_TRUE(Speaks()) << NextGoal::Now().text;
    EXPECT_EQ(ReadOn(), 24);
}

TEST_F(StoryRules, WhoHasRunSomeErrandsBeforeSheAsksIsSentToNoDeadlyPlace) {
    for (const int before : {1, 1, 2, 2, 3, 3}) {
        PlayerPrefsExtend::DeleteAll();
        Start("Level01");
        const auto ask = [] {
            Quest::Instance->ChekQuestTask();
            return Quest::Instance->Current().value();
        };
        for (int i = 0; i < before; ++i) {
            Quest& his = *Quest::Instance;
            const int errand = ask();
            his.Accept(errand);
            his.FindThing(errand);
            his.GetBlueprint();
            his.QuestFinish();
        }
        ask(); // he has heard the next one, too
        Stored(23);
        while (Speaks())
            Tap();
        // The errand is asked for again after she has spoken, since the one heard before may have
        // been exchanged by then. What counts is the place that he would be sent to now.
        const QuestLocation place = Quest::Instance->book[ask()].location;
        EXPECT_EQ(place.difficulty, DifficultyType::Easy) << place.title;
    }
}

TEST_F(StoryRules, WhoHasMadeAGenomeBeforeSheAsksMakesNoOther) {
    Stored(62);
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.firstCheck = false;
    woodpile.SetItems({NewItem(ItemName::Heal_StableSmellGenome)});
    ReadOn();
    while (Speaks())
        Tap();
    Play(3);
    // The genome lies in the woodpile and not in his bag, so the goal has to lead there and not to
    // the making of another. As soon as he carries it, she speaks.
    EXPECT_EQ(NextGoal::Now().thing.Get(), woodpile.object) << NextGoal::Now().text;
    InventoryManager::AddItem(ItemName::Heal_StableSmellGenome);
    Play(3);
    EXPECT_TRUE(Speaks()) << NextGoal::Now().text;
}

TEST_F(StoryRules, AfterTheLastStepSheSaysFarewellOnce) {
    const MiaQuest last = ReadStory().back();
    Stored(last.index);
    // The status in the stored text is changed from Briefing to Success and saved before the
    // start, so the story is loaded as though its last task had just been fulfilled.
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
    EXPECT_TRUE(DetailOf(nobody).description.starts_with("Mia's story is told"));
    Start("Locations");
    Start("Level01");
    Play(3);
    EXPECT_FALSE(Speaks());
    EXPECT_FALSE(DetailOf(nobody).description.starts_with("Nobody")) << "Mia does";
    MiaQuests::Said.Remove(id);
    // Expected are the closing messages of the last step and then the two farewells. The listener
    // stayed through the second visit home, so comparing the whole list also shows that nothing
    // was said twice.
    std::vector<std::string> terms = last.messagesFinish, words;
    terms.insert(terms.end(), {"Quest_popup/MiaQuestMsg_Farewell_1", "Quest_popup/MiaQuestMsg_Farewell_2"});
    for (const std::string& term : terms)
        words.push_back(*rt::Locale::Text(term));
    EXPECT_EQ(said, words);
}

TEST_F(StoryRules, AShareCountsAlsoBeforeItIsAskedFor) {
    Stored(56);
    ReadOn();
    // The share is closed at step 56, before step 58 asks for it, and has to be remembered. The
    // two tools bring him to 58, which then passes to 59 by itself.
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

TEST_F(StoryRules, WhoSharedBeforeSheKnewOfTheHouseDoesNotWaitForTheRaidersNextCall) {
    kRaiderStatus.Set(RaiderStatus::Shared);
    Stored(58);
    ReadOn();
    // Playing and reading take turns for up to ten seconds and stop as soon as step 58 is left.
    // Nothing else is done for him here, so the share made earlier has to suffice.
    for (int i = 0; i < 10 && Index() == 58; ++i) {
        Play(1);
        ReadOn();
    }
    EXPECT_EQ(Index(), 59);
}

TEST_F(StoryRules, WhoHasServedTheRaidersBeforeSheSendsHimToTheirCampNeedNotAwaitTheirNextCall) {
    // Each status has to count for as much as it covers: Called leaves him at 53, Working carries
    // him to 54, and Shared to 55. It is set before the step is loaded, as for somebody who was
    // ahead of her.
    for (const auto& [status, next] :
         {std::pair{+RaiderStatus::Called, 53}, {+RaiderStatus::Working, 54}, {+RaiderStatus::Shared, 55}}) {
        kRaiderStatus.Set(status);
        Stored(53);
        for (int i = 0; i < 8; ++i) {
            while (Speaks())
                Tap();
            Play(1);
        }
        EXPECT_EQ(Index(), next) << "status " << status;
    }
}

TEST_F(StoryRules, ADamagedStepCostsNoOther) {
    const std::string whole =
        "<quest index=\"14\"><countFact>0</countFact><status>Completed</status><items>1</items></quest>";
    // Stores a story made of the whole step 14 with one piece before it and one after, starts anew
    // and returns the step that it comes to. As 14 is completed, 15 follows, whether it is
    // running, of an unknown status or missing from the text.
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
    // The closing tag doesn't match the opening one, so this piece can't be read as it stands. The
    // loss has to end with it and leave step 14 after it intact.
    EXPECT_EQ(with("<quest index=\"3\"><items>1</itemz></quest>", ""), 15);
    EXPECT_EQ(with("", "<quest index=\"37\"><status>Agree</status></quest>"), 39) << "of an older version";
    EXPECT_FALSE(rt::FindObject("walkie(Clone)")) << "it doesn't begin again";
}

TEST_F(StoryRules, WhoHasTheThingIsSparedTheWayToIt) {
    Stored(3);
    ReadOn();
    // Three kills fulfil step 3, and the axe put into his bag below answers for 4, 5 and 6
    // together, so he comes straight to 7.
    for (int i = 0; i < 3; ++i)
        Story().MiaQuestKillFinish("Bloodless");
    for (const auto* infected : rt::FindAll<EnemyCharacterController>())
        Destroy(infected->object); // Mia waits while he is hunted
    InventoryManager::AddItem(ItemName::Weapons_Axe);
    Play(3);
    EXPECT_EQ(ReadOn(), 7) << "neither wood nor axe nor trees";
}

TEST_F(StoryRules, APumpThatRunsAlreadyNeedsNoRepair) {
    Start("TentTown");
    // The benches are repaired before step 45 is loaded, so that the step finds its work done.
    // Arriving in TentTown then has to be enough for her to speak.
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
        // The name outlives the restart and the pointer doesn't: afterwards the station is another
        // object, which is recognised by its name.
        const std::string name = broken->UniqueName();
        // Repair is given no station, so the broken one has to be opened first. The bag then gets
        // just the parts listed by the blueprint whose _ID matches the station's repairOptions.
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
    // Eight cells get a wall and a floor each, 16 parts in all, entered into the model directly.
    // Together with the bonfire they answer for steps 13 and 14, so he comes to 15.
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
        // Her words make the difference: whoever is taught sees Craft from here on, and Build
        // still not. Whoever isn't taught has had both from the start, hence the comparisons with
        // !taught.
        ReadOn();
        EXPECT_TRUE(shown("Craft"));
        EXPECT_EQ(shown("Build"), !taught);
    }
}

TEST_F(StoryRules, WhoSetsOutBeforeHasAllButtons) {
    const auto shown = [] {
        return std::ranges::count_if(std::array{"Auto", "Craft", "Build"}, [](const char* button) {
            const rt::Object* one = rt::FindObject("Hud")->FindPath(std::string("Actions/") + button);
            return one && one->ActiveSelf();
        });
    };
    kTutorialAccept.Set(true);
    Stored(2);
    while (Speaks())
        Tap();
    EXPECT_EQ(shown(), 0);
    auto& hero = *PlayerMainCharacterController::Instance->object;
    const rt::Transform& exit = rt::FindObject("Exit")->transform;
    // He is set six metres before the exit, against its forward axis, and walks into it, since it
    // is his coming there that brings up the question. The wait for it lasts five seconds at most.
    hero.Get<rt::NavAgent>()->Warp(exit.Position() - 6.f * exit.Forward());
    hero.Get<PlayerMovementController>()->MoveTo(exit.Position(), 0.1f);
    const rt::Object& question = *rt::FindObject("ExitLocationPopup");
    for (int i = 0; i < 50 && !question.Get<rt::Panel>()->shown; ++i)
        Play(0.1f);
    question.FindPath("Frame/Button")->Get<rt::Button>()->Click(); // "Stay and build"
    Play(3);
    EXPECT_EQ(shown(), 3);
    Device::Save();
    Start("Level03", DifficultyType::Easy);
    Play(0.1f);
    EXPECT_EQ(shown(), 2) << "he builds only at home";
}

TEST_F(StoryRules, AnExperiencedPlayerBeginsLater) {
    PlayerPrefsExtend::SetInt("Inventory_HintBox_TakeAll", 1);
    Stored(1);
    PlayerState::Instance->LVL = 6;
    // The hint that he has already used and his level of 6 mark him as experienced, so reading on
    // from step 1 leads to 19 and skips what lies between.
    EXPECT_EQ(ReadOn(), 19);
}

TEST_F(StoryRules, ARadioThatStandsEndsTheDayAndSparesTheSearchForIt) {
    for (const char* radio : {"Furniture_Radio", "FurnitureCompleted_ImprovedRadio"}) {
        SCOPED_TRACE(radio);
        Stored(34);
        // The radio of the pass before would still stand, so the buildings are cleared before this
        // one is put in.
        BuildingAssistant::Instance->ResetBuildingData();
        BuildingModel::Instance->AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(radio), Cell(), 0});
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
}

TEST_F(StoryRules, WhatHeHasFittedIntoHisRadioNeedNotBeGatheredAgain) {
    Stored(33);
    ReadOn();
    while (Speaks())
        Tap();
    Play(2);
    // She is still waiting here, so what follows is owed to the radio alone: once it is made and
    // stands, the story goes from 33 to 39, and the message about the gathered parts isn't heard.
    EXPECT_FALSE(Speaks());
    Story().MiaQuestCraftPickupFinish(ItemName::Furniture_Radio);
    BuildingModel::Instance->AddItemToCollection(
        {"", *InventoryManager::GetBuildingBlueprint("Furniture_Radio"), Cell(), 0});
    std::vector<std::string> said;
    const int id = MiaQuests::Said.Add([&](const std::string& text) { said.push_back(text); });
    Play(3);
    EXPECT_EQ(Index(), 39);
    EXPECT_EQ(std::ranges::count(said, *rt::Locale::Text("Quest_popup/MiaQuestMsg_33_9")), 0);
    MiaQuests::Said.Remove(id);
}

TEST_F(StoryRules, TheWorldGoesOnWhenNobodyCanListen) {
    Stored(15);
    ASSERT_TRUE(Speaks());
    PlayerMainCharacterController::Instance->Die();
    Play(0.2f);
    EXPECT_FALSE(Speaks());
    // The time scale belongs to the whole program and not to her window. If it weren't put back
    // when death or a change of scene cuts her short, the world would go on standing still with
    // nobody left to tap.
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
                // The car is searched twice, but the count rises by three and not by six, so the
                // trap springs for one of the two searches and not for the other.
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
    // What she said before he set out is dropped, so the list holds what follows his arrival. It
    // has to be the thanks alone: a word about the next step within these two seconds would make
    // it longer.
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
        // The step is fulfilled but rests in Success as long as the hunt lasts, and turns to
        // NextQuest once she has spoken. Both ways out of the waiting are tried: the hunt ends
        // where he is, or he saves and starts anew.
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
        // Being in the right place isn't enough for these steps; she stays silent until he has
        // seen the thing itself.
        EXPECT_FALSE(Speaks());
        const rt::Object* sight = StillToSee(step);
        ASSERT_TRUE(sight);
        const OffScreenIndicator* arrow = Star();
        EXPECT_EQ(arrow->target.Get(), sight);
        // The thing may stand on ground that nobody can walk on, so the path is sought to walkable
        // ground within 1.5 metres of it. That path has to be complete, or the step couldn't be
        // finished.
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
