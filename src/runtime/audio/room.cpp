/*
 * Adds reverberation: four echoing delays run side by side on the dry sound, then two short ones
 * in a row smear their sum. The echo is gathered apart and mixed in last, so the delays hear only
 * the dry sound. The length stays the same, so echoes past the end are cut off.
 */
#include "runtime/audio/room.hpp"

#include "runtime/audio/sound.hpp"

namespace rt {

namespace {

// A line that gives back what went in some time ago.
class Delay {
public:
    // Has to come to at least one sample, for Now reads the line at once.
    explicit Delay(float seconds) : line_(static_cast<std::size_t>(seconds * kSampleRate)) {}
    float& Now() { return line_[at_]; }
    void Step() { at_ = at_ + 1 == line_.size() ? 0 : at_ + 1; }

private:
    std::vector<float> line_;
    std::size_t at_ = 0;
};

} // namespace

void AddRoom(std::vector<float>& samples, float part) {
    constexpr float kept = 0.86f, dull = 0.35f, spread = 0.6f;
    std::vector<float> echo(samples.size());
    for (const float seconds : {0.0411f, 0.0467f, 0.0531f, 0.0593f}) { // walls at uneven distances
        Delay wall(seconds);
        float soft = 0;
        for (std::size_t i = 0; i < samples.size(); ++i, wall.Step()) {
            const float back = wall.Now();
            echo[i] += back / 4;
            soft = back * (1 - dull) + soft * dull;
            // The old value is read before this overwrites it. As `kept` is below 1, each round
            // trip is weaker, and `soft` averages neighbours, so high tones die away first.
            wall.Now() = samples[i] + soft * kept;
        }
    }
    for (const float seconds : {0.0053f, 0.0017f}) { // blurs single echoes
        Delay blur(seconds);
        for (float& sample : echo) {
            const float back = blur.Now(), in = sample + back * spread;
            sample = back - in * spread;
            blur.Now() = in;
            blur.Step();
        }
    }
    for (std::size_t i = 0; i < samples.size(); ++i)
        samples[i] += part * echo[i];
}

} // namespace rt
