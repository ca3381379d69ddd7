// What becomes of something built that is broken.
#pragma once

#include "building/building_controller.hpp"
#include "locations/interaction_object.hpp"

namespace game {

// Breaks down; the last moment of its clip shows the ruin.
class BuildingDestroyingController : public rt::Component {
public:
    rt::Ref<rt::Object> destroyedModel;
    void ShowDestroyedModel();
    DESCRIBE(BuildingDestroyingController, (rt::Component), destroyedModel, ShowDestroyedModel)
};

// A ruin, which the hero can clear away.
class BuildingDestroyedController : public InteractionObject {
public:
    rt::Ref<BuildingController> building;
    bool CheckInventory() override { return true; } // no tool is needed
    void ApplyIteraction() override;
    void OnUpdate() override;
    DESCRIBE(BuildingDestroyedController, (InteractionObject), building)

private:
    void PickupItem();
    bool clears_ = false;
};

} // namespace game
