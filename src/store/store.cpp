#include "store/store.hpp"

#include "core/player_state.hpp"
#include "hud/booster_menu.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Store)

void Store::OpenShop(const std::string& source, int wanted) {
    rt::Log::Info("Store opened from {}", source);
    category = wanted;
    mainMenuStore->Show();
}

void Store::AddXP(int days) {
    rt::DateTime end = rt::TrustedClock::LocalNow();
    end.ticks = std::max(end.ticks, PlayerState::ExperienceTime().ticks) + days * 86400 * rt::kTicksASecond;
    PlayerState::SetExperienceTime(end);
    if (BoosterMenu::Instance)
        BoosterMenu::Instance->CheckXpBooster();
}

} // namespace game
