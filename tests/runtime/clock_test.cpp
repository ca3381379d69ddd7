#include "runtime/services/clock.hpp"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace rt;

namespace {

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
    EXPECT_EQ(static_cast<std::uint64_t>(packed) >> 62, 2u);
    EXPECT_EQ(DateTime::FromBinary(packed).ticks, noon.ticks);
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
    EXPECT_EQ(TrustedClock::Seconds(), 87400);
    TrustedClock::Release();
    EXPECT_NEAR(double(TrustedClock::Seconds()), double(DeviceNow().ToUnix()), 2);
}
