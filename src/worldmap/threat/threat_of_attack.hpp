#pragma once

#include "runtime/scene/component.hpp"

namespace rt {
class Panel;
class Text;
} // namespace rt

namespace game {

// Tells that somebody will strike at the player's home, and for how much gold he would not.
class ThreatOfAttack : public rt::Component {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::Text> timer, TextPriceInBtn, YouHaveCoinUnderBtn;
    int CoinPrice = 100;

    void Show();
    void ResetRaidToCoin();
    void UpdateLevelTimer(float seconds);
    void GoldRecalculate();

    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(ThreatOfAttack, (rt::Component), window, timer, TextPriceInBtn, YouHaveCoinUnderBtn, CoinPrice,
             Show, ResetRaidToCoin)

private:
    float totalTime = 0; // seconds; says nothing of when they will come
};

} // namespace game
