/*
 * Writes the game's sound to a 16-bit stereo WAV file instead of playing it. The constructor gives
 * the audio system a device that can be read and writes a header with size zero. Add pulls the
 * samples each frame is worth, and the destructor goes back to the start to fill in the size.
 */
#include "app/recording.hpp"

#include "runtime/audio/audio_system.hpp"

#include <stdexcept>
#include <vector>

namespace app {

Recording::Recording(const std::string& file) : file_(file, std::ios::binary) {
    auto device = rt::AudioDevice::OpenForReading();
    if (!file_ || !device)
        throw std::runtime_error(file + " can't be recorded.");
    rt::AudioSystem::Get().Use(std::move(device));
    WriteHeader(0);
}

Recording::~Recording() {
    file_.seekp(0);
    WriteHeader(bytes_);
}

void Recording::Add(float seconds) {
    rt::FinishPreparing(); // frames pass faster here than music is made
    // The fraction is carried over: 735.5 due writes 735 pairs and keeps 0.5, so rounding doesn't
    // add up.
    due_ += seconds * rt::kSampleRate;
    const auto count = static_cast<std::size_t>(due_);
    due_ -= static_cast<float>(count);
    std::vector<std::int16_t> samples(count * 2);
    rt::AudioSystem::Get().Device()->Read(samples);
    bytes_ += static_cast<std::uint32_t>(samples.size() * sizeof samples[0]);
    file_.write(reinterpret_cast<const char*>(samples.data()),
                static_cast<std::streamsize>(samples.size() * sizeof samples[0]));
}

// The fields make 44 bytes without padding; the first size leaves out the 8 bytes up to its own
// end, hence 36 more than the sound.
void Recording::WriteHeader(std::uint32_t bytes) {
    struct {
        char riff[4] = {'R', 'I', 'F', 'F'};
        std::uint32_t rest;
        char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        std::uint32_t formatBytes = 16;
        std::uint16_t pcm = 1, channels = 2;
        std::uint32_t rate = rt::kSampleRate, bytesPerSecond = rt::kSampleRate * 4;
        std::uint16_t frame = 4, bits = 16;
        char data[4] = {'d', 'a', 't', 'a'};
        std::uint32_t bytes;
    } header{.rest = bytes + 36, .bytes = bytes};
    file_.write(reinterpret_cast<const char*>(&header), sizeof header);
}

} // namespace app
