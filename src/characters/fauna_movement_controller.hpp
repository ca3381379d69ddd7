#pragma once

#include "characters/base_movement_controller.hpp"

namespace game {

// Moves a wild animal; whoever carries it counts as one.
class FaunaMovementController : public BaseMovementController {
public:
    DESCRIBE(FaunaMovementController, (BaseMovementController))
};

} // namespace game
