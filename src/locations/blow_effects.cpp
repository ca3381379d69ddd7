#include "locations/blow_effects.hpp"

#include "runtime/render/particles.hpp"
#include "sound/audio_settings.hpp"

namespace game {
using namespace rt;

void ThrowChips(const Ref<Object>& particles, const Transform& at, int seconds) {
    if (!particles)
        return;
    Object& chips = Instantiate(*particles, at.Position(), at.Rotation());
    if (auto* cloud = chips.Get<Particles>())
        cloud->Emit(10);
    Destroy(&chips, static_cast<float>(seconds));
}

void PlayHere(const Asset<Sound>& clip, const Transform& at) {
    if (!clip.name.empty() && AudioSettings::GetCurrentSoundVolume() > 0)
        PlaySoundAt(clip.name, at.Position());
}

} // namespace game
