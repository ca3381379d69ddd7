// The daily horde at home, as it ships.
#include "app/at_home.hpp"
#include "app/window_events.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/attacked_while_away.hpp"
#include "core/horde_schedule.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/ui_assistant.hpp"
#include "enemies/additional_controller_zombie_wave.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/zombie_wave_control.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/container_object.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "sound/background_music.hpp"

using namespace game;
using rt::Vec3;

namespace {

// Stores when the horde is due, enters the home scene, lets time pass and checks the wave control,
// the stored flags, the buildings and the messages gathered in told. The due time has to be stored
// with AttackIn before the scene is entered or entered again, and LetItCome then skips the last
// minute. Time passes in two ways: Play runs frames, which count the wave's timer down, while
// TrustedClock::Advance is time without frames, which is made up for when the game resumes. Stored
// keys outlast a single round, so tests that loop clear those that would falsify the next one.
constexpr const char* kNeverLeft = "isHomeLocationFirstExit";

struct Horde : AtHome {
    static ZombieWaveControl& Control() { return *ZombieWaveControl::Instance; }
    // The fraction is cut off, as HordeComesIn gets whole seconds. A negative value puts the
    // attack in the past, so it is overdue when he enters.
    static void AttackIn(double seconds) { HordeComesIn(static_cast<int>(seconds)); }
    // Due when he came: it leaves him a minute.
    void LetItCome() {
        EXPECT_EQ(Control().Left(), 0);
        // Call it within five seconds of the timer being set to its last minute. Setting the timer
        // to 0 then saves playing that minute out.
        EXPECT_GT(Control().timeLeftToAttack, 55);
        Control().timeLeftToAttack = 0;
        Play(0.1f);
        // A failed ASSERT leaves only this helper; the test that called it goes on.
        ASSERT_GT(Control().Left(), 0);
    }
    // Takes a built object into moving mode and closes the mode without choosing a new place, so
    // it stands where it stood but has been through the whole change. The object needs a
    // BuildingController among its children.
    static void TakeUpAndPutBack(const rt::Object& built) {
        UIAssistant::OpenBuildingWnd(false, int(BuildingAssistant::Types::Furniture));
        BuildingAssistant& base = *BuildingAssistant::Instance;
        built.GetInChildren<BuildingController>()->SelectObject();
        base.MoveCurrentBuildingItemGameObject();
        ASSERT_EQ(base.currentBuildingMode, BuildingAssistant::BuildingModes::Update);
        base.HideBuildingMode();
    }
    void Kill() {
        PlayerMainCharacterController::Instance->TakeDamage({100000, DamageType::EatWater, "Hunger"});
    }
    // Until none is left; they don't see him. Seconds.
    float SeeItOut() {
        float seconds = 0;
        // The cap of 600 ends the loop if one of them is stuck. The callers ask for less than 400
        // or 250 seconds, so a stuck horde fails there instead of hanging the run.
        for (; Control().Left() > 0 && seconds < 600; seconds += 1) {
            // Set anew before each second, so it holds even if something clears it while the
            // frames run.
            PlayerMainCharacterController::IsInvisibleGenomActive = true;
            Play(1);
        }
        return seconds;
    }
};

} // namespace

