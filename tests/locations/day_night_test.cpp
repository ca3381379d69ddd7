// Light, lamps and stages of the day.
#include "core/hub.hpp"
#include "core/world_clock.hpp"
#include "locations/day_night_controller.hpp"
#include "runtime/scene/content.hpp"

using namespace game;
using enum DayStages;

namespace {

// Builds a controller with an Environment on the same object and notes every stage it announces.
// The tests set the clock by At and read back the stage or the light.
struct DayNightTest : WithHub {
    std::vector<DayStages> told;
    DayNightController* cycle = nullptr;

    void SetUp() override {
        WithHub::SetUp();
        cycle = &rt::Create("DayNightCycle").Add<DayNightController>();
        cycle->object->Add<rt::Environment>();
        DayNightController::OnChangedDayStage.Add(*cycle, [this](DayStages stage) { told.push_back(stage); });
    }
    // The clock takes a fraction of the day, so 12 becomes 0.5. A frame of no length lets the
    // controller catch up without moving the time on.
    DayStages At(float hour) {
        WorldClock::Instance->SetCurrentTimeOfDay(hour / 24);
        world->Frame(0);
        return cycle->CurrentStage();
    }
    // Adds up the sun's three colours, so light can be compared as one number. It also sets the
    // clock, as At does.
    float Light(float hour) {
        At(hour);
        const rt::Sky now = cycle->object->Get<rt::Environment>()->Now();
        return now.sun.r + now.sun.g + now.sun.b;
    }
};

} // namespace

TEST_F(DayNightTest, StagesChangeByTheClockAndAreToldOnce) {
    // The order of the rows matters, for the stage depends on the one before it: 4.1 is Night when
    // it follows Night but stays Dawn when the clock is put back from 4.6.
    const struct {
        float hour;
        DayStages stage;
    } cases[] = {{3, Night},    {4.1f, Night},  {4.6f, Dawn},  {6.6f, Day},  {12, Day},
                 {17.6f, Dusk}, {20.1f, Night}, {4.1f, Night}, {4.6f, Dawn}, {4.1f, Dawn}};
    for (const auto& [hour, stage] : cases)
        EXPECT_EQ(At(hour), stage) << hour;
    // Ten settings of the clock give six announcements, because a stage that stays the same isn't
    // told again.
    EXPECT_EQ(told, (std::vector{Night, Dawn, Day, Dusk, Night, Dawn}));
}

TEST_F(DayNightTest, TheLightNeverJumps) {
    float before = Light(0), brightest = 0;
    // The day is walked in steps of 0.05 hours, that is three minutes, and between two steps the
    // summed light may change by less than 0.5.
    for (float hour = 0; hour < 24; hour += 0.05f) {
        const float now = Light(hour);
        EXPECT_LT(std::abs(now - before), 0.5f) << hour;
        // The assignment inside max also carries this step's light over to the next comparison.
        brightest = std::max(brightest, before = now);
    }
    // A light that never changed would pass the loop above, so the brightest must be more than
    // three times midnight.
    EXPECT_GT(brightest, 3 * Light(0));
}

TEST_F(DayNightTest, AtNoonShadowsFallBesideThings) {
    for (const float hour : {10.f, 12.f, 14.f}) {
        At(hour);
        const rt::Vec3 sun = cycle->object->Get<rt::Environment>()->Now().sunDirection;
        EXPECT_GT(std::abs(sun.x), std::abs(sun.z)) << hour;
    }
}

TEST_F(DayNightTest, LampsBurnFromDuskToDawn) {
    At(12);
    const rt::Object& lamp = Instantiate(*rt::LoadTemplate("Camp/Lamp"));
    const rt::Object& glow = *lamp.FindPath("Glow");
    // By these hours the stages are Day, Dusk, Night and Dawn, so the lamp is lit at Dusk and
    // already out at Dawn.
    for (const auto& [hour, burns] : {std::pair(12.f, false), {18.f, true}, {23.f, true}, {5.f, false}}) {
        At(hour);
        EXPECT_EQ(glow.ActiveSelf(), burns) << hour;
    }
}

TEST_F(DayNightTest, TimesOutOfOrderLeaveTheLightAlone) {
    // The fixture's own controller goes at once, so that the faulty one is alone.
    rt::DestroyNow(cycle->object);
    rt::Object& made = rt::Create("DayNightCycle");
    // The object is inactive while it is put together, so the controller first wakes with the
    // wrong time already set. Dusk at 3:00 would come before dawn.
    made.SetActive(false);
    auto& wrong = made.Add<DayNightController>();
    wrong.DuskTime.SetTime(3, 0);
    made.SetActive(true);
    EXPECT_FALSE(wrong.Enabled());
    EXPECT_TRUE(device.Logged("Day stages have not been correctly setup, disabling script."));
}
