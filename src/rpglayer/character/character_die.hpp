#pragma once

#include "runtime/scene/world.hpp"

namespace game::rpg {

// What else happens when its character dies; his object goes right after it.
class CharacterDie : public rt::Component {
public:
    virtual void OnDead() {}
    DESCRIBE(CharacterDie, (rt::Component))
};

class HeroDie : public CharacterDie {
public:
    static inline rt::Signal<rt::Object&> Fallen; // still whole: the last moment to save him

    void OnDead() override { Fallen(*object); }
    DESCRIBE(HeroDie, (CharacterDie))
};

} // namespace game::rpg
