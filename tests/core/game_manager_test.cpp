// The hub: the player's state over restarts, the world's time, changes of scene.
#include "characters/base_character_controller.hpp"
#include "core/event_manager.hpp"
#include "core/game.hpp"
#include "core/hints.hpp"
#include "core/location_name.hpp"
#include "core/messenger.hpp"
#include "core/offers_condition.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "enemies/fauna_movement_controller.hpp"
#include "hub.hpp"

#include "core/game_manager.hpp"
#include "inventory/object_saver_loader.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "store/store.hpp"
#include "store/store_packs.hpp"

using namespace game;

namespace {

// Runs on a hub without scene files. Go changes the scene and lets two frames of no length pass,
// so that the change is done while the time of day stays put.
struct Hub : WithHub {
    void Go(const std::string& scene) {
        rt::LoadScene(scene);
        world->Frame(0);
        world->Frame(0);
    }
};

// Counts how often it is told to refresh, whichever bus the call comes from.
struct GoldLabel : rt::Component {
    int refreshed = 0;
    void Refresh() { ++refreshed; }
    DESCRIBE(GoldLabel, (rt::Component))
};

// Stores the place the hub names at the moment of saving, which shows whether saving comes before
// the change of place or after it.
struct SavedChest : ObjectSaverLoader {
    void Save() override {
        PlayerPrefsExtend::SetString("Chest", "in " + GameManager::Instance->CurrentLocation());
    }
    DESCRIBE(SavedChest, (ObjectSaverLoader))
};

struct WeakEnemy : BaseCharacterController {
    DESCRIBE(WeakEnemy, (BaseCharacterController))
};

} // namespace

TEST_F(Hub, NewGameHasItsFirstValues) {
    EXPECT_EQ(hub().gold, 25);
    EXPECT_EQ(hub().HP, 100);
    EXPECT_EQ(hub().LVL, 1);
    EXPECT_EQ(hub().points, 1);
    EXPECT_EQ(hub().Reanimator(), 1);
    EXPECT_EQ(hub().Energy(), 100);
    EXPECT_EQ(hub().travelTransport, Transport::None);
    EXPECT_EQ(hub().LocalTime.ToText(), "09:50");
    EXPECT_EQ(hub().GetCurrentLocationName(true), LocationName::Home);
    EXPECT_GE(hub().SceneOptionsList.size(), 22u); // places are added now and then
}

TEST_F(Hub, ValuesOutliveAKillAfterAPause) {
    hub().SaveGold(40.5f);
    hub().SaveRadiation(30);
    // With 30 of radiation there is room for 70 of health, so the 80 comes back as 70.
    hub().SaveHP(80); // health and radiation share 100
    hub().SaveHunger(12);
    hub().SaveWater(13);
    // The new level brings 3 points on top of the first one, hence the 4 expected below.
    hub().SaveLVL(2);
    hub().SaveExperience(77);
    hub().SaveReanimator(4);
    hub().SetReputation(5);
    hub().SetEnergy(50);
    hub().ChangeFuel(Transport::Moto, 20);
    hub().SaveTravelTransport(Transport::HangGlider, "Wing");
    hub().SetCurrentTimeOfDay(0.75f);
    const auto born = hub().dateLiveInGame();
    // A pause writes everything to the disk. The gold of 0 saved after it is lost in the restart,
    // and 40.5 comes back.
    world->Pause(true);
    hub().SaveGold(0); // after the last flush
    // The old world and its hub are destroyed here, so references taken from it before are dead
    // and the checks use the new hub.
    GameManager& again = Restart();
    EXPECT_EQ(again.gold, 40.5f);
    EXPECT_EQ(again.HP, 70);
    EXPECT_EQ(again.radiation, 30);
    EXPECT_EQ(again.hunger, 12);
    EXPECT_EQ(again.water, 13);
    EXPECT_EQ(again.LVL, 2);
    EXPECT_EQ(again.points, 4);
    EXPECT_EQ(again.Experience, 77);
    EXPECT_EQ(again.Reanimator(), 4);
    EXPECT_EQ(again.Reputation(), 5);
    EXPECT_EQ(again.Energy(), 50);
    EXPECT_EQ(again.fuelMoto, 20);
    EXPECT_EQ(again.travelTransport, Transport::HangGlider);
    EXPECT_EQ(again.travelTransportName, "Wing");
    // Three quarters of a day are 18 hours.
    EXPECT_EQ(again.LocalTime.Hours, 18);
    EXPECT_EQ(again.dateLiveInGame().ticks, born.ticks);
    EXPECT_EQ(GameManager::TimeRodaSaveOnDevice(), GameManager::CurrentDate());
}

