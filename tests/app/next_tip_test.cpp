// Who misses the house of the raiders' tip is told of another as long as their camp stands. Who lets that go
// before he has shared is called again: the story waits for the next house.
#include "app/whole_story.hpp"
#include "building/anothers_wall_object.hpp"
#include "building/building_model.hpp"
#include "characters/damage_info.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/mails.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "quests/raiders/raider_ui.hpp"
#include "quests/story/find.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/graphic.hpp"
#include "worldmap/events/event_life.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/place_card.hpp"

using namespace game;

namespace {

// Helpers that play one whole deal with the raiders. SaysYes ends with the house standing on the
// map, MissesTheFirst lets that deal run out until the raiders call again, and HasTheNext takes up
// that call. HasTheNext therefore needs MissesTheFirst before it, while the other tests start from
// SaysYes alone.
struct NextTip : WholeStory {
    std::string before; // his goal before he says yes
    static bool Stands(EventKind place) { return kEventPlaces[place].OnMap(); }
    // Left alone, looked at on the map, then he is at home again.
    void Later(double hours) {
        // The game is stored before the clock jumps, and then the map and the home start anew, so
        // the missed hours are met on starting and not in a running scene. Later(8.1) moves the
        // clock by 29160 seconds. Later(0) moves it not at all, but still takes him over the map
        // and home.
        Device::Save();
        world->Pause(true);
        rt::TrustedClock::Advance(hours * 3600);
        Start("Locations");
        for (const auto* card : rt::FindAll<LocationNameTransformUI>()) {
            // Only places that stand on the map are compared, since a card may also belong to an
            // event that is not there now.
            if (card->place->object->Active()) {
                EXPECT_EQ(card->nameText->text, card->place->LocalName());
            }
        }
        Start("Level01");
        Read();
    }
    // Stores the story at the step, fulfils what the deal needs (level, radio, tools, a proposed
    // raid) and agrees in the boss's own window. A failed ASSERT leaves only this helper and not
    // the test that called it, so the first failure in the log is the one to look at.
    void SaysYes(int step) {
        Stored(step);
        Read();
        PlayerState::Instance->SaveLVL(30, false);
        BuildingModel::Instance->AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint("FurnitureCompleted_RadioCompleted"), Cell(), 0});
        for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting})
            Give(tool, 1);
        PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
        kRaiderStatus.Set(RaiderStatus::RaidProposed);
        KillAndGo("RaiderCamp", DifficultyType::None);
        // This has to be read in the camp before the talk, because his yes changes the goal.
        before = Goal();
        TalkToTheBoss();
        ASSERT_TRUE(RaiderDialog::Instance->window->shown);
        RaiderDialog::Instance->Agree();
        Later(0);
        ASSERT_TRUE(Stands(kRaidersTarget));
    }
    // The game runs on for 1.1 seconds before the text is read, so that it belongs to what the
    // test has just done and not to the state before. Who reads NextGoal::Now() directly has to
    // let that time pass himself.
    std::string Goal() {
        Play(1.1f);
        return NextGoal::Now().text;
    }
    // The guide and the first of his running tasks must say the same. Only at home can the way be
    // checked as well: there the goal has to point at an exit of the scene, whereas elsewhere the
    // place alone is compared.
    void SendsHimOutOfTheirWay() {
        EXPECT_EQ(Goal(), "Raiders are coming to your home: pay them off on the map, or be away");
        EXPECT_NE(NextGoal::Now().place.scene, "Level01") << "nothing kills them";
        EXPECT_EQ(DetailOf(RunningQuests().front()).goal, NextGoal::Now().text) << "his tasks send him there";
        if (rt::ActiveSceneName() == "Level01") {
            ASSERT_TRUE(NextGoal::Now().thing);
            EXPECT_TRUE(NextGoal::Now().thing->Get<LocationExit>());
        }
    }
    // The hours add up from his yes: at 8.1 the first house has given way to another, at 24.1 the
    // camp is gone and the raiders are offended, at 27.2 their raid is over, and 21 hours later
    // they call again. A change to one of these spans in the game moves the checks after it, too.
    void MissesTheFirst(int step) {
        SaysYes(step);
        const std::string first = kTargetName.Get();
        Later(8.1);
        EXPECT_TRUE(Stands(kRaidersTarget)) << "where the goal sends him there is a house";
        EXPECT_NE(kTargetName.Get(), first);
        EXPECT_TRUE(Stands(kRaiderCamp));
        Later(16);
        EXPECT_FALSE(Stands(kRaiderCamp));
        EXPECT_EQ(Status(), RaiderStatus::Offended);
        SendsHimOutOfTheirWay();
        Later(0);
        Later(3.1); // they come
        EXPECT_EQ(Status(), RaiderStatus::RaidOver);
        EXPECT_EQ(Goal(), "Wait: the raiders will call again by radio in 21 h");
        // The clock is moved by hand because Later would also start his home, and the new goal has
        // to show on the map already.
        rt::TrustedClock::Advance(21 * 3600);
        Start("Locations");
        EXPECT_EQ(Goal(), "Answer the raiders by radio, visit them") << "he needn't be at home to learn it";
        Later(0);
        EXPECT_EQ(Status(), RaiderStatus::NoContact);
        EXPECT_EQ(Goal(), "Answer the raiders by radio, visit them");
        EXPECT_FALSE(Stands(kRaidersTarget));
    }
    // The new deal must not move the story: the index is still the step at which he missed the
    // first house.
    void HasTheNext(int step) {
        AnswerTheirCall();
        Later(0);
        KillAndGo("RaiderCamp", DifficultyType::None);
        DoTheirTasks();
        Later(0);
        EXPECT_TRUE(Stands(kRaidersTarget));
        EXPECT_EQ(Index(), step);
        // Forgets the steps finished so far, so that the tests see in it only what the visit to
        // the new house brings.
        done.clear();
    }
};

} // namespace

