// Places that come to the map of the world and go again, and the revenge for a broken house.
#include "core/game_dates.hpp"
#include "core/hub.hpp"
#include "core/item_names.hpp"
#include "core/move_hero.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/raider_status.hpp"
#include "core/run_notes.hpp"
#include "core/shops_state.hpp"
#include "core/visited_place.hpp"
#include "hud/rate_game.hpp"
#include "items/mails.hpp"
#include "locations/location_record.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/log.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/events/event_life.hpp"
#include "worldmap/events/instantiate_locations.hpp"
#include "worldmap/events/place_name.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/threat/raid_threat.hpp"

using namespace game;
namespace Prefs = PlayerPrefsExtend;

namespace {

// Follows event places from their choice through their time on the world map to their end, and
// checks the raid threat and the question for a rating as well. Open builds a small map with one
// hidden place for each entry of kEventPlaces; InstantiateLocations then decides in the first
// frame which of them show. What outlasts a map lies in preferences such as kNextEvent and
// kLocName, and time passes by the trusted clock, so tests change these and call Open again.
// Place, Timer and OnMap look at the latest map and need an Open before them.
struct MapOfEvents : WithHub {
    rt::Object* places = nullptr;
    InstantiateLocations* events = nullptr;

    void Level(int level) { PlayerState::Instance->SaveLVL(static_cast<float>(level)); }

    // A new map, as whenever the player leaves a place.
    void Open() {
        // The old map goes as a whole, through the wrapper's parent. A frame without time lets the
        // removal finish before a new map with the same names is built.
        if (places) {
            Destroy(places->Parent());
            world->Frame(0);
        }
        rt::Object& map = rt::Create("Map");
        places = &rt::Create("LocationParentsWrapper", &map);
        rt::Create("Home", places).Add<FindWayToLocation>();
        for (const EventPlace& kind : kEventPlaces) {
            rt::Object& place = rt::Create(kind.name, places);
            // Places start hidden, so one that is active after Open was switched on by
            // InstantiateLocations.
            place.SetActive(false);
            place.Add<FindWayToLocation>();
            place.Add<TimerDestroyLocations>();
            rt::Create("ButtonEnterLocation", &place).Add<HardandSceneNameOnBtn>().nameLocation = kind.name;
        }
        // Added last, so that the places and their timers exist, and FakeRaidersLock is set,
        // before its first frame.
        events = &map.Add<InstantiateLocations>();
        events->FakeRaidersLock = &rt::Create("FakeRaiders", places);
        world->Frame(0);
    }
    // The enum value is the index into kEventPlaces, and the name found there is also the child's
    // name on the map.
    rt::Object& Place(EventKind kind) { return *places->FindPath(kEventPlaces[kind].name); }
    TimerDestroyLocations& Timer(EventKind kind) { return *Place(kind).Get<TimerDestroyLocations>(); }
    int OnMap() {
        return static_cast<int>(std::ranges::count_if(
            kEventPlaces, [this](const EventPlace& kind) { return places->FindPath(kind.name)->Active(); }));
    }
};

} // namespace

TEST_F(MapOfEvents, WhatIsChosenIsToldOfAndComesWithTheNextMapFromLevelFive) {
    Level(4);
    kNextEvent.Set(kCarAccident);
    Open();
    EXPECT_EQ(OnMap(), 0);
    // Below level five the choice is kept, not dropped.
    EXPECT_EQ(kNextEvent.Get(), kCarAccident) << "waits";

    Level(5);
    Open();
    ASSERT_TRUE(Place(kCarAccident).Active());
    // Once the place stands, the choice is used up and the next one can be made.
    EXPECT_FALSE(kNextEvent.Exists());
    const rt::Vec3 spot = Place(kCarAccident).transform.LocalPosition();
    EXPECT_GE(glm::length(spot), 400);

    // half its life later the next is chosen, told over the radio, and not yet there
    const float life = Timer(kCarAccident).totalTimeDestroy;
    EXPECT_GE(life, 1000);
    EXPECT_LE(life, 2999);
    // Opened at once, the map chooses nothing, because the place has most of its life left.
    Open();
    EXPECT_FALSE(kNextEvent.Exists());
    rt::TrustedClock::Advance(life / 2 + 1);
    const std::string waves = RunNotes::GetRadioMsg();
    Open();
    ASSERT_TRUE(kNextEvent.Exists());
    // The new choice is made while this map opens but shows only on the next one, so the first
    // place is still alone.
    EXPECT_EQ(OnMap(), 1);
    // Waves are counted from 1 and characters of the message from 0. A '1' at that position marks
    // the wave of the chosen event.
    const auto wave = static_cast<std::size_t>(*kEventPlaces[std::size_t(kNextEvent.Get())].wave) - 1;
    EXPECT_EQ(RunNotes::GetRadioMsg()[wave], '1');
    EXPECT_EQ(Place(kCarAccident).transform.LocalPosition(), spot) << "where it was";
}

