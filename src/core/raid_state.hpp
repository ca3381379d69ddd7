#pragma once

#include "core/hook.hpp"
#include "runtime/scene/ref.hpp"

#include <vector>

namespace game {

struct BuildingItem;
struct ItemsLooting;

// What raiders took from the base and the player may still win back.
class RaidState {
public:
    static inline rt::Ref<RaidState> Instance; // a part of the hub
    RaidState();
    virtual ~RaidState();

    std::vector<ItemsLooting> raiderItems;

    // Chooses what raiders carry off and cuts it out of the stored containers.
    static inline Hook<std::vector<ItemsLooting>(const std::vector<BuildingItem>&)> Looting;
    static inline Hook<std::vector<ItemsLooting>()>
        ItemsBuilding; // all that is stored in the furniture of the base

    // False when nothing was taken, also because the last loot is still with them.
    bool RaiderRober(const std::vector<BuildingItem>& roberItems);
    void RaiderFinish();  // the loot has been dealt with
    bool RaiderLooting(); // the next visit home shows the damage; true

protected:
    void LoadRaiderItems();
};

} // namespace game