TEST_F(Hub, ExperienceBringsLevelsWithoutAScreen) {
    hub().SaveHP(40);
    // Passes two levels in one go: levels 1 and 2 cost 1100 together, which leaves 100 of the
    // 1200. The new level also fills health up from 40.
    hub().AddExperience(1200);
    EXPECT_EQ(hub().LVL, 3);
    EXPECT_EQ(hub().Experience, 100);
    EXPECT_EQ(hub().HP, 100);
    // At level 3 the next level costs 700. 650 isn't enough, while the 750 below gives level 4
    // with 50 left over.
    PlayerPrefsExtend::SetFloat("Experience", 650); // stored while only a screen gave levels
    Device::Save();
    EXPECT_EQ(Restart().LVL, 3);
    PlayerPrefsExtend::SetFloat("Experience", 750);
    Device::Save();
    EXPECT_EQ(Restart().LVL, 4);
    EXPECT_EQ(hub().Experience, 50);
}

TEST_F(Hub, DamagedNumbersAreBroughtBackWithinBounds) {
    // Close to the largest float but still finite. It fits no int, so a plain conversion of it
    // would be undefined.
    constexpr float huge = 3e38f;
    for (const float absurd : {huge, -huge}) {
        for (const char* key : {"Gold", "HP", "LVL", "Experience", "Radiation", "Hunger", "Water",
                                "CurrentEnergy", "FuelMoto", "SpeedAccelerator"})
            PlayerPrefsExtend::SetFloat(key, absurd);
        // These are stored as whole numbers, so they get the ends of the range of int instead.
        // Adding to the upper one or negating the lower one would overflow.
        for (const char* key : {"Points", "Reanimator", "Reputation", "SpeedAcceleratorDate"})
            PlayerPrefsExtend::SetInt(key, absurd > 0 ? std::numeric_limits<int>::max()
                                                      : std::numeric_limits<int>::min());
        Device::Save();
        GameManager& again = Restart();
        for (const float percent : {again.HP, again.radiation, again.hunger, again.water, again.Energy()})
            EXPECT_TRUE(percent >= 0 && percent <= 100) << percent;
        EXPECT_GE(again.gold, 0);
        EXPECT_LT(again.Experience, again.ExperienceForLevel());
        // The 1 added to reputation and reanimators lets a value of 0 meet the bound of 1 in the
        // round of huge values.
        for (const int count : {again.LVL, again.points, again.Reputation() + 1, again.Reanimator() + 1})
            EXPECT_GE(count, absurd > 0 ? 1 : 0);
        EXPECT_LE(again.fuelMoto, again.tankMoto);
        EXPECT_GE(again.Get(Booster::SpeedAccelerator).date, 0);
    }
}

TEST_F(Hub, QuitStoresTheTimeOfDay) {
    hub().SetCurrentTimeOfDay(0.5f);
    hub().UpdateWorldTime();
    world->Quit();
    EXPECT_TRUE(device.Logged("Date in game 12:00"));
    EXPECT_EQ(Restart().LocalTime.Hours, 12);
    // The clock stands still during the test, so the time stored on quitting equals the present
    // one to the second.
    EXPECT_EQ(GameManager::ReadTimestamp("sysString", {}).ToUnix(), GameManager::CurrentDate());
}

