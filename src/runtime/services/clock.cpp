#include "runtime/services/clock.hpp"

#include <chrono>
#include <ctime>

namespace rt {

namespace {

std::int64_t DeviceTicks() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, kTicksASecond>>;
    return kTicksAt1970 +
           std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
}

// Goes on while the device sleeps, and no one can set it.
std::int64_t TicksSinceBoot() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return now.tv_sec * kTicksASecond + now.tv_nsec / 100;
}

struct Clock {
    std::int64_t start = DeviceTicks() - TicksSinceBoot();
    std::int64_t advanced = 0;
    std::optional<std::int64_t> standing;
};
Clock& Get() {
    static Clock clock;
    return clock;
}

} // namespace

DateTime TrustedClock::UtcNow() {
    const Clock& clock = Get();
    return {clock.standing.value_or(clock.start + TicksSinceBoot()) + clock.advanced, DateTime::Kind::Utc};
}

DateTime TrustedClock::LocalNow() {
    return UtcNow().ToLocal();
}

std::int64_t TrustedClock::Seconds() {
    return UtcNow().ToUnix();
}

void TrustedClock::Set(DateTime utc) {
    Get().standing = utc.kind == DateTime::Kind::Local ? utc.ToUtc().ticks : utc.ticks;
    Get().advanced = 0;
}

void TrustedClock::Advance(double seconds) {
    Get().advanced += DateTime{}.Plus(seconds).ticks;
}

void TrustedClock::Release() {
    Get().standing.reset();
    Get().advanced = 0;
}

DateTime DeviceNow() {
    return DateTime{DeviceTicks(), DateTime::Kind::Utc}.ToLocal();
}

} // namespace rt
