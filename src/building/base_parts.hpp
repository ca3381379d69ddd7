// What the player taps while he builds up his base; components of the placed things and of the grid's cells.
#pragma once

#include "runtime/math/math.hpp"

namespace game {

class BuildingController {
public:
    virtual ~BuildingController() = default;
    virtual void SelectObject() = 0;
};

class CellController {
public:
    virtual ~CellController() = default;
    virtual void SelectObject(rt::Vec3 position, bool isAutoSelect, bool isFirstTimeAutoSelectCell) = 0;
};

} // namespace game
