// Where and when creatures appear.
#include "core/device.hpp"
#include "core/location_name.hpp"
#include "core/make_hub.hpp"
#include "core/player_prefs_x.hpp"
#include "core/resources_prefabs.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/portal_trap.hpp"
#include "enemies/spawn_enemy_portal.hpp"
#include "enemies/special_attack_controller.hpp"
#include "enemies/zombie_spawn_portal.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/world.hpp"

using namespace game;
using rt::Vec3;

namespace {

// Gives each test a world with one enemy template, the Ghoul, and helpers to put a spawner, count
// the ghouls and send a walker through triggers.
struct Spawning : testing::Test {
    Device device;
    rt::World world;

    void SetUp() override {
        // A fixed seed makes the random places the same on every run.
        rt::Random::Seed(7);
        MakeHub();
        rt::Object& shelf = rt::Create("Shelf");
        // What hangs below an inactive shelf is inactive too, so the template itself isn't among
        // the ghouls counted later: the portal test expects none at first.
        shelf.SetActive(false);
        auto& prefabs = shelf.Add<ResourcesPrefabs>();
        ResourcesPrefabs::Instance = prefabs;
        rt::Object& ghoul = rt::Create("Ghoul", &shelf);
        ghoul.SetTag("Enemy");
        ghoul.Add<EnemyMovementController>();
        prefabs.Enemies.push_back(ghoul);
    }
    // Least and greatest count are equal, which leaves no chance in how many come. The range of 33
    // is an unusual number by which a test can tell that it was handed on.
    static SpawnSettingsDifficulty Rule(int count, float radius, DifficultyType at = DifficultyType::Easy) {
        SpawnSettings rule;
        rule.path = "Ghoul";
        rule.Type = "Enemy";
        rule.enemyCountMin = rule.enemyCountMax = count;
        rule.radius = radius;
        rule.SearchRange = 33;
        return {at, {rule}, {}};
    }
    // Returns the component on an inactive object. The test fills in the fields first and then
    // switches the object on.
    template<class T> static T& Put(Vec3 place) {
        rt::Object& object = rt::Create("Spawner");
        object.SetActive(false);
        object.transform.SetPosition(place);
        return object.Add<T>();
    }
    static std::vector<EnemyMovementController*> Ghouls() { return rt::FindAll<EnemyMovementController>(); }
    void Wait(float seconds) {
        // Stopping at half a frame swallows the rounding error: 0.04 seconds give two frames and
        // not a third.
        for (; seconds > 0.01f; seconds -= 0.02f)
            world.Frame(0.02f);
    }
    // Starts 50 metres away and waits two frames there, so that moving it into a trigger later
    // counts as entering.
    rt::Object& Walker(const char* tag) {
        rt::Object& walker = rt::Create("Walker");
        walker.SetTag(tag);
        walker.transform.SetPosition({50, 0, 0});
        walker.Add<rt::CapsuleCollider>().trigger = true;
        Wait(0.04f);
        return walker;
    }
};

} // namespace

TEST_F(Spawning, TemplatesAreFoundByPathThenByExactName) {
    EXPECT_TRUE(ResourcesPrefabs::GetPrefabEnemyByName("Enemy\\Zombie_new"));
    // Folders before the name are dropped, with either slash and even when repeated.
    for (const char* path : {"Ghoul", "Enemy\\Ghoul", "Enemy/Ghoul", "Enemy\\Enemy/Ghoul"})
        EXPECT_TRUE(ResourcesPrefabs::GetPrefabEnemyByName(path)) << path;
    // Another case, a missing last letter and an empty path must all find nothing.
    for (const char* path : {"ghoul", "Enemy/Ghou", ""})
        EXPECT_FALSE(ResourcesPrefabs::GetPrefabEnemyByName(path)) << path;
}

