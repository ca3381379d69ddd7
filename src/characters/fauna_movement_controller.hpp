#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Moves a wild animal; whoever carries it counts as one.
class FaunaMovementController : public rt::Component {
public:
    DESCRIBE(FaunaMovementController, (rt::Component))
};

} // namespace game