TEST_F(MapOfEvents, TheVendorAsksForTheSameUntilHeLeaves) {
    Level(5);
    kNextEvent.Set(kVendor);
    Open();
    ASSERT_TRUE(Place(kVendor).Active());
    rt::TrustedClock::Advance(2);
    EXPECT_EQ(ShopsState::Instance->GetTrader("Trader"), 1) << "a new visit, with a new offer";
    // Stands for a trade during the visit and moves the count from 1 to 2. If the next map took
    // the same visit for a new one, the count would start over.
    ShopsState::Instance->GenerateTrader("Trader");
    Open(); // he has been at home for what is asked
    rt::TrustedClock::Advance(2);
    ASSERT_TRUE(Place(kVendor).Active());
    EXPECT_EQ(ShopsState::Instance->GetTrader("Trader"), 2);
}

TEST_F(MapOfEvents, ADrawComesSoonerInNeedAndNeverOnAJourney) {
    Level(5);
    kNextEvent.Set(kPlaneCrash);
    Open();
    // Opens a map and tells whether it chose an event. The choice is forgotten at once, so that
    // each call asks afresh.
    const auto chosen = [&] {
        Open();
        const bool any = kNextEvent.Exists();
        kNextEvent.Forget();
        return any;
    };
    // A count of 4 brings no draw, while 3 does once the journey is over.
    kDieCounts.Set(4);
    EXPECT_FALSE(chosen());
    kDieCounts.Set(3);
    PlayerPrefsX::SetBool("IsMapMoving", true);
    // The journey blocks the draw but must not use up the count, which is still 3 for the next
    // call.
    EXPECT_FALSE(chosen());
    PlayerPrefsX::SetBool("IsMapMoving", false);
    EXPECT_TRUE(chosen());
    EXPECT_EQ(kDieCounts.Get(), 0);
    // Another reason for an early draw. It is reset to 0 when used, so the call after it chooses
    // nothing.
    Prefs::SetInt("CoinBuyEnergy", 1);
    EXPECT_TRUE(chosen());
    EXPECT_EQ(Prefs::GetInt("CoinBuyEnergy"), 0);
    EXPECT_FALSE(chosen());
}

TEST_F(MapOfEvents, WhatTheRadioAnnouncesComes) {
    Level(5);
    Open();
    int announced = 0;
    for (int look = 0; look < 200; ++look) {
        rt::TrustedClock::Advance(25 * 60);
        const int next = kNextEvent.Get();
        // Read before the map is opened: an event may be announced only if its place is not
        // standing already.
        const bool stood = next >= 0 && kEventPlaces[static_cast<std::size_t>(next)].OnMap();
        Open();
        if (next < 0)
            continue;
        ++announced;
        EXPECT_TRUE(!stood && Place(static_cast<EventKind>(next)).Active()) << kEventPlaces[next].name;
    }
    // Makes sure that enough looks had an announcement, since those without one are skipped above.
    EXPECT_GT(announced, 50);
}