// For step 55 it is enough to enter the second house. Only the first finished step is compared, so
// it doesn't matter whether more are finished on the same visit.
TEST_F(NextTip, ComesForWhoNeverWentIn) {
    MissesTheFirst(55);
    HasTheNext(55);
    KillAndGo(kTipOff, DifficultyType::None);
    Play(2);
    Read();
    EXPECT_EQ(done.front(), 55);
}

// Step 58 takes the whole round: break in, go back to the camp and share. Here the list must hold
// exactly this step, so one finished twice or a second one would fail.
TEST_F(NextTip, ComesForWhoNeverShared) {
    MissesTheFirst(58);
    HasTheNext(58);
    KillAndGo(kTipOff, DifficultyType::None);
    BreakIn();
    KillAndGo("RaiderCamp", DifficultyType::None);
    Give(ItemName::Resources_GoldWatches, 5);
    ShareWithThem(ItemName::Resources_GoldWatches);
    Play(2);
    Read();
    EXPECT_EQ(done, std::vector{58});
}

TEST_F(NextTip, LeavesTimeToShareAlsoOnTheNextEvening) {
    SaysYes(55);
    const std::string first = kTargetName.Get();
    Later(23);
    EXPECT_NE(kTargetName.Get(), first);
    // A place without a time left counts as 0. If the camp had none while the house had an hour, 0
    // would have to be greater than 3540, and the check would fail. The 60 allows for both being
    // set at slightly different moments.
    const auto left = [](EventKind place) { return EventLife(kEventPlaces[place]).Left().value_or(0); };
    EXPECT_GT(left(kRaiderCamp), left(kRaidersTarget) - 60);
}

// By then they could have called again, but first they come for their share.
TEST_F(NextTip, SendsHimOutOfTheirWayAlsoDaysLater) {
    SaysYes(55);
    // All 50 hours pass in one jump with no visit in between, unlike in MissesTheFirst, so what
    // was due on the way has to be settled at the next start.
    Later(50);
    SendsHimOutOfTheirWay();
}

