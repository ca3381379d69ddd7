/*
 * Counts a local day once: the day after the last adds 1, 10 is followed by 1, and a gap starts
 * again at 1.
 */
#include "quests/daily/straight_days.hpp"

#include "core/game_dates.hpp"

namespace game {

int StraightDays() {
    constexpr StoredValue<int> kDays{"StraightDays", 0, 0, 10}, kLast{"DayRodaEntered"};
    constexpr int cycle = 10;
    const int today = GameDates::CurrentDateLocal() / 86400, last = kLast.Get();
    if (last != today) {
        kDays.Set(today - last == 1 ? kDays.Get() % cycle + 1 : 1);
        kLast.Set(today);
    }
    return kDays.Get();
}

} // namespace game
