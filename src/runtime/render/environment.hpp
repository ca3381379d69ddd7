// Lamps, sky and fog of a scene.
#pragma once

#include "runtime/scene/world.hpp"

namespace rt {

class Light : public Component {
public:
    Colour colour;
    float radius = 8, intensity = 1;
    float flicker = 0; // 0 to 1
    float cone = 0;    // degrees that it shines across, straight ahead, one light of a picture; 0: all round
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(Light, (Component), colour, radius, intensity, flicker, cone)
};

// Sun or moon, sky and fog of a scene; day and night differ by these numbers.
struct Sky {
    Vec3 sunDirection{-0.5f, 0.8f, -0.45f}; // toward the sun or moon
    Colour sun, sky, ground, fog;           // sky and ground: the light that falls from above and from below
    float sunPower = 1, skyPower = 1;       // the colours of files end at 1
    float fogStart = 24, fogEnd = 75;       // metres
    float mist = 0;                         // 0 to 1, lies low over the ground
    float shadowPower = 1;                  // 0 to 1, how dark the sun's shadows are
    float exposure = 1, saturation = 1.1f;
    Colour shade{0.5f, 0.5f, 0.5f}; // grading: tints what is dark; grey leaves it
    DESCRIBE(Sky, (), sunDirection, sun, sky, ground, fog, sunPower, skyPower, fogStart, fogEnd, mist,
             shadowPower, exposure, saturation, shade)
};
class Environment : public Component {
public:
    std::vector<Sky>
        stages; // spread over the day: stage i is in full at fraction `times[i]`; none: the usual day
    std::vector<float> times;
    float day = 0.5f; // fraction of the day: 0 is midnight
    Sky Now() const;  // mixed between the neighbouring stages
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(Environment, (Component), stages, times, day)
};

} // namespace rt
