#pragma once

#include <string>

namespace game {

std::string MadeUpPlaceName(); // "Krazil"

} // namespace game
