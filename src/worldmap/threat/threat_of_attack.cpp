/*
 * Runs the window in which the player decides about a coming strike. Show reads the time left and
 * hands the window to InTurn, OnUpdate refreshes clock and gold while it is shown, and hiding it
 * counts as an answer. RaidThreat keeps the strike itself.
 */
#include "worldmap/threat/threat_of_attack.hpp"

#include "core/game.hpp"
#include "core/in_turn.hpp"
#include "core/player_state.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/clock.hpp"
#include "worldmap/threat/raid_threat.hpp"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(ThreatOfAttack)

void ThreatOfAttack::OnCreate() {
    if (window)
        window->hiddenEvent.Add(*this, [this] { RaidThreat::LetThemCome(CoinPrice); });
}

void ThreatOfAttack::Show() {
    totalTime = RaidThreat::SecondsLeft();
    TextPriceInBtn->SetText(std::to_string(CoinPrice));
    InTurn::Show(*window);
}

void ThreatOfAttack::OnUpdate() {
    if (!window->shown)
        return;
    totalTime -= rt::Time().delta;
    UpdateLevelTimer(totalTime);
    GoldRecalculate();
}

void ThreatOfAttack::UpdateLevelTimer(float seconds) {
    // 3725 seconds read 01 : 02 : 05; below zero the clock stays at zeros.
    const int left = std::max(0, static_cast<int>(seconds));
    timer->SetText(fmt::format("{:02} : {:02} : {:02}", left / 3600, left % 3600 / 60, left % 60));
}

void ThreatOfAttack::GoldRecalculate() {
    YouHaveCoinUnderBtn->SetText(std::to_string(static_cast<int>(PlayerState::Instance->gold)));
}

void ThreatOfAttack::ResetRaidToCoin() {
    // Paying comes before hiding: the hidden event calls LetThemCome, which does nothing once no
    // strike is pending.
    if (RaidThreat::BuyOff(CoinPrice))
        window->Hide();
    else
        Game::LackingGold("Replenish energy", CoinPrice);
}

} // namespace game
