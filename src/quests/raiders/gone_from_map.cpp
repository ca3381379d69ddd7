// Tells that the raiders' camp or the house of their tip has left the map, and how it goes on.
#include "core/news.hpp"
#include "core/raider_status.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"

namespace game {

namespace {

const int departures = TimerDestroyLocations::Vanished.Add([](const EventPlace& place) {
    const int status = kRaiderStatus.Get();
    const char* term = nullptr;
    if (&place == &kEventPlaces[kRaiderCamp])
        term = status == RaiderStatus::Offended ? "Raiders/CampGoneAngry" // they want their share
               : status == RaiderStatus::Called ? "Raiders/CampMoved"     // he hasn't visited them yet
                                                : "Raiders/CampGone";
    else if (&place == &kEventPlaces[kRaidersTarget] && status == RaiderStatus::SentOut)
        term = "Raiders/HouseGone";
    if (term)
        News::Meanwhile(rt::Locale::TextOr(term, ""));
});

} // namespace

} // namespace game
