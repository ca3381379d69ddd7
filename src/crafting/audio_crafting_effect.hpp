#pragma once

#include "runtime/audio/audio.hpp"

namespace game {

// The sound of a crafting station at work, while the hero is near.
class AudioCraftingEffect : public rt::Component {
public:
    float distanceSound = 100; // heard within its square root, in metres
    float volume = 1;
    rt::Asset<rt::Sound> clipResource;

    void SetActiveSound(bool active);  // asked again and again while it works
    float GetDistanceToPlayer() const; // squared
    void SetSettingAudioSource(const rt::AudioSource& fromSource, rt::AudioSource& toSource) const;
    DESCRIBE(AudioCraftingEffect, (rt::Component), distanceSound, volume, clipResource, SetActiveSound)

private:
    void Silence();
    rt::Ref<rt::AudioSource> _source; // on an object of its own
};

} // namespace game
