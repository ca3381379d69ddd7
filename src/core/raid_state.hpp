#pragma once

#include "building/building_item.hpp"
#include "core/items_looting.hpp"

#include <vector>

namespace game {

// What raiders took from the base and the player may still win back.
class RaidState {
public:
    std::vector<ItemsLooting> raiderItems;

    // False when nothing was taken, also because the last loot is still with them.
    bool RaiderRober(const std::vector<BuildingItem>& roberItems);
    void RaiderFinish();                              // the loot has been dealt with
    bool RaiderLooting();                             // the next visit home shows the damage; true
    static std::vector<ItemsLooting> ItemsBuilding(); // all that is stored in the furniture of the base

protected:
    void LoadRaiderItems();
};

} // namespace game
