// The lamps that light a picture, and which of them reach a part of it.
#pragma once

#include "runtime/math/math.hpp"

#include <vector>

namespace rt::gl {

class Program;

struct Lamp {    // as shaders read it
    Vec4 place;  // w: 1 / radius²
    Vec4 colour; // times its power
    bool operator==(const Lamp&) const = default;
};
using Lamps = std::vector<Lamp>;

// Shaders are made for fixed numbers of lamps, much faster than one that they don't know: for `count` lamps
// one with so many places.
int LampPlaces(std::size_t count);
void SetLamps(Program& program, Lamps lamps); // of the program in use, made for LampPlaces(lamps.size())

// A part of the picture, in pixels, with the lamps that reach anything seen there.
struct LitPart {
    int x, y, width, height;
    Lamps lamps;
};
// Parts that fill `area` (x, y, width, height); `view` leads from the world to the whole area.
std::vector<LitPart> PartsByLamps(const Lamps& lamps, const Mat4& view, Vec4 area);

} // namespace rt::gl
