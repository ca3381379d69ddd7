#include "store/store.hpp"

#include "core/player_state.hpp"

#include <algorithm>

namespace game {

void Store::AddXP(int days) {
    rt::DateTime end = rt::TrustedClock::LocalNow();
    end.ticks = std::max(end.ticks, PlayerState::ExperienceTime().ticks) + days * 86400 * rt::kTicksASecond;
    PlayerState::SetExperienceTime(end);
}

} // namespace game
