// Whatever the player does with the raiders, one day they call again.
#include "app/places.hpp"
#include "core/device.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/raider_status.hpp"
#include "quests/radio/radio_stations.hpp"
#include "quests/radio/radio_ui.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"
#include "worldmap/threat/raiders_comming.hpp"

#include <optional>

using namespace game;

namespace {

// Lets the raiders' story run on over days in which nobody plays. A test writes a status, the
// camp's key or the next event into the running game, and Enter then saves, moves the trusted
// clock, throws the world away and starts a new one. What the next scene makes of the elapsed time
// is read from the map, the radio, the news or the status. Objects reached through an Instance
// belong to one start, so tests fetch them again after Enter.
struct RaiderLine : testing::Test {
    QuietDevice device;
    std::optional<rt::World> world;

    // The program is left, and started again so many days later.
    void Enter(const char* scene, float days) {
        // Pausing comes before saving, so that whatever the world writes down on being paused is
        // in time for the save. A test's first Enter has no world to pause.
        if (world)
            world->Pause(true);
        Device::Save();
        // No frame is played between the save and the new start, so the new world meets the whole
        // span at once: 0.9 days are 77760 seconds.
        rt::TrustedClock::Advance(days * 86400);
        // Without this, emplace would destroy the old world only after the device had restarted.
        world.reset();
        device.Restart();
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn(scene);
        for (int i = 0; i < 10; ++i)
            world->Frame(0.1f);
    }
};

} // namespace

// Each case gets up to four rounds of four days, a look at the map, four more days and Level01, so
// the raiders have 4 × 8 = 32 days to be heard of again.
TEST_F(RaiderLine, NoStageIsADeadEnd) {
    struct Case {
        const char* what;
        int status;
        bool camp;     // on the map
        int nextEvent; // -1: none
    };
    // The status alone doesn't settle a case: Called stands here with the camp still to come, with
    // neither camp nor event, and with the camp on the map.
    const Case cases[] = {
        {"answered the call, then stayed away", RaiderStatus::Called, false, kRaiderCamp},
        {"the camp found no room, or another event came first", RaiderStatus::Called, false, -1},
        {"never went to the camp", RaiderStatus::Called, true, -1},
        {"left their tasks undone", RaiderStatus::Working, true, -1},
        {"let the camp go before he had shared", RaiderStatus::SentOut, true, -1},
        {"never heard the proposal", RaiderStatus::RaidProposed, true, -1},
        {"the camp went unnoticed", RaiderStatus::RaidProposed, false, -1},
        {"shared", RaiderStatus::Shared, true, -1},
        {"gave them nothing", RaiderStatus::Offended, true, -1},
        {"died in their raid", RaiderStatus::RaidOver, false, -1},
        {"threw up their tasks", RaiderStatus::Ended, true, -1},
        {"read what they took", RaiderStatus::Ended, false, -1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        PlayerPrefsExtend::DeleteAll();
        Device::TellStory(false);
        Enter("Level01", 0);
        PlayerState::Instance->SaveLVL(5, false);
        kRaiderStatus.Set(c.status);
        c.nextEvent < 0 ? kNextEvent.Forget() : kNextEvent.Set(c.nextEvent);
        if (c.camp)
            PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
        bool called = false;
        for (int visit = 0; visit < 4 && !called; ++visit) {
            Enter("Locations", 4);
            Enter("Level01", 4);
            // Being at Called with the camp on the map is enough, since he then has somewhere to
            // go. Otherwise their wave must be on the air.
            called = RadioStations::OnAir(RadioWave::Raider) ||
                     (kRaiderStatus.Get() == RaiderStatus::Called && kEventPlaces[kRaiderCamp].OnMap());
        }
        EXPECT_TRUE(called) << kRaiderStatus.Get();
    }
}

// Who breaks off the tasks need not wait a week for the camp to go.
TEST_F(RaiderLine, TheCampGoesWhenTheyAreThrownUp) {
    Enter("Level01", 0);
    kRaiderStatus.Set(RaiderStatus::Working);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    // 500000 seconds are almost 5.8 days, so the camp can't vanish within one frame because its
    // time is up.
    PlayerPrefsExtend::SetFloat("SecondsTimerRaider", 500000);
    Enter("Locations", 0);
    ASSERT_TRUE(kEventPlaces[kRaiderCamp].OnMap());
    RaiderQuests::Instance->RaidersQuestsReject();
    world->Frame(0.1f);
    EXPECT_FALSE(kEventPlaces[kRaiderCamp].OnMap());
    Enter("Level01", 0.5f);
    // Half a day went by across the restart and 0.51 go by here with the program running, 1.01
    // days in all. No frame follows, so opening the window must itself bring the status up to
    // date.
    rt::TrustedClock::Advance(0.51 * 86400);
    RadioUI::Instance->_window->Show();
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::NoContact) << "whom the goal sends to the radio hears them";
}

