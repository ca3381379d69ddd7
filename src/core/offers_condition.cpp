/*
 * Counts the player's returns in stored values, so the count outlasts a restart, and raises
 * kCanActivateRevenge at the third within the time allowed. While that flag is set, nothing is
 * counted.
 */
#include "core/offers_condition.hpp"

#include "core/game_dates.hpp"
#include "runtime/services/clock.hpp"

namespace game::OffersCondition {
using namespace rt;

void OnPlayerRessurect() {
    constexpr StoredValue<int> count{"ShowOfferRevenge"};
    constexpr StoredValue<std::string> first{"FirstReanimateTime"};
    constexpr int wanted = 3;
    constexpr std::int64_t within = 1800 * kTicksASecond;
    if (kCanActivateRevenge.Get())
        return;
    const DateTime now = DeviceNow().ToUtc();
    const int returns = count.Get();
    // The time runs from the first return: minutes 0, 10 and 25 raise the flag, while one at
    // minute 31 starts again at 1.
    if (returns < 1 || now.ticks - GameDates::ReadTimestamp(first.key, {}).ToUtc().ticks > within) {
        GameDates::WriteTimestamp(first.key, now);
        count.Set(1);
    } else if (returns + 1 < wanted) {
        count.Set(returns + 1);
    } else {
        first.Forget();
        kCanActivateRevenge.Set(true);
        count.Set(0);
    }
}

} // namespace game::OffersCondition
