// Journeys over the map of the world: whatever happens on the way, who has paid arrives, and pays once.
#include "core/game_dates.hpp"
#include "core/hub.hpp"
#include "core/location_name.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/services/notifications.hpp"
#include "runtime/storage/files.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/travel/traveller.hpp"

using namespace game;
using rt::DateTime;
namespace TrustedClock = rt::TrustedClock;

namespace {

// Length of one simulated frame in seconds. It is also the resolution of every measured journey,
// which is why the expected times carry tolerances of a frame or more.
constexpr float kFrame = 0.1f;

struct TravelTest : WithHub {
    void SetUp() override {
        WithHub::SetUp();
        Map();
    }

    // Builds the scene on the hub. The tests call it again after each Restart, since the traveller
    // then has to pick up his way from what was stored. Places lie on the x axis, so from Home the
    // x value is the distance: Far is 300 units away.
    void Map() {
        rt::Create("Map", &rt::Create("MapCanvas"));
        rt::Object& places = rt::Create("LocationParentsWrapper");
        for (const auto& [name, at] :
             {std::pair{"Home", 0.f}, {"Far", 300.f}, {"Lucky Joe", 500.f}, {"Suburbs", 2500.f}}) {
            rt::Object& place = rt::Create(name, &places);
            place.transform.SetLocalPosition({at, 0, 0});
            place.Add<FindWayToLocation>().nameID = name;
        }
        rt::Create("Marker").Add<CurrentLocation>();
        rt::Create("Hero").Add<Traveller>();
        // A frame of zero length lets the new components run once without any travel time passing.
        world->Frame(0);
    }
    void Play(float seconds) {
        // The half frame absorbs the rounding of repeated float additions: Play(2) makes 20
        // frames, and Play(kFrame) exactly one.
        for (float passed = 0; passed < seconds - kFrame / 2; passed += kFrame) {
            // Clock and frame advance by the same amount, the clock first, so that the frame
            // already sees the new time.
            TrustedClock::Advance(kFrame);
            world->Frame(kFrame);
        }
    }
    // Seconds until he is there.
    float Arrives(float patience) {
        // The way is checked before a frame is played, so 0 means he was not travelling to begin
        // with, and -1 that patience ran out. A result above 0 thus proves both that he was on the
        // way and that he arrived.
        for (float passed = 0; passed < patience; passed += kFrame) {
            if (!Traveller::Instance->Way())
                return passed;
            Play(kFrame);
        }
        return -1;
    }
    static Traveller::Answer Go(const char* to, Travel by) {
        // The result of Find is dereferenced unchecked, so the name must be one that Map has
        // created.
        return Traveller::Instance->Go(*FindWayToLocation::Find(to), by);
    }
    static std::string Stands() { return CurrentLocation::Instance->Place()->nameID; }
};

} // namespace

TEST_F(TravelTest, PricesAndTimesFollowTheDistance) {
    const FindWayToLocation& far = *FindWayToLocation::Find("Far");
    struct Row {
        float distance;
        int energy, fuel;
    };
    // Below 2500 units energy is 4 per 100, cut to a whole number: 2499.4 gives 99.976, so 99.
    // From 2500 on it is a flat 93, less than just before. Fuel is distance / 40, also cut, and
    // has no ceiling.
    for (const Row& row :
         {Row{12.5f, 0, 0}, Row{300, 12, 7}, Row{2499.4f, 99, 62}, Row{2500, 93, 62}, Row{25000, 93, 625}}) {
        // The two points also differ by 5 in z, yet the times must come from the y distance alone:
        // depth does not count.
        const Fare fare = far.FareFrom({0, 0, 5}, {0, row.distance, 0});
        EXPECT_EQ(fare.energy, row.energy) << row.distance;
        EXPECT_EQ(fare.fuel, row.fuel) << row.distance;
        EXPECT_FLOAT_EQ(fare.walk, row.distance / 10);
        EXPECT_FLOAT_EQ(fare.run, row.distance / 40);
        EXPECT_FLOAT_EQ(fare.drive, row.distance / 80);
    }
    EXPECT_EQ(ConvertToTime(90.4f), "01:30");
    // Rounding to whole seconds has to come before the split into minutes, or 119.6 would not turn
    // into a clean 02:00.
    EXPECT_EQ(ConvertToTime(119.6f), "02:00");
}

