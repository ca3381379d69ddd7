
/*
 * Finds the sky for an hour by mixing the two stages around it on the circle of a day. A scene
 * without stages takes both stages and times from the usual day. Mixing folds the powers of sun
 * and sky into their colours, so even a single stage goes through Mix().
 */
#include "runtime/render/usual_day.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

REGISTER_COMPONENT(Environment)

namespace {

Colour Mix(const Colour& a, const Colour& b, float part) {
    const auto mix = [part](float from, float to) { return from + (to - from) * part; };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

Colour Times(const Colour& c, float power) {
    return {c.r * power, c.g * power, c.b * power, c.a};
}

} // namespace

Sky Mix(const Sky& a, const Sky& b, float part) {
    const auto mix = [part](float from, float to) { return from + (to - from) * part; };
    Sky sky;
    const Vec3 direction = glm::mix(glm::normalize(a.sunDirection), glm::normalize(b.sunDirection), part);
    // Opposite directions cancel out halfway and leave nothing to normalize; then the light comes
    // from above.
    sky.sunDirection = glm::length(direction) > 0.01f ? glm::normalize(direction) : kUp;
    // Light is mixed as it falls, so that the result has a power of 1.
    sky.sun = Mix(Times(a.sun, a.sunPower), Times(b.sun, b.sunPower), part);
    sky.sky = Mix(Times(a.sky, a.skyPower), Times(b.sky, b.skyPower), part);
    sky.ground = Mix(Times(a.ground, a.skyPower), Times(b.ground, b.skyPower), part);
    sky.fog = Mix(a.fog, b.fog, part);
    sky.shade = Mix(a.shade, b.shade, part);
    sky.fogStart = mix(a.fogStart, b.fogStart);
    sky.fogEnd = mix(a.fogEnd, b.fogEnd);
    sky.mist = mix(a.mist, b.mist);
    sky.shadowPower = mix(a.shadowPower, b.shadowPower);
    sky.exposure = mix(a.exposure, b.exposure);
    sky.saturation = mix(a.saturation, b.saturation);
    return sky;
}

Sky Environment::Now() const {
    const auto& sky = stages.empty() ? UsualDay().stages : stages;
    const auto& at = stages.empty() ? UsualDay().times : times;
    const std::size_t count = std::min(sky.size(), at.size());
    if (count < 2)
        return Mix(sky[0], sky[0], 0);
    // Only the fraction counts: day 2.25 is the same hour as 0.25.
    const float now = day - std::floor(day);
    std::size_t next = 0;
    // Finds the first stage after now, which needs `times` in rising order.
    while (next < count && at[next] <= now)
        ++next;
    const std::size_t to = next % count,
                      from = (next + count - 1) % count; // the last stage leads over midnight
    const auto around = [](float span) { return span < 0 ? span + 1 : span; };
    // With times 0.2 and 0.8 and now at 0.9, it goes from stage 1 to stage 0: the span is -0.6 + 1
    // = 0.4, of which 0.1 has passed, so the part is 0.25.
    const float span = around(at[to] - at[from]);
    return Mix(sky[from], sky[to], span > 0 ? around(now - at[from]) / span : 0);
}

} // namespace rt
