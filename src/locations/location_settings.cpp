#include "locations/location_settings.hpp"

namespace game {

REGISTER_COMPONENT(LocationSettings)

} // namespace game
