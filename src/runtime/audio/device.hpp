// The sound card, or a mix that a test reads. Plays samples; knows no game.
#pragma once

#include "runtime/audio/sound.hpp"

#include <AL/alc.h>

#include <map>
#include <memory>
#include <span>

namespace rt {

class AudioDevice {
public:
    static std::unique_ptr<AudioDevice> Open();           // none without a sound card
    static std::unique_ptr<AudioDevice> OpenForReading(); // stereo at kSampleRate
    ~AudioDevice();
    AudioDevice(const AudioDevice&) = delete;
    AudioDevice& operator=(const AudioDevice&) = delete;

    // 0 when the card takes no more. `place` is seen from the ears: right, up, ahead.
    unsigned Play(const Sound& sound, float fromSecond, bool loop);
    void Set(unsigned source, float volume, float pitch, Vec3 place, bool loop);
    void Stop(unsigned source);
    void LetEnd(unsigned source); // plays its last moments, then goes by itself
    void Tidy();                  // each frame

    void Read(std::span<std::int16_t> stereo);

private:
    explicit AudioDevice(ALCdevice* device, const int* attributes);
    unsigned BufferOf(const Sound& sound);

    ALCdevice* device_;
    ALCcontext* context_;
    std::map<const Sound*, unsigned> buffers_;
    std::vector<unsigned> ending_;
    struct Stopped {
        unsigned source;
        int frames; // for which it is still there
    };
    std::vector<Stopped> stopped_;
};

} // namespace rt
