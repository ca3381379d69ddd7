// The radio at home, as a finger turns its dial.
#include "quests/radio/radio_ui.hpp"
#include "runtime/text/locale.hpp"

#include "core/game_dates.hpp"
#include "core/player_name.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/raider_status.hpp"
#include "core/shops_state.hpp"
#include "crafting/recipe_item.hpp"
#include "crafting/repair_ui.hpp"
#include "inventory/bag_window.hpp"
#include "inventory/trigger_base.hpp"
#include "items/crafting_blueprint.hpp"
#include "locations/i_interactable.hpp"
#include "locations/i_mechanism.hpp"
#include "locations/puzzles/radio_message.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/value_store.hpp"
#include "trade/deal.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"

using namespace rt;
using namespace game;

// Works the radio as a player does: feeds touches to the dial, lets time run, then reads the rows
// the window has put into its container. What is on the air follows from kNextEvent, the raiders'
// status and the notes of news, so the tests set these first.
class RadioTest : public BagWindow {
protected:
    // The open window lowers the drag threshold for the whole program, so it is hidden before the
    // base class takes the rest down. A test that ended without a radio has no Instance to hide.
    void TearDown() override {
        if (RadioUI::Instance)
            radio()._window->Hide(); // fingers drag as usual again
        BagWindow::TearDown();
    }
    RadioUI& radio() { return *RadioUI::Instance; }
    // Dereferences what FindPath returns, so the path must exist below the radio.
    Object& Part(const char* path) { return *radio().object->FindPath(path); }
    void Open() {
        radio()._window->Show();
        Run(0.3f);
    }
    // A finger takes the rim anywhere and leads it round.
    void TurnTo(float degrees) {
        // Measured anew for each turn, because a test may change the size of the screen in
        // between.
        const Vec2 middle = PlaceOf(Part("Frame/Dial"));
        // Sine for x and cosine for y count the angle from the y axis: 0 lies at (0, 130) from the
        // middle and 90 at (130, 0).
        const auto at = [&](float angle) {
            return middle + Vec2(std::sin(glm::radians(angle)), std::cos(glm::radians(angle))) * 130.f;
        };
        // From 0 to 87 the way is -87, so the finger goes from 70 to -17. The way is not shortened
        // across 0: from 287 to 47 it is the long way of 240 degrees.
        const float from = 70, way = radio().Tuned() - degrees; // clockwise turns it back
        Input::FeedTouch(0, Input::Phase::Began, at(from));
        Run(0.04f);
        // Twenty small moves, at most 18 degrees each, leave no doubt which way round the finger
        // goes. One jump to the end would.
        for (int i = 1; i <= 20; ++i) {
            Input::FeedTouch(0, Input::Phase::Moved, at(from + way * static_cast<float>(i) / 20));
            Run(0.02f);
        }
        Input::FeedTouch(0, Input::Phase::Ended, at(from + way));
        Run(0.04f);
        EXPECT_NEAR(radio().Tuned(), degrees, 0.6f);
    }
    // The titles and texts that are written there.
    std::string Heard() {
        std::string heard;
        for (const RadioMessageUI* row : radio().container->GetAllInChildren<RadioMessageUI>())
            heard += row->title->text + ": " + row->message->text + "\n";
        return heard;
    }
    // Looks for the bare text of the term in the current language. A text with placeholders is
    // therefore not found once they are filled in, and the term has to exist, since the result of
    // Text is dereferenced.
    bool Hears(const char* term) { return Heard().find(*Locale::Text(term)) != std::string::npos; }
};

