/*
 * Tells the time as a start plus the ticks since boot, so it goes on by itself once the start is
 * fixed. Set() puts a standing time in place of that sum, and Advance() adds to either. GoOn()
 * carries the time from one run to the next within the same boot.
 */
#include "runtime/services/clock.hpp"

#include "runtime/services/machine_time.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/json.hpp"

#include <algorithm>

namespace rt {

namespace {

// As it was at one moment of the last run: its distance to the time since boot never changes in a run.
struct KeptTime {
    std::string boot;
    std::int64_t sinceBoot = 0, time = 0; // ticks
    DESCRIBE(KeptTime, (), boot, sinceBoot, time)
};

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
    // An unspecified time is taken as UTC.
    Get().standing = utc.kind == DateTime::Kind::Local ? utc.ToUtc().ticks : utc.ticks;
    Get().advanced = 0;
}

void TrustedClock::Advance(double seconds) {
    Get().advanced += DateTime{}.Plus(seconds).ticks;
}

void TrustedClock::Release() {
    // The new Clock takes its start from the device's clock again.
    Get() = {};
}

void TrustedClock::GoOn(const std::string& file, const MachineTime& now) {
    std::int64_t time = now.device;
    KeptTime last;
    // If the last run kept time 100 at 40 since boot and it is now 70 since boot, the time is 130
    // at most, even when the device says 500. After a reboot, when synchronised or without a
    // readable file, the device's time counts.
    if (const auto text = Files::Read(file);
        text && FromJson(*text, last) && !now.synchronised && !now.boot.empty() && last.boot == now.boot)
        time = std::min(time, last.time + now.sinceBoot - last.sinceBoot);
    Get().start = time - now.sinceBoot;
    Files::Write(file, ToJson(KeptTime{now.boot, now.sinceBoot, time}));
}

DateTime DeviceNow() {
    return DateTime{DeviceTicks(), DateTime::Kind::Utc}.ToLocal();
}

} // namespace rt
