#pragma once

#include "core/item_state.hpp"

namespace game {

// A stack of items read out of a stored container, or taken from it.
struct ItemsLooting : ItemState {
    std::string name{};
    float coins = 0;
    std::string nameCointainer{}; // by which the container is stored
    bool isBox = false;           // else a crafting station

    std::string ToString() const;
};

// Puts the dearest first.
struct ItemsLootingComparer {
    bool operator()(const ItemsLooting& x, const ItemsLooting& y) const { return x.coins > y.coins; }
};

} // namespace game
