#pragma once

#include "core/hook.hpp"
#include "runtime/math/math.hpp"

#include <string>

namespace game {

// What those who fill the place around the hero must know of it.
struct ThisPlace {
    static inline Hook<bool()> Keeps;             // what lies here when he leaves is there when he returns
    static inline Hook<bool()> ComesBack;         // as he left it: nothing new is to be strewn over it
    static inline Hook<bool()> Stands;            // all that he left is back: a box that wakes now is new
    static inline Hook<bool(rt::Vec3)> LeadsOut;  // who stood there would soon have left
    static inline Hook<std::string()> NewBoxName; // for a box that has none; "" where nothing is kept
};

} // namespace game
