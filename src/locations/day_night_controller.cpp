/*
 * Turns the time of day into a stage, a sky and the strength of the hero's lamps. In each update
 * Now fetches the time, ChangeStage settles the stage and signals a change, LightHero reads that
 * stage, and SkyAt mixes the four ambiences for the Environment beside it. SkyAt depends on the
 * hour alone and not on the stage. The stage times are turned into hours in OnCreate, which has to
 * run before the rest.
 */
#include "locations/day_night_controller.hpp"

#include "core/world_clock.hpp"
#include "locations/visitor.hpp"
#include "runtime/render/usual_day.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(DayNightController)

namespace {

constexpr float kDay = 1440;       // seconds; of a scene that was opened by itself
constexpr float kLastDark = 0.72f; // hours before dawn in which the moon fades
constexpr float kNoonAfter = 9;    // hours from the beginning of the day until its light is that of noon
constexpr float kLowest = 24;      // degrees of the sun above the ground: lower ones cast endless shadows
constexpr float kSouth = -0.42f;   // it stands behind the camera, so that what is seen is lit
constexpr float kAside = 0.75f;    // and beside it, or shadows would fall straight behind things

// The way runs from 0 at dawn to 1 at nightfall. The angle goes from 24 degrees over 90 at the
// middle to 156, which is as low as 24. Sideways it stands at 0.75 until 0.1 of the way, at 0 at
// 0.23 and at -0.75 from 0.36 on, before normalizing.
Vec3 TowardSun(float wayPassed) {
    const float height = std::sin(glm::radians(kLowest + (180 - 2 * kLowest) * wayPassed)),
                crossed = glm::smoothstep(0.1f, 0.36f, wayPassed); // during the morning
    return glm::normalize(Vec3(kAside * (1 - 2 * crossed), 0.9f * height, kSouth));
}

Sky Look(Colour sun, Colour sky, Colour ground, Colour fog) {
    Sky look;
    look.sun = sun;
    look.sky = sky;
    look.ground = ground;
    look.fog = fog;
    return look;
}

} // namespace

DayNightController::DayNightController() {
    DawnAmbience = Look({2.9f, 1.6f, 0.84f, 1}, {0.42f, 0.44f, 0.62f, 1}, {0.34f, 0.25f, 0.2f, 1},
                        {0.74f, 0.56f, 0.5f, 1});
    DawnAmbience.fogStart = 17, DawnAmbience.fogEnd = 62;
    DawnAmbience.mist = 0.42f;
    DawnAmbience.exposure = 0.74f;
    DawnAmbience.saturation = 1.2f;
    DawnAmbience.shade = {0.5f, 0.48f, 0.55f, 1};

    DayAmbience = Look({2.2f, 1.98f, 1.54f, 1}, {0.4f, 0.52f, 0.72f, 1}, {0.245f, 0.224f, 0.175f, 1},
                       {0.46f, 0.72f, 1, 1});
    DayAmbience.exposure = 0.62f;

    DuskAmbience = Look({5.2f, 1.85f, 0.6f, 1}, {0.42f, 0.33f, 0.6f, 1}, {0.36f, 0.19f, 0.18f, 1},
                        {0.62f, 0.34f, 0.34f, 1});
    DuskAmbience.fogStart = 18, DuskAmbience.fogEnd = 62;
    DuskAmbience.mist = 0.28f;
    DuskAmbience.exposure = 0.8f;
    DuskAmbience.saturation = 1.25f;
    DuskAmbience.shade = {0.52f, 0.47f, 0.55f, 1};

    // Needs UsualDay to have at least one stage.
    NightAmbience = UsualDay().stages.front();
}

void DayNightController::OnCreate() {
    // Half past four becomes 4.5.
    const auto hour = [](WorldTime time) { return WorldClock::WorldTimeToInt(time) * 24; };
    dawn_ = hour(DawnTime), day_ = hour(DayTime), dusk_ = hour(DuskTime), night_ = hour(NightTime);
    // The order must be dawn, day, dusk, night within one calendar day, though equal times pass. A
    // night that begins at half past midnight is 0.5 and fails.
    if (dusk_ < day_ || night_ < dusk_ || dawn_ > day_) {
        Log::Error("Day stages have not been correctly setup, disabling script.");
        SetEnabled(false);
    }
    // A second controller takes its whole object with it and leaves the first in charge.
    if (Instance) {
        Destroy(object);
        return;
    }
    Instance = this;
    const auto* environment = object->Get<Environment>();
    // Asked once and before the first update, because OnUpdate puts a stage of its own into the
    // same list.
    ownStages_ = environment && !environment->stages.empty();
}

void DayNightController::OnStart() {
    StartRoutine(FadeInShadows());
}

Routine DayNightController::FadeInShadows() {
    co_await RealSeconds{3}; // a new place comes to rest first
    while (shadows_ < 1) {
        co_await NextFrame{};
        // Takes one second of real time, even when the game's time is slowed or stopped.
        shadows_ = std::min(shadows_ + Time().unscaledDelta, 1.f);
    }
}

