/*
 * Computes the samples of a sound from its description. MakeSamples adds up the layers, each as
 * one note, many scattered ones or a repeated melody, and all of them end in AddNote, which writes
 * into the shared sum. Room, loop blending and peak pressing then work on that sum in this order,
 * and last it is scaled to 16 bits. One Dice goes through all layers, so their order affects the
 * result.
 */
#include "runtime/audio/notes.hpp"
#include "runtime/audio/press.hpp"
#include "runtime/audio/room.hpp"
#include "runtime/audio/sound.hpp"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

namespace rt {

namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;
constexpr float kStep = 1.0f / kSampleRate;

// A loop is made longer by this, and its surplus end blended into its beginning.
constexpr float kBlend = 0.5f; // seconds

class Dice { // always the same for a sound, and apart from the game's
public:
    float operator()(float from, float to) {
        return from + (to - from) * static_cast<float>(engine_() - engine_.min()) /
                          static_cast<float>(engine_.max() - engine_.min());
    }

private:
    // Every draw moves the engine on, so one draw more or less changes the noise and scatter of
    // all that comes after it.
    std::minstd_rand engine_{7};
};

float WaveAt(Wave wave, float phase, Dice& dice) { // phase from 0 to 1
    switch (wave) {
    case Wave::Sine:
        return std::sin(phase * kTurn);
    case Wave::Triangle:
        // Starts at 1, falls to -1 at half the phase and rises again.
        return 4 * std::abs(phase - 0.5f) - 1;
    case Wave::Saw:
        return 2 * phase - 1;
    case Wave::Square:
        return phase < 0.5f ? 1.f : -1.f;
    case Wave::Noise:
        return dice(-1, 1);
    }
    return 0;
}

// Two-pole filter that stays sound while its cutoff moves.
class Sieve {
public:
    void Tune(float cutoff, float sharpness) {
        // The tangent grows without bound towards half the sample rate, so the cutoff is held
        // between 10 and 14400 Hz. What the filter remembers is left alone, which lets AddNote
        // tune it in the middle of a note.
        const float g = std::tan(std::clamp(cutoff, 10.f, kSampleRate * 0.45f) * kStep * kTurn / 2);
        k_ = 1 / std::max(sharpness, 0.1f);
        a1_ = 1 / (1 + g * (g + k_));
        a2_ = g * a1_;
        a3_ = g * a2_;
    }
    float operator()(Filter kind, float in) {
        const float v3 = in - second_;
        const float band = a1_ * first_ + a2_ * v3;
        const float low = second_ + a2_ * first_ + a3_ * v3;
        first_ = 2 * band - first_;
        second_ = 2 * low - second_;
        // High is what remains of the input without the other two. Filter::None would end up there
        // as well, so AddNote does not call the filter for it.
        return kind == Filter::Low ? low : kind == Filter::Band ? k_ * band : in - k_ * band - low;
    }

private:
    float k_ = 1, a1_ = 0, a2_ = 0, a3_ = 0, first_ = 0, second_ = 0;
};

// Goes by equal ratios in equal times, as the ear hears pitch: halfway from 440 to 880 is about
// 622, not 660.
float Glide(float from, float to, float part) {
    return to > 0 && from > 0 ? from * std::pow(to / from, part) : from;
}

void AddNote(std::vector<float>& out, const SoundLayer& layer, float at, float length, float pitch,
             float volume, Dice& dice) {
    const auto first = static_cast<std::size_t>(std::max(at, 0.f) * kSampleRate);
    const auto count = static_cast<std::size_t>(length * kSampleRate);
    Sieve sieve;
    float phase = 0, frequency = 0, level = 0;
    for (std::size_t i = 0; i < count && first + i < out.size(); ++i) {
        const float time = i * kStep;
        // Every 32 samples is once a millisecond.
        if (i % 32 == 0) { // slow things need no finer steps
            const float part = time / length;
            // The glide is taken as a ratio to the layer's own pitch, so it suits any note of a
            // melody: with 440 to 220 in the layer, a note of 880 ends at 440.
            frequency = pitch * Glide(1, layer.pitchEnd / std::max(layer.pitch, 1.f), part) *
                        (1 + layer.wobble * std::sin(time * layer.wobbleRate * kTurn));
            // Counted from the beginning of the sound, not of the note, so that all notes of a
            // layer swell together.
            level =
                volume * (1 - layer.swell * (0.5f + 0.5f * std::cos((at + time) * layer.swellRate * kTurn)));
            if (layer.fade > 0)
                level *= std::exp(-time / layer.fade);
            if (layer.filter != Filter::None)
                sieve.Tune(Glide(layer.cutoff, layer.cutoffEnd, part), layer.sharpness);
        }
        // Adding up the phase, instead of computing it from the time, keeps the wave unbroken when
        // the frequency changes.
        phase += frequency * kStep;
        phase -= std::floor(phase);
        float sample = WaveAt(layer.wave, phase, dice);
        if (layer.filter != Filter::None)
            sample = sieve(layer.filter, sample);
        // The lesser of rise and fall counts. The release lies within `length`, which is why
        // AddMelody adds it to the beats.
        const float edge = std::min(layer.attack > 0 ? time / layer.attack : 1.f,
                                    layer.release > 0 ? (length - time) / layer.release : 1.f);
        out[first + i] += sample * level * std::clamp(edge, 0.f, 1.f);
    }
}

void AddMelody(std::vector<float>& out, const SoundLayer& layer, float length, Dice& dice) {
    const Melody melody = ReadNotes(layer.notes);
    // The least beat, and the check for a round above 0, make sure that the loop below ends, even
    // for a melody without beats.
    const float beat = std::max(layer.beat, 0.01f), round = beat * static_cast<float>(melody.beats);
    for (float begin = 0; round > 0 && begin < length; begin += round)
        for (const Chord& chord : melody.chords) {
            const float at = begin + beat * static_cast<float>(chord.at);
            // Chords are in order of time, so the rest of this round would be too late as well.
            if (at >= length)
                break;
            // Drawn once a chord, so its notes keep their balance.
            const float volume = layer.volume * (1 - layer.vary * dice(0, 1));
            for (const float pitch : chord.pitches)
                AddNote(out, layer, layer.at + at, beat * static_cast<float>(chord.beats) + layer.release,
                        pitch > 0 ? pitch : layer.pitch, volume, dice);
        }
}

void AddLayer(std::vector<float>& out, const SoundLayer& layer, float total, Dice& dice) {
    const float room = total - layer.at;
    const float length = layer.length > 0 ? std::min(layer.length, room) : room;
    if (length <= 0)
        return;
    if (!layer.notes.empty())
        return AddMelody(out, layer, length, dice);
    const int times = std::clamp(layer.times, 1, 10000);
    for (int i = 0; i < times; ++i) {
        // Each one fits in whole: with 2 seconds in total, `at` 0.5 and length 0.3, they begin
        // between 0.5 and 1.7. With length 0 there is no room to scatter, and all begin at `at`.
        const float at = times == 1 ? layer.at : layer.at + dice(0, room - length);
        const float pitch = layer.pitch * (1 + layer.vary * dice(-1, 1));
        AddNote(out, layer, at, length, pitch, layer.volume * (1 - layer.vary * dice(0, 1)), dice);
    }
}

} // namespace