// Before that there is no loot to share, and whoever closed the question robbed himself.
TEST_F(NextTip, IsSeenBeforeTheyAskForTheirShare) {
    // Keeps the latest urgent news only. The listener holds a reference to this variable, so it
    // has to be removed before the test ends.
    std::string told;
    const int listening = News::Urgent.Add([&told](const std::string& news) { told = news; });
    const auto share = []() -> const rt::Panel& { return *rt::FindFirst<RaiderUI>()->window; };
    // The scene to which the raiders' task sends him, looked up afresh with each call, or an empty
    // text if no such task is running.
    const auto way = [] {
        const auto quests = RunningQuests();
        const auto task = std::ranges::find(quests, QuestStarter::Raiders, &QuestEntry::questStarter);
        return task == quests.end() ? "" : task->location.scene;
    };
    // He talks to the boss three times: right after his yes, after standing in the yard, and after
    // breaking in. Only the third time may the window for the share open, and only then may his
    // task lead to the camp.
    SaysYes(58);
    KillAndGo("RaiderCamp", DifficultyType::None);
    TalkToTheBoss();
    Play(0.1f);
    EXPECT_FALSE(share().shown);
    EXPECT_NE(told.find("on your map: " + kTargetName.Get()), told.npos) << told;
    EXPECT_EQ(way(), kTipOff);

    KillAndGo(kTipOff, DifficultyType::None);
    KillAndGo("RaiderCamp", DifficultyType::None);
    TalkToTheBoss();
    Play(0.1f);
    EXPECT_FALSE(share().shown) << "he has only stood in the yard";
    EXPECT_EQ(way(), kTipOff);

    KillAndGo(kTipOff, DifficultyType::None);
    BreakIn();
    KillAndGo("RaiderCamp", DifficultyType::None);
    EXPECT_EQ(way(), "RaiderCamp");
    TalkToTheBoss();
    Play(0.1f);
    EXPECT_TRUE(share().shown);
    // Paths are looked up below the window's object, and half a second is played so that the click
    // has taken effect before the next check.
    const auto press = [&](const char* button) {
        share().object->FindPath(button)->Get<rt::Button>()->Click();
        Play(0.5f);
    };
    // Refusing only opens a question. Nothing is decided until that is answered, so the status has
    // to stay as it was.
    press("Frame/Refuse");
    EXPECT_EQ(Status(), RaiderStatus::SentOut) << "one touch too many";
    const auto means = [&](const char* question) {
        return share().object->FindPath(question)->FindPath("Frame/Text")->Get<rt::Text>()->text;
    };
    EXPECT_NE(means("ReallyNothing").find("another house"), std::string::npos) << "Mia waits";
    EXPECT_EQ(means("ReallySoLittle").find("another house"), std::string::npos);
    // Closing the window must also put away the open question, else he would find it again at the
    // next talk.
    press("Frame/Close"); // by whatever closes it
    TalkToTheBoss();
    Play(0.1f);
    EXPECT_TRUE(share().shown);
    EXPECT_FALSE(share().object->FindPath("ReallyNothing")->Get<rt::Panel>()->shown);
    // One pine log is put forward by tapping its slot in the bag. Sharing so little asks once
    // more, and only the Yes to that question offends them.
    Give(ItemName::Resources_PineLogs, 1);
    auto& window = *rt::FindFirst<RaiderUI>();
    for (const auto& slot : window.bag->Slots())
        if (slot->item() && slot->item()->ID() == ItemName::Resources_PineLogs)
            window.Tapped(*slot->object->Get<ShopSlot>());
    Play(0.1f);
    press("Frame/Share");
    EXPECT_EQ(Status(), RaiderStatus::SentOut) << "that's too little for them";
    press("ReallySoLittle/Frame/Yes");
    EXPECT_EQ(Status(), RaiderStatus::Offended);
    EXPECT_FALSE(share().shown);
    News::Urgent.Remove(listening);
}

// A wardrobe or chest in the yard counts as well; what was entered before this was noted, too.
TEST_F(NextTip, HasSomethingToShareOnceSomethingOfItIsOpen) {
    // The house awaits him from his yes until he has opened something in it. Entering the yard
    // changes nothing, the first box searched ends it.
    SaysYes(58);
    EXPECT_TRUE(TargetAwaitsHim());
    KillAndGo(kTipOff, DifficultyType::None);
    EXPECT_TRUE(TargetAwaitsHim());
    const rt::Object& house = *rt::FindObject("House");
    Search(*house.GetInChildren<BoxTrigger>(true));
    EXPECT_FALSE(TargetAwaitsHim());

    // With the note forgotten, the answer still has to be no, as for a game stored without it, and
    // entering the house again must not turn it round. Once kTargetWaits is set the same forgotten
    // note means yes, so neither value can be judged without the other.
    kTargetSeen.Forget();
    EXPECT_FALSE(TargetAwaitsHim());
    KillAndGo(kTipOff, DifficultyType::None);
    EXPECT_FALSE(TargetAwaitsHim());
    kTargetSeen.Forget();
    kTargetWaits.Set(true);
    EXPECT_TRUE(TargetAwaitsHim()) << "they have sent him to another since";
}

