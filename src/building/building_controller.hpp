// What the player taps while he builds.
#pragma once

#include "building/building_item.hpp"
#include "building/cell.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class Object;
}

namespace game {

struct BuildingItem;

// On everything that can be built. Hears taps only while the player builds.
class BuildingController : public rt::Component {
public:
    rt::Ref<rt::Object> selectItemObj; // the frame around the chosen thing is as large
    rt::Ref<rt::Object> buildingModel, destroyingModel, destroyedModel; // whole, breaking, in ruins
    bool isNavmeshWalkableCollider = false;                             // can be walked on
    rt::Ref<rt::Object> _RangeHandler;                                  // where a tap opens it
    std::vector<rt::Ref<rt::Object>> _extraSelectGOs;                   // shown and hidden with that
    BuildingItem* buildingItem = nullptr;                               // what this stands for

    bool IsBroken() const { return buildingItem && buildingItem->IsBroken(); }
    void SelectObject();
    void ShowRuin(); // at once

    void OnCreate() override;
    DESCRIBE(BuildingController, (rt::Component), selectItemObj, buildingModel, destroyingModel,
             destroyedModel, isNavmeshWalkableCollider, _RangeHandler, _extraSelectGOs, SelectObject)
};

// On each cell of the grid that is shown while the player builds.
class CellController : public rt::Component {
public:
    Cell* cell = nullptr;
    rt::Asset<rt::Material> free, taken;

    void Show(bool isFree);
    Cell& GetCell(rt::Vec3 point); // with the side nearest to the point
    void SelectObject(rt::Vec3 point, bool isAutoSelect, bool isFirstTimeAutoSelectCell);
    DESCRIBE(CellController, (rt::Component), free, taken)
};

// Which side of a cell around the origin a point is nearest to; one on a diagonal counts to the side named
// first.
Cell::Positions SideAt(rt::Vec2 fromCentre, float halfWidth, float halfDepth);

} // namespace game
