#pragma once

#include <string>

namespace game {

// Puts content/developer/NAME.json into the store as the player's base: what stands in which cells,
// {"Building_Wall1": ["19,21_Top"], "Furniture_Box": ["20,21"]}.
void StoreSampleBase(const std::string& name);

} // namespace game
