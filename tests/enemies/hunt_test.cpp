/*
 * Checks whom an enemy notices, how a hunt goes on to blows and death, and what ends it. The tests
 * place enemies with PutEnemy, step the world, and then read the mover's isHunting flag and State,
 * the hero's HuntingEnemiesCount and his recorded blows. The count has to follow the flags, also
 * when an enemy is destroyed, killed or set hunting by hand.
 */
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/fight.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/environment.hpp"

using namespace game;
using rt::Vec3;

TEST_F(Fight, WhoIsNoticed) {
    struct Case {
        const char* name;
        float distance;
        bool sneaks, invisible, wasHurt;
        float yaw; // 0 looks away from him
        bool noticed;
    };
    // The cases bracket the sight between 7 and 9.5 metres. Sneaking helps only behind its back,
    // and a wound overrides sneaking, distance and invisibility alike.
    for (const Case& c : {
             Case{"behind it, on foot", 7, false, false, false, 0, true},
             Case{"behind it, sneaking", 7, true, false, false, 0, false},
             Case{"before it, sneaking", 7, true, false, false, 180, true},
             Case{"too far", 9.5f, false, false, false, 180, false},
             Case{"too far, but it was hurt", 9.5f, true, false, true, 0, true},
             Case{"invisible beside it", 1, false, true, false, 180, false},
             Case{"invisible, but it was hurt", 1, false, true, true, 180, true},
         }) {
        SCOPED_TRACE(c.name);
        SetSneaking(c.sneaks);
        PlayerMainCharacterController::IsInvisibleGenomActive = c.invisible;
        auto& enemy = PutEnemy({0, 0, c.distance}, c.yaw);
        Mover(enemy).HasTakenDamage = c.wasHurt;
        Play(0.3f);
        EXPECT_EQ(Hunts(enemy), c.noticed);
        EXPECT_EQ(hero->HuntingEnemiesCount, c.noticed ? 1 : 0);
        // Each enemy goes before the next case, or the count would include the earlier ones.
        Destroy(enemy.object);
        Play(kFrame);
        EXPECT_EQ(hero->HuntingEnemiesCount, 0) << "one that is gone hunts nobody";
    }
}

TEST_F(Fight, WhomASpawnerSetsHuntingCountsToo) {
    // 20 metres is farther than the 9.5 at which nobody is noticed, so the count can only come
    // from the flag set by hand.
    auto& enemy = PutEnemy({20, 0, 0});
    Mover(enemy).isHunting = true;
    Play(0.3f);
    EXPECT_EQ(hero->HuntingEnemiesCount, 1);
}

// Else he who drinks the tincture in mid-hunt could neither sneak off nor search anything.
TEST_F(Fight, FromTheInvisibleHuntersTurnAwayUntilHeIsSeenAgain) {
    PutEnemy({0, 0, 6}, 180);
    Play(0.3f);
    EXPECT_EQ(hero->HuntingEnemiesCount, 1);
    for (const bool invisible : {true, false}) {
        PlayerMainCharacterController::IsInvisibleGenomActive = invisible;
        Play(0.1f);
        EXPECT_EQ(hero->HuntingEnemiesCount, invisible ? 0 : 1);
    }
}