TEST_F(MapOfEvents, OneOfAKindIsDroppedWhileItPauses) {
    Level(5);
    kNextEvent.Set(kHumanitarianAid);
    Open();
    // Runs the timer out, so that the place goes in the next frame and its pause begins.
    Timer(kHumanitarianAid).totalTimeDestroy = 0;
    world->Frame(0.1f);
    ASSERT_EQ(OnMap(), 0);
    // The minutes add up: after exactly TimeLocationPause the place is still held back, and one
    // minute later it comes. The choice is set again each time because the refused one is dropped.
    for (const auto& [minutes, comes] : {std::pair{events->TimeLocationPause, false}, {1, true}}) {
        rt::TrustedClock::Advance(minutes * 60);
        kNextEvent.Set(kHumanitarianAid);
        Open();
        EXPECT_EQ(Place(kHumanitarianAid).Active(), comes);
    }
    Timer(kHumanitarianAid).totalTimeDestroy = 0;
    world->Frame(0.1f);
    rt::TrustedClock::Advance(-1e7); // set back: it pauses no longer for that
    // After the clock was set back, the pause must not last until the old time is reached again.
    // It still holds at first and is over after its usual length and one minute.
    for (const auto& [minutes, comes] : {std::pair{0, 0}, {events->TimeLocationPause + 1, 1}}) {
        rt::TrustedClock::Advance(minutes * 60);
        kNextEvent.Set(kHumanitarianAid);
        Open();
        EXPECT_EQ(OnMap(), comes);
    }
    // Not an index of kEventPlaces. It must be passed over, and the place that stands remains the
    // only one.
    kNextEvent.Set(77); // damaged
    Open();
    EXPECT_EQ(OnMap(), 1);
}

TEST_F(MapOfEvents, TimeGoesOnWhileTheGameIsClosed) {
    const EventPlace& vendor = kEventPlaces[kVendor];
    struct Case {
        float kept;
        int away;
        float least, most;
    };
    // 1500 kept and 600 away leave 900. 700000 is longer than a vendor can last, so a new life of
    // 1000 to 2999 is drawn. 100 and 600 give -500: a life that ran out stays negative and is not
    // drawn again.
    for (const Case& c : {Case{1500, 600, 900, 900}, {700000, 0, 1000, 2999}, {100, 600, -500, -500}}) {
        EventLife(vendor).Save(c.kept);
        rt::TrustedClock::Advance(c.away);
        const float left = EventLife(vendor).Restore();
        EXPECT_GE(left, c.least);
        EXPECT_LE(left, c.most);
    }
    // He is elsewhere meanwhile, and leaves a place and the game more than once.
    const EventPlace& camp = kEventPlaces[kRaiderCamp];
    EventLife(camp).Save(86400);
    for (int i = 0; i < 2; ++i) {
        rt::TrustedClock::Advance(3600);
        // Leaving rewrites kLastLeft each hour. Both hours must still count, 86400 - 7200, and a
        // second Restore must give the same, so reading takes nothing away.
        GameDates::WriteTimestamp(kLastLeft, rt::TrustedClock::LocalNow());
    }
    EXPECT_EQ(EventLife(camp).Restore(), 86400 - 7200);
    EXPECT_EQ(EventLife(camp).Restore(), 86400 - 7200);

    camp.Forget();
    Prefs::SetFloat("SecondsTimerRaider", 86400); // of an earlier version
    rt::TrustedClock::Advance(600);
    EXPECT_EQ(EventLife(camp).Restore(), 86400 - 600);
    Prefs::SetFloat("SecondsTimerRaider", 700000);
    // For the camp, the value that is too long gives 604800 seconds, which is seven days.
    EXPECT_EQ(EventLife(kEventPlaces[kRaiderCamp]).Restore(), 604800);
    // 90061 seconds are one day, one hour, one minute and one second. Below a day the first part
    // is left out, and fractions are cut off, so 3599.9 does not show a full hour.
    EXPECT_EQ(EventLife::Countdown(90061), "01:01:01:01");
    EXPECT_EQ(EventLife::Countdown(3599.9f), "00:59:59");
}

