#pragma once

#include "runtime/render/particles.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
class AudioSource;
struct Sound;
} // namespace rt

namespace game {

// A tool at work: its own movement, its sounds, and what flies off where it hits.
class InstrumentController : public rt::Component {
public:
    rt::Ref<rt::Animator> animator;
    rt::Ref<rt::Particles> particles;        // played in place, or copied to where it hits
    bool InstantiateParticles = false;       // copies
    rt::Ref<rt::Object> InstantiatePosition; // there
    rt::Asset<rt::Sound> InteractionHitAudio;
    rt::Asset<rt::Sound> InteractionEffectAudio; // while it works
    rt::Ref<rt::AudioSource> InteractionAudioSource;

    void StartAnimation() { Start("Start"); }
    void StartLowAnimation() { Start("StartLow"); }
    void StopAnimation();
    void EmmitParticles();
    void StopEmmitParticles();
    void PlayOnHitAudio();

    void OnDisable() override { StopEmmitParticles(); }
    DESCRIBE(InstrumentController, (rt::Component), animator, particles, InstantiateParticles,
             InstantiatePosition, InteractionHitAudio, InteractionEffectAudio, InteractionAudioSource,
             StartAnimation, StartLowAnimation, StopAnimation, StopEmmitParticles)

private:
    void Start(const char* trigger);
    void PlayWorkingSound();
    std::vector<rt::Ref<rt::Particles>> instantiatedParticles; // used again when they have ended
};

} // namespace game
