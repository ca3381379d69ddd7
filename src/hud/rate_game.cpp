#include "hud/rate_game.hpp"

#include "core/stored_value.hpp"

namespace game {

constexpr StoredValue<bool> kNeverAgain{"RateGame"};
constexpr StoredValue<int> kDeclinedAt{"RateGameLevel"}; // 0: not yet

bool RateGame::Due(int level) {
    const int declined = kDeclinedAt.Get();
    // First due at level 3; after a refusal at 3, again from 7.
    return !kNeverAgain.Get() && (declined == 0 ? level > 2 : level > declined + 3);
}

void RateGame::Decline(int level) {
    if (kNeverAgain.Get())
        return;
    // A late refusal is final: from level 9 after one at 3, or from 6 if it is the first, as the
    // stored level is then 0.
    if (level > kDeclinedAt.Get() + 5)
        kNeverAgain.Set(true);
    else
        kDeclinedAt.Set(level);
}

void RateGame::Agree() {
    kNeverAgain.Set(true);
}

} // namespace game
