#pragma once

#include "core/run_notes.hpp"

#include <optional>

namespace game {

// The stations of the radio at home: where each lies on the dial, and whether it has something to say.
struct RadioStations {
    struct Range {
        float from, to; // degrees, both included
        float Middle() const { return (from + to) / 2; }
    };
    static constexpr int kCount = 7;
    static Range RangeOf(RadioWave wave);
    static std::optional<RadioWave> At(float degrees); // of the dial, 0 to 360; none: only noise
    // The middle of the station whose sign is printed there, or that place.
    static float MarkAt(float degrees);
    static bool Exists(RadioWave wave); // else its place on the dial is empty
    static bool OnAir(RadioWave wave);  // those of passing events only while one is to come
    static float Off(float degrees); // how far it is from there to the nearest station on the air; 0: on it

    static bool HasNews(RadioWave wave);
    static bool AnyNews();
    static void ForgetOldNews(); // of events that are over
    static void FollowRaiders(); // they call again a day after their camp has gone
    static int RaidersCallIn();  // seconds until then; below 0: it is due
};

} // namespace game
