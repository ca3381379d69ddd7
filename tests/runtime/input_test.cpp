/*
 * Feeds raw touches, keys and axis values to Input and checks what a game reads from it frame by
 * frame. Fed events wait until NextFrame takes them over, whereas SetAxis counts at once. Input is
 * global, so the fixture resets it on both sides of each test.
 */
#include "runtime/input/input.hpp"

#include <gtest/gtest.h>

using namespace rt;
using Input::Phase;

namespace {

class InputTest : public testing::Test {
protected:
    InputTest() { Input::Reset(); }
    ~InputTest() override { Input::Reset(); }
    static std::vector<Phase> Phases() {
        std::vector<Phase> phases;
        for (const Input::Touch& touch : Input::Touches())
            phases.push_back(touch.phase);
        return phases;
    }
};

// A finger's presses and lifts are spread out over frames, one phase each. Four events fed
// together therefore take four frames, and no tap is lost in a slow one.
TEST_F(InputTest, TapBetweenTwoFramesIsSeenDownAndThenUp) {
    Input::FeedTouch(0, Phase::Began, {10, 10});
    Input::FeedTouch(0, Phase::Ended, {12, 10});
    Input::FeedTouch(0, Phase::Began, {50, 50});
    Input::FeedTouch(0, Phase::Ended, {50, 50});
    EXPECT_TRUE(Input::Touches().empty()) << "nothing before the next frame";
    std::vector<Phase> seen;
    for (int frame = 0; frame < 4; ++frame) {
        Input::NextFrame();
        ASSERT_EQ(Input::Touches().size(), 1u);
        seen.push_back(Input::Touches()[0].phase);
    }
    EXPECT_EQ(seen, (std::vector{Phase::Began, Phase::Ended, Phase::Began, Phase::Ended}));
    Input::NextFrame();
    EXPECT_TRUE(Input::Touches().empty());
}

// Touches are listed by arrival, not by number: finger 7 came first, so finger 3 is at index 1.
TEST_F(InputTest, FingersKeepTheirOrderAndSumTheirMoves) {
    Input::FeedTouch(7, Phase::Began, {0, 0});
    Input::FeedTouch(3, Phase::Began, {100, 0});
    Input::NextFrame();
    EXPECT_TRUE(Input::PointerDown());
    Input::FeedTouch(3, Phase::Moved, {110, 0});
    Input::FeedTouch(3, Phase::Moved, {110, 5});
    Input::NextFrame();
    EXPECT_EQ(Phases(), (std::vector{Phase::Stationary, Phase::Moved}));
    // Two moves within one frame add up: 10 across, then 5 up. The last one alone would give (0,
    // 5).
    EXPECT_EQ(Input::Touches()[1].moved, Vec2(10, 5));
    EXPECT_FALSE(Input::PointerDown());
    EXPECT_TRUE(Input::PointerHeld());
}

// The back key is read as Escape. Its press and release arrive together but still show as down in
// one frame and up in the next.
TEST_F(InputTest, KeysTellDownHeldAndUp) {
    Input::FeedKey("AC Back", true);
    Input::FeedKey("AC Back", false);
    Input::NextFrame();
    EXPECT_TRUE(Input::KeyDown("Escape"));
    EXPECT_TRUE(Input::KeyHeld("Escape"));
    Input::NextFrame();
    EXPECT_TRUE(Input::KeyUp("Escape"));
    EXPECT_FALSE(Input::KeyHeld("Escape"));
    Input::NextFrame();
    EXPECT_FALSE(Input::KeyUp("Escape"));
}

TEST_F(InputTest, JoystickGoesBeforeKeys) {
    Input::FeedKey("A", true);
    Input::NextFrame();
    EXPECT_EQ(Input::Axis("Horizontal"), -1);
    Input::SetAxis("Horizontal", 0.5f);
    EXPECT_EQ(Input::Axis("Horizontal"), 0.5f);
    // Zero hands the axis back to the keys, where A is still held.
    Input::SetAxis("Horizontal", 0);
    EXPECT_EQ(Input::Axis("Horizontal"), -1);
}

} // namespace