// Who does their last task on the camp's last evening hears the next day what they propose.
TEST_F(RaiderLine, TheyWaitADayForWhoHasDoneTheirTasks) {
    Enter("Level01", 0);
    PlayerState::Instance->SaveGold(1000);
    kRaiderStatus.Set(RaiderStatus::Working);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    // This hour must be set before the tasks are done, because the last task has to prolong it:
    // the camp still stands after 0.9 days and is gone after 0.9 + 0.2 = 1.1.
    TimerDestroyLocations::SetLeft(kEventPlaces[kRaiderCamp], 3600);
    RaiderQuests& quests = *RaiderQuests::Instance;
    quests.GenerateRaidersStartedQuests();
    for (const int task : quests.book.Numbers())
        quests.RaiderQuestSkip(task, false);
    ASSERT_EQ(kRaiderStatus.Get(), RaiderStatus::RaidProposed);
    Enter("Locations", 0.9f);
    EXPECT_TRUE(kEventPlaces[kRaiderCamp].OnMap());
    Enter("Locations", 0.2f);
    EXPECT_FALSE(kEventPlaces[kRaiderCamp].OnMap());
}

// A house that was promised comes also when the map had no room for it, and the raiders come for who lets
// the camp go before he has shared.
TEST_F(RaiderLine, APromisedHouseComes) {
    Enter("Level01", 0);
    PlayerState::Instance->SaveLVL(5, false);
    kRaiderStatus.Set(RaiderStatus::SentOut);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    kNextEvent.Set(kRaidersTarget);
    Enter("Locations", 0);
    EXPECT_TRUE(kEventPlaces[kRaidersTarget].OnMap());
    // Eight days without sharing offend them. The later look, three days on, makes sure that no
    // new call has replaced the raid by then.
    Enter("Locations", 8);
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::Offended);
    EXPECT_TRUE(rt::FindFirst<RaidersComming>()->RaideriesGoImageBoolRun) << "he can pay them off there";
    Enter("Level01", 3);
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::Offended) << "they come first, then they call";
}

// He says yes, ends the game and comes back two days later.
TEST_F(RaiderLine, TheyWaitForHimADayFromWhenHeSeesTheHouse) {
    Enter("Level01", 0);
    PlayerState::Instance->SaveLVL(5, false);
    kRaiderStatus.Set(RaiderStatus::RaidProposed);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    RaiderDialog::Instance->Agree();
    // Were the day counted from his yes, the camp would be gone at this first look. It counts from
    // here: 0.9 days later the camp stands, and after 1.1 it has left.
    Enter("Locations", 2);
    EXPECT_TRUE(kEventPlaces[kRaidersTarget].OnMap());
    EXPECT_TRUE(kEventPlaces[kRaiderCamp].OnMap());
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::SentOut);
    Enter("Locations", 0.9f);
    EXPECT_TRUE(kEventPlaces[kRaiderCamp].OnMap());
    Enter("Locations", 0.2f);
    EXPECT_FALSE(kEventPlaces[kRaiderCamp].OnMap());
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::Offended);
}

TEST_F(RaiderLine, HeIsToldWhenHouseAndCampAreGone) {
    std::string told;
    // The listener has to hear news across several starts, so it is added before the first. It
    // writes to a local of this test and must be removed before that goes out of scope.
    const int listening = News::Meanwhile.Add([&told](const std::string& news) { told = news; });
    Enter("Level01", 0);
    PlayerState::Instance->SaveLVL(5, false);
    kRaiderStatus.Set(RaiderStatus::SentOut);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    kNextEvent.Set(kRaidersTarget);
    Enter("Locations", 0);
    // With a full day left, the camp outlasts the house at 0.5 days and goes by 0.5 + 0.6 = 1.1,
    // so each loss brings its own news.
    TimerDestroyLocations::SetLeft(kEventPlaces[kRaiderCamp], 86400);
    Enter("Locations", 0.5f);
    EXPECT_EQ(told, rt::Locale::TextOr("Raiders/HouseGone", "?"));
    EXPECT_TRUE(kEventPlaces[kRaiderCamp].OnMap());
    Enter("Locations", 0.6f);
    EXPECT_EQ(told, rt::Locale::TextOr("Raiders/CampGoneAngry", "?"));
    News::Meanwhile.Remove(listening);
}

// They ask while the radio's window is open: beneath it nobody could answer.
TEST_F(RaiderLine, TheirQuestionLiesAboveTheRadio) {
    Enter("Level01", 0);
    const auto depth = [](const rt::Component& one) { return one.object->GetInParents<rt::Canvas>()->depth; };
    EXPECT_GT(depth(*RaiderDialog::Instance), depth(*RadioUI::Instance));

    for (const char* language : {"ru", "en"}) {
        rt::Locale::SetLanguage(language);
        RaiderDialog::Instance->Propose();
        world->Frame(0.1f);
        const rt::Text& said = *RaiderDialog::Instance->description;
        // The text is laid out again in its own box and the height it takes is compared with the
        // box, with 2 units of tolerance.
        const rt::Vec2 room = said.object->Get<rt::UiRect>()->Size(), taken = said.LayoutIn(room)->size;
        EXPECT_LE(taken.y, room.y + 2) << said.text;
    }
}
