#pragma once

#include <string>

namespace game {

std::string TimeLeft(double seconds); // in the player's language: "2d 05h"
std::string Countdown(int seconds);   // "02:59:41"

} // namespace game
