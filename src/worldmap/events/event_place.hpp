// The places that come and go on the map of the world: their kinds, and what is kept of each.
#pragma once

#include "core/run_notes.hpp"
#include "core/stored_value.hpp"
#include "runtime/math/math.hpp"
#include "runtime/services/clock.hpp"

#include <array>
#include <optional>
#include <string>

namespace game {

struct EventPlace {
    const char* name;              // of its object on the map, and in the keys of all that is kept of it
    const char* news;              // term of what its announcement says
    std::optional<RadioWave> wave; // tells that it is coming; none for what only raiders tell
    int leastLife, mostLife;       // seconds on the map

    bool ComesByChance() const { return wave.has_value(); }
    std::string Key(const char* what) const { return what + std::string(name); }
    bool OnMap() const;
    std::optional<rt::Vec3> Spot() const; // where it was last seen, units of the map
    void SetSpot(rt::Vec3 spot) const;
    void Forget() const; // it is not on the map: nothing is kept of it
    static const EventPlace* Named(const std::string& name);
};

enum EventKind { kHumanitarianAid, kPlaneCrash, kCarAccident, kVendor, kRaiderCamp, kRaidersTarget };

// By EventKind: stored values count on the order.
inline constexpr std::array<EventPlace, 6> kEventPlaces{{
    {"Humanitarian aid", "Event_Popup/TextOfEvent_Airdrop", RadioWave::Humanitarian, 1000, 2999},
    {"Plane crash", "Event_Popup/TextOfEvent_AirCrash", RadioWave::PlaneCrash, 1000, 2999},
    {"Car accident", "Event_Popup/TextOfEvent_AutoCrash", RadioWave::CarAccident, 1000, 2999},
    {"VENDOR", "Event_Popup/TextOfEvent_Vendor", RadioWave::Trader, 1000, 2999},
    {"Raider", "Event_Popup/TextOfEvent_Raider", {}, 604800, 604800},
    {"Event", "Raiders/InfoMessage_NewCoords", {}, 28800, 28800},
}};

inline constexpr StoredValue<int> kNextEvent{"RandomeTimeLock", -1};        // the kind to come next
inline constexpr StoredValue<std::string> kLastEvent{"RodaLocalName"};      // the place that came last
inline constexpr StoredValue<std::string> kTargetName{"currentName"};       // of the raiders' target
inline constexpr StoredValue<int> kTargetModel{"RandModelMassive"};         // how it looks
inline constexpr StoredValue<bool> kTargetWaits{"RaidersTargetWaits"};      // promised, until there is room
inline constexpr StoredValue<int> kTargetPlan{"BuildingNumberRaiders", -1}; // drawn when he first enters
// Since they sent him out: false once he has been there, true once something of the house is open.
inline constexpr StoredValue<bool> kTargetSeen{"RaidersTargetSeen"};
// That their camp stays, once he has done their tasks, and again once the house is there.
inline constexpr float kTimeForTarget = rt::kSecondsADay;

bool TargetOpened();
bool TargetAwaitsHim(); // on the map or still to come there, and he has opened none

} // namespace game