TEST_F(MapOfEvents, APlaceGoesOnceThePlayerHasLeftIt) {
    Level(5);
    kNextEvent.Set(kRaiderCamp);
    Open();
    ASSERT_TRUE(Place(kRaiderCamp).Active());
    Prefs::SetString("LocationSaveRaider", "looted");
    kRaiderStatus.Set(RaiderStatus::SentOut);
    // Sets the timer to zero anew on each call, so that only the hero's whereabouts decide whether
    // the place may go.
    const auto goes = [&] {
        Timer(kRaiderCamp).totalTimeDestroy = 0;
        world->Frame(0.1f);
        return !Place(kRaiderCamp).Active();
    };
    // A place is kept while he is in it, and also while he is still on the way from it.
    kLocName.Set("Raider");
    EXPECT_FALSE(goes());
    kLocName.Set("Home");
    Prefs::SetString("LockNameWhereRun", "Raider"); // on his way from there
    EXPECT_FALSE(goes());
    Prefs::SetString("LockNameWhereRun", "");
    EXPECT_TRUE(goes());
    EXPECT_FALSE(Prefs::HasKey("LocationSaveRaider")) << "the next one is fresh";
    EXPECT_FALSE(Prefs::HasKey("ActiveLockSaveRaider"));
    // The raiders had been sent out when their camp went, which offends them.
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::Offended);
}

// The story sends for a new one while the last still stands there, emptied.
TEST_F(MapOfEvents, ANewPlaceIsFreshAlsoWhereHeStandsInTheOldOne) {
    Level(5);
    kNextEvent.Set(kPlaneCrash);
    Open();
    // First he is at home, so the old place goes and the new one gets another spot. Then he stands
    // in it: it cannot vanish under him, so it stays where it is but loses its saved contents.
    for (const bool standsThere : {false, true}) {
        SCOPED_TRACE(standsThere);
        const rt::Vec3 old = Place(kPlaneCrash).transform.LocalPosition();
        kLocName.Set(standsThere ? "Plane crash" : "Home");
        // Ends the old event without touching its contents. Ending the pause as well lets the same
        // kind be chosen again at once.
        Prefs::DeleteKey("ActiveLockSavePlane crash");
        EventCalendar::EndPause(kEventPlaces[kPlaneCrash]);
        Prefs::SetString("LocationSavePlane crash", "looted"); // also by who leaves it just now
        kNextEvent.Forget();                                   // other news comes first
        Open();
        EXPECT_EQ(Place(kPlaneCrash).Active(), standsThere) << "he has to be somewhere";
        kNextEvent.Set(kPlaneCrash);
        Open();
        ASSERT_TRUE(kEventPlaces[kPlaneCrash].OnMap());
        EXPECT_TRUE(Place(kPlaneCrash).Active());
        EXPECT_FALSE(Prefs::HasKey("LocationSavePlane crash"));
        EXPECT_EQ(Place(kPlaneCrash).transform.LocalPosition() == old, standsThere) << "he is taken nowhere";
    }
}

TEST_F(MapOfEvents, ACallOfRaidersWithoutACampIsRepeated) {
    Level(5);
    Open();
    EXPECT_TRUE(events->FakeRaidersLock->Active());
    kNextEvent.Forget(); // something else may have been chosen
    // Calls the raiders while no camp stands. The map has to bring one even without a choice, and
    // the second pass checks that the next map keeps it.
    kRaiderStatus.Set(RaiderStatus::Called);
    for (int i = 0; i < 2; ++i) {
        Open();
        EXPECT_TRUE(Place(kRaiderCamp).Active());
        EXPECT_FALSE(events->FakeRaidersLock->Active()) << "it has moved";
    }
}

TEST_F(MapOfEvents, TheNextHouseWaitsWhileTheLastStandsAndHisThingsComeFromThereByMail) {
    Level(5);
    // Chooses a raiders' target, opens the map and returns the name of the house, which is empty
    // if there is none.
    const auto tipOff = [this] {
        kNextEvent.Set(kRaidersTarget);
        Open();
        return kTargetName.Get();
    };
    const auto houseEightHoursLater = [this] {
        rt::TrustedClock::Advance(8 * 3600);
        for (int i = 0; i < 3; ++i) // something else may come first
            Open();
        return kTargetName.Get();
    };
    const std::string last = tipOff();
    ASSERT_NE(last, "");
    // A saved container with 2 berries, stored as the contents of the house. The berries show
    // later whether the goods were sent on when the house went.
    SaveObject body;
    body.name = "EnemyLoot\\Hero_v2";
    body.tag = "Resource";
    body.typeObject = SaveObject::Loot;
    body.itemsJson = WriteItems({NewItem(ItemName::Food_Berries, 2)});
    Prefs::SetString("LocationSaveEvent", WriteLocation({body}));
    // The house still stands, so the new tip changes neither its name nor its contents. It is kept
    // until the house is gone.
    EXPECT_EQ(tipOff(), last);
    EXPECT_EQ(Mails::Count(), 0);
    const std::string next = houseEightHoursLater();
    ASSERT_EQ(Mails::Count(), 1);
    EXPECT_EQ(Mails::At(0).number, 2);
    EXPECT_NE(next, last);
    EXPECT_NE(next, "") << "as promised";
    // The waiting tip has been used for the second house, so no third one follows.
    EXPECT_EQ(houseEightHoursLater(), "") << "once";
}

