#include "inventory/attack_dialog.hpp"

#include "core/game_manager.hpp"
#include "core/stored_value.hpp"
#include "items/item_database.hpp"
#include "runtime/text/locale.hpp"

namespace game {

REGISTER_COMPONENT(AttackDialog)

namespace {
constexpr StoredValue<int> kRaiderStatus{"RaiderStatus"};
constexpr int kRaidOver = 60, kLossSeen = 70;
} // namespace

void AttackDialog::OnStart() {
    if (_window)
        _window->shownEvent.Add(*this, [this] { Shown(); });
}

void AttackDialog::Shown() {
    const int status = kRaiderStatus.Get();
    const char* term = status == kRaidOver ? "Raiders/DialogAttack_Title1" : "Raiders/DialogAttack_Title2";
    if (title)
        title->SetText(rt::Locale::TextOr(term, ""));
    GameManager* hub = GameManager::Instance.Get();
    if (hub && !hub->raiderItems.empty()) {
        Items lost;
        for (const ItemsLooting& taken : hub->raiderItems)
            if (const ItemPtr item = ItemManager::database().Create(taken))
                lost.push_back(item);
        SetItems(lost);
    }
    if (status == kRaidOver)
        kRaiderStatus.Set(kLossSeen);
    if (hub)
        hub->RaiderFinish();
}

} // namespace game
