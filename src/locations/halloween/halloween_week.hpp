#pragma once

#include "runtime/services/clock.hpp"

namespace game {

// From 31 October to 6 November, by the device's calendar.
inline bool IsHalloween() {
    const auto now = rt::DeviceNow().Split();
    return (now.month == 10 && now.day == 31) || (now.month == 11 && now.day <= 6);
}

} // namespace game
