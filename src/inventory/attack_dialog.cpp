/*
 * Fills the window about a raid each time it is shown: the title from the raiders' status, the
 * list from what they took. Only then does it move the status on and call RaiderFinish.
 */
#include "inventory/attack_dialog.hpp"

#include "core/items_looting.hpp"
#include "core/raid_state.hpp"
#include "core/raider_status.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/text/locale.hpp"

namespace game {

REGISTER_COMPONENT(AttackDialog)

void AttackDialog::OnStart() {
    if (_window)
        _window->shownEvent.Add(*this, [this] { Shown(); });
}

void AttackDialog::Shown() {
    // Read once at the top, because the status is changed below and both the title and that change
    // depend on it.
    const bool raided = kRaiderStatus.Get() == RaiderStatus::RaidOver;
    const char* term = raided ? "Raiders/DialogAttack_Title1" : "Raiders/DialogAttack_Title2";
    if (title)
        title->SetText(rt::Locale::TextOr(term, ""));
    RaidState* hub = RaidState::Instance.Get();
    if (hub && !hub->raiderItems.empty()) {
        ItemList lost;
        for (const ItemsLooting& taken : hub->raiderItems)
            if (const ItemPtr item = NewItem(taken))
                lost.push_back(item);
        SetItems(lost);
    }
    if (raided)
        kRaiderStatus.Set(RaiderStatus::Ended);
    if (hub)
        hub->RaiderFinish();
}

} // namespace game
