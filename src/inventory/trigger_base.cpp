/*
 * One static reference holds the trigger in use, so starting another must end that one first and
 * fails if it refuses. Hiding the window also ends the use.
 */
#include "inventory/trigger_base.hpp"

#include "items/player.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/view.hpp"

namespace game {

bool TriggerBase::Use() {
    Player* player = PlayerManager::currentPlayer();
    return player && Use(*player);
}

bool TriggerBase::Use(Player& player) {
    if (InUse())
        return true;
    if (!CanUse(player) || (used_ && !used_->UnUse()))
        return false;
    used_ = this;
    by_ = player;
    OnTriggerUsed(player);
    // OnTriggerUsed may have ended the use already; then no window opens.
    if (rt::Panel* panel = window(); panel && InUse()) {
        rt::OpenByItself(*panel);
        listening_ = panel->hiddenEvent.Add(*this, [this] { UnUse(); });
    }
    return InUse();
}

bool TriggerBase::UnUse() {
    if (!InUse())
        return true;
    // A disabled trigger can't refuse.
    if (by_ && !CanUnUse(*by_) && ActiveAndEnabled())
        return false;
    // Cleared first, so a nested UnUse returns at once.
    used_ = nullptr;
    OnTriggerUnUsed();
    if (rt::Panel* panel = window()) {
        panel->hiddenEvent.Remove(listening_);
        rt::CloseByItself(*panel);
    }
    return true;
}

} // namespace game
