/*
 * Registers the marker component, whose state and methods stand in its header.
 */
#include "hud/map_marker.hpp"

namespace game {
REGISTER_COMPONENT(MapMarker)
}
