// Hints for beginners: whoever notices that one is due, or that the player has done what it says, tells so
// here; the HUD shows and hides them.
#pragma once

#include "runtime/scene/signal.hpp"

namespace game {

enum class Hint { Joystick, Auto, Craft, Mail, Building, Attack };

struct Hints {
    static inline rt::Signal<Hint> Due, Followed;
};

} // namespace game
