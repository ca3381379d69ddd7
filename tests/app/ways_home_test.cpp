// By whatever way the hero comes home from elsewhere, he finds the same there.
#include "app/at_home.hpp"
#include "building/raid/location_raider_manager.hpp"
#include "building/raid/raider_movement_controller.hpp"
#include "core/game_dates.hpp"
#include "core/horde_schedule.hpp"
#include "core/location_name.hpp"
#include "core/move_hero.hpp"
#include "core/raid_countdown.hpp"
#include "core/raider_status.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "enemies/zombie_wave_control.hpp"
#include "hero/after_death.hpp"
#include "hero/player_main_character_controller.hpp"
#include "runtime/services/clock.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/threat/raid_threat.hpp"

using namespace game;

namespace {

// Brings the hero home in five ways and checks that the state of the game is the same after each.
// Elsewhere() fills the shared state with values that don't belong to home, the way is gone,
// Await() waits for the home scene, and then the values are compared. Attacks by a horde, raiders
// and a neighbour are timed beforehand, so that the news and countdowns on arrival are covered
// too. The stored values outlast a single run, so each run has to set them back before it begins.
struct WaysHome : AtHome {
    void SetUp() override { device.Restart(); }
    // Plays at most 300 frames of 1/30 s, which is ten seconds, and stops as soon as he is home,
    // so that little of the countdowns is used up.
    void Await() {
        for (int i = 0; i < 300 && rt::ActiveSceneName() != "Level01"; ++i)
            Play(1.0f / 30);
        ASSERT_EQ(rt::ActiveSceneName(), "Level01");
    }
    // Each value set or forgotten here is one that coming home has to put right. Without this a
    // way that leaves them alone would pass, because they might be correct from the run before.
    void Elsewhere(const std::string& scene) {
        Visit(scene);
        kLocName.Set("Elsewhere");
        kTimeAtHome.Forget();
        TravelState::SetCurrentLocationName(LocationName::Unknown);
        TravelState::Instance->difficulty = DifficultyType::Hard;
        TravelState::Instance->SaveTravelTransport(Transport::Moto, "Moto");
    }
    // Works only in the map scene, where this component is; the callers see to that.
    static void OnFoot() { rt::FindFirst<EnterCurrentLocation>()->LevelEnter(); }
    static void Dies() {
        PlayerMainCharacterController::Instance->Die();
        AfterDeath::GoHome();
    }
    // Counts pieces of news that contain the text. As an int it can be compared with a bool: true
    // asks for exactly one, false for none.
    int Told(const char* text) const {
        return static_cast<int>(std::ranges::count_if(
            told, [text](const std::string& news) { return news.find(text) != news.npos; }));
    }
};

} // namespace

TEST_F(WaysHome, AllLeadToTheSameHome) {
    struct Way {
        const char *name, *from;
        std::function<void()> go;
    };
    const Way ways[]{
        {"on foot, over the map", "Locations", OnFoot},
        {"through the portal", "Taun_City",
         [] {
             // Chosen by where it leads, since the town may have several exits. One must lead
             // home, as the result is dereferenced unchecked.
             const auto exits = rt::FindAll<LocationExit>(true);
             (*std::ranges::find(exits, "Level01", &LocationExit::SceneNameTo))->ExitFromLocation();
         }},
        {"after a death elsewhere", "Level02", Dies},
        {"after a death at a neighbour's", "Neighbor1",
         [] {
             // A neighbour is named so that the later check for an empty name has something to
             // clear.
             TravelState::Instance->CurrentNeighbor = "Bob";
             Dies();
         }},
        {"the game was closed", "Level01",
         [&] {
             // The game starts again on the map, and he walks home from there. Await() would
             // otherwise end at once, as this way begins in the home scene.
             Quit();
             Start("Locations");
             OnFoot();
         }},
    };
    // An attack whose time ran out 100 s ago is over. One due in 25 s is put off to 60 s, so that
    // he has time to prepare, and one due in 3700 s keeps its time.
    struct Attack {
        const char* name;
        int in; // seconds after he has set out for home
        bool over;
        float left; // until it comes, once he is there
    };
    for (const Way& way : ways)
        for (const Attack& attack :
             {Attack{"due before", -100, true, 0}, Attack{"due at once", 25, false, 60},
              Attack{"due later", 3700, false, 3700}}) {
            SCOPED_TRACE(std::string(way.name) + ", " + attack.name);
            kRaiderStatus.Set(RaiderStatus::NoContact);
            kZombieAttackTime.Forget();
            kRaideriesIsComming.Forget();
            Elsewhere(way.from);
            // The neighbour's strike is set going first and then a day of 86400 s passes, which
            // makes it due. The horde and raiders are timed after that jump; before it, all three
            // cases would be long over.
            RaidThreat::Begin();
            RaidThreat::LetThemCome(0);
            rt::TrustedClock::Advance(86400);
            HordeComesIn(attack.in);
            kRaiderStatus.Set(RaiderStatus::Offended);
            RaidersComeIn(attack.in);
            // News from the preparations must not be counted.
            told.clear();
            way.go();
            Await();
            Play(3);

            const TravelState& hub = *TravelState::Instance;
            EXPECT_EQ(hub.CurrentLocation(), "Level01");
            EXPECT_EQ(hub.CurrentNeighbor, "");
            EXPECT_EQ(hub.difficulty, DifficultyType::None);
            EXPECT_EQ(hub.travelTransport, Transport::None);
            EXPECT_EQ(kNameNextScene.Get(), "Level01");
            // The expected names come from the map's own template for home, so the test needn't
            // repeat them.
            const PlaceOfMap home = rt::LoadTemplate("Map/Place/Home")->Get<FindWayToLocation>()->MapPlace();
            EXPECT_EQ(kLocName.Get(), home.nameID);
            EXPECT_EQ(kLocNameLocalizeKey.Get(), home.LocalTerm);
            EXPECT_EQ(TravelState::GetCurrentLocationName(false), home.locationName);
            // The stamp was forgotten and a day skipped since, so 0 means it was written on
            // arrival.
            EXPECT_EQ(GameDates::SecondsSince(kTimeAtHome.key), 0);
            EXPECT_FALSE(RaidThreat::Pending()) << "a neighbour's strike is due in each case";

            const auto& horde = *ZombieWaveControl::Instance;
            const auto* raid = LocationRaiderManager::Instance.Get();
            // Nobody may be standing there in any of the cases, not even when the attack was
            // already over.
            EXPECT_EQ(horde.Left(), 0);
            EXPECT_TRUE(rt::FindAll<RaiderMovementController>().empty());
            EXPECT_EQ(horde.IsComing(), !attack.over);
            EXPECT_EQ(raid != nullptr, !attack.over);
            EXPECT_EQ(Told("A horde was here"), attack.over);
            // Any number above none will do here, while the other news must come exactly once.
            EXPECT_EQ(Told("Raiders have been") > 0, attack.over);
            EXPECT_EQ(Told("You had visitors"), !attack.over) << "the neighbour's people";
            EXPECT_EQ(Told("A horde is coming"), attack.left == 60);
            EXPECT_EQ(Told("Raiders are coming"), attack.left == 60);
            if (!attack.over) {
                // The tolerance of 5 s covers the 3 s already played at home: 60 may have become
                // 57.
                EXPECT_NEAR(horde.timeLeftToAttack, attack.left, 5);
                EXPECT_NEAR(static_cast<float>(raid->RaiderFloatSeconds), attack.left, 5);
            }
        }
}
