#pragma once

#include "runtime/scene/signal.hpp"

namespace game {

enum class Press { Attack, Interact, Auto, Sneak, Pocket, Bag, Crafting, Rules, Store };

// Which button of the HUD the player has pressed, for those who teach him or count it.
struct Presses {
    static inline rt::Signal<Press> Made;
};

} // namespace game