// Each way takes him 300 units far, and is broken off after 2 seconds.
TEST_F(TravelTest, APaidWayArrivesWhateverTheClockSays) {
    // Quit and Pause notify the world before the time away; Kill gives no notice, so the journey
    // must survive on what was stored earlier.
    enum class Break { Kill, Quit, Pause };
    struct Row {
        const char* what;
        Travel by;
        Break way;
        double away; // seconds
        float left;  // until he arrives
    };
    // The full 300 units take 30 s on foot, 7.5 running and 3.75 driving. Time away counts as
    // travel: killed on foot leaves 30 - 2 - 10 = 18. A clock set back adds nothing: after Quit
    // the 2 seconds played still count, leaving 28, but the killed drive starts over with 3.75.
    for (const Row& row : {
             Row{"killed on foot", Travel::Walk, Break::Kill, 10, 18},
             Row{"killed while he ran", Travel::Run, Break::Kill, 1, 4.5f},
             Row{"killed while he drove", Travel::Drive, Break::Kill, 0, 1.75f},
             Row{"quit on foot", Travel::Walk, Break::Quit, 10, 18},
             Row{"quit while he ran", Travel::Run, Break::Quit, 3, 2.5f},
             Row{"arrived while away", Travel::Walk, Break::Quit, 100, 0},
             Row{"arrived long ago", Travel::Drive, Break::Kill, 1e7, 0},
             Row{"put aside", Travel::Walk, Break::Pause, 20, 8},
             Row{"put aside for long", Travel::Run, Break::Pause, 1e5, 0},
             Row{"clock set back a little", Travel::Walk, Break::Quit, -60, 28},
             Row{"clock set back a year", Travel::Walk, Break::Quit, -3e7, 28},
             Row{"clock set back a year while he drove", Travel::Drive, Break::Kill, -3e7, 3.75f},
         }) {
        SCOPED_TRACE(row.what);
        // Rows share one test, and earlier ones have moved the clock and stored a journey. Both
        // are reset before Restart, so that the hub comes up on the clean state.
        PlayerPrefsExtend::DeleteAll();
        TrustedClock::Set(DateTime::Of(2030, 5, 1, 12));
        Restart();
        Map();
        TravelState::Instance->SaveTravelTransport(Transport::Moto, "Box");
        TravelState::Instance->SetEnergy(12); // just enough: it is gone on the way
        TravelState::Instance->ChangeFuel(Transport::Moto, 7);
        Device::Save();
        ASSERT_EQ(Go("Far", row.by), Traveller::Answer::Goes);
        Play(2);
        if (row.way == Break::Quit)
            world->Quit();
        if (row.way == Break::Pause)
            world->Pause(true);
        TrustedClock::Advance(row.away);
        if (row.way == Break::Pause) {
            world->Pause(false);
        } else {
            Restart();
            Map();
        }
        EXPECT_NEAR(Arrives(200), row.left, 0.25f);
        EXPECT_EQ(kLocName.Get(), "Far");
        EXPECT_EQ(Stands(), "Far");
        EXPECT_EQ(kLocNameForeDie.Get(), "Far");
        EXPECT_FALSE(PlayerPrefsX::GetBool("IsMapMoving"));
        // Driving uses up the 7 units exactly once, even across the restart; walking and running
        // leave the fuel alone.
        EXPECT_EQ(TravelState::Instance->GetFuel(Transport::Moto), row.by == Travel::Drive ? 0 : 7);
        if (row.away >= 0 && row.away < 200) { // else it has come back
            EXPECT_NEAR(TravelState::Instance->Energy(), row.by == Travel::Run ? 0 : 12, 0.5f);
        }
        // Nothing is saved by hand here, so the arrival itself must have been stored, or he would
        // set out again.
        Restart(); // he has arrived for good
        Map();
        EXPECT_FALSE(Traveller::Instance->Way());
        EXPECT_EQ(Stands(), "Far");
    }
}

