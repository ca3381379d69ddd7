/*
 * Works out the seconds a place has left from a stored number and the time it was stored, so
 * nothing has to run while the game is closed. Restore takes what Left finds or draws a new life.
 * For a place that comes by chance, the calendar's Note must have run before that, since the life
 * is filed under the name of the last place.
 */
#include "worldmap/events/event_life.hpp"

#include "core/game_dates.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/visited_place.hpp"
#include "runtime/math/random.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/format.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

namespace {

constexpr float kLongest = 624800; // seconds; more is left only in a damaged game

} // namespace

float EventLife::NewLife() const {
    // Both ends can be drawn: 1000 to 2999 for a plane crash.
    const int life = Random::Int(place_.leastLife, place_.mostLife + 1);
    if (place_.ComesByChance()) // the next one comes when half of it is over
        PlayerPrefsExtend::SetFloat("OnceSaveTime" + kLastEvent.Get(), static_cast<float>(life));
    return static_cast<float>(life);
}

// 1500 saved and 600 seconds away give 900. After 2000 seconds it is -500, which tells how long
// ago the time ran out.
std::optional<float> EventLife::Left() const {
    const std::string key = place_.Key("SecondsTimer"), saved = place_.Key("SecondsTimerSaved");
    const auto away = GameDates::SecondsSince(PlayerPrefsExtend::HasKey(saved) ? saved : kLastLeft);
    const float left = PlayerPrefsExtend::GetFloat(key) - static_cast<float>(away.value_or(0));
    return PlayerPrefsExtend::HasKey(key) && left <= kLongest // not when it is no number
               ? std::optional(left)
               : std::nullopt;
}

float EventLife::Restore() const {
    const auto kept = Left();
    const float left = kept ? *kept : NewLife();
    // The fresh timestamp keeps the same absence from being taken off twice.
    Save(left);
    return left;
}

void EventLife::Save(float left) const {
    PlayerPrefsExtend::SetFloat(place_.Key("SecondsTimer"), left);
    GameDates::WriteTimestamp(place_.Key("SecondsTimerSaved"), TrustedClock::LocalNow());
}

void EventLife::Publish(float left) const {
    PlayerPrefsExtend::SetFloat(place_.Key("LiveTimeLock"), left);
}

bool EventLife::HeldByPlayer() const {
    return kLocName.Get() == place_.name || kLockNameWhereRun.Get() == place_.name;
}

std::string EventLife::Countdown(float left) {
    const int seconds = std::max(0, static_cast<int>(left));
    // 90061 seconds are one day and 3661 seconds, shown as "01:01:01:01"; below zero it stays at
    // zero.
    const std::string day = HourClock(seconds % kSecondsADay);
    return seconds < kSecondsADay ? day : fmt::format("{:02}:", seconds / kSecondsADay) + day;
}

} // namespace game