TEST_F(Horde, ComesOnceForEachAttackTimeAndOnlyToWhoHasBeenOut) {
    struct Case {
        const char* name;
        std::optional<double> attackIn; // seconds; none: no attack is planned
        int neverLeft;                  // -1: nothing stored
        bool comes;
    };
    for (const Case& c : {
             Case{"nothing planned", {}, 0, false},
             Case{"too early", 100, 0, false},
             Case{"he never left home", -5, 1, false},
             Case{"while he was in another place", -5, 0, true},
             Case{"nothing known of his first steps", -5, -1, true},
         }) {
        SCOPED_TRACE(c.name);
        // What one case stores would reach the next: the case with nothing planned never calls
        // AttackIn and relies on the attack time being gone.
        for (const char* key :
             {kNeverLeft, kZombieAttackTime.key, kZombieAttackFought.key, kZombieWaveComeIn.key})
            PlayerPrefsExtend::DeleteKey(key);
        // With -1 the key stays missing, which is not the same as a stored 0.
        if (c.neverLeft >= 0)
            PlayerPrefsExtend::SetInt(kNeverLeft, c.neverLeft);
        if (c.attackIn)
            AttackIn(*c.attackIn);
        Enter();
        // Being on its way is not enough: with 100 seconds to go it may be coming, but it doesn't
        // count here until at most 60 are left.
        EXPECT_EQ(Control().IsComing() && Control().timeLeftToAttack <= 60, c.comes);
        if (c.comes)
            LetItCome();
        Enter(); // he has left meanwhile
        EXPECT_EQ(Control().Left(), 0) << "it came already";
    }
}

TEST_F(Horde, ComesNearerWhileTheGameRestsButNotWithoutItsLastWarning) {
    struct Case {
        double attackIn, rests; // seconds
        float left;
        std::size_t told;
    };
    // The clock gets five seconds more than rests. 62 - 25 leaves 37; its warning fell in the
    // first Play(5), at 60, and is cleared below, so none is told again. 3600 - 3595 would leave
    // 5, but no warning has been given yet, so the timer is put at 60 and one message comes.
    for (const Case& c :
         {Case{3600, 3500, 100, 0}, Case{62, 20, 37, 0}, Case{3600, 3590, 60, 1}, Case{3600, 5000, 60, 1}}) {
        SCOPED_TRACE(c.rests);
        AttackIn(c.attackIn);
        Enter();
        Play(5);
        world->Pause(true);
        rt::TrustedClock::Advance(c.rests + 5);
        told.clear();
        world->Pause(false);
        Play(1);
        EXPECT_NEAR(Control().timeLeftToAttack, c.left, 7);
        EXPECT_EQ(told.size(), c.told);
    }
    LetItCome();
    Control().DestroyAllZombies();
    Play(0.1f);
    // Resuming is when the timer is brought up to date, so this is where a wave already fought
    // could start again.
    world->Pause(true);
    world->Pause(false);
    Play(1);
    EXPECT_EQ(Control().Left(), 0) << "none comes twice";
    // The flag is for a base that was left to the horde, as when the hero dies; a wave that ended
    // with him at home doesn't set it.
    EXPECT_FALSE(kZombieWavePassed.Get());
}

TEST_F(Horde, ComesNearerWhileTheLaptopIsClosed) {
    app::WindowEvents window;
    const auto frames = [&](int count) {
        for (int i = 0; i < count; ++i) {
            rt::TrustedClock::Advance(0.2); // a slow machine's count half the time they take
            world->Frame(0.1f);
            window.NoticeSleep();
        }
    };
    AttackIn(3600);
    Enter();
    frames(400);
    // 400 frames take 80 seconds on the clock but count 40 in the game: 3600 - 40 = 3560.
    EXPECT_NEAR(Control().timeLeftToAttack, 3560, 1) << "slow frames are no sleep, however many";
    rt::TrustedClock::Advance(1800);
    frames(1);
    // Once a sleep is noticed, the clock decides, and the 40 seconds lost to slow frames are made
    // up too: 3600 - 80 - 1800 = 1720.
    EXPECT_NEAR(Control().timeLeftToAttack, 1720, 1);
    rt::TrustedClock::Advance(86400);
    frames(1);
    EXPECT_NEAR(Control().timeLeftToAttack, 60, 1) << "it was due";
}

