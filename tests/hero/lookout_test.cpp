// A mark leads him beyond what the player sees, but up to nobody.
#include "hero/hero_test.hpp"
#include "hero/tap_to_walk.hpp"
#include "items/inventory_item_base.hpp"
#include "locations/traps/gas.hpp"

using namespace game;

namespace {

// The hero starts at x -9 and is sent 18 m along the x axis to a mark at 9. Each test puts
// somebody on or beside that line and checks whether he stops short of the goal or gets there.
struct LookoutTest : HeroTest {
    const Vec3 goal{9, 0, 0};
    rt::Ref<rt::Object> mark;
    void SetUp() override {
        HeroTest::SetUp();
        mark = &rt::Create("Mark");
        mark->transform.SetPosition(goal);
        location->quietSeconds = 0;
        ASSERT_TRUE(hero->object->Get<rt::NavAgent>()->Warp({-9, 0, 0}));
        Play(0.1f);
    }
    rt::Object& Infected(Vec3 place, float sees) {
        // Yaw 90 looks along +x, so the infected has its back to the hero, who comes from -x.
        rt::Object& one = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), place, rt::FromYaw(90));
        one.Get<EnemyMovementController>()->SearchRange = sees;
        Play(1);
        return one;
    }
    // How near he came to him before he stood.
    float WalkPast(const rt::Object& infected) {
        GoTo(*mark);
        float nearest = 100;
        // One step is played before his state is looked at, or the loop could end before he has
        // set off. It has no time limit and ends once he is no longer Moving, whether at the goal
        // or short of it.
        do {
            Play(0.1f);
            nearest = std::min(nearest, glm::distance(Place(), infected.transform.Position()));
        } while (Legs().State == CharacterState::Moving);
        return nearest;
    }
    bool Arrived() const { return glm::distance(Place(), goal) < 1; }
};

} // namespace

TEST_F(LookoutTest, HeStopsInTimeAndSentOnHeGoes) {
    // The straight way would lead him past at 1 m, so a nearest distance above 6 shows that he
    // stood in time, even where the infected sees only 2 m. The same order given again takes him
    // to the goal.
    for (const float sees : {8.f, 2.f}) { // he is noticed; somebody stands in his way
        SCOPED_TRACE(sees);
        hero->object->Get<rt::NavAgent>()->Warp({-9, 0, 0});
        rt::Object& infected = Infected({3, 0, 1}, sees);
        EXPECT_GT(WalkPast(infected), 6);
        EXPECT_FALSE(Arrived());
        WalkPast(infected);
        EXPECT_TRUE(Arrived());
        rt::DestroyNow(&infected);
    }
}

TEST_F(LookoutTest, WhoHasKilledTheOneHeStoppedForStopsForTheNext) {
    rt::Object& first = Infected({-1, 0, 1}, 8);
    WalkPast(first);
    const Vec3 stood = Place();
    // The first infected gets up to five seconds to come within reach, then up to thirty to die.
    for (int moment = 0; moment < 50 && glm::distance(Place(), first.transform.Position()) > 1.3f; ++moment)
        Play(0.1f);
    hero->Attack(true, true);
    for (int moment = 0; moment < 300 && !first.Get<EnemyCharacterController>()->IsDead(); ++moment)
        Play(0.1f);
    hero->StopAttack();
    Play(1);
    // Had the fight carried him off, the distance to the second infected would prove nothing.
    ASSERT_LT(glm::distance(Place(), stood), 1);
    EXPECT_GT(WalkPast(Infected({5, 0, 1}, 7)), 4);
    EXPECT_FALSE(Arrived());
}

TEST_F(LookoutTest, HeDoesNotStopAtTheEdgeOfGas) {
    rt::Object& gas = Instantiate(*rt::LoadTemplate("Traps/GasField"), {-5, 0, 0}, rt::FromYaw(0));
    WalkPast(Infected({3, 0, 1}, 8));
    EXPECT_FALSE(Arrived());
    EXPECT_FALSE(gas.Get<SmokeHarm>()->Hero());
}

TEST_F(LookoutTest, WhoIsHuntedFromFarOffRunsIntoNobodyElse) {
    // The hunter starts 19 m behind him. Being hunted must not switch off the stop before the one
    // ahead, who hunts nobody yet.
    Infected({-28, 0, 0}, 5).Get<EnemyMovementController>()->isHunting = true;
    Instantiate(*rt::LoadTemplate("Enemy/Boar"), {-6, 0, -8}, rt::FromYaw(0)); // hunts nobody
    EXPECT_GT(WalkPast(Infected({3, 0, 1}, 6)), 4);
    EXPECT_FALSE(Arrived());
}

TEST_F(LookoutTest, WhoNoLongerSeesHimDoesNotHoldHim) {
    const rt::Object& infected = Infected({1, 0, 1}, 12);
    NewItem(ItemName::Heal_StableSmellGenome)->Use();
    Play(0.1f);
    // He starts about 10 m from the infected, inside its range of 12. Two orders allow for one
    // stop on the way.
    for (int taps = 0; taps < 2; ++taps)
        WalkPast(infected);
    EXPECT_TRUE(Arrived());
}

TEST_F(LookoutTest, WhoStandsAsideOrBehindAWallDoesNotStopHim) {
    rt::Object& herb = Instantiate(*rt::LoadTemplate("Enemy/GlassContainer"), {0, 0, 2}, rt::FromYaw(0));
    WalkPast(herb); // it strikes nobody
    EXPECT_TRUE(Arrived());
    rt::DestroyNow(&herb);
    hero->object->Get<rt::NavAgent>()->Warp({-9, 0, 0});
    // The way passes 6 m from this one, who sees only 3 m.
    WalkPast(Infected({0, 0, 6}, 3));
    EXPECT_TRUE(Arrived());
    hero->object->Get<rt::NavAgent>()->Warp({-9, 0, 0});
    const Vec3 inside{0, 0, -2};
    // Four walls, each 1 m from the middle and turned a quarter further, close a box around the
    // infected. The way passes 2 m from it, well within its range of 8, so only the walls can hide
    // him.
    for (const float turn : {0.f, 90.f, 180.f, 270.f})
        Instantiate(*rt::LoadTemplate("NeighborPrefabs/Stone_wall"),
                    inside + rt::FromYaw(turn) * Vec3(0, 0, 1), rt::FromYaw(turn));
    WalkPast(Infected(inside, 8));
    EXPECT_TRUE(Arrived());
}

// A tap on somebody, or the button.
TEST_F(LookoutTest, HeGoesUpToWhomHeMeansToStrike) {
    auto& infected = *Infected({-3, 0, 0}, 2).Get<EnemyCharacterController>();
    const int health = infected.Health;
    GoTo(*mark);
    Play(0.1f);
    // The second order names the infected itself, so he must walk right up to it instead of
    // stopping before it.
    GoTo(*infected.object);
    Play(3);
    EXPECT_LT(infected.Health, health);
}