// The world clock leads if there is one, and the environment follows it. Otherwise the
// environment's own day runs on and wraps at 1, one hour in 60 seconds. With neither it is noon.
float DayNightController::Now() {
    auto* environment = object->Get<Environment>();
    if (const WorldClock* hub = WorldClock::Instance.Get()) {
        if (environment)
            environment->day = hub->CurrentTimeOfDay();
        return hub->CurrentTimeOfDay();
    }
    if (!environment)
        return 0.5f;
    environment->day = std::fmod(environment->day + Time().delta / kDay, 1.f);
    return environment->day;
}

float DayNightController::Passed(float now, float from, float to) const {
    // At 6 o'clock, between 4.5 and 6.5, this gives 0.75. The lower bound of 0.01 keeps stages of
    // no length from dividing by zero.
    return std::clamp((now * 24 - from) / std::max(to - from, 0.01f), 0.f, 1.f);
}

void DayNightController::ChangeStage(float now) {
    const float hour = now * 24;
    const DayStages before = _currentStage;
    // Tested from the latest stage back. With the usual times no branch applies between 3.78 and
    // 4.5, and the stage stays what it was.
    if (hour <= dawn_ - kLastDark || hour >= night_)
        _currentStage = DayStages::Night;
    else if (hour >= dusk_)
        _currentStage = DayStages::Dusk;
    else if (hour >= day_)
        _currentStage = DayStages::Day;
    else if (hour >= dawn_)
        _currentStage = DayStages::Dawn;
    // Signals changes alone, so whoever starts listening later has to ask CurrentStage first.
    if (_currentStage != before)
        OnChangedDayStage(_currentStage);
}

Sky DayNightController::SkyAt(float day) const {
    const float hour = day * 24;
    if (hour < dawn_ || hour >= night_) { // the moon comes and goes softly
        Sky night = NightAmbience;
        // Hours from the nearer edge of the night: at 20.36 it is 0.36, and the moon has half its
        // power. At the edges moon and sun both have none, so the jump from one direction to the
        // other is not seen.
        const float away = hour < dawn_ ? dawn_ - hour : hour - night_;
        night.sunPower *= maxMoonIntensityMultiplayer * std::min(away / kLastDark, 1.f);
        return night;
    }
    Sky sky;
    float sun = 1;
    if (hour < day_) {
        sun = Passed(day, dawn_, day_);
        sky = Mix(NightAmbience, DawnAmbience, sun);
        // Keeps the sun's own colour from its first ray, instead of mixing it out of the moon's.
        sky.sun = DawnAmbience.sun;
    } else if (hour < dusk_) { // quickly at first: the gold of the morning is short
        // The part falls from 1 at 6.5 to 0 at 15.5; at 11 it is a half, and its cube leaves an
        // eighth of dawn. Dusk starts from the pure day, so it should begin at least nine hours
        // after the day, or the light jumps.
        const float part = 1 - Passed(day, day_, day_ + kNoonAfter);
        sky = Mix(DayAmbience, DawnAmbience, part * part * part);
    } else {
        const float part = Passed(day, dusk_, night_);
        sun = 1 - part;
        // Two mixes meet in the middle: with dusk from 17.5 to 20, DuskAmbience is full at 18.75,
        // when the sun has half its power.
        sky = part < 0.5f ? Mix(DayAmbience, DuskAmbience, part * 2)
                          : Mix(DuskAmbience, NightAmbience, part * 2 - 1);
        if (part >= 0.5f)
            sky.sun = DuskAmbience.sun;
    }
    // Replaces whatever power the mixed ambiences carried.
    sky.sunPower = sun * MaxSunlightIntensity;
    sky.sunDirection = TowardSun(Passed(day, dawn_, night_));
    return sky;
}

// The darker it is, the brighter they are.
void DayNightController::LightHero(float now) const {
    Visitor* hero = Visitor::Instance.Get();
    if (!hero)
        return;
    // Full strength at night. By day the value does not matter, as the lamps are switched off
    // below.
    float lamps = 1;
    if (_currentStage == DayStages::Dawn)
        lamps = (1 - Passed(now, dawn_, day_)) * maxMoonIntensityMultiplayer;
    else if (_currentStage == DayStages::Dusk)
        lamps = Passed(now, dusk_, night_) * maxMoonIntensityMultiplayer;
    const bool on = _currentStage != DayStages::Day;
    hero->FlashlightState(on, on, lamps);
}

void DayNightController::OnUpdate() {
    const float now = Now();
    // Comes before LightHero, which chooses by the stage that is set here.
    ChangeStage(now);
    LightHero(now);
    if (auto* environment = object->Get<Environment>(); environment && !ownStages_) {
        // The mixing is done, so the list shrinks to this one sky.
        environment->stages.assign(1, SkyAt(now));
        environment->times.assign(1, 0.f);
        // Set after the assignment, which replaces the whole sky each frame.
        environment->stages[0].shadowPower = shadows_;
    }
}

} // namespace game
