#pragma once

#include "runtime/scene/world.hpp"

namespace game::rpg {

// Whatever can be struck: fighters, crates, chests. Every blow, missile and skill of the layer lands here.
class DamageManager : public rt::Component {
public:
    // Answers the damage taken. `dirdamge` is the push that comes with it.
    virtual int ApplayDamage(int /*damage*/, rt::Vec3 /*dirdamge*/, rt::Object* /*attacker*/) { return 0; }
    virtual void AddParticle(rt::Vec3 /*pos*/) {}
    DESCRIBE(DamageManager, (rt::Component))
};

} // namespace game::rpg
