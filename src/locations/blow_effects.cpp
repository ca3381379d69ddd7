/*
 * Gives a blow its chips, its tremble, its sound and the floating count of blows left. The
 * functions keep no state of their own: the caller passes in the thing and its assets, and an
 * unset template or an unnamed clip or sound just leaves that part out.
 */
#include "locations/blow_effects.hpp"

#include "effects/floating_text_controller.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_settings.hpp"

namespace game {
using namespace rt;

void ThrowChips(const Ref<Object>& particles, const Transform& at, int seconds) {
    if (!particles)
        return;
    Object& chips = Instantiate(*particles, at.Position(), at.Rotation());
    if (auto* cloud = chips.Get<Particles>())
        cloud->Emit(10);
    // The delay is counted on the copy alone, so the template can be used again for the next blow.
    Destroy(&chips, static_cast<float>(seconds));
}

void Shake(Object& thing, const Asset<Clip>& how) {
    if (how.name.empty())
        return;
    auto& player = thing.GetOrAdd<ClipPlayer>(); // few of the many are ever struck
    // The clip is added once. A player that came with clips of its own keeps them, and the given
    // clip then merely lets the shake happen.
    if (player.clips.empty())
        player.clips.push_back(how);
    // Stopped first, so that a blow during the last shake starts it anew.
    player.Stop();
    player.Play();
}

void PlayHere(const Asset<Sound>& clip, const Transform& at) {
    if (!clip.name.empty() && AudioSettings::GetCurrentSoundVolume() > 0)
        PlaySoundAt(clip.name, at.Position());
}

void PlayBlow(int left, const Asset<Sound>& sound, const Transform& at) {
    constexpr float above = 1.4f; // metres: over the thing, and not at its feet
    const std::string told = Locale::TextOr("HUD/BlowsLeft", "Blows left") + ": " + std::to_string(left);
    FloatingTextController::CreateFloatingText(told, at, above);
    PlayHere(sound, at);
}

} // namespace game
