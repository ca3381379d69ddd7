/*
 * Turns environments, lights and cameras into the plain numbers that the shaders of a frame read.
 * `FocusOf` picks the point a camera looks at, and a point of that kind is what `NearestLamps`
 * measures from when it chooses which lights count. Nothing is kept between calls; only the
 * flicker depends on the clock.
 */
#include "runtime/render/lighting.hpp"

#include "runtime/render/usual_day.hpp"

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

constexpr float kFarthestFocus = 24, kShadowReach = 22; // metres
constexpr std::size_t kMostLamps = 6;

// Three waves that rarely meet: 1 at rest, lower and higher while it burns.
float Flicker(const Light& light) {
    // The remainder keeps the number small enough for a float to resolve the fast waves; the
    // serial number shifts lamps apart so that neighbours don't flicker in step.
    const auto t =
        static_cast<float>(std::fmod(Time().now, 1000.0)) + static_cast<float>(light.Serial() % 97);
    // The three weights add up to 1, so the factor stays within 1 - flicker and 1 + flicker: 0.2
    // gives 0.8 to 1.2.
    return 1 + light.flicker *
                   (0.5f * std::sin(t * 11) + 0.3f * std::sin(t * 17.3f) + 0.2f * std::sin(t * 29.1f));
}

gl::Lamp LampOf(const Light& light) {
    // The fourth number is the inverse square of the radius, 0.0625 for 4 metres. A radius of 0
    // would divide by zero, so `NearestLamps` skips such lights first.
    return {Vec4(light.object->transform.Position(), 1 / (light.radius * light.radius)),
            Vec4(Rgb(light.colour) * light.intensity * Flicker(light), 0)};
}

// A cone is dark at its edge, and in full light only in its middle.
Vec4 Ahead(const Light& light) {
    // Scales the cosine so that dot(direction, xyz) + w is 0 at the edge and 1 on the axis. A cone
    // of 120 degrees has edge 0.5 and steep 2: 0.5 * 2 - 1 = 0, and 1 * 2 - 1 = 1. The cone must
    // be above 0.
    const float edge = std::cos(glm::radians(light.cone) / 2), steep = 1 / (1 - edge);
    return Vec4(light.object->transform.Forward() * steep, -edge * steep);
}

} // namespace

Sky SkyNow(const std::vector<Environment*>& environments) {
    return environments.empty() ? Environment().Now() : environments.front()->Now();
}

Vec3 FocusOf(const Camera& camera) {
    const Vec3 eye = camera.object->transform.Position(), ahead = camera.object->transform.Forward();
    float far = camera.flatHeight > 0 ? camera.far : kFarthestFocus;
    // Stops where the view meets height 0: from 10 metres up with ahead.y = -0.5 that is 20 metres
    // away. Nearly level views are left out, as the quotient would grow without bound.
    if (ahead.y < -0.01f && eye.y > 0)
        far = std::min(far, -eye.y / ahead.y);
    return eye + ahead * far;
}

float ShadowReach(const Camera& camera) {
    const Vec4 area = camera.PixelArea();
    return std::max(kShadowReach, camera.flatHeight * std::max(area.z / area.w, 1.f) * 0.75f);
}

gl::Lamps NearestLamps(const std::vector<Light*>& lights, Vec3 focus) {
    gl::Lamps lamps;
    std::vector<std::pair<float, const Light*>> near;
    for (const Light* light : lights) {
        if (light->intensity <= 0 || light->radius <= 0)
            continue;
        // There is room for one beam, so the last light with a cone wins; it doesn't count among
        // the round lamps.
        if (light->cone > 0)
            lamps.beam = {LampOf(*light), Ahead(*light)};
        else
            near.emplace_back(glm::distance(light->object->transform.Position(), focus) - light->radius,
                              light);
    }
    const auto count = std::min(near.size(), kMostLamps);
    std::ranges::partial_sort(near, near.begin() + std::ptrdiff_t(count), {},
                              [](auto& n) { return n.first; });
    for (std::size_t i = 0; i < count; ++i)
        lamps.round.push_back(LampOf(*near[i].second));
    return lamps;
}

gl::FrameBlock FrameNumbers(const Sky& sky) {
    gl::FrameBlock block;
    block.sunDirection = Vec4(sky.sunDirection, 0);
    block.sun = Vec4(Rgb(sky.sun), sky.shadowPower);
    block.sky = Vec4(Rgb(sky.sky), 0);
    block.ground = Vec4(Rgb(sky.ground), 0);
    block.fog = Vec4(Rgb(sky.fog), sky.mist);
    // Holds the inverse of the fog's depth; the floor of 0.1 avoids a division by zero when start
    // and end coincide.
    block.range = {sky.fogStart, 1 / std::max(sky.fogEnd - sky.fogStart, 0.1f), sky.exposure, 0};
    return block;
}

} // namespace rt
