// The lamps that light a picture, and which of them reach a part of it.
#pragma once

#include "runtime/interface/rect.hpp"

#include <optional>
#include <string>
#include <vector>

namespace rt::gl {

class Program;

struct Lamp {    // as shaders read it
    Vec4 place;  // w: 1 / radius²
    Vec4 colour; // times its power
    bool operator==(const Lamp&) const = default;
};
struct Beam { // a lamp that shines in a cone
    Lamp lamp;
    Vec4 ahead; // light that leaves it at an angle is worth: cosine * length of xyz + w, 0 to 1
    bool operator==(const Beam&) const = default;
};
struct Lamps {
    std::vector<Lamp> round;
    std::optional<Beam> beam;
    bool operator==(const Lamps&) const = default;
};

// Shaders are made for fixed numbers of lamps, much faster than one that they don't know. This begins the
// text of one that has places enough.
std::string LampDefines(const Lamps& lamps);
std::vector<Lamps> EachKindOfLamps(); // for each text that LampDefines gives; the last has most places
void SetLamps(Program& program, Lamps lamps); // of the program in use, made with LampDefines(lamps)

// A part of the picture, in pixels, with the lamps that reach anything seen there.
struct LitPart {
    Area area;
    Lamps lamps;
};
// Parts that fill `area` (x, y, width, height); `view` leads from the world to the whole area.
std::vector<LitPart> PartsByLamps(const Lamps& lamps, const Mat4& view, Vec4 area);

} // namespace rt::gl
