#pragma once

#include "runtime/scene/world.hpp"

namespace rt {
class AudioSource;
struct Sound;
} // namespace rt

namespace game {

// One sound of a character. Its source is made when it is first played, so that silent ones cost nothing.
class DataSound {
public:
    rt::Ref<rt::Object> parent; // carries the source
    rt::Asset<rt::Sound> _clipResource;
    const rt::Sound* clip = nullptr; // once its owner has loaded it
    float volume = 1;

    rt::AudioSource& source();
    std::string clipResource() const; // without blanks around it
    bool isPlaying() const;
    bool WasSourceCreated() const { return static_cast<bool>(source_); }
    static void SetSettingAudioSource(const rt::AudioSource& fromSource, rt::AudioSource& toSource);
    DESCRIBE(DataSound, (), parent, _clipResource, volume)

private:
    rt::Ref<rt::AudioSource> source_;
};

} // namespace game
