/*
 * Builds one table of light for a whole day, at the first call of UsualDay, and hands out the same
 * constant table ever after. Small functions each give the sky of one hour; Make lines them up in
 * two lists, where a time and its sky share a position. The first and last skies are the same
 * night, so the two ends meet without a jump.
 */
#include "runtime/render/usual_day.hpp"

namespace rt {
namespace {

Colour Of(float r, float g, float b) {
    return {r, g, b, 1};
}

// Between moon and sun there is a moment without either, when the direction of the light jumps unseen.
Sky Night() {
    Sky sky;
    sky.sunDirection = {-0.55f, 0.8f, -0.35f};
    sky.sun = Of(0.36f, 0.45f, 0.59f);
    sky.sky = Of(0.142f, 0.185f, 0.265f);
    sky.ground = Of(0.08f, 0.084f, 0.105f);
    sky.fog = Of(0.05f, 0.08f, 0.14f);
    sky.fogStart = 19, sky.fogEnd = 50;
    sky.mist = 0.25f;
    sky.exposure = 1.05f;
    sky.saturation = 1;
    sky.shade = Of(0.485f, 0.49f, 0.515f);
    return sky;
}

Sky Twilight() {
    Sky sky;
    // Black, so that nobody sees the direction change while this sky holds. Make fills in the
    // direction.
    sky.sun = Of(0, 0, 0);
    sky.sky = Of(0.25f, 0.27f, 0.5f);
    sky.ground = Of(0.16f, 0.12f, 0.17f);
    sky.fog = Of(0.16f, 0.15f, 0.27f);
    sky.fogStart = 20, sky.fogEnd = 58;
    sky.mist = 0.3f;
    sky.exposure = 1.05f;
    sky.shade = Of(0.49f, 0.48f, 0.55f);
    return sky;
}

Sky LowSun(Vec3 direction, Colour sun, Colour fog) {
    Sky sky;
    sky.sunDirection = direction;
    sky.sun = sun;
    sky.sky = Of(0.38f, 0.4f, 0.6f);
    sky.ground = Of(0.3f, 0.22f, 0.2f);
    sky.fog = fog;
    sky.fogStart = 20, sky.fogEnd = 65;
    sky.mist = 0.3f;
    sky.exposure = 0.82f;
    sky.shade = Of(0.5f, 0.48f, 0.54f);
    return sky;
}

Sky Day() {
    Sky sky;
    sky.sunDirection = {-0.5f, 0.8f, -0.45f};
    sky.sun = Of(2.2f, 1.98f, 1.54f);
    sky.sky = Of(0.4f, 0.52f, 0.72f);
    sky.ground = Of(0.245f, 0.224f, 0.175f);
    sky.fog = Of(0.46f, 0.72f, 1.0f);
    sky.fogStart = 24, sky.fogEnd = 75;
    sky.exposure = 0.62f;
    return sky;
}

DayLight Make() {
    const Sky dawn = LowSun({0.75f, 0.42f, -0.35f}, Of(1.7f, 1.05f, 0.62f), Of(0.5f, 0.42f, 0.42f));
    const Sky dusk = LowSun({-0.8f, 0.42f, -0.25f}, Of(1.9f, 0.95f, 0.45f), Of(0.5f, 0.34f, 0.34f));
    Sky morning = Day();
    morning.sunDirection = {0.5f, 0.8f, -0.45f};
    // Gives twilight the direction of a neighbouring light, so that the direction stays put while
    // that light fades in or out.
    const auto dark = [](const Sky& after) {
        Sky sky = Twilight();
        sky.sunDirection = after.sunDirection;
        return sky;
    };
    // At 0.235 the direction is still the night's, at 0.2351 it is the dawn's, both under a black
    // sun; 0.80 and 0.8001 do the same after dusk. Day stands twice to hold from 0.42 to 0.64. A
    // new stage needs its time at the same position.
    return {{0.20f, 0.235f, 0.2351f, 0.27f, 0.32f, 0.42f, 0.64f, 0.74f, 0.80f, 0.8001f, 0.85f},
            {Night(), dark(Night()), dark(dawn), dawn, morning, Day(), Day(), dusk, dark(dusk), dark(Night()),
             Night()}};
}

} // namespace

const DayLight& UsualDay() {
    static const DayLight day = Make();
    return day;
}

} // namespace rt
