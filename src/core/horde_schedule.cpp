/*
 * Keeps the timetable of the horde as two stored timestamps and works out the seconds left from
 * the later one. HordeComesIn writes both from one reading of the clock, so that they lie
 * kHordeNeeds apart. SecondsToHorde reads the attack time and, when more than a whole journey is
 * left, calls HordeComesIn to begin the journey anew, so that asking can also write.
 */
#include "core/horde_schedule.hpp"

#include "core/game_dates.hpp"
#include "runtime/services/clock.hpp"

#include <algorithm>

namespace game {

std::optional<int> SecondsToHorde() {
    const rt::DateTime attack = GameDates::ReadTimestamp(kZombieAttackTime.key, {});
    if (!attack.ticks)
        return {};
    // The division drops the fraction towards zero: half a second before the attack and half a
    // second after it both give 0.
    const std::int64_t left = (attack.ticks - rt::TrustedClock::LocalNow().ticks) / rt::kTicksASecond;
    if (left > kHordeNeeds) // the clock was set back
        HordeComesIn(kHordeNeeds);
    // `left` still holds the old value after a reset, and the clamp makes it agree with what was
    // just stored: 93600 becomes 86400. However long the attack is overdue, the answer is -1.
    return static_cast<int>(std::clamp<std::int64_t>(left, -1, kHordeNeeds));
}

void HordeComesIn(int seconds) {
    const rt::DateTime now = rt::TrustedClock::LocalNow();
    // With less than a day to go the departure lies in the past: for 3600 seconds it is 82800
    // seconds ago, as if the horde were already near.
    GameDates::WriteTimestamp(kZombiesIsComming.key, now.Plus(seconds - kHordeNeeds));
    GameDates::WriteTimestamp(kZombieAttackTime.key, now.Plus(seconds));
}

} // namespace game
