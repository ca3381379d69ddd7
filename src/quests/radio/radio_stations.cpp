/*
 * Answers from stored values where each station lies, whether it is on the air and whether it has
 * news. It keeps no state of its own: events come from kNextEvent, the raiders from their status
 * and the time their camp closed, news from RunNotes. Waves count from 1, so table and notes are
 * read at the wave's number less one. FollowRaiders must be called again and again, as the
 * raiders' return advances only there.
 */
#include "quests/radio/radio_stations.hpp"

#include "core/game_dates.hpp"
#include "core/raider_status.hpp"
#include "inventory/ui_window.hpp"
#include "runtime/services/clock.hpp"
#include "worldmap/events/event_life.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

// By RadioWave.
constexpr std::array<RadioStations::Range, RadioStations::kCount> kRanges{
    {{40, 55}, {80, 95}, {120, 135}, {160, 175}, {200, 215}, {240, 255}, {280, 295}}};

template<class Each> void ForEach(Each each) {
    for (int wave = 1; wave <= RadioStations::kCount; ++wave)
        each(static_cast<RadioWave>(wave));
}

// Null for a wave that belongs to no event; OnAir takes such a station as always on.
const EventPlace* EventOf(RadioWave wave) {
    const auto found = std::ranges::find(kEventPlaces, wave, &EventPlace::wave);
    return found == kEventPlaces.end() ? nullptr : &*found;
}

} // namespace

RadioStations::Range RadioStations::RangeOf(RadioWave wave) {
    return kRanges[static_cast<std::size_t>(wave) - 1];
}

// No range crosses 0, so plain comparison is enough: 55 is still the first station, 60 is noise.
std::optional<RadioWave> RadioStations::At(float degrees) {
    for (std::size_t i = 0; i < kRanges.size(); ++i)
        if (degrees >= kRanges[i].from && degrees <= kRanges[i].to)
            return static_cast<RadioWave>(i + 1);
    return {};
}

// Wider than At: 37 is outside the first range but 10.5 from its middle, so it gives 47.5. Middles
// lie 40 apart, so two signs never compete.
float RadioStations::MarkAt(float degrees) {
    constexpr float sign = 11; // half its breadth
    float mark = degrees;
    ForEach([&](RadioWave wave) {
        const float middle = RangeOf(wave).Middle();
        if (Exists(wave) && std::abs(std::remainder(degrees - middle, 360.f)) < sign)
            mark = middle;
    });
    return mark;
}

// Raiders don't call where the player can't answer them.
bool RadioStations::Exists(RadioWave wave) {
    return wave != RadioWave::Raider || UIWindow::Find(ItemWindow::raiderDialog);
}

bool RadioStations::OnAir(RadioWave wave) {
    if (wave == RadioWave::Raider)
        return kRaiderStatus.Get() == RaiderStatus::NoContact && Exists(wave);
    const EventPlace* event = EventOf(wave);
    return !event || kNextEvent.Get() == event - kEventPlaces.data();
}

// Measured to the edge of the range, the short way round: 350 is 57.5 from the first middle, less
// half the range of 15, which leaves 50. With nothing on the air it stays 180.
float RadioStations::Off(float degrees) {
    float nearest = 180;
    ForEach([&](RadioWave wave) {
        const Range range = RangeOf(wave);
        if (OnAir(wave))
            nearest =
                std::min(nearest, std::max(0.f, std::abs(std::remainder(degrees - range.Middle(), 360.f)) -
                                                    (range.to - range.from) / 2));
    });
    return nearest;
}

bool RadioStations::HasNews(RadioWave wave) {
    return RunNotes::GetRadioMsg()[static_cast<std::size_t>(wave) - 1] == '1' && Exists(wave);
}

bool RadioStations::AnyNews() {
    bool any = false;
    ForEach([&](RadioWave wave) { any = any || HasNews(wave); });
    return any;
}

void RadioStations::ForgetOldNews() {
    ForEach([](RadioWave wave) {
        if (HasNews(wave) && !OnAir(wave))
            RunNotes::RadioMsg(wave, 0);
    });
}

// Time left to the camp plus a day, or a day less the time since it closed. Closed a day and an
// hour ago gives -3600.
int RadioStations::RaidersCallIn() {
    const EventPlace& camp = kEventPlaces[kRaiderCamp];
    const int now = GameDates::CurrentDate(), closed = kRaiderLocationClose.Get();
    const int goesIn = camp.OnMap()                 ? static_cast<int>(EventLife(camp).Left().value_or(0))
                       : closed > 0 && closed < now ? closed - now
                                                    : 0;
    return goesIn + rt::kSecondsADay;
}

void RadioStations::FollowRaiders() {
    const int status = kRaiderStatus.Get();
    if (status == RaiderStatus::NoContact || status == RaiderStatus::Offended) // first they come for him
        return;
    if (status != RaiderStatus::Called) // else the camp to which he is asked comes anew as he opens the map
        TimerDestroyLocations::VanishUnseen(kEventPlaces[kRaiderCamp], "RaiderCamp");
    const int now = GameDates::CurrentDate(), closed = kRaiderLocationClose.Get();
    const EventPlace& camp = kEventPlaces[kRaiderCamp];
    const bool gone = closed > 0 || (status != RaiderStatus::Called && !camp.OnMap());
    // Stamped once and then kept, or the day would start anew at each call. A stamp of 5000 with
    // the clock at 4000 becomes 4000.
    if (gone && (closed <= 0 || now < closed)) // it went unnoticed, or the clock was set back
        kRaiderLocationClose.Set(now);
    if (!gone || RaidersCallIn() >= 0)
        return;
    kRaiderStatus.Set(RaiderStatus::NoContact);
    // A stamp left here would make the next camp count as gone from the start.
    kRaiderLocationClose.Set(0);
    RunNotes::RadioMsg(RadioWave::Raider, 1);
}

} // namespace game
