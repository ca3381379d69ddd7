// content/effects/NAME.json: {"layers": [...]}, each layer one sort of particle: flames, sparks, smoke.
#pragma once

#include "runtime/render/particles.hpp"
#include "runtime/scene/describe.hpp"

namespace rt {

struct ParticleLayer {
    float perSecond = 10;
    int burst = 0;                          // at once when the effect begins
    float duration = 0;                     // seconds of emission; 0: until stopped
    float life = 1, lifeSpread = 0.3f;      // seconds; the spread is a part of it
    Vec3 from{0}, around{0.1f};             // place, and half the size of the room where they appear
    Vec3 velocity{0, 1, 0};                 // metres a second
    float spread = 0.3f;                    // added at random in every direction
    float gravity = 0, drag = 0, drift = 0; // drift: wanders about, metres a second
    float sizeStart = 0.2f, sizeEnd = 0.05f;
    Colour colourStart, colourEnd;
    float power = 1;     // multiplies the colours: glowing things exceed 1
    float fadeIn = 0.1f; // part of the life
    bool glows = true;   // light that is added; else smoke that covers
    float solid = 1;     // of what covers: 1 is soft as smoke, 8 has the edge of a drop or a chip
    DESCRIBE(ParticleLayer, (), perSecond, burst, duration, life, lifeSpread, from, around, velocity, spread,
             gravity, drag, drift, sizeStart, sizeEnd, colourStart, colourEnd, power, fadeIn, glows, solid)
};

struct ParticleEffect {
    std::vector<ParticleLayer> layers;
    DESCRIBE(ParticleEffect, (), layers)
};

// One particle as it is drawn.
struct Puff {
    Vec3 place;
    float size;
    Vec4 colour; // already multiplied by its opacity
};

struct Particles::Cloud {
    struct Particle {
        Vec3 place, velocity;
        float age, life, phase;
        int layer;
    };
    std::vector<Particle> living;
    std::vector<float> debt; // particles owed, by layer
    float age = 0;           // since Play
    bool emitting = false, paused = false;
    std::uint32_t random = 0x9E3779B9; // its own: looks must not change the game's dice

    float Random(float from, float to);
    void Begin(const ParticleEffect& effect, const Mat4& place);
    void Emit(const ParticleEffect& effect, int layer, const Mat4& place);
    void Step(const ParticleEffect& effect, const Mat4& place, float dt);
    void Draw(const ParticleEffect& effect, std::vector<Puff>& glowing, std::vector<Puff>& covering) const;
};

} // namespace rt