// Both ends belong to a station: 40 and 55 still hear the first one, 39.9 and 55.1 hear nothing.
// In this table wave 0 means no station and becomes nullopt.
TEST_F(RadioTest, StationsLieWhereTheDialSaysIt) {
    const struct {
        float degrees;
        int wave;
    } cases[] = {{0, 0},   {39.9f, 0}, {40, 1},  {55, 1},  {55.1f, 0}, {80, 2},  {135, 3},
                 {160, 4}, {215, 5},   {247, 6}, {280, 7}, {295, 7},   {296, 0}, {359, 0}};
    for (const auto& c : cases)
        EXPECT_EQ(RadioStations::At(c.degrees),
                  c.wave ? std::optional(static_cast<RadioWave>(c.wave)) : std::nullopt)
            << c.degrees;
}

// One evening at the dial: noise between the stations, a voice on them, news that is gone once
// heard, and a drag threshold that is lower while the window is open.
TEST_F(RadioTest, TheDialFindsWhoSpeaks) {
    kNextEvent.Set(kCarAccident);
    // A name with braces, one of them unclosed, must come out letter for letter and must not be
    // read as a placeholder.
    kPlayerName.Set("Kate {0} {1");
    RunNotes::RadioMsg(RadioWave::CarAccident, 1);
    // Taken before Open(), which changes it.
    const float usual = DragThreshold();
    Open();
    EXPECT_TRUE(Hears("Radio_Popup/Empty_Msg"));
    EXPECT_EQ(radio().Radio_interference->volume, 1);

    TurnTo(87);
    EXPECT_TRUE(Hears("Radio_Popup/Adventure_Msg"));
    EXPECT_EQ(radio().Radio_interference->volume, 0);
    TurnTo(128); // no relief flight today
    EXPECT_TRUE(Hears("Radio_Popup/Empty_Msg"));

    // The station has more than one message, so either is accepted on each of twelve visits.
    // Turning to 150 in between makes him tune in afresh each time.
    for (int i = 0; i < 12; ++i) {
        TurnTo(150);
        TurnTo(167);
        EXPECT_TRUE(Heard().find("Kate {0} {1? Is that Kate {0} {1?") != std::string::npos ||
                    Hears("Radio_Popup/CarAccident_Msg2"))
            << Heard();
    }
    EXPECT_FALSE(RadioStations::HasNews(RadioWave::CarAccident));

    TurnTo(247);
    // The keyword is asked for again here and must be the same one that was just heard.
    EXPECT_NE(Heard().find("is " + RadioMessage::GenereteKeyword() + "."), std::string::npos);
    TurnTo(287);
    EXPECT_TRUE(Hears("Radio_Popup/Raider_Msg"));
    EXPECT_TRUE(radio().acceptButton->object->Active());
    // News may be left over only if the Adventure station has some.
    EXPECT_FALSE(RadioStations::AnyNews() && !RadioStations::HasNews(RadioWave::Adventure));

    EXPECT_LT(DragThreshold(), usual);
    radio()._window->Hide();
    EXPECT_EQ(DragThreshold(), usual);
    EXPECT_FALSE(radio().Radio_interference->Playing());
    Open();
    NothingIsCutOff(*radio().object);
}

// A touch that ends where it began turns the dial without any dragging, and brings it to the
// middle of the station, not to the very spot that was touched.
TEST_F(RadioTest, ATapTurnsTheDialToItsMark) {
    Open();
    for (const auto& [station, term] : {std::pair{87.5f, "Radio_Popup/Adventure_Msg"},
                                        {287.5f, "Radio_Popup/Raider_Msg"},
                                        {127.5f, "Radio_Popup/Empty_Msg"}}) { // nothing is dropped today
        // The mark's place depends on how far the dial is turned already. From 87.5 the mark for
        // 287.5 lies at 287.5 + 6 - 87.5 = 206 degrees, yet the dial must end at 287.5 within 0.1,
        // so the 6 degrees have to be evened out.
        const float angle = glm::radians(station + 6 - radio().Tuned());      // not quite its middle
        const Vec2 mark = PlaceOf(Part("Frame/Dial")) + Vec2(std::sin(angle), std::cos(angle)) * 110.f;
        Input::FeedTouch(0, Input::Phase::Began, mark);
        Run(0.06f);
        Input::FeedTouch(0, Input::Phase::Ended, mark);
        Run(1);
        EXPECT_NEAR(radio().Tuned(), station, 0.1f);
        EXPECT_TRUE(Hears(term)) << Heard();
    }
}