TEST_F(Fight, AHunterFollowsStrikesAndIsKilled) {
    auto& enemy = PutEnemy({0, 0, 6}, 90);
    // Makes the two totals differ: after two blows the passed damage is 6 less than the dealt
    // damage.
    hero->armour = 3;
    const float reach = Mover(enemy).CloseAttackRange;
    // The limit of 20 seconds turns an enemy that never strikes into a failed assertion and not an
    // endless loop.
    float seconds = 0;
    for (; hero->blows.empty() && seconds < 20; seconds += kFrame)
        world.Frame(kFrame);
    ASSERT_FALSE(hero->blows.empty());
    EXPECT_LT(Distance(enemy, *hero), reach + 0.1f);
    EXPECT_GT(Distance(enemy, *hero), 0.4f) << "it doesn't stand in him";
    EXPECT_EQ(hero->blows[0].damage, enemy.HitDamage);
    EXPECT_EQ(hero->blows[0].source, enemy.Name());
    // It came from +z, so it has to look towards -z. A dot product of 0.9 allows about 25 degrees
    // to either side.
    EXPECT_GT(glm::dot(enemy.object->transform.Forward(), Vec3(0, 0, -1)), 0.9f);
    Play(3);
    EXPECT_GE(hero->blows.size(), 2u) << "and again";
    const int blows = static_cast<int>(hero->blows.size());
    EXPECT_EQ(enemy.TotalDealtDamage, blows * enemy.HitDamage);
    EXPECT_EQ(enemy.TotalDealtPassedDamage, blows * (enemy.HitDamage - 3));

    MoveHero({20, 0, 0}); // far beyond its sight
    Play(4);
    // About 20 metres lie between them at first, so still moving and being nearer than 19.5 shows
    // that a hunt, once begun, isn't dropped for distance.
    EXPECT_EQ(Mover(enemy).State, CharacterState::Moving);
    EXPECT_LT(Distance(enemy, *hero), 19.5f);
    int deaths = 0;
    enemy.OnDeath.Add([&] { ++deaths; });
    while (!enemy.IsDead())
        enemy.TakeDamage({20, DamageType::Hit, "Player"});
    // One blow more on the dead body, which must not report a second death.
    enemy.TakeDamage({20, DamageType::Hit, "Player"});
    EXPECT_EQ(deaths, 1);
    EXPECT_EQ(hero->HuntingEnemiesCount, 0);
    EXPECT_EQ(enemy.object->Tag(), "Untagged");
    const Vec3 body = enemy.object->transform.Position();
    Play(2);
    EXPECT_EQ(enemy.object->transform.Position(), body);
}

TEST_F(Fight, AWallBetweenThemStopsTheBlowAndTheyComeRoundIt) {
    // The wall stands halfway between them and reaches from -1.5 to 1.5 in x. The collider is
    // there to stop the blow, the obstacle to send the path round the end.
    rt::Object& wall = rt::Create("Wall");
    wall.transform.SetPosition({0, 1, 0.5f});
    wall.Add<rt::BoxCollider>().size = {3, 2, 0.1f};
    wall.Add<rt::NavObstacle>().size = {3, 2, 0.1f};
    auto& enemy = PutEnemy({0, 0, 1}, 180);
    Play(1);
    EXPECT_TRUE(hero->blows.empty());
    Play(5);
    EXPECT_FALSE(hero->blows.empty());
    // Beyond the plane of the wall, on the hero's side: it struck after walking round and not
    // through.
    EXPECT_LT(enemy.object->transform.Position().z, 0.5f);
    enemy.Die();
}

TEST_F(Fight, WhenTheHeroDiesTheyGoHome) {
    // The last home is only 0.9 metres from the hero, so that enemy has to stop striking although
    // he still lies beside it.
    const Vec3 homes[]{{5, 0, 0}, {-5, 0, 0}, {0, 0, 0.9f}};
    std::vector<EnemyCharacterController*> enemies;
    for (Vec3 home : homes)
        enemies.push_back(&PutEnemy(home));
    Play(3);
    EXPECT_EQ(hero->HuntingEnemiesCount, 3);
    SetDead();
    Play(10);
    EXPECT_EQ(hero->HuntingEnemiesCount, 0);
    // Counted only after they have had ten seconds to go home, so blows from before his death
    // don't matter.
    const std::size_t blows = hero->blows.size();
    Play(3);
    EXPECT_EQ(hero->blows.size(), blows) << "nobody strikes a dead man";
    for (std::size_t i = 0; i < 3; ++i) {
        EXPECT_LT(glm::distance(enemies[i]->object->transform.Position(), homes[i]), 0.6f);
        EXPECT_EQ(Mover(*enemies[i]).State, CharacterState::Idle);
    }
}
