#pragma once

#include "worldmap/events/event_place.hpp"

namespace game {

inline constexpr StoredValue<int> kEnergyBought{"CoinBuyEnergy"}; // 1: since the last choice

// Which place comes to the map next, and when. What is chosen at one opening of the map is told over the
// radio, and comes at the next.
struct EventCalendar {
    static constexpr int leastLevel = 5; // of the hero; what is chosen waits for it

    static std::optional<EventKind> TakeChosen();
    static void Send(EventKind kind); // next; what a station has announced comes after it
    static void ChooseNext(); // if the last one has been there for half its time, or the player is in need

    static void EndPauses(int minutes); // that a kind has to wait after it came
    static bool Pauses(const EventPlace& place);
    static void EndPause(const EventPlace& place);
    static void Note(const EventPlace& place); // it comes now
};

} // namespace game
