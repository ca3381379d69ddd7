/*
 * Runs the particles of one effect. Begin resets the clock and sends out the bursts, Step moves
 * the living, removes the dead and emits new ones by rate, and Draw turns them into puffs.
 * Particles and debts refer to layers by index, so Begin must come before Step emits, and the
 * effect must keep its layers in between.
 */
#include "runtime/render/particle_effect.hpp"

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

constexpr std::size_t kMostParticles = 2000; // of one effect

Vec4 Mix(const Colour& from, const Colour& to, float part) {
    return glm::mix(Vec4(from.r, from.g, from.b, from.a), Vec4(to.r, to.g, to.b, to.a), part);
}

} // namespace

float Particles::Cloud::Random(float from, float to) {
    // The state wraps round at 32 bits. The upper 24 are used, as the low bits of such a generator
    // repeat soon; a float holds them exactly, so both ends of the range can occur.
    random = random * 1664525u + 1013904223u;
    return from + (to - from) * static_cast<float>(random >> 8) / 16777215.0f;
}

// Particles still alive from an earlier run are left to finish.
void Particles::Cloud::Begin(const ParticleEffect& effect, const Mat4& place) {
    age = 0;
    emitting = true;
    debt.assign(effect.layers.size(), 0);
    for (std::size_t i = 0; i < effect.layers.size(); ++i)
        for (int n = 0; n < effect.layers[i].burst; ++n)
            Emit(effect, static_cast<int>(i), place);
}

void Particles::Cloud::Emit(const ParticleEffect& effect, int index, const Mat4& place) {
    // A full cloud drops new particles without a word until old ones die.
    if (living.size() >= kMostParticles)
        return;
    const ParticleLayer& layer = effect.layers[static_cast<std::size_t>(index)];
    const auto anywhere = [this](Vec3 reach) {
        return Vec3(Random(-reach.x, reach.x), Random(-reach.y, reach.y), Random(-reach.z, reach.z));
    };
    Particle particle;
    // Place and velocity are taken into the space of `place` once, so a particle does not follow
    // later moves. The velocity uses only the 3x3 part, since a shift must not change it.
    particle.place = Vec3(place * Vec4(layer.from + anywhere(layer.around), 1));
    particle.velocity = glm::mat3(place) * (layer.velocity + anywhere(Vec3(layer.spread)));
    particle.age = 0;
    // The lower bound matters to Draw, which divides by life. A life of 2 with spread 0.3 gives
    // 1.4 to 2.6.
    particle.life = std::max(0.01f, layer.life * (1 + Random(-layer.lifeSpread, layer.lifeSpread)));
    particle.phase = Random(0, 6.28f);
    particle.layer = index;
    living.push_back(particle);
}

void Particles::Cloud::Step(const ParticleEffect& effect, const Mat4& place, float dt) {
    age += dt;
    for (Particle& p : living) {
        const ParticleLayer& layer = effect.layers[static_cast<std::size_t>(p.layer)];
        p.age += dt;
        p.velocity.y -= layer.gravity * dt;
        // Held at 0, or strong drag in a long step would turn the particle back: drag 5 at 0.3
        // seconds gives -0.5.
        p.velocity *= std::max(0.0f, 1 - layer.drag * dt);
        p.place += p.velocity * dt;
        // Moves the place and leaves the velocity alone, so drag does not wear the wandering down.
        // The phase sets particles apart.
        if (layer.drift > 0)
            p.place += layer.drift * dt *
                       Vec3(std::sin(p.phase + p.age * 1.3f), 0.5f * std::sin(p.phase * 3 + p.age * 1.9f),
                            std::cos(p.phase * 2 + p.age));
    }
    std::erase_if(living, [](const Particle& p) { return p.age >= p.life; });

    // Stays true while some layer has time left, even when paused, so a pause does not end the
    // effect.
    bool more = false;
    for (std::size_t i = 0; emitting && i < effect.layers.size(); ++i) {
        const ParticleLayer& layer = effect.layers[i];
        if (layer.perSecond <= 0 || (layer.duration > 0 && age > layer.duration))
            continue;
        more = true;
        if (paused)
            continue;
        // The fraction is carried over: 10 a second at 0.016 owes 0.16 a step, so the seventh step
        // emits one and keeps 0.12.
        for (debt[i] += layer.perSecond * dt; debt[i] >= 1; debt[i] -= 1)
            Emit(effect, static_cast<int>(i), place);
    }
    emitting = more;
}

void Particles::Cloud::Draw(const ParticleEffect& effect, std::vector<Puff>& glowing,
                            std::vector<Puff>& covering) const {
    for (const Particle& p : living) {
        const ParticleLayer& layer = effect.layers[static_cast<std::size_t>(p.layer)];
        const float part = p.age / p.life;
        Vec4 colour = Mix(layer.colourStart, layer.colourEnd, part);
        // Rises over the fadeIn part while falling towards the end of life: at part 0.05 with
        // fadeIn 0.1 it is 0.95 * 0.5 = 0.475 of the alpha.
        const float seen = colour.w * (1 - part) * std::min(1.0f, part / std::max(layer.fadeIn, 0.001f));
        const float covers = layer.glows ? seen : seen * layer.solid;
        colour = Vec4(Vec3(colour) * layer.power * covers, covers);
        (layer.glows ? glowing : covering)
            .push_back({p.place, glm::mix(layer.sizeStart, layer.sizeEnd, part), colour});
    }
}

} // namespace rt
