#pragma once

#include <string_view>
#include <vector>

namespace rt {

// Notes that begin together, in a melody written beat by beat: "E4 - G4+B4 . x | A4".
struct Chord {
    int at, beats;              // from the beginning; how long they are held
    std::vector<float> pitches; // Hz; 0 for "x", a beat without a pitch of its own
};
struct Melody {
    int beats = 0;
    std::vector<Chord> chords;
};

// "-" goes on with the notes before, "." is silence, "|" only helps the eye. Throws on anything else.
Melody ReadNotes(std::string_view text);

} // namespace rt