TEST_F(MapOfEvents, DamagedSpotsLeaveThePlaceWhereTheMapHasIt) {
    for (const char* text : {"", "1;2", "1,5;2;3", "a;b;c", "12.5;-3;0"}) {
        Prefs::SetString("PositionVENDOR", text);
        const auto spot = kEventPlaces[kVendor].Spot();
        // Only the last text is whole: three numbers parted by semicolons, with a point for
        // decimals. The empty text fails at its first character, so the test does not read past
        // its end.
        EXPECT_EQ(spot.has_value(), text[0] == '1' && text[2] == '.') << text;
        if (spot) {
            EXPECT_EQ(*spot, rt::Vec3(12.5f, -3, 0));
        }
    }
}

TEST_F(MapOfEvents, MadeUpNamesCanBeSpoken) {
    // The names are drawn by chance, so many of them are tried.
    for (int i = 0; i < 200; ++i) {
        const std::string name = MadeUpPlaceName();
        EXPECT_TRUE(name.size() >= 4 && name.size() <= 9 && std::isupper(name[0])) << name;
    }
}

TEST_F(MapOfEvents, EachBrokenHouseThreatensOnceAndIsPaidOrComes) {
    Prefs::SetString("NairborRoda", "Bob");
    RaidThreat::Provoke("Bob");
    EXPECT_TRUE(RaidThreat::TakeNews());
    RaidThreat::Provoke("Bob");
    // The same house must not give news twice, even after the first news was taken.
    EXPECT_FALSE(RaidThreat::TakeNews());

    RaidThreat::Begin();
    // 20.9 does not pay for 21, so gold is not rounded up. Paying 20 leaves 0.9 and ends the
    // threat.
    PlayerState::Instance->SaveGold(20.9f);
    EXPECT_FALSE(RaidThreat::BuyOff(21));
    EXPECT_TRUE(RaidThreat::Pending());
    EXPECT_TRUE(RaidThreat::BuyOff(20));
    EXPECT_FALSE(RaidThreat::Pending());
    EXPECT_LT(PlayerState::Instance->gold, 1);

    RaidThreat::Begin();
    Prefs::SetInt("randomeAttackHouse", 5);
    // The threat began at a time that now lies ahead. The wait starts over at the next homecoming:
    // a minute before five hours it still holds, and at five hours the raid has passed.
    rt::TrustedClock::Advance(-1e7); // set back
    HeroComesHome();
    EXPECT_TRUE(RaidThreat::Pending());
    rt::TrustedClock::Advance(5 * 3600 - 60);
    HeroComesHome();
    EXPECT_TRUE(RaidThreat::Pending());
    rt::TrustedClock::Advance(60);
    HeroComesHome();
    EXPECT_FALSE(RaidThreat::Pending());
    EXPECT_TRUE(PlayerPrefsX::GetBool("isRaiderAttackPassed"));
}

TEST_F(MapOfEvents, TheQuestionForARatingComesSeldom) {
    EXPECT_FALSE(RateGame::Due(2));
    EXPECT_TRUE(RateGame::Due(3));
    // A refusal puts the question off by four: from 3 to 7, and from 7 to 11.
    RateGame::Decline(3);
    EXPECT_FALSE(RateGame::Due(6));
    EXPECT_TRUE(RateGame::Due(7));
    RateGame::Decline(7);
    EXPECT_TRUE(RateGame::Due(11));
    RateGame::Decline(13); // has had his time
    EXPECT_FALSE(RateGame::Due(50));
}
