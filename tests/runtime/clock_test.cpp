/*
 * Checks how moments are written, read, packed and carried between time zones, and how
 * TrustedClock goes on between starts of the game. Local times depend on the zone of the whole
 * process, which InZone sets for one test. TrustedClock is reached through static calls, so a time
 * given by Set is released before the test ends. GoOn takes a file kept between starts and a
 * MachineTime that can be made up, which lets a test play out a changed clock or a reboot.
 */
#include "runtime/services/clock.hpp"

#include "runtime/services/machine_time.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace rt;

namespace {

// The C library is told of a new TZ by tzset, so each change is followed by one. The destructor
// removes TZ so that the zone does not stay for later tests.
class InZone {
public:
    explicit InZone(const char* zone) { Set(zone); }
    ~InZone() {
        unsetenv("TZ");
        tzset();
    }
    void Set(const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    }
};

} // namespace

TEST(DateTime, TextForms) {
    const DateTime moment = DateTime::Of(2024, 2, 29, 15, 4, 5);
    EXPECT_EQ(moment.Format(), "02/29/2024 15:04:05");
    EXPECT_EQ(moment.Format("dddd, d MMMM yyyy h:mm tt"), "Thursday, 29 February 2024 3:04 PM");
    EXPECT_EQ(DateTime::Of(2024, 1, 1).Format("hh tt"), "12 AM");
    EXPECT_EQ(DateTime::Parse("02/29/2024 15:04:05")->ticks, moment.ticks);
    EXPECT_EQ(DateTime::Parse("1/1/2000")->ToUnix(), 946684800);
    for (const char* bad :
         {"", "2/30/2024", "13/1/2024", "1/1/2000 25:00:00", "1/1/2000 1", "1/1/2000x", "x"})
        EXPECT_FALSE(DateTime::Parse(bad)) << bad;
}

TEST(DateTime, LocalTimesKeepTheirMomentInAnotherZone) {
    InZone zone("MSK-3");
    const DateTime noon = DateTime::Of(2024, 7, 1, 12, 0, 0, DateTime::Kind::Local);
    EXPECT_EQ(noon.ToUtc().Split().hour, 9);
    const std::int64_t packed = noon.ToBinary();
    // The top two bits hold the kind; 2 is local.
    EXPECT_EQ(static_cast<std::uint64_t>(packed) >> 62, 2u);
    EXPECT_EQ(DateTime::FromBinary(packed).ticks, noon.ticks);
    // Signs in TZ run against the usual ones: MSK-3 is three hours ahead of UTC. Noon there is
    // 9:00 UTC, which is 5:00 in the new zone.
    zone.Set("EST5EDT,M3.2.0,M11.1.0"); // summer time: 4 hours behind
    EXPECT_EQ(DateTime::FromBinary(packed).Split().hour, 5);

    for (const auto kind : {DateTime::Kind::Unspecified, DateTime::Kind::Utc}) {
        const DateTime same = DateTime::FromBinary(DateTime{noon.ticks, kind}.ToBinary());
        EXPECT_EQ(same.ticks, noon.ticks);
        EXPECT_EQ(same.kind, kind);
    }
    EXPECT_EQ(DateTime::FromBinary(0).Format(), "01/01/0001 00:00:00");
}

TEST(TrustedClock, StandsWhereATestSetsIt) {
    TrustedClock::Set(DateTime::FromUnix(1000));
    TrustedClock::Advance(86400.5);
    // 1000 + 86400.5 is 87400.5; the half second is dropped.
    EXPECT_EQ(TrustedClock::Seconds(), 87400);
    TrustedClock::Release();
    EXPECT_NEAR(double(TrustedClock::Seconds()), double(DeviceNow().ToUnix()), 2);
}

// An hour ago the game ended; what the computer says now differs by case.
TEST(TrustedClock, GoesOnWhereItWasWhileTheComputerRuns) {
    constexpr std::int64_t hour = 3600 * kTicksASecond, day = 24 * hour;
    const struct {
        const char* name;
        std::int64_t ahead; // of the right time
        bool synchronised, booted, tellsBoot;
        std::int64_t counts; // from the right time
    } cases[] = {
        {"nobody touched the clock", 0, false, false, true, 0},
        {"set forward", day, false, false, true, 0},
        {"set back", -day, false, false, true, -day},
        {"kept right by the system", day, true, false, true, day},
        {"booted since, or another computer", day, false, true, true, day},
        {"it tells no boot", day, false, false, false, day},
    };
    const std::string file = Files::DataDirectory() + "/clock_test.json";
    for (const auto& one : cases) {
        SCOPED_TRACE(one.name);
        Files::Remove(file);
        MachineTime then{.boot = one.tellsBoot ? "first" : "", .synchronised = false};
        then.device -= hour;
        then.sinceBoot -= hour;
        TrustedClock::GoOn(file, then);
        for (int start = 1; start <= 2; ++start) { // he may try it again
            // For "set forward" the boot is the same and sinceBoot has grown by an hour, so the
            // earlier moment plus an hour is the right time, whatever device says.
            MachineTime now{.boot = one.booted ? "second" : then.boot, .synchronised = one.synchronised};
            const std::int64_t right = now.device;
            now.device += one.ahead;
            TrustedClock::GoOn(file, now);
            EXPECT_NEAR(double(TrustedClock::UtcNow().ticks - right), double(one.counts), 5. * kTicksASecond);
        }
    }
    Files::Write(file, "{"); // damaged
    // With nothing readable to go on from, the device's time is taken.
    TrustedClock::GoOn(file);
    EXPECT_NEAR(double(TrustedClock::Seconds()), double(DeviceNow().ToUnix()), 2);
}
