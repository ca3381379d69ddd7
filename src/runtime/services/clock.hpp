// The clock that rules of real time read: it goes on by itself when the device's clock is changed. Tests set
// it.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace rt {

inline constexpr int kSecondsADay = 86'400;
inline constexpr std::int64_t kTicksASecond = 10'000'000;
inline constexpr std::int64_t kTicksAt1970 = 719'162LL * kSecondsADay * kTicksASecond;

// 100 ns ticks since the year 1; kind tells how the ticks are meant.
struct DateTime {
    enum class Kind { Unspecified, Utc, Local };
    std::int64_t ticks = 0;
    Kind kind = Kind::Unspecified;

    struct Parts {
        int year, month, day, hour, minute, second, weekday; // weekday 0 is Sunday
    };
    Parts Split() const;
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                       Kind kind = Kind::Unspecified);
    static DateTime FromUnix(std::int64_t seconds); // Utc
    std::int64_t ToUnix() const;                    // whole seconds; local times are turned to UTC first
    DateTime ToUtc() const;                         // an unspecified time counts as local
    DateTime ToLocal() const;                       // an unspecified time counts as UTC
    DateTime Plus(double seconds) const;

    // Ticks in the low 62 bits, kind in the top two; local times keep their moment when the time zone
    // changes.
    std::int64_t ToBinary() const;
    static DateTime FromBinary(std::int64_t packed);

    // "MM/dd/yyyy HH:mm:ss" and the like: d dd dddd M MM MMMM yyyy H HH h hh m mm s ss tt.
    std::string Format(std::string_view pattern = "MM/dd/yyyy HH:mm:ss") const;
    static std::optional<DateTime> Parse(std::string_view text); // that form, also "1/1/2000"
};

namespace TrustedClock {
DateTime UtcNow();
DateTime LocalNow();
std::int64_t Seconds(); // since 1970, UTC
void Set(DateTime utc); // a test's time, standing still
void Advance(double seconds);
void Release(); // back to real time
} // namespace TrustedClock

DateTime DeviceNow(); // the device's own clock, local: it can be changed by the player

} // namespace rt