TEST_F(NextTip, KeepsTheNotebookForWhoRefusesThem) {
    SaysYes(58);
    KillAndGo(kTipOff, DifficultyType::None);
    BreakIn();
    KillAndGo("RaiderCamp", DifficultyType::None);
    // Calls the button's handler directly and so passes over the window. The goals after it name
    // no deadline, since there is no share left to come for.
    rt::FindFirst<RaiderUI>()->OnNoShareButtonClicked();
    EXPECT_EQ(Goal(), "Open the safe in the house from the tip-off");
    EXPECT_EQ(NextGoal::Now().place.scene, kTipOff);
    KillAndGo(kTipOff, DifficultyType::None);
    for (const ItemName tool : {ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting})
        Give(tool, 1);
    EXPECT_EQ(Goal(), "Open the safe behind the steel door");
    ASSERT_TRUE(NextGoal::Now().thing);
    // In the house itself the goal has to point at the safe and not at the way out, although the
    // raiders are already refused.
    EXPECT_FALSE(NextGoal::Now().thing->Get<LocationExit>());
    Search(*StillToFind(58)->Get<BoxTrigger>());
    Read();
    SendsHimOutOfTheirWay();
}

// He has opened it before she asked for what lies in it.
TEST_F(NextTip, TheHandTakesTheNotebookAlsoOutOfASafeThatHeHasEmptied) {
    // Step 49 lies before the one that asks for the notebook, so the safe can be emptied while the
    // story doesn't want anything from it yet.
    SaysYes(49);
    KillAndGo(kTipOff, DifficultyType::None);
    OpenTheSafe();
    ASSERT_TRUE(StillToFind(58)->Get<BoxTrigger>()->Use());
    InventoryManager::RemoveAllItemsInventory(); // it holds more than goes beside his tools
    BoxWindow::Instance->TakeAll();
    EXPECT_TRUE(BoxWindow::Instance->collection->isEmpty());
    // Has to be closed again, since the hand is to open it a second time below.
    StillToFind(58)->Get<BoxTrigger>()->UnUse();

    Stored(58, "", kTipOff);
    Read();
    EXPECT_EQ(Goal(), "Open the safe behind the steel door. In 24 h the raiders come for their share");
    rt::Object& safe = *StillToFind(58);
    auto& hero = *PlayerMainCharacterController::Instance;
    // Puts him on walkable ground 0.9 before the safe's front, near enough for it to become what
    // his hand would use. The short play after it lets that choice be made before it is checked.
    hero.object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(safe.transform.ToWorld({0, 0, -0.9f}), 1));
    Play(0.2f);
    EXPECT_EQ(hero.Work().interactionTarget.Get(), &safe);
    hero.Interact();
    Play(1);
    safe.Get<BoxTrigger>()->UnUse();
    EXPECT_TRUE(HasFound(58));
}

// They want their share of each house, whatever he has from the one before.
TEST_F(NextTip, LeadsToTheHouseAlsoWhoHasTheNotebook) {
    // Set before the deal, so the notebook counts as found from the start, and what still leads
    // him to the house is the share alone.
    PlayerPrefsExtend::SetInt("StoryFound", 58);
    SaysYes(58);
    EXPECT_EQ(before, "Ask the raiders' boss where the house is") << "there is nothing to share yet";
    EXPECT_EQ(Goal(),
              "Open the safe in the house from the tip-off. In 24 h the raiders come for their share");
    EXPECT_EQ(NextGoal::Now().place.scene, kTipOff);
    KillAndGo(kTipOff, DifficultyType::None);
    // Goal() isn't called here, so the time that it would let pass has to be played by hand.
    Play(1.1f);
    ASSERT_TRUE(NextGoal::Now().thing);
    EXPECT_TRUE(NextGoal::Now().thing->Get<AnothersWallObject>());
    BreakIn();
    EXPECT_EQ(Goal(), "Share the loot with the raiders. In 24 h the raiders come for their share");
    EXPECT_EQ(NextGoal::Now().place.scene, "RaiderCamp");
}

