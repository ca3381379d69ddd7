#pragma once

#include "building/building_item.hpp"
#include "core/items_looting.hpp"

#include <vector>

namespace game {

// What raiders carry off.
struct Raider {
    // A part of five stacks at most, weapons and clothes first, the dearest first. It is cut out of the
    // stored containers at once. Whoever has hardly anything loses nothing.
    static std::vector<ItemsLooting> Looting(const std::vector<BuildingItem>& pieces);
};

} // namespace game
