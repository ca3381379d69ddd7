/*
 * Keeps a short queue of two stored kinds: the one to come next, and an announced one that was
 * pushed back. ChooseNext draws a kind and has it told over the radio, Send puts a kind in front,
 * and TakeChosen hands out the first and moves the other up. Note must run as a place arrives,
 * because HalfOver and Pauses judge later choices by the times it writes.
 */
#include "worldmap/events/event_calendar.hpp"

#include "core/game_dates.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "runtime/math/random.hpp"
#include "runtime/services/clock.hpp"
#include "worldmap/travel/journey.hpp"

namespace game {
using namespace rt;

namespace {

constexpr StoredValue<std::string> kLastCame{"DateOfInstallRodaLock"};
constexpr StoredValue<int> kAfterNext{"EventAfterNext"}; // announced, until what was sent first has come

std::string PauseKey(const EventPlace& place) {
    return place.Key("TwentyHoursLocation");
}

// True also when the name, the life or the time of the last place is missing, so lost records
// can't block the next choice. A life of 2000 seconds is half over after 1000.
bool HalfOver() {
    const std::string last = kLastEvent.Get(), life = "OnceSaveTime" + last;
    const auto since = GameDates::SecondsSince(kLastCame.key);
    return last.empty() || !PlayerPrefsExtend::HasKey(life) || !since ||
           static_cast<float>(*since) >= PlayerPrefsExtend::GetFloat(life) / 2;
}

std::vector<int> CanCome() { // what the radio would announce of the others never came
    std::vector<int> kinds;
    for (int kind = kHumanitarianAid; kind <= kVendor; ++kind)
        if (const EventPlace& place = kEventPlaces[static_cast<std::size_t>(kind)];
            !place.OnMap() && !EventCalendar::Pauses(place))
            kinds.push_back(kind);
    return kinds;
}

} // namespace

std::optional<EventKind> EventCalendar::TakeChosen() {
    // Below the least level the stored kind stays where it is, to be taken later.
    if (!kNextEvent.Exists() || PlayerState::Instance->LVL < leastLevel)
        return {};
    const int kind = kNextEvent.Get();
    kNextEvent.Forget();
    if (kAfterNext.Exists())
        kNextEvent.Set(kAfterNext.Get());
    kAfterNext.Forget();
    // The number comes from the store: one outside the table is used up without bringing a place.
    if (kind < 0 || kind >= static_cast<int>(kEventPlaces.size()))
        return {};
    return static_cast<EventKind>(kind);
}

void EventCalendar::Send(EventKind kind) {
    const int announced = kNextEvent.Get();
    // Kinds 0 to 3 are the ones told by radio, so only these are kept for later. With 2 stored,
    // sending 4 leaves 4 next and 2 after it.
    if (announced >= kHumanitarianAid && announced <= kVendor && announced != kind)
        kAfterNext.Set(announced);
    kNextEvent.Set(kind);
}

void EventCalendar::ChooseNext() {
    const std::vector<int> kinds = CanCome();
    // Checked before the counters below, so that a refused choice doesn't use up the bought energy
    // or the deaths.
    if (PlayerState::Instance->LVL < leastLevel || Journey::UnderWay() || kinds.empty())
        return;
    constexpr int manyDeaths = 3;
    if (kEnergyBought.Get() == 1)
        kEnergyBought.Set(0);
    else if (kDieCounts.Get() == manyDeaths)
        kDieCounts.Set(0);
    else if (!HalfOver())
        return;
    const int kind = kinds[static_cast<std::size_t>(Random::Int(0, static_cast<int>(kinds.size())))];
    kNextEvent.Set(kind);
    RunNotes::RadioMsg(*kEventPlaces[static_cast<std::size_t>(kind)].wave, 1);
}

void EventCalendar::EndPauses(int minutes) {
    for (const EventPlace& place : kEventPlaces)
        if (const auto since = GameDates::SecondsSince(PauseKey(place)); !since || *since / 60 > minutes)
            EndPause(place);
}

void EventCalendar::EndPause(const EventPlace& place) {
    PlayerPrefsExtend::DeleteKey(PauseKey(place));
}

bool EventCalendar::Pauses(const EventPlace& place) {
    return PlayerPrefsExtend::HasKey(PauseKey(place));
}

void EventCalendar::Note(const EventPlace& place) {
    const DateTime now = TrustedClock::LocalNow();
    if (place.ComesByChance())
        GameDates::WriteTimestamp(PauseKey(place), now);
    GameDates::WriteTimestamp(kLastCame.key, now);
    kLastEvent.Set(place.name);
    // Old lives go before EventLife files the new one under the name set above.
    for (const EventPlace& each : kEventPlaces)
        PlayerPrefsExtend::DeleteKey(each.Key("OnceSaveTime"));
    PlayerPrefsExtend::SetInt(place.Key("ActiveLockSave"), 1);
}

} // namespace game
