// What the computer says of time, and how the trusted clock outlives the program by it.
#pragma once

#include <cstdint>
#include <string>

namespace rt {

std::int64_t DeviceTicks();    // its clock, UTC: the player can set it
std::int64_t TicksSinceBoot(); // goes on while it sleeps, and no one can set it

struct MachineTime {
    std::int64_t device = DeviceTicks(), sinceBoot = TicksSinceBoot();
    std::string boot;         // another one each time it boots; "": it tells none
    bool synchronised = true; // false: it says itself that nothing keeps its clock right

    static MachineTime Now();
};

namespace TrustedClock {

// Goes on from where the last run left it, kept in that file, as long as the computer hasn't booted anew: its
// clock may have been set forward since. One that was set back, or that the system keeps right, counts as it
// is. Called once, before anybody asks for the time.
void GoOn(const std::string& file, const MachineTime& now = MachineTime::Now());

} // namespace TrustedClock

} // namespace rt
