/*
 * Tells the free disk space as a signed number.
 */
#include "start/my_disk_utils.hpp"

#include "runtime/storage/files.hpp"

#include <algorithm>
#include <limits>

namespace game::MyDiskUtils {

std::int64_t GetFreeSpace() {
    constexpr auto most = std::numeric_limits<std::int64_t>::max();
    // Capped before the cast, since a greater unsigned value would turn negative.
    return static_cast<std::int64_t>(std::min<std::uint64_t>(rt::Files::FreeBytes().value_or(most), most));
}

} // namespace game::MyDiskUtils
