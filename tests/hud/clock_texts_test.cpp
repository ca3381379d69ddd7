/*
 * Sets a clock by hand and checks that a date-updating component fills its text from the pattern
 * it found, takes up a new pattern, and leaves the text alone while disabled.
 */
#include "hud/clock_texts.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/clock.hpp"

#include <gtest/gtest.h>

using namespace rt;

TEST(ClockTexts, FollowTheTrustedClockAndKeepTheirPattern) {
    World world;
    TrustedClock::Set(DateTime::Of(2023, 3, 3, 14, 5, 9, DateTime::Kind::Local).ToUtc());
    Object& object = Create("Clock");
    auto& text = object.Add<Text>();
    text.text = "{0} {1}, {0}";
    auto& clock = object.Add<game::DateUpdater>();
    EXPECT_EQ(text.text, "14:05:09 Friday, 03 March 2023, 14:05:09");
    TrustedClock::Advance(1);
    // The clock moves on before the component is disabled, so an unchanged text after 1.1 seconds
    // of play shows that the update rested, not the time.
    clock.SetEnabled(false);
    world.Frame(1.1f);
    EXPECT_EQ(text.text, "14:05:09 Friday, 03 March 2023, 14:05:09");
    clock.SetEnabled(true); // what it filled is no pattern
    EXPECT_EQ(text.text, "14:05:10 Friday, 03 March 2023, 14:05:10");
    text.text = "{0}"; // in another language
    world.Frame(1.1f);
    world.Frame(0.02f);
    EXPECT_EQ(text.text, "14:05:10");
    TrustedClock::Release();
}