TEST_F(TravelTest, WhoCannotPayStays) {
    // One short of the 12 that running to Far costs. The refusals must take nothing, while walking
    // is free and still possible.
    TravelState::Instance->SetEnergy(11);
    EXPECT_EQ(Go("Far", Travel::Run), Traveller::Answer::NoEnergy);
    EXPECT_EQ(Go("Far", Travel::Drive), Traveller::Answer::NoFuel);
    EXPECT_FALSE(Traveller::Instance->Way());
    EXPECT_EQ(TravelState::Instance->EnergyInt(), 11);
    EXPECT_EQ(Go("Far", Travel::Walk), Traveller::Answer::Goes);
    // A second order during a journey is turned down, whatever the destination.
    EXPECT_EQ(Go("Suburbs", Travel::Walk), Traveller::Answer::Travels);
}

TEST_F(TravelTest, WhoRunsTheRestOfAWalkPaysForThatAlone) {
    TravelState::Instance->SetEnergy(50);
    Go("Far", Travel::Walk);
    Play(10); // a third of the way
    EXPECT_EQ(Traveller::Instance->RunTheRest(), Traveller::Answer::Goes);
    // After 10 s he has walked 100 units. The remaining 200 cost 8 energy, so 50 drops to 42, and
    // take 5 s at a run.
    EXPECT_NEAR(TravelState::Instance->Energy(), 42, 0.1f) << "at once";
    Restart(); // killed: he neither pays again nor walks
    Map();
    EXPECT_EQ(Traveller::Instance->RunTheRest(), Traveller::Answer::Travels);
    EXPECT_NEAR(Arrives(60), 5, 0.2f);
    EXPECT_NEAR(TravelState::Instance->Energy(), 42, 0.1f);
    EXPECT_EQ(Stands(), "Far");
}

TEST_F(TravelTest, ArrivalTellsTheRestOfTheGame) {
    kContinueChimLab.Set(true);
    kChimLabFloor.Set("bunker_03_floor2");
    // Map sets only nameID, so the location that arrival should report is given here.
    FindWayToLocation::Find("Suburbs")->locationName = LocationName::Suburbs;
    Go("Suburbs", Travel::Walk);
    EXPECT_EQ(kLockNameWhereRun.Get(), "Home");
    EXPECT_NEAR(Arrives(400), 250, 0.2f);
    EXPECT_EQ(kLockNameWhereRun.Get(), "");
    // Reaching the Suburbs keeps the lab progress; only the homecoming at the end of this test
    // clears it.
    EXPECT_TRUE(kContinueChimLab.Get());
    EXPECT_EQ(kArrivaledToBunker.Get(), 1);
    EXPECT_EQ(TravelState::GetCurrentLocationName(false), LocationName::Suburbs);
    EXPECT_FALSE(kTimeAtHome.Exists());
    Go("Lucky Joe", Travel::Walk);
    EXPECT_GT(Arrives(400), 0);
    EXPECT_EQ(TravelState::Instance->CurrentNeighbor, "Default1");
    Go("Home", Travel::Walk);
    EXPECT_GT(Arrives(400), 0);
    EXPECT_TRUE(kTimeAtHome.Exists());
    EXPECT_EQ(TravelState::Instance->CurrentNeighbor, "");
    EXPECT_EQ(kNairborRoda.Get(), "Default1") << "his neighbours remember the visit";
    EXPECT_FALSE(kContinueChimLab.Get());
    EXPECT_EQ(kChimLabFloor.Get(), "");
}

TEST_F(TravelTest, WhoPutsTheGameAsideIsToldWhenTheWalkIsOver) {
    std::string told;
    // The handler is global and the lambda holds a reference to a local, so the old one must be
    // put back before the test ends. An ASSERT_ in between would return early and skip that.
    const auto before = std::exchange(rt::Notifications::shower, [&](const auto& notification) {
        told += std::to_string(notification.id);
    });
    Go("Far", Travel::Walk);
    world->Pause(true);
    Play(5);
    world->Pause(false); // he looks in
    Play(5);
    world->Pause(true);
    Play(19);
    // 5 + 5 + 19 = 29 of the 30 seconds have passed. The notice planned at the first pause must
    // not add a second one, so the id appears once after the next 2 seconds.
    EXPECT_EQ(told, "");
    Play(2);
    EXPECT_EQ(told, "1000");
    EXPECT_EQ(Stands(), "Far");
    Go("Home", Travel::Walk);
    world->Quit(); // what waits then may be left to the desktop
    Play(31);
    EXPECT_EQ(told, "10001000");
    rt::Notifications::shower = before;
}
