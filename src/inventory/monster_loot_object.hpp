#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// What a creature leaves: it lies hidden in it until it dies.
class MonsterLootObject : public rt::Component {
public:
    void EnableLoot();
    void OnStart() override;
    void OnDisable() override;
    DESCRIBE(MonsterLootObject, (rt::Component), EnableLoot)
};

} // namespace game
