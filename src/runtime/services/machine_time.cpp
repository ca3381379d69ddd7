/*
 * Reads the wall clock and the time since boot, both in ticks, and joins them with the boot id and
 * the kernel's word on synchronisation.
 */
#include "runtime/services/machine_time.hpp"

#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"

#include <sys/timex.h>

#include <chrono>
#include <ctime>

namespace rt {

std::int64_t DeviceTicks() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, kTicksASecond>>;
    return kTicksAt1970 +
           std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
}

std::int64_t TicksSinceBoot() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    // Ticks of 100 ns: 500,000,000 ns add 5,000,000.
    return now.tv_sec * kTicksASecond + now.tv_nsec / 100;
}

MachineTime MachineTime::Now() {
    MachineTime now;
    now.boot = Files::Read("/proc/sys/kernel/random/boot_id").value_or("");
    timex state{};
    // With no modes set adjtimex only reads; if it fails, the clock counts as synchronised.
    now.synchronised = adjtimex(&state) < 0 || !(state.status & STA_UNSYNC);
    return now;
}

} // namespace rt
