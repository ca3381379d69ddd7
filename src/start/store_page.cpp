// Where the map's HUD sends a player who likes the game.
#include "hud/map_status.hpp"
#include "start/config.hpp"

namespace game {

const bool pageKnown = MapStatus::StorePage.Answer([] { return Config::StorePage(); });

} // namespace game