// What the trader names on the radio is a promise: he must bring that same deal, even if he comes
// days later, when the peddler's offer has been drawn anew.
TEST_F(RadioTest, TheTraderSaysWhatHeTakes) {
    kNextEvent.Set(kVendor);
    Open();
    TurnTo(47);
    // The pointer is kept, so the later check asks for the very same blueprint, not for one like
    // it.
    const CraftingBlueprint* said = Deal::Said("Trader");
    ASSERT_TRUE(said);
    EXPECT_EQ(radio().container->GetAllInChildren<RecipeItem>().size(), said->requiredItems.size());
    rt::TrustedClock::Advance(2 * rt::kSecondsADay); // the one at his gate has something new meanwhile
    EXPECT_TRUE(Deal::Today("Peddler").offer);
    ShopsState::Instance->CallTrader(); // there he comes
    EXPECT_EQ(Deal::Today("Trader").offer, said);
    NothingIsCutOff(*radio().object);
    Screen::SetSize(1280, 720);
    Run(0.1f);
    TurnTo(87);
    // Leaving his station must also clear the rows that list what he takes.
    EXPECT_TRUE(radio().container->GetAllInChildren<RecipeItem>().empty());
}

// News lives on through a restart only while its event is still to come: the trader's stays, that
// of the plane crash goes. The marker on the radio follows it.
TEST_F(RadioTest, ItsMarkerShowsNewsAndOldNewsGo) {
    kNextEvent.Set(kVendor);
    for (const RadioWave wave : {RadioWave::Trader, RadioWave::PlaneCrash})
        RunNotes::RadioMsg(wave, 1);
    Device::Save();
    Restart();
    EXPECT_TRUE(RadioStations::HasNews(RadioWave::Trader));
    EXPECT_FALSE(RadioStations::HasNews(RadioWave::PlaneCrash));

    Object& stands = Instantiate(*LoadTemplate("Built/FurnitureCompleted_RadioCompleted"));
    Run(0.1f);
    auto& trigger = *stands.Get<TriggerBase>();
    const Object& marker = *stands.FindPath("News");
    EXPECT_TRUE(marker.Active());
    ASSERT_TRUE(trigger.Use());
    Run(0.3f);
    EXPECT_TRUE(radio()._window->isVisible());
    for (const float station : {47.f, 87.f, 247.f, 287.f})
        TurnTo(station);
    radio()._window->Hide();
    // Hiding the window must also release the trigger, or it would still count as in use.
    EXPECT_FALSE(trigger.InUse());
    EXPECT_FALSE(marker.Active());

    // News whose event has already passed can't be heard any more, so it has to vanish by itself.
    // The test gives it 5.1 seconds.
    RunNotes::RadioMsg(RadioWave::Trader, 1);
    kNextEvent.Forget(); // he came while the player was on the map
    Run(5.1f);
    EXPECT_FALSE(RadioStations::AnyNews());
}

// The wait is strictly longer than a day: after 86400 seconds they are still silent, one second
// later they call.
TEST_F(RadioTest, TheRaidersCallAgainADayAfterTheirCampHasGone) {
    kRaiderStatus.Set(RaiderStatus::Ended);
    // A closing time in the future is brought back to now by the first FollowRaiders. Left as it
    // was, the call would come 999 seconds too late.
    kRaiderLocationClose.Set(GameDates::CurrentDate() + 999); // a clock set back
    RadioStations::FollowRaiders();
    TrustedClock::Advance(86400);
    RadioStations::FollowRaiders();
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::Ended);
    TrustedClock::Advance(1);
    RadioStations::FollowRaiders();
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::NoContact);
    EXPECT_EQ(RunNotes::GetRadioMsg().back(), '1');
}