TEST_F(Hub, DayHasItsLengthInEveryScene) {
    // The number is the part of a day that 720 seconds make up: none in the menu, a quarter on the
    // map, where a day lasts 2880 seconds, and half in a level, where it lasts 1440.
    for (const auto& [scene, part] : {std::pair{"MainMenu", 0.f}, {"Locations", 0.25f}, {"Level01", 0.5f}}) {
        Go(scene);
        hub().SetCurrentTimeOfDay(0);
        world->Frame(720);
        EXPECT_FLOAT_EQ(hub().CurrentTimeOfDay(), part) << scene;
    }
    hub().SetCurrentTimeOfDay(0.9995f);
    // In a level 1.44 seconds are a thousandth of a day, so the sum is 1.0005. The new day starts
    // at exactly 0 and the 0.0005 is dropped.
    world->Frame(1.44f);
    EXPECT_EQ(hub().CurrentTimeOfDay(), 0); // not what was left over
}

TEST_F(Hub, EnergyComesBackByTheClock) {
    struct Case {
        float energy;
        double seconds;
        float expected;
    };
    // One point takes 300 seconds: 600 give 2, and 3000 would give 10 but stop at the limit of
    // 100. A clock set back by six hours takes nothing away, and 150 is cut to 100 at once.
    for (const Case& c :
         {Case{40, 600, 42}, Case{99.5f, 3000, 100}, Case{10, -6 * 3600, 10}, Case{150, 0, 100}}) {
        // Setting the energy also starts its count anew, so the clock moved by the case before
        // doesn't matter.
        hub().SetEnergy(c.energy);
        rt::TrustedClock::Advance(c.seconds);
        EXPECT_FLOAT_EQ(hub().Energy(), c.expected);
    }
}

TEST_F(Hub, ValuesKeepTheirLimits) {
    // A new game has 1 point, so taking 5 has to stop at 0.
    hub().ChangePoints(-5);
    EXPECT_EQ(hub().points, 0);
    hub().SetReputation(-1);
    EXPECT_EQ(hub().Reputation(), 0);
    hub().ChangeFuel(Transport::Moto, 100);
    // 64 is what the tank holds, and the rest of the 100 is lost.
    EXPECT_EQ(hub().GetFuel(Transport::Moto), 64);
    hub().ChangeFuel(Transport::Moto, -100);
    EXPECT_EQ(hub().GetFuel(Transport::Moto), 0);
    // Having no transport means having no tank, and adding fuel to it must do no harm.
    hub().ChangeFuel(Transport::None, 5);
    EXPECT_EQ(hub().GetTank(Transport::None), 0);

    int all = 0;
    for (int level = 1; level < 100; ++level) {
        // Emptied before each level, so that what is there after SaveLVL is what this level gave.
        // The sum over levels 1 to 99 guards the whole table at once.
        hub().ChangePoints(-1000);
        hub().SaveLVL(float(level));
        all += hub().points;
    }
    EXPECT_EQ(all, 137);
}

TEST_F(Hub, ExperienceIsDoubledWhileTheBoosterRuns) {
    int shown = 0;
    hub().ExperienceAdded.Add([&](int added) { shown = added; });
    hub().AddExperience(10);
    // A negative amount is ignored, so the experience stays at 10.
    hub().AddExperience(-3);
    EXPECT_EQ(hub().Experience, 10);
    // The booster runs for 60 seconds. Within them 10 counts as 20, which is also what the
    // listener is told; a second past the end it is 10 again.
    hub().SetExperienceTime(rt::TrustedClock::LocalNow().Plus(60));
    hub().AddExperience(10);
    EXPECT_EQ(hub().Experience, 30);
    EXPECT_EQ(shown, 20);
    rt::TrustedClock::Advance(61);
    hub().AddExperience(10);
    EXPECT_EQ(hub().Experience, 40);
}

TEST_F(Hub, DamagedTextsCountAsTheirDefaults) {
    // A date that can't be read means no booster, so the experience isn't doubled.
    PlayerPrefsExtend::SetString("ExperienceTime", "yesterday");
    hub().AddExperience(10);
    EXPECT_EQ(hub().Experience, 10);
    // Two characters are too few for a list of seven. The stored text isn't kept as the beginning
    // of the new one.
    PlayerPrefsExtend::SetString("RadioMsg", "01");
    hub().RadioMsg(RadioWave::Trader, 1);
    EXPECT_EQ(hub().GetRadioMsg(), "1100011");
    PlayerPrefsExtend::SetString("sysString", "never");
    EXPECT_EQ(GameManager::ReadTimestamp("sysString", rt::DateTime::Of(2001, 2, 3)).Split().year, 2001);
    // 7 names no transport, so the restart falls back to none. The level stored beside it is too
    // large for an int and must not stop the hub from starting.
    PlayerPrefsExtend::SetInt("TravelTransport", 7);
    PlayerPrefsExtend::SetFloat("LVL", 1e30f);
    Device::Save();
    EXPECT_EQ(Restart().travelTransport, Transport::None);
}

