#pragma once

#include "building/building_item.hpp"
#include "runtime/scene/ref.hpp"

#include <vector>

namespace game {

// What stands in the player's base. None is made yet, so callers ask first whether there is one.
class BuildingModel {
public:
    static inline rt::Ref<BuildingModel> Instance;
    virtual ~BuildingModel() = default;
    virtual std::vector<BuildingItem> GetBuiltFurniture() const = 0;
};

} // namespace game