// Else he comes to their camp with empty hands, and can only refuse them.
TEST_F(NextTip, WhoFellWithTheLootFetchesItBeforeHeShares) {
    const std::string deadline = ". In 24 h the raiders come for their share";
    // Kills him with far more damage than he has health, waits for the death and sends him home,
    // so that what he carried stays where he fell.
    const auto fall = [this] {
        PlayerMainCharacterController::Instance->TakeDamage({1000, DamageType::Hit, "Infected"});
        Play(4);
        AfterDeath::GoHome();
        Play(1);
    };
    // Refers to the function and not to one result, so each goal() below reads the present goal.
    const auto& goal = NextGoal::Now;
    PlayerPrefsExtend::SetInt("StoryFound", 58);
    SaysYes(58);
    KillAndGo(kTipOff, DifficultyType::None);
    BreakIn();
    // With the bag emptied first, the five watches are all he loses, and the goal can name them
    // exactly.
    InventoryManager::RemoveAllItemsInventory();
    Give(ItemName::Resources_GoldWatches, 5);
    EXPECT_EQ(Goal(), "Share the loot with the raiders" + deadline);
    fall();
    Give(ItemName::Weapons_Machete, 1); // that he needs himself
    const std::string fetches = "Fetch my things: Gold watch\u00a05. Go to: A rich house" + deadline;
    EXPECT_EQ(Goal(), fetches);
    EXPECT_EQ(goal().place.scene, kTipOff);
    KillAndGo("RaiderCamp", DifficultyType::None);
    EXPECT_EQ(Goal(), fetches);
    ASSERT_TRUE(goal().thing);
    EXPECT_TRUE(goal().thing->Get<LocationExit>());
    KillAndGo(kTipOff, DifficultyType::None);
    EXPECT_EQ(Goal(), "Fetch my things: Gold watch\u00a05" + deadline);
    ASSERT_TRUE(goal().thing);
    fall(); // once more, before he had them
    EXPECT_EQ(Goal(), fetches);

    Later(8.1); // the house is gone
    // 8.1 of the 24 hours are gone, and the 15.9 that remain are told as 16.
    const std::string later = ". In 16 h the raiders come for their share";
    EXPECT_EQ(Goal(), "Fetch my things: Gold watch\u00a05" + later);
    EXPECT_STREQ(goal().button, "OpenStore");
    // Deletes the first stack until none is left. With the lost loot gone for good, the goal has
    // to look for something else that he could share.
    while (Mails::Count() > 0)
        Mails::DeleteMailStack(0);
    auto& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    // The woodpile holds nine ingots but the goal asks for five, as many as make a share. Once he
    // carries five, the part about fetching has to vanish.
    woodpile.SetItems({NewItem(ItemName::Resources_IronIngot, 9)});
    EXPECT_EQ(Goal(), "Share the loot with the raiders" + later + ". Fetch at home: Iron ingots\u00a05");
    EXPECT_EQ(goal().thing.Get(), woodpile.object);
    Give(ItemName::Resources_IronIngot, 5);
    EXPECT_EQ(Goal(), "Share the loot with the raiders" + later);
    EXPECT_EQ(goal().place.scene, "RaiderCamp");
}

TEST_F(NextTip, TheyWaitADayForTheirShareAlsoBeforeHeHasLookedAtTheMap) {
    SaysYes(58);
    kTargetWaits.Set(true);
    // The camp stands for six days yet, so a deadline taken from it would be 518400 seconds. The
    // task may show 86400 at most.
    TimerDestroyLocations::SetLeft(kEventPlaces[kRaiderCamp], 6 * 86400);
    const auto quests = RunningQuests();
    const auto share = std::ranges::find(quests, QuestStarter::Raiders, &QuestEntry::questStarter);
    ASSERT_NE(share, quests.end());
    EXPECT_LE(share->secondsLeft.value(), 86400);
}

TEST_F(NextTip, HasAWeekForItsTasksAlsoWhoComesInTheCampsLastHour) {
    Stored(54);
    Read();
    PlayerState::Instance->SaveLVL(30, false);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    // One hour is left to the camp when he comes. Taking their tasks has to prolong it: 144 hours
    // later, still within the week, it stands and he is still working for them.
    TimerDestroyLocations::SetLeft(kEventPlaces[kRaiderCamp], 3600);
    kRaiderStatus.Set(RaiderStatus::Called);
    KillAndGo("RaiderCamp", DifficultyType::None);
    TalkToTheBoss();
    ASSERT_EQ(Status(), RaiderStatus::Working);
    Later(6 * 24);
    EXPECT_TRUE(Stands(kRaiderCamp));
    EXPECT_EQ(Status(), RaiderStatus::Working);
}
