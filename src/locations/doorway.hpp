#pragma once

#include "runtime/math/math.hpp"

#include <array>
#include <optional>

namespace game {

bool Leads(rt::Vec3 from, rt::Vec3 to); // a path, with every door as it is now

// A shut way that opens by itself for whoever comes up to it. No path leads through it until then.
class Doorway {
public:
    virtual ~Doorway() = default;
    virtual std::array<rt::Vec3, 2> Sides() const = 0; // where it opens for him: before and behind it

    // Where to stand before the first one on the way from place to place; none when none bars it.
    static std::optional<rt::Vec3> Between(rt::Vec3 here, rt::Vec3 goal);
};

} // namespace game