TEST_F(Spawning, KeepsItsDistanceFromThingsAndForbiddenPlaces) {
    auto& spawner = Put<SpawnController>({0, 0, 0});
    spawner.object->SetActive(true);
    const auto freeBeside = [&](const char* tag, float distance) {
        rt::Object& thing = rt::Create("Thing");
        thing.SetTag(tag);
        thing.transform.SetPosition({distance, 0, 0});
        const bool isFree = spawner.CheckEmptySpawnPoint({0, 0, 0});
        // Removed at once and not at the end of a frame, or it would still stand in the way of the
        // next probe.
        rt::DestroyNow(&thing);
        return isFree;
    };
    EXPECT_FALSE(freeBeside("Enemy", 1.5f));
    EXPECT_TRUE(freeBeside("Enemy", 2));
    EXPECT_FALSE(freeBeside("Decorations", 2.9f));
    EXPECT_TRUE(freeBeside("Decorations", 3.1f));

    rt::Object& forbidden = rt::Create("Forbidden");
    forbidden.SetTag("NotForSpawn");
    auto& area = forbidden.Add<rt::SphereCollider>();
    area.trigger = true;
    area.radius = 2;
    // The area ends at x = 2. A point 0.8 metres beyond it is refused and one 1.2 metres beyond is
    // free, so a point needs room around it too.
    EXPECT_FALSE(spawner.CheckEmptySpawnPoint({2.8f, 0, 0}));
    EXPECT_TRUE(spawner.CheckEmptySpawnPoint({3.2f, 0, 0}));
}

TEST_F(Spawning, FollowsItsRulesAtStartAndOnRequest) {
    auto& spawner = Put<SpawnController>({0, 1, 0});
    spawner.SpawnSettingsDifficultyArray = {Rule(2, 5), Rule(1, 5, DifficultyType::Hard)};
    spawner.GenOnStart = spawner.GenOnEnable = true;
    spawner.object->SetActive(true);
    // Both rules are followed, 2 + 1 = 3, as soon as the object is switched on. The first frame
    // brings the start and three more.
    EXPECT_EQ(Ghouls().size(), 3u);
    Wait(0.02f);
    ASSERT_EQ(Ghouls().size(), 6u);
    for (const auto* ghoul : Ghouls()) {
        // One metre above the spawner, which stands at 1.
        EXPECT_EQ(ghoul->object->transform.Position().y, 2);
        EXPECT_EQ(ghoul->object->Parent()->Name(), "Enemy");
    }
    EXPECT_FALSE(spawner.SpawnRandomMonster()) << "no rule for it";
    // The request takes its rule from the entry for None and lets out one creature, although that
    // rule says 9.
    spawner.SpawnSettingsDifficultyArray.push_back(Rule(9, 8, DifficultyType::None));
    EXPECT_TRUE(spawner.SpawnRandomMonster());
    EXPECT_EQ(Ghouls().size(), 7u);
}

TEST_F(Spawning, APortalLetsThemOutOneByOneAndRestsBetween) {
    auto& portal = Put<SpawnEnemyPortal>({0, 0, 0});
    // The name matters, since the key under which the portal remembers its trigger begins with it.
    portal.object->SetName("Gate");
    auto rules = Rule(1, 6);
    rules.spawnSettingsArray.push_back(rules.spawnSettingsArray[0]);
    portal.spawnSettingsDifficultyArray = {rules};
    portal.spawnEnemySum = 5;
    portal.spawnDelay = 1;
    portal.rangeTriggerActivate = 60;
    auto& area = portal.object->Add<rt::SphereCollider>();
    area.trigger = true;
    area.radius = 3;
    portal.object->SetActive(true);
    rt::Object& hero = Walker("Player");
    hero.transform.SetPosition({0, 0, 1});
    Wait(0.5f);
    // He leaves and comes back before the delay is over. From his first entry to the check pass
    // 0.5 + 0.1 + 0.7 = 1.3 seconds, but only 0.7 from his return, so the delay of 1 must run on
    // while he is away.
    hero.transform.SetPosition({50, 0, 0});
    Wait(0.1f);
    hero.transform.SetPosition({0, 0, 1});
    EXPECT_EQ(Ghouls().size(), 0u);
    Wait(0.7f);
    ASSERT_EQ(Ghouls().size(), 1u);
    EXPECT_EQ(Ghouls()[0]->SearchRange, 33);
    Wait(5);
    EXPECT_EQ(Ghouls().size(), 2u);
    EXPECT_EQ(portal.spawnEnemySum, 2);
    EXPECT_TRUE(PlayerPrefsX::GetBool("Gate_spawnTrigger"));
}

