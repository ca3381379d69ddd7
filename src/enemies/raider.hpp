#pragma once

#include "building/building_item.hpp"
#include "core/items_looting.hpp"

#include <functional>
#include <vector>

namespace game::Raider {

// Chooses what raiders carry off and cuts it out of the stored containers. None is set yet: they take
// nothing.
inline std::function<std::vector<ItemsLooting>(const std::vector<BuildingItem>&)> Looting;

} // namespace game::Raider
