#pragma once

#include <cstdint>
#include <string>

namespace game {

std::string TimeLeft(double seconds); // in the player's language: "2d 05h"
std::string Countdown(int seconds);   // "02:59:41"
int HoursBegun(std::int64_t seconds); // at least 1: whoever comes after so many isn't too early

} // namespace game
