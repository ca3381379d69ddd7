/*
 * Runs a tool's animation, sounds and particles. Starting the animation and emitting particles
 * both keep the working sound going. StopAnimation ends the movement and the sound but leaves the
 * particles, which have their own stop, also called on disabling.
 */
#include "hero/instrument_controller.hpp"

#include "core/the_hero.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "sound/audio_settings.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(InstrumentController)

void InstrumentController::PlayWorkingSound() {
    // A sound still playing is left alone, so repeated hits don't cut it back to its beginning.
    if (InteractionEffectAudio.name.empty() || !InteractionAudioSource || InteractionAudioSource->Playing())
        return;
    InteractionAudioSource->sound = InteractionEffectAudio;
    InteractionAudioSource->Play();
}

void InstrumentController::Start(const char* trigger) {
    if (animator)
        animator->SetTrigger(trigger);
    PlayWorkingSound();
}

void InstrumentController::StopAnimation() {
    if (animator)
        animator->SetTrigger("Stop");
    if (InteractionAudioSource)
        InteractionAudioSource->Stop();
}

void InstrumentController::EmmitParticles() {
    if (!particles)
        return;
    if (InstantiateParticles && InstantiatePosition) {
        const Vec3 place = InstantiatePosition->transform.Position();
        // Copies destroyed meanwhile must go first, because the search below reaches through each
        // reference.
        std::erase_if(instantiatedParticles, [](auto& copy) { return !copy; });
        const auto idle =
            std::ranges::find_if(instantiatedParticles, [](auto& copy) { return !copy->Playing(); });
        if (idle != instantiatedParticles.end()) {
            (*idle)->object->transform.SetPosition(place);
            (*idle)->Play();
        } else {
            // Reached only when every copy is still playing: three hits within one effect leave
            // three copies, which later hits use again.
            Object& copy = Instantiate(*particles->object, place, Quat(1, 0, 0, 0), TheHero::object.Get());
            copy.SetActive(true);
            instantiatedParticles.emplace_back(copy.Get<Particles>());
            instantiatedParticles.back()->Play();
        }
    } else if (!particles->Playing()) {
        particles->Play();
    }
    PlayWorkingSound();
}

void InstrumentController::StopEmmitParticles() {
    // Copies are left to run out where they were placed.
    if (particles && !InstantiateParticles)
        particles->Stop();
}

void InstrumentController::PlayOnHitAudio() {
    if (!InteractionHitAudio.name.empty() && AudioSettings::GetCurrentSoundVolume() > 0)
        PlaySoundAt(InteractionHitAudio.name, object->transform.Position());
}

} // namespace game
