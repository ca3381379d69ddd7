/*
 * Reads a melody written as text into chords with their starts and lengths in beats. ReadNotes
 * splits the text at blanks and keeps count of the beats, while PitchOf turns each note of a chord
 * into Hz.
 */
#include "runtime/audio/notes.hpp"

#include <boost/algorithm/string.hpp>

#include <cmath>
#include <stdexcept>
#include <string>

namespace rt {

static float PitchOf(const std::string& note) {
    if (note == "x")
        return 0;
    // The place of a letter is its semitone above C: D is 2, F is 5, B is 11. The blanks stand for
    // the black keys, so a note beginning with one is refused.
    static constexpr std::string_view letters = "C D EF G A B";
    const bool sharp = note.size() == 3 && note[1] == '#', flat = note.size() == 3 && note[1] == 'b';
    const auto step = note.starts_with(' ') ? letters.npos : letters.find(note.substr(0, 1));
    const bool whole = note.size() == 2 || sharp || flat;
    if (!whole || step == letters.npos || note.back() < '0' || note.back() > '9')
        throw std::runtime_error("notes: \"" + note + "\" is none");
    // "Bb3" gives 11 - 1 + 36 = 46, eleven semitones below A4 at 57, so about 233 Hz.
    const int key = static_cast<int>(step) + sharp - flat + 12 * (note.back() - '0');
    constexpr int a4 = 9 + 12 * 4;
    return 440 * std::exp2(static_cast<float>(key - a4) / 12);
}

Melody ReadNotes(std::string_view text) {
    Melody melody;
    std::vector<std::string> beats;
    boost::split(beats, text, boost::is_space(), boost::token_compress_on);
    bool sounds = false;
    for (const std::string& beat : beats) {
        if (beat.empty() || beat == "|")
            continue;
        if (beat == "-") {
            // After silence, or at the very beginning, there is nothing to hold, yet the beat
            // still counts.
            if (sounds)
                ++melody.chords.back().beats;
        } else if (beat == ".") {
            sounds = false;
        } else {
            std::vector<std::string> notes;
            boost::split(notes, beat, boost::is_any_of("+"));
            melody.chords.push_back({melody.beats, 1, {}});
            for (const std::string& note : notes)
                melody.chords.back().pitches.push_back(PitchOf(note));
            sounds = true;
        }
        ++melody.beats;
    }
    return melody;
}

} // namespace rt