// Who came back after a week, in the middle of their tasks, waited another day for the story to go on.
TEST_F(RadioTest, TheRaidersCallAtOnceWhoWasAwayLongerThanTheirCamp) {
    const EventPlace& camp = kEventPlaces[kRaiderCamp];
    // The camp has 2.5 days left. After 3 days it has been gone for half a day and the status
    // stays; after 7 days it has been gone for 4.5, more than the day they wait, so they are ready
    // to call at once.
    for (const auto& [days, status] :
         {std::pair(3, int(RaiderStatus::Working)), {7, int(RaiderStatus::NoContact)}}) {
        kRaiderStatus.Set(RaiderStatus::Working);
        // The flag and the time left are set again in each round, since the round before has
        // closed the camp.
        PlayerPrefsExtend::SetInt(camp.Key("ActiveLockSave"), 1);
        TimerDestroyLocations::SetLeft(camp, 2.5f * 86400);
        TrustedClock::Advance(days * 86400);
        RadioStations::FollowRaiders();
        EXPECT_FALSE(camp.OnMap());
        EXPECT_EQ(kRaiderStatus.Get(), status) << days;
    }
}

// The camp goes ahead of the event the radio has announced but must not replace it: taking twice
// gives first the camp, then the plane crash, and then nothing is left.
TEST_F(RadioTest, WhatAStationHasToldOfComesAfterTheRaidersCamp) {
    PlayerState::Instance->SaveLVL(EventCalendar::leastLevel, false);
    kNextEvent.Set(kPlaneCrash);
    RaiderDialog::Instance->Ok(); // he answers them right after it
    EXPECT_EQ(EventCalendar::TakeChosen(), kRaiderCamp);
    EXPECT_EQ(EventCalendar::TakeChosen(), kPlaneCrash);
    EXPECT_FALSE(kNextEvent.Exists());
}

// When the camp closes after a shared raid, the aid comes next. An event already told of waits
// behind it, and if none was told of, the second take is empty.
TEST_F(RadioTest, WhatAStationHasToldOfComesThoughTheRaidersCampGoes) {
    PlayerState::Instance->SaveLVL(EventCalendar::leastLevel, false);
    const EventPlace& camp = kEventPlaces[kRaiderCamp];
    for (const bool told : {true, false}) {
        kRaiderStatus.Set(RaiderStatus::Shared);
        PlayerPrefsExtend::SetInt(camp.Key("ActiveLockSave"), 1);
        TimerDestroyLocations::SetLeft(camp, 0);
        told ? kNextEvent.Set(kVendor) : kNextEvent.Forget();
        RadioStations::FollowRaiders();
        EXPECT_FALSE(camp.OnMap());
        EXPECT_EQ(EventCalendar::TakeChosen(), kHumanitarianAid);
        EXPECT_EQ(EventCalendar::TakeChosen(), told ? std::optional(kVendor) : std::nullopt);
    }
}

// Using the broken mast only opens the repair window, and the dish stays still. After Repaired()
// it turns, counts as open and can't be used again.
TEST_F(RadioTest, AMastIsRepairedForGood) {
    Object& mast = Instantiate(*LoadTemplate("Locations/RadioStation"));
    auto& use = *mast.Get<IInteractable>();
    Run(0.1f);
    // A copy of the rotation, to be compared with before and after the repair.
    const Quat before = mast.FindPath("Dish")->transform.LocalRotation();
    use.ApplyIteraction();
    Run(0.3f);
    EXPECT_TRUE(RepairUI::Instance->window->shown);
    EXPECT_EQ(mast.FindPath("Dish")->transform.LocalRotation(), before);
    use.Repaired();
    Run(1);
    EXPECT_NE(mast.FindPath("Dish")->transform.LocalRotation(), before);
    EXPECT_TRUE(mast.Get<IMechanism>()->IsOpen());
    EXPECT_FALSE(use.CanInteract());
}
