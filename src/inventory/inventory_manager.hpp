#pragma once

namespace game {

class InventoryManager {
public:
    // The bag is in memory: what it holds may be saved. Stays true until the program ends.
    static inline bool wasInventoryLoaded = false;
};

} // namespace game
