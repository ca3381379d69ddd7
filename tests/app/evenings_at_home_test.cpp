// Twenty-seven days of somebody who ends each evening at home: time goes on for all that the map promised.
#include "app/whole_story.hpp"
#include "core/game_dates.hpp"
#include "core/move_hero.hpp"
#include "core/player_state.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/location_exit.hpp"

#include <map>

using namespace game;

namespace {

// Plays the days with real scene changes: the helpers leave a place, look at the map and enter
// another, and seen lasts over all of them.
struct Evenings : WholeStory {
    std::map<std::string, std::int64_t> seen; // the places by chance: since when they stand on the map

    void SetUp() override {
        WholeStory::SetUp();
        Device::TellStory(false);
        Start("Level01");
        PlayerState::Instance->SaveLVL(5, false);
    }
    // Gives the change up to 300 steps of 0.05, 15 seconds in all. A failed assertion ends only
    // this helper, so the test's loop has to ask for fatal failures itself.
    void Reach(const std::string& scene) {
        for (int i = 0; i < 300 && rt::ActiveSceneName() != scene; ++i)
            Play(0.05f);
        Play(0.2f);
        ASSERT_EQ(rt::ActiveSceneName(), scene);
    }
    void LeaveForTheMap() {
        for (LocationExit* exit : rt::FindAll<LocationExit>())
            if (exit->SceneNameTo == "Locations")
                exit->ExitFromLocation();
        Reach("Locations");
        LookAtTheMap();
    }
    void Enter(const char* place) {
        FindWayToLocation::Find(place)->SetCurLocationReset();
        // Read before LevelEnter, while the map with its entrance is still there.
        const std::string scene = FindWayToLocation::Find(place)->Entrance()->nameLocation;
        rt::FindFirst<EnterCurrentLocation>()->LevelEnter();
        Reach(scene);
    }
    void LookAtTheMap() {
        for (const EventPlace& place : kEventPlaces) {
            if (!place.OnMap() || !place.ComesByChance()) {
                // Forgotten when it goes, so that a place that comes back starts with a new date.
                seen.erase(place.name);
                continue;
            }
            const int now = GameDates::CurrentDate();
            // try_emplace keeps the first date: seen since 100 and still there at 102, it has
            // stood for 2, which mostLife must allow.
            const auto since = seen.try_emplace(place.name, now).first->second;
            EXPECT_LE(now - since, place.mostLife) << place.name;
        }
    }
};

} // namespace

// Each day begins and ends at home, with a trip to the map between. A raid shows as a change from
// Offended to RaidOver and is looked for twice a day, on the way to the map and over the night.
TEST_F(Evenings, TheRaidersCallOfferLeaveAndCallAgain) {
    int calls = 0, raids = 0, events = 0;
    for (int day = 0; day < 27 && !HasFatalFailure(); ++day) {
        SCOPED_TRACE(day);
        if (Status() == RaiderStatus::NoContact) {
            AnswerTheirCall();
            ++calls;
        }
        const int before = Status();
        LeaveForTheMap();
        raids += before == RaiderStatus::Offended && Status() == RaiderStatus::RaidOver;
        if (calls % 2 == 1 &&
            Status() == RaiderStatus::Called) { // each second time he takes their tip and shares nothing
            Enter("Raider");
            DoTheirTasks();
            LeaveForTheMap();
        }
        // Counts places per day, so one that stands for three days adds three.
        events += static_cast<int>(seen.size());
        Enter("Home");
        const int evening = Status();
        // The game is closed before the clock moves on, so that the day passes while he is away.
        world->Quit();
        world->Frame(0.05f);
        rt::TrustedClock::Advance(86400);
        HeroComesHome(); // a closed game counts as away
        Device::Save();
        raids += evening == RaiderStatus::Offended && Status() == RaiderStatus::RaidOver;
        Start("Level01");
    }
    EXPECT_GE(calls, 4);
    EXPECT_GE(raids, 2);
    EXPECT_GT(events, 5);
}
