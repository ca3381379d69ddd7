#pragma once

#include <string>

namespace game {

// One thing that stands in the player's base.
struct BuildingItem {
    std::string uniqueName; // by which what lies in it is stored
    int blueprint = 0;      // _ID of its recipe
    bool isBox = false;     // else a crafting station
};

} // namespace game
