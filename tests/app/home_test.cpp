// Plays the home scene as it ships.
#include "runtime/input/input.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"

#include <gtest/gtest.h>

using namespace rt;

namespace {

struct Home : testing::Test {
    World world;
    void SetUp() override {
        Input::Reset();
        UseSceneFiles(world);
        LoadScene("Level01");
        Play(0.5f);
    }
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world.Frame(1.0f / 30);
    }
    void Tap(Vec2 pixel) {
        Input::FeedTouch(0, Input::Phase::Began, pixel);
        world.Frame(1.0f / 30);
        Input::FeedTouch(0, Input::Phase::Ended, pixel);
        world.Frame(1.0f / 30);
    }
};

} // namespace

TEST_F(Home, TheHeroWalksWhereTheGroundIsTapped) {
    Object* hero = FindObject("Hero");
    ASSERT_TRUE(hero);
    const Vec3 goal = hero->transform.Position() + Vec3(-2.5f, 0, -1);
    Tap(Vec2(Camera::Main()->WorldToScreen(goal)));
    Play(3);
    EXPECT_LT(glm::distance(hero->transform.Position(), goal), 0.4f);
}

TEST_F(Home, TimePasses) {
    const float day = FindFirst<Environment>()->day;
    Play(25);
    EXPECT_GT(FindFirst<Environment>()->day, day);
}

TEST_F(Home, TheShackTheGateAndTheGapInTheFenceLetOneThrough) {
    const Vec3 fire(0, 0, -0.3f);
    for (const Vec3 goal : {Vec3(-3.7f, 0, 4), Vec3(6.2f, 0, 13), Vec3(-9.6f, 0, -9)})
        EXPECT_EQ(FindPath(fire, goal).status, PathStatus::Complete) << goal.x << " " << goal.z;
}
