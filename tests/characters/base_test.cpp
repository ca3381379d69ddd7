/*
 * Checks how characters walk, stop, stand as obstacles, start up and keep track of the way to the
 * hero. Objects are put on a field, given their values while inactive, then switched on and played
 * forward frame by frame. Movement is tested with a bare walker, and distance and health with
 * enemies that have both a movement and a character controller.
 */
#include "characters/field.hpp"

#include "characters/damage_info.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/special_attack_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/environment.hpp"

using namespace game;
using rt::Vec3;

namespace {

// Only records the state, so that the tests see what the base class asks for without any animation
// behind it.
struct Walker : BaseMovementController {
    void ChangeState(CharacterState state) override { State = state; }
    DESCRIBE(Walker, (BaseMovementController))
};
struct Lookout : BaseCharacterController {
    DESCRIBE(Lookout, (BaseCharacterController))
};

struct Base : Field {
    Walker* walker = nullptr;
    int reached = 0;
    void SetUp() override {
        Field::SetUp();
        rt::Object& object = Put<Walker>("Walker", {0, 0, 0});
        object.SetActive(true);
        walker = object.Get<Walker>();
        // One frame lets the walker start before a test gives it orders.
        world.Frame(kFrame);
        walker->OnDestinationReached.Add([this] { ++reached; });
    }
    Vec3 Place() const { return walker->object->transform.Position(); }
};

} // namespace

TEST_F(Base, AWalkEndsOnceFacingItsGoal) {
    // The goal is 0.3 away and the stopping distance 0.5, so there is nothing to walk. A refused
    // walk returns false and leaves the state at Idle.
    EXPECT_FALSE(walker->MoveTo({0.3f, 0, 0}, 0.5f)) << "already there";
    EXPECT_FALSE(walker->MoveTo({60, 0, 0}, 0.5f)) << "outside the field";
    EXPECT_EQ(walker->State, CharacterState::Idle);
    ASSERT_TRUE(walker->MoveTo({4, 0, 0}, 0.2f));
    EXPECT_EQ(walker->State, CharacterState::Moving);
    EXPECT_EQ(reached, 0);
    Play(3);
    EXPECT_EQ(reached, 1);
    EXPECT_EQ(walker->State, CharacterState::Idle);
    EXPECT_NEAR(Place().x, 4, 0.3f);
    // He must have turned to within about 11 degrees of the way he went.
    EXPECT_GT(walker->object->transform.Forward().x, 0.98f);
}

// Else he stands before a way out and doesn't leave.
TEST_F(Base, OnASlowComputerAWalkEndsNoSooner) {
    // Frames of an eighth of a second make long steps, and goals 0.15 apart make the last step
    // fall differently each time. He must still end within the stopping distance of 0.1, give or
    // take 0.01.
    for (const float goal : {4.f, 4.15f, 4.3f, 4.45f}) {
        ASSERT_TRUE(walker->MoveTo({goal, 0, 0}, 0.1f));
        for (int i = 0; i < 24; ++i)
            world.Frame(0.125f);
        EXPECT_EQ(walker->State, CharacterState::Idle);
        EXPECT_NEAR(Place().x, goal, 0.11f);
        ASSERT_TRUE(walker->MoveTo({0, 0, 0}, 0.1f));
        for (int i = 0; i < 24; ++i)
            world.Frame(0.125f);
    }
}

TEST_F(Base, StoppingAndSteeringEndAWalkWithoutArrival) {
    ASSERT_TRUE(walker->MoveTo({8, 0, 0}, 0.2f));
    Play(0.5f);
    // Steering each frame takes over from the walk to (8, 0, 0), which must not resume when the
    // steering ends.
    for (int i = 0; i < 50; ++i) {
        walker->Move({0, 0, 1});
        Play(kFrame);
    }
    EXPECT_GT(Place().z, 2);
    walker->Move(Vec3(0));
    const Vec3 left = Place();
    Play(1);
    EXPECT_LT(glm::distance(left, Place()), 0.1f) << "the old goal is forgotten";
    ASSERT_TRUE(walker->MoveTo({8, 0, 0}, 0.2f));
    // This also drops the listener added in SetUp, so even an arrival of the following walk isn't
    // counted.
    walker->Stop();
    ASSERT_TRUE(walker->MoveTo({Place().x + 1, 0, Place().z}, 0.2f));
    Play(1);
    EXPECT_EQ(reached, 0) << "stopping drops who waits for the arrival";
    // A dead walker takes neither steering nor a new goal.
    walker->ChangeState(CharacterState::Dead);
    walker->Move({0, 0, 1});
    EXPECT_EQ(walker->movementVector(), Vec3(0));
    EXPECT_FALSE(walker->MoveTo({8, 0, 0}, 0.2f));
}

