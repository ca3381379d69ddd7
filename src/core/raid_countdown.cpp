/*
 * Derives the time left until the raid from a single stored departure time, which is dropped once
 * the raiders are no longer offended.
 */
#include "core/raid_countdown.hpp"

#include "core/game_dates.hpp"
#include "core/raider_status.hpp"
#include "runtime/services/clock.hpp"

#include <algorithm>

namespace game {

std::optional<int> SecondsToRaid() {
    if (!kRaideriesIsComming.Exists())
        return {};
    if (kRaiderStatus.Get() != RaiderStatus::Offended) {
        kRaideriesIsComming.Forget();
        return {};
    }
    const std::int64_t gone = GameDates::SecondsSince(kRaideriesIsComming.key).value_or(0);
    // The cap lies one second past the need, so a long absence ends at -1: 20000 seconds gone give
    // 10800 - 10801.
    return static_cast<int>(kRaidersNeed - std::min<std::int64_t>(gone, kRaidersNeed + 1));
}

void RaidersComeIn(int seconds) {
    // Backdates the departure: for 600 seconds it is set 10200 seconds ago, and SecondsToRaid
    // starts at 600.
    GameDates::WriteTimestamp(kRaideriesIsComming.key,
                              rt::TrustedClock::LocalNow().Plus(seconds - kRaidersNeed));
}

} // namespace game