TEST_F(Horde, StrikesWhoLeavesInsteadOfFighting) {
    for (const bool hasBrokenIn : {false, true}) {
        AttackIn(-1);
        Enter();
        if (hasBrokenIn)
            Build(ItemName::Building_Wall1, 13, 9, Cell::Positions::Left).durability = -2;
        Model().SaveCollection();
        LetItCome();
        // Drops the warnings of the attack itself, so that only the report on his return is
        // counted.
        told.clear();
        ComeHome();
        EXPECT_FALSE(kZombieWavePassed.Get()) << "the base shows it already";
        Play(4);
        EXPECT_EQ(Control().Left(), 0);
        // An ASSERT, since told[0] is read next and must exist.
        ASSERT_EQ(told.size(), 1u);
        EXPECT_EQ(told[0], hasBrokenIn ? "A horde has been at your home!"
                                       : "A horde was here, but it has broken nothing");
    }
}

TEST_F(Horde, IsAnnouncedCrossesTheBaseAndIsOver) {
    // Two seconds more than the last minute: entering tells nothing yet, and five seconds later 57
    // are left and the warning is out. 5 + 58 = 63 seconds then carry it past its arrival.
    AttackIn(62);
    Enter();
    EXPECT_TRUE(told.empty());
    rt::Random::Seed(5);
    // Seven walls on each of four sides, from 10 to 16 one way and from 8 to 14 the other.
    for (int i = -3; i <= 3; ++i) { // walls all round the middle of the yard
        Build(ItemName::Building_Wall1, 13 + i, 8, Cell::Positions::Left);
        Build(ItemName::Building_Wall1, 13 + i, 14, Cell::Positions::Right);
        Build(ItemName::Building_Wall1, 10, 11 + i, Cell::Positions::Bottom);
        Build(ItemName::Building_Wall1, 16, 11 + i, Cell::Positions::Top);
    }
    Redraw();
    Play(5);
    EXPECT_EQ(told.size(), 1u) << "a minute before";
    Play(58);
    ASSERT_GT(Control().Left(), 0);
    EXPECT_EQ(told.size(), 2u);
    // The distance is taken from the scene's origin, not from the hero.
    for (const auto& one : Control().spawnedEnemies)
        EXPECT_GT(glm::length(one->transform.Position()), 30) << "seen before it hurts";
    // Asks for the current music anew at each call, so it also holds if the track has changed in
    // between.
    const auto calmMusic = [] { return BackgroundMusicManager::Instance->currentMusic()->Source()->volume; };
    Play(3);
    EXPECT_EQ(calmMusic(), 0);
    const float seconds = SeeItOut();
    EXPECT_LT(seconds, 400);
    // The lower bound rules out a horde that vanishes instead of crossing the yard.
    EXPECT_GT(seconds, 60);
    Play(3);
    EXPECT_EQ(calmMusic(), 1);
    EXPECT_EQ(Control().state, ZombieWaveControl::StateOfWave::Approaching);
    EXPECT_FALSE(kZombieWaveComeIn.Get());
    EXPECT_GT(std::ranges::count_if(Model().GetAllBuildingItems(),
                                    [](const BuildingItem& wall) { return wall.durability < 100; }),
              0);
}

TEST_F(Horde, WhoIsBittenByItCanNotSneakAndOnAutoFightsInsteadOfGathering) {
    AttackIn(-1);
    Enter();
    LetItCome();
    auto& hero = *PlayerMainCharacterController::Instance;
    hero.object->Get<rt::NavAgent>()->Warp({0, 0, 0});
    const float whole = PlayerState::Instance->HP;
    // Up to 1200 steps of 0.1 s, so two minutes, ending at the first bite. What follows only means
    // something once he has lost health, hence the ASSERT after it.
    for (int i = 0; i < 1200 && PlayerState::Instance->HP >= whole; ++i)
        Play(0.1f);
    ASSERT_LT(PlayerState::Instance->HP, whole);
    hero.Sneak();
    Play(0.1f);
    EXPECT_FALSE(hero.object->Get<PlayerMovementController>()->isSneaking);
    // Adds up the health of the whole wave, as it isn't known which of them he will attack.
    const auto health = [] {
        int all = 0;
        for (const auto* one : rt::FindAll<AdditionalControllerZombieWave>())
            all += one->object->Get<EnemyCharacterController>()->Health;
        return all;
    };
    const int before = health();
    hero.Auto();
    Play(3);
    EXPECT_LT(health(), before);
}

