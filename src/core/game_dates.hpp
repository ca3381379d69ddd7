#pragma once

#include "core/stored_value.hpp"

#include <cstdint>
#include <optional>
#include <string>

namespace rt {
struct DateTime;
}

namespace game {

inline constexpr StoredValue<std::string> kTimeAtHome{
    "TimeAtHome"}; // a timestamp: first way home after a death
inline constexpr StoredValue<int> kTimeOfSave{"TimeRodaSaveDevice"};

struct GameDates {
    // Whole seconds since 1970 by the trusted clock. Timers keep UTC; calendar days go by the local one.
    static int CurrentDate();
    static int CurrentDateLocal();
    static rt::DateTime ReadTimestamp(const std::string& key, const rt::DateTime& defaultValue);
    static void WriteTimestamp(const std::string& key, const rt::DateTime& time);
    // Since what happened at a local time; none: no date. It can't lie ahead: what was noted while the clock
    // ran ahead counts as of now, or all that waits for it would come as much later.
    static std::optional<std::int64_t> SecondsSince(const std::string& key);
    static rt::DateTime dateLiveInGame(); // of the first start
    static void SetDateLiveInGame(const rt::DateTime& time);
    static int TimeRodaSaveOnDevice(); // when this device last saved
    static void SetTimeRodaSaveOnDevice(int time);
};

} // namespace game
