// What the hero's controls ask of the role-playing layer. Nothing of it is at play yet: no scene holds any.
#pragma once

#include "runtime/scene/world.hpp"

namespace game {

class CharacterSystem : public rt::Component { // a character with skills
public:
    DESCRIBE(CharacterSystem, (rt::Component))
};
class DamageManager : public rt::Component { // can be hurt there
public:
    DESCRIBE(DamageManager, (rt::Component))
};
class CharacterSkillBase : public rt::Component {
public:
    virtual void DeployWithAttacking() {}
    DESCRIBE(CharacterSkillBase, (rt::Component))
};

// Either marks the player's character.
class PlayerManagerDB : public rt::Component {
public:
    DESCRIBE(PlayerManagerDB, (rt::Component))
};
class PlayerInstance : public rt::Component {
public:
    DESCRIBE(PlayerInstance, (rt::Component))
};

} // namespace game
