// What happens to the game as a whole. Who cares listens.
#pragma once

#include "runtime/scene/signal.hpp"

#include <string>

namespace game {

struct Game {
    static inline rt::Signal<> Loaded;                         // the hub's stored state, once a run
    static inline rt::Signal<const std::string&> SceneEntered; // its name; all its objects stand

    static inline rt::Signal<> SavingPlace, SavingBag; // into the store; in this order

    // Asked for anywhere, done by the floors above.
    static inline rt::Signal<> HidingInventoryWindows; // all in which items are handled
    // Where the player came from, and at which goods: "coins", "medicine", "fuel" or any.
    static inline rt::Signal<const std::string&, const std::string&> OpeningStore;
    // Where the player came from, and the price that he can't pay: he is sold gold, or told how he earns it.
    static inline rt::Signal<const std::string&, int> LackingGold;
};

} // namespace game
