#pragma once

#include "runtime/scene/world.hpp"

namespace game::rpg {

// Flies ahead until it hits somebody who is not of its owner's side. Without an owner it only flies.
class MissileBase : public rt::Component {
public:
    int Damage = 0;
    rt::Ref<rt::Object> Owner;
    rt::Ref<rt::Object> ExplosiveObject;
    float Speed = 4, LifeTime = 3; // metres a second, seconds

    void OnCreate() override { rt::Destroy(object, LifeTime); }
    void OnUpdate() override;
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(MissileBase, (rt::Component), Damage, ExplosiveObject, Speed, LifeTime)
};

} // namespace game::rpg