TEST_F(Horde, EndsWithTheHero) {
    // Where they come in is drawn at random, so the end must hold for more than one draw.
    for (const unsigned seed : {1, 2, 3, 4, 5, 6, 7, 8}) {
        SCOPED_TRACE(seed);
        rt::Random::Seed(seed);
        // The round before has set this flag; left as it is, the check below would pass without
        // the horde doing anything.
        kZombieWavePassed.Forget();
        kZombieAttackFought.Forget();
        AttackIn(-1);
        Enter();
        LetItCome();
        Kill();
        Play(0.2f);
        // The wave is over for the control as soon as he dies, though its infected are still there
        // and SeeItOut has to wait for them.
        EXPECT_EQ(Control().state, ZombieWaveControl::StateOfWave::Approaching);
        EXPECT_TRUE(kZombieWavePassed.Get()) << "the base pays for it";
        EXPECT_FALSE(kZombieWaveComeIn.Get());
        EXPECT_LT(SeeItOut(), 250) << "they walk off";
    }
}

// He starved, say: that is no horde's doing.
TEST_F(Horde, WaitsUntilADeadHeroStandsAgain) {
    struct Case {
        const char* name;
        double attackIn, lies; // seconds
        bool home;             // he wakes there as after any death; else by the drone, where he fell
        float left;            // until it comes
        bool rests = false;    // the game is minimised meanwhile
    };
    // 7200 - 10 leaves 7190, which is kept. 100 - 200 is overdue and 100 - 70 leaves only 30; both
    // are put at 60, so he gets the full warning once he stands.
    for (const Case& c :
         {Case{"hours before", 7200, 10, false, 7190}, Case{"due meanwhile", 100, 200, false, 60},
          Case{"due as he wakes", 100, 70, false, 60},
          Case{"due meanwhile, without a drone", 100, 200, true, 60},
          Case{"due meanwhile, and he thinks about it", 100, 200, false, 60, true}}) {
        SCOPED_TRACE(c.name);
        AttackIn(c.attackIn);
        Enter();
        // He dies away from home, so no horde can be there to be blamed or to be fought.
        SetOutFor("Level01");
        Kill();
        if (c.rests)
            world->Pause(true);
        rt::TrustedClock::Advance(c.lies);
        if (c.rests) {
            world->Pause(false);
            rt::TrustedClock::Advance(30);
        }
        Play(4);
        EXPECT_EQ(Control().Left(), 0);
        // Only what is announced after he stands up counts below.
        told.clear();
        c.home ? AfterDeath::GoHome() : PlayerMainCharacterController::Instance->Reanimate();
        Play(3);
        EXPECT_NEAR(Control().timeLeftToAttack, c.left, 4);
        EXPECT_EQ(told.size(), c.left > 60 ? 0u : 1u) << "it is announced, and none has been there";
        EXPECT_FALSE(kZombieWavePassed.Get());
    }
}

TEST_F(Horde, ComesInFarFromWhatIsBuilt) {
    Enter();
    auto& control = Control();
    const auto place = [&](int spawner) {
        return control.spawnerPoints[static_cast<std::size_t>(spawner)]->transform.Position();
    };
    for (int i = 0; i < 8; ++i) {
        control.FindPointForSpawn();
        EXPECT_TRUE(std::ranges::any_of(control.spawnerPoints, [&](const auto& point) {
            return point->transform.Position() == control.tmpPointDirection;
        }));
    }
    for (const int closed : {0, 1, 2}) { // and those before it
        rt::Object& built = rt::Create("Built");
        built.SetTag("Destructible");
        // 19 from the point is near enough to close it. These objects stay, so each round closes
        // one point more, and the fourth is left free.
        built.transform.SetPosition(place(closed) + Vec3(0, 0, 19));
        control.FindPointForSpawn();
        // The first free point is closed + 1 and its opposite lies two further on, hence + 3. With
        // 0 and 1 closed the horde enters at 2 and heads for (1 + 3) % 4 = 0.
        EXPECT_EQ(control.tmpPointDirection, place((closed + 3) % 4)) << "goes to the opposite side";
    }
}

