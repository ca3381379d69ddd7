// The places that come and go on the map of the world, as they ship.
#include "app/places.hpp"
#include "building/anothers_wall_object.hpp"
#include "core/device.hpp"
#include "core/game_dates.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/travel_state.hpp"
#include "locations/container_object.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "store/daily_reward_popup.hpp"
#include "worldmap/threat/raid_threat.hpp"
#include "worldmap/threat/threat_of_attack.hpp"

#include <optional>

using namespace game;
using namespace rt;

struct EventPlaces : testing::TestWithParam<const char*> {};

// Runs once for each scene named below. A box that can't be used is neither counted nor needs a
// way to it.
TEST_P(EventPlaces, HoldFourThingsToSearchAndTheWayToEachIsFree) {
    Device device;
    World world;
    UseSceneFiles(world);
    app::StartIn(GetParam());
    world.Frame(0.1f);
    world.Frame(0.1f);
    ASSERT_TRUE(TheHero::object);
    int found = 0;
    for (const auto* box : FindAll<ContainerObject>()) {
        if (!box->canInteract)
            continue;
        const Vec3 place = box->object->transform.Position();
        // A box may stand where nobody can walk, so the way leads to the nearest walkable point
        // within its reach plus 1. If there is none, the box's own position is tried.
        const auto way =
            FindPath(TheHero::object->transform.Position(),
                     NearestWalkable(place, box->MaximumInteractionDistance + 1).value_or(place));
        EXPECT_EQ(way.status, PathStatus::Complete) << box->object->Name();
        ++found;
    }
    // Counts the usable boxes, also those whose way failed, so the two checks report separately.
    EXPECT_GE(found, 4);
}
INSTANTIATE_TEST_SUITE_P(All, EventPlaces,
                         testing::Values("HumanitarianAid", "PlaneCrash", "СarAccident", "Trader"));

// Goes from the deed to its result: breaking a neighbour's wall has to bring up exactly one
// threat, shown, on the map. The neighbour's name is set by hand, since the test starts in his
// place without coming over the map.
TEST(Neighbours, ThreatenOnTheMapWhoBreaksIntoTheirStores) {
    Device device;
    World world;
    UseSceneFiles(world);
    app::StartIn("Neighbor1");
    TravelState::Instance->CurrentNeighbor = "Bob"; // as the map says
    PlayerPrefsExtend::SetString("NairborRoda", "Bob");
    world.Frame(0.1f);
    const auto walls = FindAll<AnothersWallObject>();
    ASSERT_FALSE(walls.empty());
    walls.front()->ApplyIteraction();
    rt::LoadScene("Locations");
    // A few frames for the new scene to load and its windows to start before they are looked for.
    for (int i = 0; i < 5; ++i)
        world.Frame(0.1f);
    const auto threats = FindAll<ThreatOfAttack>();
    ASSERT_EQ(threats.size(), 1u);
    FindFirst<DailyRewardPopup>()->window->Hide(); // it waits until he has seen his gift
    EXPECT_TRUE(threats.front()->window->shown);
}

TEST(Neighbours, AskAgainWhoCouldNotSayWhetherHePays) {
    Device device;
    // One visit to the map, returning whether the question was shown. Not answering means that the
    // window is never hidden before the game ends. The world sits in an optional so that it can be
    // destroyed between the two restarts.
    const auto isAsked = [&](bool answers, float goldAtTheEnd) {
        std::optional<World> world(std::in_place);
        UseSceneFiles(*world);
        app::StartIn("Locations");
        for (int i = 0; i < 5; ++i)
            world->Frame(0.1f);
        Panel& question = *FindFirst<ThreatOfAttack>()->window;
        FindFirst<DailyRewardPopup>()->window->Hide();
        const bool asked = question.shown;
        if (answers)
            question.Hide();
        // Saved at the end of the visit, so the amount matters for the next call and not for this
        // one.
        PlayerState::Instance->SaveGold(goldAtTheEnd);
        device.Save();
        device.Restart(); // first: it is killed, nobody hides the question
        world.reset();
        device.Restart();
        return asked;
    };
    PlayerPrefsExtend::SetString("NairborRoda", "Bob");
    // The calls below share this one threat and build on each other. The first goes unanswered, so
    // the second asks again, though an hour has passed. The third starts with 19 and stays silent,
    // but leaves 20 behind; the fourth therefore asks, and once that is answered the fifth
    // doesn't, with the same 20.
    RaidThreat::Provoke("Bob");
    EXPECT_TRUE(isAsked(false, 19));
    const float left = RaidThreat::SecondsLeft();
    TrustedClock::Advance(3600);
    EXPECT_TRUE(isAsked(true, 19)) << "his home was robbed, and he could no longer pay";
    EXPECT_FALSE(isAsked(true, 20)) << "he can't pay yet";
    EXPECT_TRUE(isAsked(true, 20)) << "he has earned what he lacked";
    EXPECT_FALSE(isAsked(true, 20));
    // The hour that passed has to be missing from the time left, so a repeated question must not
    // start the countdown anew.
    EXPECT_LE(RaidThreat::SecondsLeft(), left - 3600) << "asking again puts nothing off";
}

// Sets the raiders' lock with a timer that has run out, and then opens the map: that alone has to
// write today's date as the day their place closed.
TEST(Raiders, ForgetTheirQuestsWhenTheirCampGoes) {
    Device device;
    World world;
    UseSceneFiles(world);
    app::StartIn("Neighbor1");
    world.Frame(0.1f);
    PlayerPrefsExtend::SetInt("ActiveLockSaveRaider", 1);
    PlayerPrefsExtend::SetFloat("SecondsTimerRaider", 0);
    rt::LoadScene("Locations");
    for (int i = 0; i < 5; ++i)
        world.Frame(0.1f);
    EXPECT_EQ(PlayerPrefsExtend::GetInt("RaiderLocationClose"), GameDates::CurrentDate());
}
