#pragma once

#include <string>

namespace game {

std::string TimeLeft(double seconds); // in the player's language: "2d 05h"

} // namespace game
