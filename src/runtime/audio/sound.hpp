// content/sounds/NAME.json: a sound as a few layers of waves and noise, made into samples when first heard.
#pragma once

#include "runtime/audio/audio.hpp"

#include <boost/describe/enum.hpp>

namespace rt {

enum class Wave { Sine, Triangle, Saw, Square, Noise };
BOOST_DESCRIBE_ENUM(Wave, Sine, Triangle, Saw, Square, Noise)
enum class Filter { None, Low, High, Band };
BOOST_DESCRIBE_ENUM(Filter, None, Low, High, Band)

struct SoundLayer {
    Wave wave = Wave::Sine;
    float volume = 0.5f;
    float at = 0, length = 0;          // seconds; length 0: to the end
    float attack = 0.005f;             // seconds to full loudness
    float fade = 0;                    // seconds to a third of it, and so on; 0: held
    float release = 0.01f;             // seconds of falling silent at the end
    float pitch = 440, pitchEnd = 0;   // Hz; glides from one to the other, 0: stays
    float wobble = 0, wobbleRate = 5;  // part of the pitch, times a second
    float swell = 0, swellRate = 0.3f; // part of the loudness, times a second
    Filter filter = Filter::None;
    float cutoff = 1000, cutoffEnd = 0; // Hz, as for the pitch
    float sharpness = 0.7f;
    int times = 1;     // more: strewn over the sound from `at` on
    float vary = 0;    // how much each of them differs in pitch and loudness, as a part
    std::string notes; // a melody, as in notes.hpp, again and again; each note rings on for `release`
    float beat = 0.5f; // seconds
    DESCRIBE(SoundLayer, (), wave, volume, at, length, attack, fade, release, pitch, pitchEnd, wobble,
             wobbleRate, swell, swellRate, filter, cutoff, cutoffEnd, sharpness, times, vary, notes, beat)
};

struct Sound {
    float length = 0.3f; // seconds
    float volume = 0.8f; // of its loudest moment
    bool loops = false;  // its end is blended into its beginning
    float room = 0;      // how much of it comes back from walls, as a part
    float press = 0;     // decibels its peaks are held down, so that the rest is louder
    std::vector<SoundLayer> layers;
    DESCRIBE(Sound, (), length, volume, loops, room, press, layers)
};

inline constexpr int kSampleRate = 32000;
std::vector<std::int16_t> MakeSamples(const Sound& sound);

// Long ones take some milliseconds, so they can be made beforehand on another thread. True once that is done,
// and always without a sound card.
bool Prepare(const Sound& sound);
void FinishPreparing();                                        // waits for all that are being made
std::vector<std::int16_t> PreparedSamples(const Sound& sound); // waits for them, or makes them now

} // namespace rt
