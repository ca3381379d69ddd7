#pragma once

#include <cstdint>
#include <string>

namespace game {

// A stack of items read out of a stored container, or taken from it.
struct ItemsLooting {
    int ID = 0;
    std::string name{};
    std::uint32_t amount = 0;
    int durability = 0; // wear
    int repair = 0;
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
