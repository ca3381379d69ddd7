// What happens to the game as a whole. Who cares listens; the hub raises them.
#pragma once

#include "runtime/scene/signal.hpp"

#include <string>

namespace game {

struct Game {
    static inline rt::Signal<> Loaded;                         // the hub's stored state, once a run
    static inline rt::Signal<const std::string&> SceneEntered; // its name; all its objects stand

    // What the hub has done by floors that it can't see.
    static inline rt::Signal<> SavingPlace, SavingBag; // into the store; in this order
    static inline rt::Signal<> HidingInventoryWindows;
    static inline rt::Signal<const std::string&, const std::string&> OpeningStore; // as OpenStore is called
};

} // namespace game
