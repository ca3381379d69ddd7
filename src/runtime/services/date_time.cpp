/*
 * Converts ticks to and from calendar parts, Unix seconds, a packed number and text. Split() and
 * Of() do the calendar work with std::chrono; the time zone's rules come from the C library,
 * through LocalLead() on the way to local time and mktime on the way back. Format() and Parse()
 * build on the calendar parts and never look at the zone.
 */
#include "runtime/services/clock.hpp"

#include <fmt/format.h>

#include <array>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>

namespace rt {

namespace {

using std::chrono::days;
using std::chrono::sys_days;

constexpr std::int64_t kTicksADay = kSecondsADay * kTicksASecond;
constexpr std::int64_t kLowBits = (std::int64_t(1) << 62) - 1;

constexpr std::array kMonths{"January", "February", "March",     "April",   "May",      "June",
                             "July",    "August",   "September", "October", "November", "December"};
constexpr std::array kWeekdays{"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

// C++ division cuts toward zero; this rounds down, so the tick before 1970 falls into second -1,
// not 0. b has to be positive.
std::int64_t FloorDivide(std::int64_t a, std::int64_t b) {
    return a / b - (a % b < 0);
}

std::int64_t SecondsSince1970(std::int64_t ticks) {
    return FloorDivide(ticks - kTicksAt1970, kTicksASecond);
}

// How far local time is ahead of UTC.
std::int64_t LocalLead(std::int64_t utcTicks) {
    tzset(); // the player may have travelled
    const std::time_t seconds = SecondsSince1970(utcTicks);
    std::tm local{};
    localtime_r(&seconds, &local);
    return local.tm_gmtoff * kTicksASecond;
}

// Turns one run of a pattern letter into text. For Friday, 5 January 2024, d gives 5, dd 05, ddd
// Fri and dddd Friday; yy gives 24 and yyyy 2024. Characters without a meaning come back as they
// are, which lets separators through.
std::string Field(char letter, std::size_t length, const DateTime::Parts& p) {
    const bool two = length > 1;
    const auto number = [&](int value) { return fmt::format("{:0{}}", value, two ? 2 : 1); };
    const auto name = [&](const char* full) {
        return std::string(full).substr(0, length > 3 ? std::string::npos : 3);
    };
    switch (letter) {
    case 'd':
        return length > 2 ? name(kWeekdays[p.weekday]) : number(p.day);
    case 'M':
        return length > 2 ? name(kMonths[p.month - 1]) : number(p.month);
    case 'y':
        return length > 2 ? fmt::format("{:04}", p.year) : number(p.year % 100);
    case 'H':
        return number(p.hour);
    case 'h':
        // Hour 0 gives 12, 12 stays 12 and 13 gives 1.
        return number((p.hour + 11) % 12 + 1);
    case 'm':
        return number(p.minute);
    case 's':
        return number(p.second);
    case 't':
        return std::string(p.hour < 12 ? "AM" : "PM").substr(0, length);
    default:
        return std::string(length, letter);
    }
}

} // namespace

DateTime::Parts DateTime::Split() const {
    const std::int64_t day = FloorDivide(ticks, kTicksADay);
    const auto second = static_cast<int>((ticks - day * kTicksADay) / kTicksASecond);
    // 1970 began a whole number of days after tick 0, so the difference is the day count that
    // sys_days wants.
    const sys_days date{days(day - kTicksAt1970 / kTicksADay)};
    const std::chrono::year_month_day ymd(date);
    return {int(ymd.year()),
            static_cast<int>(unsigned(ymd.month())),
            static_cast<int>(unsigned(ymd.day())),
            second / 3600,
            second / 60 % 60,
            second % 60,
            static_cast<int>(std::chrono::weekday(date).c_encoding())};
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, Kind kind) {
    using namespace std::chrono;
    // Only the first of the month goes through std::chrono and the day is added as a count, so 32
    // January becomes 1 February. The month has to be 1 to 12.
    const sys_days date = std::chrono::year(year) / std::chrono::month(static_cast<unsigned>(month)) / 1;
    const std::int64_t wholeDays = date.time_since_epoch().count() + day - 1;
    const std::int64_t seconds = wholeDays * kSecondsADay + hour * 3600LL + minute * 60LL + second;
    return {kTicksAt1970 + seconds * kTicksASecond, kind};
}

DateTime DateTime::FromUnix(std::int64_t seconds) {
    return {kTicksAt1970 + seconds * kTicksASecond, Kind::Utc};
}

std::int64_t DateTime::ToUnix() const {
    // An unspecified time counts as UTC here, while ToUtc() takes it as local.
    return SecondsSince1970(kind == Kind::Local ? ToUtc().ticks : ticks);
}

DateTime DateTime::ToUtc() const {
    if (kind == Kind::Utc)
        return *this;
    const Parts p = Split();
    std::tm local{};
    local.tm_year = p.year - 1900;
    local.tm_mon = p.month - 1;
    local.tm_mday = p.day;
    local.tm_hour = p.hour;
    local.tm_min = p.minute;
    local.tm_sec = p.second;
    // -1 leaves it to mktime to find out whether summer time holds.
    local.tm_isdst = -1;
    // mktime works in whole seconds, so the ticks below a second are set aside and added back.
    const std::int64_t part = ticks - FloorDivide(ticks, kTicksASecond) * kTicksASecond;
    return {FromUnix(std::mktime(&local)).ticks + part, Kind::Utc};
}

DateTime DateTime::ToLocal() const {
    return kind == Kind::Local ? *this : DateTime{ticks + LocalLead(ticks), Kind::Local};
}

DateTime DateTime::Plus(double seconds) const {
    return {ticks + std::llround(seconds * kTicksASecond), kind};
}

std::int64_t DateTime::ToBinary() const {
    // A local time is stored as UTC, so that FromBinary() can turn it to local in the zone that
    // holds then. The mask below keeps the moment out of the kind's two bits.
    const std::int64_t moment = kind == Kind::Local ? ToUtc().ticks : ticks;
    return static_cast<std::int64_t>(static_cast<std::uint64_t>(kind) << 62 |
                                     static_cast<std::uint64_t>(moment & kLowBits));
}

DateTime DateTime::FromBinary(std::int64_t packed) {
    std::int64_t moment = packed & kLowBits;
    const std::uint64_t top = static_cast<std::uint64_t>(packed) >> 62;
    if (top < 2)
        return {moment, static_cast<Kind>(top)};
    // The mask took the sign away: -1 was packed as kLowBits, and taking off kLowBits + 1 gives -1
    // again.
    if (moment > kLowBits - kTicksADay) // a local time on the first day may lie before the year 1 in UTC
        moment -= kLowBits + 1;
    return DateTime{moment, Kind::Utc}.ToLocal();
}

std::string DateTime::Format(std::string_view pattern) const {
    const Parts parts = Split();
    std::string text;
    while (!pattern.empty()) {
        // A run that reaches the pattern's end gives npos, which min cuts to what is left.
        const std::size_t length = std::min(pattern.find_first_not_of(pattern[0]), pattern.size());
        text += Field(pattern[0], length, parts);
        pattern.remove_prefix(length);
    }
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    const std::string copy(text);
    int month = 0, day = 0, year = 0, hour = 0, minute = 0, second = 0, end = 0;
    // %n isn't counted in the result, so 3 means the whole date was read; the blank before it
    // skips spaces up to the clock.
    if (std::sscanf(copy.c_str(), "%2d/%2d/%4d %n", &month, &day, &year, &end) < 3)
        return {};
    if (static_cast<std::size_t>(end) < copy.size()) {
        const std::string clock = copy.substr(end);
        // `end` has to reach the end of the text, so anything trailing fails, as does a clock
        // without seconds.
        if (std::sscanf(clock.c_str(), "%2d:%2d:%2d %n", &hour, &minute, &second, &end) < 3 ||
            static_cast<std::size_t>(end) != clock.size())
            return {};
    }
    const std::chrono::year_month_day date(std::chrono::year(year),
                                           std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day)));
    const auto below = [](int value, int limit) { return value >= 0 && value < limit; };
    // Of() would carry 30 February over into March, so such dates are turned down first.
    if (year < 1 || !date.ok() || !below(hour, 24) || !below(minute, 60) || !below(second, 60))
        return {};
    return Of(year, month, day, hour, minute, second);
}

} // namespace rt
