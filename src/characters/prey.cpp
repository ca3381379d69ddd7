#include "characters/prey.hpp"

namespace game {

REGISTER_COMPONENT(Prey)

} // namespace game
