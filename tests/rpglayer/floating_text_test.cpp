// Texts that draw and move themselves.
#include "rpglayer/screens/floating_text.hpp"

#include "core/device.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"

using namespace rt;

struct FloatingTexts : testing::Test {
    World world;
    void Run(float seconds) {
        for (float t = 0; t < seconds - 0.01f; t += 0.02f)
            world.Frame(0.02f);
    }
};

TEST_F(FloatingTexts, FadeOverTheirLifeOrAtItsEnd) {
    struct {
        bool fadeEnd;
        float atTwo, atTwoAndAHalf;
    } cases[] = {{true, 1, 0.5f}, {false, 1 / 3.f, 1 / 6.f}};
    for (const auto& c : cases) {
        Object& object = Create("Text");
        const Ref<Object> there = object;
        auto& text = object.Add<game::rpg::FloatingText>();
        text.LifeTime = 3;
        text.FadeEnd = c.fadeEnd;
        Run(2.02f);
        EXPECT_NEAR(text.alpha, c.atTwo, 0.03f);
        Run(0.5f);
        EXPECT_NEAR(text.alpha, c.atTwoAndAHalf, 0.03f);
        Run(0.6f);
        EXPECT_FALSE(there);
    }
}

TEST_F(FloatingTexts, StayOverTheirObject) {
    Object& camera = Create("Camera");
    camera.SetTag("MainCamera");
    camera.Add<Camera>();
    Object& object = Create("Text");
    object.transform.SetPosition({0, 0, 10});
    auto& text = object.Add<game::rpg::FloatingText>();
    text.Position3D = true;
    Run(0.04f);
    const Vec2 middle(Screen::Width() / 2, Screen::Height() / 2);
    EXPECT_LT(glm::distance(text.Position, middle), 1);
    object.transform.SetPosition({0, 1, 10});
    Run(0.04f);
    EXPECT_LT(text.Position.y, middle.y - 10) << "counted from the upper edge";
}

TEST_F(FloatingTexts, RiseSlowDownAndComeBack) {
    Object& object = Create("Spark");
    auto& drift = object.Add<game::rpg::Floating3D>();
    drift.PositionDirection = {0, 1, 0};
    drift.PositionMult = {0, -1, 0};
    Run(1);
    const float top = object.transform.Position().y;
    EXPECT_NEAR(top, 0.5f, 0.05f);
    Run(1);
    EXPECT_NEAR(object.transform.Position().y, 0, 0.08f);
}