TEST_F(Base, AnObstacleStandsWhereHeStandsAndGivesWayWhenHeWalks) {
    rt::Object& object = Put<rt::NavObstacle, Walker>("Guard", {10, 0, 10});
    object.SetActive(true);
    Play(0.2f);
    auto& guard = *object.Get<Walker>();
    guard.Stop();
    // Standing, he is an obstacle and no agent, the two being switched in turn. When he is sent
    // off, a way must be found although his own obstacle has just cut the ground beneath him.
    EXPECT_TRUE(object.Get<rt::NavObstacle>()->Enabled());
    EXPECT_FALSE(object.Get<rt::NavAgent>()->Enabled());
    Play(0.5f); // the hole is cut
    ASSERT_TRUE(guard.MoveTo({14, 0, 10}, 0.2f));
    Play(3);
    EXPECT_NEAR(object.transform.Position().x, 14, 0.3f);
}

TEST_F(Base, TheStartKeepsWhatWasRestored) {
    rt::Object& old = Put<EnemyMovementController, EnemyCharacterController>("Old", {2, 0, 2});
    auto& restored = *old.Get<EnemyCharacterController>();
    // Both values are set while the object is inactive, as a start that filled them in blindly
    // would overwrite them. The fresh enemy gets 100 health and the place where it stands.
    restored.SetHealth(37);
    restored.StartPosition = {5, 0, 6};
    rt::Object& fresh = Put<EnemyMovementController, EnemyCharacterController>("Fresh", {-2, 0, 2});
    old.SetActive(true);
    fresh.SetActive(true);
    // A frame of no length runs the start without letting anyone walk.
    world.Frame(0);
    EXPECT_EQ(restored.Health, 37);
    EXPECT_LT(glm::distance(old.transform.Position(), Vec3(5, 0, 6)), 0.2f);
    EXPECT_EQ(fresh.Get<EnemyCharacterController>()->Health, 100);
    EXPECT_LT(glm::distance(fresh.Get<EnemyCharacterController>()->StartPosition, Vec3(-2, 0, 2)), 0.2f);
    EXPECT_EQ(location->EnemyBaseControllers.size(), 2u);
}

// Whoever is far and idle asks seldom; a hunter and a near one ask each frame.
TEST_F(Base, HowSoonTheWayToTheHeroIsKnown) {
    rt::Object& hero = Put<PlayerMainCharacterController>("Hero", {-30, 0, 0});
    hero.SetActive(true);
    Play(0.1f);
    struct Case {
        float distance;
        bool hunting;
        float seconds; // until a step of the hero is noticed at the latest
        float notBefore;
    };
    for (const Case& c : {Case{50, false, 4.1f, 0.5f}, Case{50, true, 0.05f, 0}, Case{15, false, 0.05f, 0},
                          Case{3, false, 0.05f, 0}}) {
        SCOPED_TRACE(c.distance);
        hero.transform.SetPosition({-30, 0, 0});
        rt::Object& object =
            Put<EnemyMovementController, EnemyCharacterController>("Enemy", {-30 + c.distance, 0, 0});
        object.Get<EnemyMovementController>()->isHunting = c.hunting;
        // The enemy stays put, so its distance changes only through the hero's step.
        object.Get<EnemyMovementController>()->MovingSpeed = 0;
        object.SetActive(true);
        auto& enemy = *object.Get<EnemyCharacterController>();
        // Longer than the slowest pause between two looks, so the first distance is known by now.
        Play(4.1f);
        EXPECT_NEAR(enemy.DistanceToPlayer, c.distance, 0.3f);
        EXPECT_TRUE(enemy.isPathToPlayerAvailable());
        hero.transform.SetPosition({-30, 0, 2});
        hero.Get<rt::NavAgent>()->Warp({-30, 0, 2});
        const float before = enemy.DistanceToPlayer;
        float waited = 0;
        // Compared exactly, because a step of 2 to the side changes a distance of 50 only to about
        // 50.04. The limit of 6 seconds ends the wait if the step is never noticed.
        while (enemy.DistanceToPlayer == before && waited < 6) {
            world.Frame(kFrame);
            waited += kFrame;
        }
        EXPECT_LE(waited, c.seconds);
        EXPECT_GE(waited, c.notBefore);
        Destroy(&object);
        world.Frame(kFrame);
    }
}

TEST_F(Base, WithoutAWayTheHeroIsOutOfReach) {
    rt::Object& object = Put<Walker, Lookout>("Turret", {3, 0, 3});
    object.SetActive(true);
    auto& watcher = *object.Get<Lookout>();
    watcher.StartRoutine(watcher.CalculateDistanceToPlayer());
    Play(0.5f);
    EXPECT_EQ(watcher.DistanceToPlayer, 0) << "nobody is there yet";
    // This place lies outside the field, as in the first test, so no way leads there.
    rt::Object& hero = Put<PlayerMainCharacterController>("Hero", {60, 0, 0});
    hero.SetActive(true);
    Play(0.5f);
    EXPECT_EQ(watcher.DistanceToPlayer, BaseCharacterController::kUnreachable);
    EXPECT_FALSE(watcher.isPathToPlayerAvailable());
    EXPECT_EQ(watcher.TakeDamage({7, DamageType::Hit, "Player"}), 7);
}
