// Hints for beginners. A hint waits until somebody asks for it, is shown by whoever listens, and is over when
// the player has followed it. Saved games hold which are over; nobody else keeps it.
#pragma once

#include "core/stored_value.hpp"
#include "runtime/scene/signal.hpp"

#include <boost/describe/enum.hpp>

namespace game {

enum class Hint {
    Joystick, // those of the HUD, each beside what it speaks of
    Auto,
    Craft,
    Mail,
    Building,
    Attack,
    Sneak,
    WoodAndStone, // arrows over what lies around
    Yucca,
    FindCar, // the first car: the way there, then where to search it
    SearchCar,
    TakeAll,
    BreakStone, // what his first tools are for
    FellTree,
    Horde // on the map: what is coming to his home
};
BOOST_DESCRIBE_ENUM(Hint, Joystick, Auto, Craft, Mail, Building, Attack, Sneak, WoodAndStone, Yucca, FindCar,
                    SearchCar, TakeAll, BreakStone, FellTree, Horde)

struct Hints {
    static inline rt::Signal<Hint> Due, Followed;

    static bool Done(Hint hint);
    static void Ask(Hint hint);    // also one that he has followed before
    static void Follow(Hint hint); // he has done what it says, or had time to read it
    static void DisableHints();    // of the first steps: he knows the game
};

inline constexpr StoredValue<bool> kAttackHintNext{"HintAttackStart"}; // once he has searched the first car

} // namespace game