TEST_F(Spawning, AWayThatWasWalkedOnceStaysQuietInEveryPlace) {
    auto& spawner = Put<SpawnController>({0, 0, 0});
    spawner.SpawnSettingsDifficultyArray = {Rule(1, 5)};
    spawner.object->SetActive(true);
    rt::Object& hero = Walker("Player");
    // The second way is a new object in the same place. It has to stay quiet because of something
    // that outlives the first, so the count remains 1.
    for (int visit = 0; visit < 2; ++visit) {
        auto& way = Put<ZombieSpawnPortal>({20, 0, 0});
        way.SpawnPoint = spawner.object;
        way.object->Add<rt::SphereCollider>().trigger = true;
        way.object->SetActive(true);
        hero.transform.SetPosition({20, 0, 0});
        Wait(0.1f);
        // He steps out before the way is destroyed, so that he enters the next one anew.
        hero.transform.SetPosition({50, 0, 0});
        Wait(0.1f);
        rt::DestroyNow(way.object);
        EXPECT_EQ(Ghouls().size(), 1u) << "visit " << visit;
    }
}

TEST_F(Spawning, ATrapLetsOutAllOfThemEachWhenTheLastHasLeftOrIsDead) {
    auto& spawner = Put<SpawnController>({0, 0, 0});
    // A radius of 0 brings every ghoul out at the same point, which makes the next one depend on
    // whether that point is free.
    spawner.SpawnSettingsDifficultyArray = {Rule(1, 0, DifficultyType::None)};
    spawner.object->SetActive(true);
    auto& trap = Put<PortalTrap>({0, 0, 0});
    trap.SpawnController = spawner;
    trap.SpawnCount = 3;
    auto& area = trap.object->Add<rt::SphereCollider>();
    area.trigger = true;
    area.radius = 1;
    trap.object->SetActive(true);
    trap.EnableTrap();
    Wait(1);
    ASSERT_EQ(Ghouls().size(), 1u);
    EnemyMovementController& first = *Ghouls()[0];
    EXPECT_TRUE(first.isHunting);
    // 1.7 metres is outside the trap's radius of 1, but within the 2 metres that must lie between
    // a new creature and an enemy.
    first.object->transform.SetPosition({1.7f, 0, 0}); // out, but the next has no room yet
    Wait(0.5f);
    EXPECT_EQ(Ghouls().size(), 1u);
    first.object->transform.SetPosition({30, 0, 0});
    Wait(0.5f);
    ASSERT_EQ(Ghouls().size(), 2u);
    // The comparison serves as an index: if the first ghoul is at 0 it gives 1, otherwise 0. It
    // picks the other one only because there are exactly two.
    EnemyMovementController& second = *Ghouls()[Ghouls()[0] == &first];
    second.object->SetTag("Untagged"); // dies where it came out, and leaves something there
    second.object->Add<EnemyCharacterController>();
    // The second never leaves the trap, so its death alone has to let the third out, and the loot
    // in the same spot must not hold it back.
    second.State = CharacterState::Dead;
    rt::Create("Loot", second.object).SetTag("Resource");
    Wait(0.5f);
    EXPECT_EQ(Ghouls().size(), 3u);
}
