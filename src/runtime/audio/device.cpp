#define AL_ALEXT_PROTOTYPES
#include "runtime/audio/device.hpp"

#include <AL/al.h>
#include <AL/alext.h>

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>

namespace rt {

namespace {

// A source can't be louder than 1, so all are turned down by this and the ears turned up.
constexpr float kHeadroom = 4;

// Without a card the sound library's drivers write a page of complaints by themselves.
class Hush {
public:
    Hush() : before_(dup(STDERR_FILENO)) {
        if (const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC); nowhere >= 0) {
            dup2(nowhere, STDERR_FILENO);
            close(nowhere);
        }
    }
    ~Hush() {
        if (before_ >= 0) {
            dup2(before_, STDERR_FILENO);
            close(before_);
        }
    }
    Hush(const Hush&) = delete;
    Hush& operator=(const Hush&) = delete;

private:
    int before_;
};

} // namespace

std::unique_ptr<AudioDevice> AudioDevice::Open() {
    const Hush hush;
    ALCdevice* device = alcOpenDevice(nullptr);
    if (!device)
        return nullptr;
    std::unique_ptr<AudioDevice> opened(new AudioDevice(device, nullptr));
    return opened->context_ ? std::move(opened) : nullptr;
}

std::unique_ptr<AudioDevice> AudioDevice::OpenForReading() {
    ALCdevice* device = alcLoopbackOpenDeviceSOFT(nullptr);
    if (!device)
        return nullptr;
    const int attributes[] = {ALC_FORMAT_CHANNELS_SOFT,
                              ALC_STEREO_SOFT,
                              ALC_FORMAT_TYPE_SOFT,
                              ALC_SHORT_SOFT,
                              ALC_FREQUENCY,
                              kSampleRate,
                              ALC_HRTF_SOFT,
                              ALC_FALSE,
                              0};
    std::unique_ptr<AudioDevice> opened(new AudioDevice(device, attributes));
    return opened->context_ ? std::move(opened) : nullptr;
}

AudioDevice::AudioDevice(ALCdevice* device, const int* attributes)
    : device_(device), context_(alcCreateContext(device, attributes)) {
    alcMakeContextCurrent(context_);
    if (context_) {
        alDistanceModel(AL_NONE); // the game has its own curves
        alListenerf(AL_GAIN, kHeadroom);
    }
}

AudioDevice::~AudioDevice() {
    alcMakeContextCurrent(nullptr);
    if (context_)
        alcDestroyContext(context_); // with its sources
    alcCloseDevice(device_);         // with its buffers
}

unsigned AudioDevice::BufferOf(const Sound& sound) {
    unsigned& buffer = buffers_[&sound];
    if (!buffer) {
        const auto samples = PreparedSamples(sound);
        alGenBuffers(1, &buffer);
        alBufferData(buffer, AL_FORMAT_MONO16, samples.data(),
                     static_cast<int>(samples.size() * sizeof samples[0]), kSampleRate);
    }
    return buffer;
}

unsigned AudioDevice::Play(const Sound& sound, float fromSecond, bool loop) {
    const unsigned buffer = BufferOf(sound);
    unsigned source = 0;
    alGetError();
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR)
        return 0;
    alSourcei(source, AL_BUFFER, static_cast<int>(buffer));
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcei(source, AL_LOOPING, loop);
    alSourcef(source, AL_SEC_OFFSET, fromSecond);
    alSourcef(source, AL_GAIN, 0);
    alSourcePlay(source);
    return source;
}

void AudioDevice::Set(unsigned source, float volume, float pitch, Vec3 place, bool loop) {
    constexpr float near = 1.5f; // metres: here they don't jump from ear to ear
    alSourcef(source, AL_GAIN, volume / kHeadroom);
    alSourcef(source, AL_PITCH, pitch);
    alSource3f(source, AL_POSITION, place.x, place.y, -place.z);
    // As wide as it is far, so that on headphones the other ear hears it too, 10 dB softer.
    alSourcef(source, AL_SOURCE_RADIUS, std::max(near, glm::length(place)));
    alSourcei(source, AL_LOOPING, loop);
}

// Cut off in the middle of a wave it would tick: the card turns it down first.
void AudioDevice::Stop(unsigned source) {
    constexpr int turnedDown = 8; // frames
    alSourcef(source, AL_GAIN, 0);
    stopped_.push_back({source, turnedDown});
}

void AudioDevice::LetEnd(unsigned source) {
    alSourcei(source, AL_LOOPING, AL_FALSE);
    ending_.push_back(source);
}

void AudioDevice::Tidy() {
    std::erase_if(stopped_, [](Stopped& one) {
        if (--one.frames > 0)
            return false;
        alDeleteSources(1, &one.source);
        return true;
    });
    std::erase_if(ending_, [](unsigned source) {
        int state = 0;
        alGetSourcei(source, AL_SOURCE_STATE, &state);
        if (state == AL_PLAYING)
            return false;
        alDeleteSources(1, &source);
        return true;
    });
}

void AudioDevice::Read(std::span<std::int16_t> stereo) {
    alcRenderSamplesSOFT(device_, stereo.data(), static_cast<int>(stereo.size() / 2));
}

} // namespace rt