std::vector<std::int16_t> MakeSamples(const Sound& sound) {
    Dice dice;
    const auto count = static_cast<std::size_t>(sound.length * kSampleRate);
    // Never more than the loop itself, for the surplus is blended over its first `blend` samples.
    const auto blend = sound.loops ? std::min(count, static_cast<std::size_t>(kBlend * kSampleRate)) : 0;
    std::vector<float> sum(count + blend);
    for (const SoundLayer& layer : sound.layers)
        AddLayer(sum, layer, static_cast<float>(sum.size()) * kStep, dice);
    if (sound.room > 0)
        AddRoom(sum, sound.room);
    for (std::size_t i = 0; i < blend; ++i) {
        const float part = static_cast<float>(i) / static_cast<float>(blend) * kTurn / 4;
        // The first sample becomes the one that would have followed the last, so the loop closes
        // without a jump. Sine and cosine keep the summed power even, as their squares add up to
        // 1.
        sum[i] = sum[i] * std::sin(part) + sum[count + i] * std::cos(part);
    }
    sum.resize(count);
    // Comes before the loudest sample is sought, so that the scaling below makes up for the
    // lowered peaks.
    if (sound.press > 0)
        PressPeaks(sum, sound.press);

    // Not 0, so that a silent sum is not divided by zero.
    float loudest = 1e-6f;
    for (float s : sum)
        loudest = std::max(loudest, std::abs(s));
    // The loudest sample lands on the volume's share of 32767, so none overflows.
    const float scale = std::clamp(sound.volume, 0.f, 1.f) * 32767 / loudest;
    std::vector<std::int16_t> samples(count);
    std::transform(sum.begin(), sum.end(), samples.begin(),
                   [&](float s) { return static_cast<std::int16_t>(std::lround(s * scale)); });
    return samples;
}

} // namespace rt
