#pragma once

#include "locations/resource_node.hpp"

namespace game {

// A rock. Its last blow leaves a heap of rubble in its place.
class MiningObject : public ResourceNode {
public:
    rt::Ref<rt::Object> ObjectReplace; // template
    DESCRIBE(MiningObject, (ResourceNode), ObjectReplace)

protected:
    void UsedUp() override;
};

class IronMineObject : public MiningObject {
public:
    DESCRIBE(IronMineObject, (MiningObject))
};

// A rock that is only looked at: the hero never finds it.
class StoneMineObject : public MiningObject {
public:
    void OnStart() override {}
    DESCRIBE(StoneMineObject, (MiningObject))
};

} // namespace game
