/*
 * Turns a number of seconds into texts for the player or into whole hours.
 */
#include "core/time_left.hpp"

#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {

std::string TimeLeft(double seconds) {
    // Rounded down, with a negative time taken as 0: 190800 seconds are 53 hours, which gives "2d
    // 05h".
    const auto hours = static_cast<int>(std::max(0.0, seconds) / 3600);
    return fmt::format("{}{} {:02}{}", hours / 24, rt::Locale::TextOr("Death_Popup/Day_Char", "d"),
                       hours % 24, rt::Locale::TextOr("Death_Popup/Hour_Char", "h"));
}

std::string Countdown(int seconds) {
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

int HoursBegun(std::int64_t seconds) {
    // Rounds up: 3600 gives 1 and 3601 gives 2. Zero and below are raised to one second and give
    // 1.
    return static_cast<int>((std::max<std::int64_t>(1, seconds) + 3599) / 3600);
}

} // namespace game