TEST_F(Horde, StrikesWhatItTouchesAndTheDamageIsStoredSoon) {
    Enter();
    // Gives the infected a goal beyond the wall, so that it walks against it from its place on the
    // near side.
    Control().tmpPointDirection = {30, 0, 0};
    PlayerMainCharacterController::IsInvisibleGenomActive = true; // or they would turn on him
    BuildingItem& wall = Build(ItemName::Building_Wall2, 13, 9, Cell::Positions::Left);
    const float whole = wall.durability;
    Redraw();
    const rt::Object& drawn = *BuildingAssistant::Instance->Find(wall)->buildingItemGO;
    const Vec3 beside = drawn.transform.Position() + Vec3(-0.5f, 0, 0);
    rt::Object& one = Instantiate(*rt::LoadTemplate("Enemy/Horde_infected"), beside, rt::FromYaw(90));
    // Loads the collection afresh at each call; the last item in it is the wall built above.
    const auto stored = [] { return BuildingCollection::Load().buildingItems.back().durability; };
    Model().SaveCollection();
    Device::Save(); // nothing else is due
    Play(0.2f);
    EXPECT_EQ(wall.durability, whole - 7);
    EXPECT_EQ(stored(), whole) << "not at every blow";
    // Pausing stores what is pending at once, without waiting for the delay.
    world->Pause(true);
    EXPECT_EQ(stored(), whole - 7);
    world->Pause(false);
    Play(4.5f);
    // The first blow falls within 0.2 s and three more follow in the next 4.5, so 4 * 7 = 28 are
    // gone after 4.7 s.
    EXPECT_EQ(wall.durability, whole - 4 * 7) << "every 1.5 s";
    Play(1);
    EXPECT_EQ(stored(), wall.durability);
    // Otherwise two of them would strike the wall in the next part and the count of blows would be
    // wrong.
    Destroy(&one);

    wall.durability = 5;
    Instantiate(*rt::LoadTemplate("Enemy/Horde_infected"), beside, rt::FromYaw(90));
    Play(0.3f);
    EXPECT_TRUE(wall.IsBroken());
    Play(3);
    // 5 - 7 = -2 is not raised to 0. Three more seconds would have room for two blows, so an
    // unchanged value shows that they have stopped.
    EXPECT_EQ(wall.durability, 5 - 7) << "a ruin is left alone";
}

TEST_F(Horde, IsHurtByStakesTrapsAndTurretsAlsoByMovedOnesButTheHeroIsNot) {
    struct Case {
        ItemName defence;
        Vec3 from; // of the infected, seen from it
        int least; // health lost in 3 s
    };
    for (const Case& c : {Case{ItemName::Furniture_Stakes, {-1.6f, 0, 0}, 20},
                          Case{ItemName::Furniture_TrapForZombies, {-1.6f, 0, 0}, 50},
                          Case{ItemName::Furniture_Turret, {0, 0, 5}, 40}}) {
        SCOPED_TRACE(rt::EnumName(c.defence));
        Enter();
        Control().tmpPointDirection = {30, 0, 0};
        PlayerMainCharacterController::IsInvisibleGenomActive = true;
        BuildingItem& built = Build(c.defence, 12, 12, Cell::Positions::Left);
        Redraw();
        const rt::Object& stands = *BuildingAssistant::Instance->Find(built)->buildingItemGO;
        // Moving mode must not leave the defence without its effect, so each is taken up once
        // before it is tried.
        TakeUpAndPutBack(stands);
        const Vec3 place = stands.transform.Position();
        rt::Object& one =
            Instantiate(*rt::LoadTemplate("Enemy/Horde_worker"), place + c.from, rt::FromYaw(90));
        const float health = PlayerState::Instance->HP;
        // He stands right on the defence while it works, so unchanged health shows that it spares
        // him.
        PlayerMainCharacterController::Instance->object->Get<rt::NavAgent>()->Warp(place);
        Play(3);
        const auto& hurt = *one.Get<EnemyCharacterController>();
        EXPECT_LE(hurt.Health, hurt.StartHealth - c.least);
        EXPECT_EQ(PlayerState::Instance->HP, health);
    }
}

