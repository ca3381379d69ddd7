/*
 * Hands out gold, experience and items, and sends by mail what the inventory doesn't take. Without
 * a player state the gold and experience are passed over, but the items are still given.
 */
#include "items/reward.hpp"

#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "items/inventory_manager.hpp"
#include "items/mails.hpp"

namespace game {

void GiveOrMail(const std::vector<ItemAmountRow>& items) {
    std::vector<ItemState> left;
    for (const ItemAmountRow& row : items) {
        const ItemPtr item = NewItem(row.item, row.amount);
        // A row that is refused by either call goes to the mail list, which is sent once after the
        // loop.
        if (!InventoryManager::CanAddItem(*item) || !InventoryManager::AddItem(item))
            left.push_back(item->State());
    }
    Mails::Send(left);
}

void Reward::Give() const {
    const PlayerPrefsExtend::OneCommit together;
    if (PlayerState* player = PlayerState::Instance.Get()) {
        player->Earn(static_cast<float>(gold));
        player->AddExperience(experience);
    }
    GiveOrMail(items);
    PlayerPrefsExtend::Save();
}

} // namespace game
