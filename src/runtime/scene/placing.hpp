// Many copies of templates from one entry of a scene file: scattered, in a row or in a ring.
#pragma once

#include "runtime/scene/describe.hpp"

#include <cstdint>

namespace rt {

struct Group {
    std::vector<std::string> scatter, row, ring; // the templates to choose from; one of the three is given
    std::string name;     // copies are NAME_1, NAME_2, ...; without it the template's name
    bool numbered = true; // false: all copies of a template bear the plain name
    int count = 0;
    int seed = 1;
    Vec3 at{0};                  // centre of a scattering or ring
    std::vector<float> within;   // scatter: least and greatest distance from the centre
    std::vector<float> area;     // scatter: least x and z, width, depth; from the centre
    std::vector<Vec3> avoid;     // scatter: x, z, radius
    Vec3 from{0}, to{0};         // row
    float radius = 0;            // ring
    float spacing = 0;           // between neighbours; a row or ring without a count fills itself. Scattered
                                 // copies also leave room for the groups before them in the same list
    std::vector<int> gaps;       // row, ring: numbers left out
    std::vector<float> scale{1}; // one, or from and to
    std::vector<float> yaw;      // one, or from and to; scattered copies turn anywhere
    DESCRIBE(Group, (), scatter, row, ring, name, numbered, count, seed, at, within, area, avoid, from, to,
             radius, spacing, gaps, scale, yaw)
};

// The same numbers for the same seed everywhere: saves know scattered copies by their name and place.
class Dice {
public:
    Dice(int seed, int copy)
        : state_(static_cast<std::uint64_t>(seed) << 32 ^ static_cast<std::uint32_t>(copy)) {}
    float Between(float from, float to) { return from + (to - from) * Unit(); }
    std::size_t Below(std::size_t count) {
        return static_cast<std::size_t>(Unit() * static_cast<float>(count));
    }

private:
    float Unit(); // below 1
    std::uint64_t state_;
};

struct Spot {
    std::string source; // path of the template
    int number;         // from 1
    Vec3 position;
    float yaw, scale;
    std::string name;
    Dice dice; // for what else differs between copies
};

// What an earlier group placed, and how much of its spacing belongs to each copy: half of it.
struct Taken {
    Vec3 position;
    float room;
};

// A copy keeps its number, template, yaw and size whatever becomes of the others. `fault` says what went
// wrong.
std::vector<Spot> PlaceGroup(const Group& group, const std::vector<Taken>& others, std::string& fault);

} // namespace rt