TEST_F(Horde, LeavesOnlyItsDeadBehind) {
    Enter();
    AttackIn(10);
    // The new time takes effect when the scene is entered again. Ten seconds are then put at 60,
    // without which LetItCome would fail its check for more than 55.
    ComeHome();
    LetItCome();
    const rt::Ref<rt::Object> dead = Control().spawnedEnemies.front();
    const int before = Control().Left();
    dead->Get<EnemyCharacterController>()->TakeDamage({1000, DamageType::Hit, "Player"});
    Play(0.5f);
    EXPECT_EQ(Control().Left(), before - 1);
    auto& loot = *dead->GetInChildren<BoxTrigger>();
    // Gives the body something known to hold, so that it doesn't depend on what was drawn for it.
    loot.SetItems({NewItem(ItemName::Heal_Bandage)});
    const Vec3 place = loot.object->transform.Position();
    ComeHome();
    EXPECT_TRUE(rt::FindAll<AdditionalControllerZombieWave>().empty());
    const auto boxes = rt::FindAll<BoxTrigger>();
    EXPECT_TRUE(std::ranges::any_of(boxes, [place](const BoxTrigger* box) {
        return box->isLoot && glm::distance(box->object->transform.Position(), place) < 1;
    }));
}

TEST_F(Horde, OfManyDeadTheLatestStayAndWhatHeLeftOnTheOthers) {
    Enter();
    ComeHome();
    // Counted after a return home and before the first horde, so that those who belong to the
    // place can be told from its dead.
    const std::size_t others = rt::FindAll<EnemyCharacterController>(true).size();
    rt::Ref<BoxTrigger> first;
    for (int day = 0; day < 5; ++day) {
        // Starts a wave directly, without a due time or a warning.
        Control().startSpawnZombies = true;
        Play(0.3f);
        // Walks over a copy, because the wave's own list changes as they die.
        for (const auto& one : std::vector(Control().spawnedEnemies)) {
            auto& loot = *one->GetInChildren<BoxTrigger>(true);
            loot.SetItems({NewItem(day < 2 ? ItemName::Heal_Bandage : ItemName::Food_Water)});
            if (!first)
                first = loot;
            one->Get<EnemyCharacterController>()->TakeDamage({1000, DamageType::Hit, "Player"});
        }
        Play(0.1f);
    }
    // He opens one body of the first day, which marks its contents as left there by him.
    first->object->Get<ContainerObject>()->ApplyIteraction();
    Play(2);
    ComeHome();
    const auto with = [](ItemName item) {
        return std::ranges::count_if(rt::FindAll<BoxTrigger>(), [item](const BoxTrigger* box) {
            return box->isLoot && box->Holds(item);
        });
    };
    // Each wave has ten, so there are 50 dead and the latest 40 stay: 30 with water from the last
    // three days and 10 with bandages from the second. The body he opened is gone, but its bandage
    // is still there, which makes 11.
    EXPECT_EQ(with(ItemName::Food_Water), 30);
    EXPECT_EQ(with(ItemName::Heal_Bandage), 11);
    EXPECT_EQ(rt::FindAll<EnemyCharacterController>(true).size(), others + 40) << "that one left a sack";
}