TEST_F(Hub, RecentDeathsAreCounted) {
    EXPECT_EQ(hub().GetDiedStraight(10), 0);
    // Deaths are noted from the oldest to the newest, as they would happen. Within ten minutes lie
    // those of 3 and 1 minutes ago, but not the one of 20.
    for (const double minutesAgo : {20, 3, 1})
        hub().SetDeadTime(rt::TrustedClock::LocalNow().Plus(-60 * minutesAgo));
    EXPECT_EQ(hub().GetDiedStraight(10), 2);
    // Ending the collection also forgets the deaths noted so far.
    hub().StopCollectData();
    EXPECT_EQ(hub().GetDiedStraight(10), 0);
    EXPECT_EQ(hub().CollectDeadsData, 0);
}

TEST_F(Hub, ChangeOfSceneSavesUnderTheOldPlace) {
    hub().SetCurrentLocation("Level01");
    rt::Create("Chest").Add<SavedChest>();
    // The hub has to save the objects of the scene before it changes the current place. In the
    // other order the chest would be stored under Level02.
    hub().LoadScene("Level02");
    world->Frame(0);
    // The way leads through a scene in between, and the real destination waits in the store under
    // NameNextScene.
    EXPECT_EQ(rt::ActiveSceneName(), "IntermediateScene");
    EXPECT_EQ(PlayerPrefsExtend::GetString("Chest"), "in Level01");
    EXPECT_EQ(PlayerPrefsExtend::GetString("NameNextScene"), "Level02");
    EXPECT_EQ(hub().CurrentLocation(), "Level02");
    EXPECT_EQ(hub().PreviousLocation(), "Level01");
}

TEST_F(Hub, StoreOpensWhereverItIsAskedFor) {
    // The fixture loads scenes empty. The store needs its real scene, so the files are switched on
    // for this test.
    rt::UseSceneFiles(*world);
    hub().object->Add<StorePacks>();
    for (const auto& [section, category] :
         {std::pair{"coins", "Gold"}, {"medicine", "Medicine"}, {"fuel", "Fuel"}, {"other", "Boosters"}}) {
        // The section is the caller's word and the category the store's own, so each pair checks
        // the translation between them.
        Game::OpeningStore("Bagpack", section);
        world->Frame(0.01f);
        ASSERT_TRUE(Store::Instance);
        EXPECT_EQ(Store::Instance->GetCategory(), category);
        EXPECT_TRUE(Store::Instance->mainMenuStore->shown);
        // The first button found under the store is the one that closes it. Closing hides the menu
        // and keeps the object, so the four rounds share one store.
        Store::Instance->object->GetInChildren<rt::Button>()->onClick.Invoke();
        EXPECT_FALSE(Store::Instance->mainMenuStore->shown);
    }
    EXPECT_EQ(rt::FindAll<Store>().size(), 1u);
    rt::DestroyNow(Store::Instance->object); // went with its scene
    // No frame runs in between: a store that was destroyed has to be made anew within the call
    // itself.
    Game::OpeningStore("Bagpack", "coins");
    EXPECT_TRUE(Store::Instance);
}

TEST_F(Hub, SecondHubGoesWithItsObject) {
    hub().SaveGold(7);
    rt::Ref<rt::Object> copy = rt::Create("GameManager");
    copy->Add<GameManager>();
    // The copy removes its whole object in its first frame and must not touch the values of the
    // first hub.
    world->Frame(0);
    EXPECT_FALSE(copy);
    EXPECT_EQ(hub().gold, 7);
}

