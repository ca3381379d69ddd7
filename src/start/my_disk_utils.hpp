#pragma once

#include <cstdint>

namespace game::MyDiskUtils {

inline constexpr std::int64_t MEGA_BYTE = 1048576;

std::int64_t GetFreeSpace(); // bytes where the game keeps its data; the greatest number when it can't be told

} // namespace game::MyDiskUtils
