/*
 * Registers a movement component that adds nothing to its base.
 */
#include "characters/fauna_movement_controller.hpp"

namespace game {

REGISTER_COMPONENT(FaunaMovementController)

} // namespace game
