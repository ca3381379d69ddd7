#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Base of the hero and of all that can be killed.
class BaseCharacterController : public rt::Component {
public:
    rt::Signal<> OnDeath; // the dying one still stands in the location's list

    virtual void Die() { OnDeath(); }
    DESCRIBE(BaseCharacterController, (rt::Component), Die)
};

} // namespace game
