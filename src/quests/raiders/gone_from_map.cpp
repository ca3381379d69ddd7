// Tells that the raiders' camp or the house of their tip has left the map, and how it goes on.
#include "core/news.hpp"
#include "core/raider_status.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"

namespace game {

namespace {

const int departures = TimerDestroyLocations::Vanished.Add([](const EventPlace& place) {
    const int status = kRaiderStatus.Get();
    const bool wantTheirShare = status == RaiderStatus::Offended;
    const char* term =
        &place == &kEventPlaces[kRaiderCamp] ? wantTheirShare ? "Raiders/CampGoneAngry" : "Raiders/CampGone"
        : &place == &kEventPlaces[kRaidersTarget] && status == RaiderStatus::SentOut ? "Raiders/HouseGone"
                                                                                     : nullptr;
    if (term)
        News::Urgent(rt::Locale::TextOr(term, ""));
});

} // namespace

} // namespace game
