/*
 * Counts down to the end of the experience bonus. ShowBooster fetches that end and shows the
 * object only if it lies ahead; OnUpdate then measures against the clock instead of adding up
 * frames, and at the end hides the object and calls the booster menu.
 */
#include "hud/xp_item.hpp"

#include "core/player_state.hpp"
#include "hud/booster_menu.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/services/clock.hpp"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(XpItem)

std::string XpItem::Label(int minutes) {
    // 1565 minutes are 1 day, 2 hours and 5 minutes: "01:02:05".
    return fmt::format("{:02}:{:02}:{:02}", minutes / 1440, minutes / 60 % 24, minutes % 60);
}

void XpItem::ShowBooster() {
    end_ = PlayerState::ExperienceTime().ticks;
    object->SetActive(rt::TrustedClock::LocalNow().ticks < end_);
    if (object->ActiveSelf())
        OnUpdate();
}

void XpItem::OnUpdate() {
    const std::int64_t left = end_ - rt::TrustedClock::LocalNow().ticks;
    if (left <= 0) {
        object->SetActive(false);
        if (BoosterMenu::Instance)
            BoosterMenu::Instance->ShowMenu();
        return;
    }
    // Rounded down, so the last minute reads "00:00:00".
    const int minutes = static_cast<int>(left / rt::kTicksASecond / 60);
    if (timer && std::exchange(shown_, minutes) != minutes)
        timer->SetText(Label(minutes));
}

} // namespace game
