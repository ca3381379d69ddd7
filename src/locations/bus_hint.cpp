#include "locations/bus_hint.hpp"

namespace game {
REGISTER_COMPONENT(BusHint)
REGISTER_COMPONENT(TutorialCar)
} // namespace game
