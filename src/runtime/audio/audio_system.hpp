// All sounds that play, in game time; with a device they are heard too.
#pragma once

#include "runtime/audio/device.hpp"

namespace rt {

struct Voice {
    const Sound* sound = nullptr;
    Ref<AudioSource> owner{}; // none for sounds played at a point
    bool once = false;        // beside the owner's own sound
    Vec3 point{0};
    float volume = 1;
    float elapsed = 0; // seconds of the sound
    unsigned source = 0;
};

class AudioSystem final : public System {
public:
    static AudioSystem& Get() { return World::Current().Use<AudioSystem>(); }

    void Play(Voice voice) { voices_.push_back(std::move(voice)); }
    void Stop(const AudioSource& owner, bool alsoOnce);
    bool Playing(const AudioSource& owner) const;

    void Use(std::unique_ptr<AudioDevice> device); // none: silence
    AudioDevice* Device() { return device_.get(); }

    Ref<Object> listener;
    Vec3 EarsPlace() const;

    void OnInput() override;
    void OnLayout() override;

private:
    struct Ears;
    struct Hearing { // how a voice reaches the ears
        Voice* voice;
        float volume;
        Vec3 place;
    };
    static Ears FindEars(const Object* listener);
    static Hearing Hear(Voice& voice, const Ears& ears);
    void Silence(Voice& voice);

    std::vector<Voice> voices_;
    std::unique_ptr<AudioDevice> device_;
};

} // namespace rt
