#pragma once

#include "locations/resource_node.hpp"

namespace game {

// Anything that is cut down with a tool and then falls.
class CuttingObject : public ResourceNode {
public:
    rt::Ref<rt::Object> ObjectDestroy; // what stands there; with a TreeFelling it falls
    float TimeObjectDestroy = 0;       // seconds until it is gone

    bool CheckInventory() override { return true; }
    DESCRIBE(CuttingObject, (ResourceNode), ObjectDestroy, TimeObjectDestroy)

protected:
    void UsedUp() override;
    void LeaveMap();
};

class PineTreeObject : public CuttingObject {
public:
    bool CheckInventory() override { return ResourceNode::CheckInventory(); }
    DESCRIBE(PineTreeObject, (CuttingObject))

protected:
    void UsedUp() override;
};

} // namespace game