TEST_F(Hub, GoldIsBroadcast) {
    // Both buses lead to the same counter, so a change sent over the two of them at once would
    // count double. Gold and level raise it by one each.
    GoldLabel& panel = rt::Create("Panel").Add<GoldLabel>();
    Messenger<>::AddListener<&GoldLabel::Refresh>("UPDATE_COIN_ENERGY", panel);
    EventManager::StartListening<&GoldLabel::Refresh>(game::Events::ChangeCountBlueprintsNotLearning, panel);
    hub().SaveGold(1);
    EXPECT_EQ(panel.refreshed, 1);
    hub().SaveLVL(2);
    EXPECT_EQ(panel.refreshed, 2);
}

TEST_F(Hub, HomeIsClearedWhenOnlyAnimalsAreLeft) {
    Go("Level01");
    EXPECT_TRUE(OffersCondition::WasInHomeLocation());
    auto& settings = rt::Create("Location").Add<LocationSettings>();
    auto& zombies = settings.EnemyBaseControllers;
    for (int i = 0; i < 3; ++i)
        rt::Create("Enemy").Add<WeakEnemy>();
    world->Frame(0); // they come into the list by themselves
    ASSERT_EQ(zombies.size(), 3u);
    // This component is what makes the third one an animal. It is added after the enemy entered
    // the list, so the hub has to look again later.
    zombies[2]->object->Add<FaunaMovementController>();
    // Nine seconds pass in steps of one, which gives the hub time to count the animals.
    for (int i = 0; i < 9; ++i)
        world->Frame(1);
    EXPECT_EQ(hub().RedDeerCount, 1);
    // One enemy is still alive beside the animal, so home isn't cleared yet.
    zombies[0]->Die();
    EXPECT_FALSE(OffersCondition::WereHomesEnemiesKilled());
    // The dead one is taken out, so index 0 now means the second enemy. After its death just the
    // animal is left.
    zombies.erase(zombies.begin());
    zombies[0]->Die();
    EXPECT_TRUE(OffersCondition::WereHomesEnemiesKilled());
}

TEST_F(Hub, FirstVisitOfABunkerIsNoted) {
    // Each of the two scenes leaves its own mark in the store, one by the presence of a key and
    // the other by its value.
    Go("CKS");
    EXPECT_TRUE(PlayerPrefsExtend::HasKey("ArrivaledToBunker"));
    Go("TipOffFromRaiders");
    EXPECT_EQ(PlayerPrefsExtend::GetInt("WasEnteredInRaidsLocation"), 1);
}

TEST_F(Hub, BeginnersHintsEndWithLevelThree) {
    Hints::Ask(Hint::Yucca);
    // The default is true, so a false answer proves that asking for the hint really stored
    // something.
    EXPECT_FALSE(PlayerPrefsX::GetBool("HintYucca", true));
    hub().SaveLVL(3);
    Device::Save();
    // Hints of the first levels are settled when the hub starts at level 3, so the level must be
    // on the disk before the restart.
    Restart();
    EXPECT_TRUE(PlayerPrefsX::GetBool("HintYucca"));
    EXPECT_TRUE(PlayerPrefsX::GetBool("Hint_Joystic"));
    EXPECT_FALSE(Hints::Done(Hint::Horde)) << "nobody has told him yet what comes to his home";
}

TEST_F(Hub, ObjectsAreGatheredByTag) {
    EXPECT_EQ(GameManager::GetParentOfTag(""), nullptr);
    rt::Object* parent = GameManager::GetParentOfTag("Enemy");
    EXPECT_EQ(GameManager::GetParentOfTag("Enemy"), parent);
    // The parent is remembered between calls, so after its destruction the next call must notice
    // that and make a new one, not hand out a dead pointer.
    rt::DestroyNow(parent);
    parent = GameManager::GetParentOfTag("Enemy");
    ASSERT_TRUE(parent);
    EXPECT_EQ(parent, rt::FindObject("Enemy"));
    rt::DestroyNow(parent);
    // Has the right name but sits under another object. A parent for gathering has to stand at the
    // top of the scene.
    const rt::Object& bar =
        rt::Create("Enemy", &rt::Create("Hud")); // what is gathered there would hide with it
    EXPECT_NE(GameManager::GetParentOfTag("Enemy"), &bar);
}
