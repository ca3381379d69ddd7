/*
 * Prices goods in reputation and sells a cart: Buy tests the whole price first, then pays stack by
 * stack for what found room.
 */
#include "trade/reputation_shop.hpp"

#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "core/shops_state.hpp"
#include "items/inventory_manager.hpp"

namespace game::ReputationShop {

int PriceOf(const InventoryItemBase& item) {
    return item.ReputationCoins() * static_cast<int>(item.currentStackSize);
}

int PriceOf(const ItemCollectionBase& cart) {
    int price = 0;
    for (const ItemPtr& item : cart.GetItems())
        price += PriceOf(*item);
    return price;
}

void Buy(ItemCollectionBase& cart) {
    PlayerState* hub = PlayerState::Instance.Get();
    const int all = PriceOf(cart);
    // As he can pay for everything, the steps below can't take his reputation under zero.
    if (!hub || all <= 0 || hub->Reputation() < all)
        return;
    const PlayerPrefsExtend::OneCommit together;
    for (const ItemPtr& item : cart.GetItems()) {
        // Taken before AddItem, so that nothing it does to the stack changes the price.
        const int price = PriceOf(*item);
        if (!InventoryManager::AddItem(item))
            continue;
        hub->SetReputation(hub->Reputation() - price);
        ShopsState::Instance->RemoveItemReputationShop(item->ID());
    }
    PlayerPrefsExtend::Save();
}

} // namespace game::ReputationShop
