/*
 * Runs the window where reputation buys things. Opening it fills the stock and empties the cart;
 * touches and drags move things between the two, and ReputationShop::Buy does the trade. Sums,
 * button and message are worked out afresh on each frame while the window is shown, so no handler
 * has to ask for a repaint.
 */
#include "trade/reputation_ui.hpp"

#include "core/player_state.hpp"
#include "core/shops_state.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"
#include "trade/bargain.hpp"
#include "trade/reputation_shop.hpp"
#include "trade/stock.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ReputationUI)

void ReputationUI::OnCreate() {
    window->shownEvent.Add(*this, [this] { OnWindowShown(); });
    itemsCollection->OnAddedItem.Add(*this, [](const ItemList& chosen, std::uint32_t, bool) {
        for (const ItemPtr& item : chosen)
            Wanted(*item);
    });
}

void ReputationUI::OnWindowShown() {
    ShopsState* hub = ShopsState::Instance.Get();
    if (!hub)
        return;
    // Stock that is left from before stays; a new one is made only when there is none.
    if (hub->reputationShop.empty())
        hub->GenarateReputationShop();
    PutOnSale(*shopCollection, hub->reputationShop);
    PutOnSale(*itemsCollection, {});
}

bool ReputationUI::Tapped(ShopSlot& slot) {
    // A touch sends the thing to the other side, so the same touch undoes itself.
    ItemCollectionBase& to = slot.itemCollection == shopCollection ? *itemsCollection : *shopCollection;
    return to.AddItem(slot.item());
}

// His quick slots can be seen below the window: what he hasn't paid for doesn't get there.
void ReputationUI::Dropped(ShopSlot& slot, ItemCollectionSlotUI& on) {
    if (on.itemCollection == shopCollection || on.itemCollection == itemsCollection)
        slot.FinishDrag(on);
}

std::string ReputationUI::PriceOf(const InventoryItemBase& item) const {
    return fmt::format("{} R", ReputationShop::PriceOf(item));
}

void ReputationUI::OnExchangeButtonClicked() {
    const int before = PlayerState::Instance ? PlayerState::Instance->Reputation() : 0;
    ReputationShop::Buy(*itemsCollection);
    // Buy doesn't say whether it sold anything; a fallen reputation does, and a refused purchase
    // stays silent.
    if (PlayerState::Instance && PlayerState::Instance->Reputation() < before)
        AudioManager::AudioPlayOneShot({{"success"}});
}

void ReputationUI::OnLateUpdate() {
    if (window->shown && PlayerState::Instance)
        RepaintLayout();
}

void ReputationUI::RepaintLayout() {
    const int has = PlayerState::Instance->Reputation(), price = ReputationShop::PriceOf(*itemsCollection);
    // Negative when the cart is too dear: 30 against 45 reads "(-15 R)" in the other colour and
    // locks the button.
    const int left = has - price;
    reputation->SetText(fmt::format("{} R", has));
    sumItems->SetText(fmt::format("{} R", price));
    reputationOst->SetText(price > 0 ? fmt::format("({} R)", left) : "");
    reputationOst->colour = left < 0 ? itemsNotAvailableColor : itemsAvailableColor;
    exchangeButton->SetInteractable(price > 0 && left >= 0);
    Bargain names;
    for (const ItemPtr& item : itemsCollection->GetItems())
        names.Takes(*item, item->currentStackSize);
    const std::string named = names.Text();
    // The first that fits is shown: having no reputation at all comes before having too little,
    // and the names appear only when he can pay.
    message->SetText(has == 0         ? Locale::TextOr("Trade/EarnedLater", "Reputation is earned later")
                     : left < 0       ? Locale::TextOr("Trade/LowReputation", "Your reputation is too low")
                     : !named.empty() ? named
                                      : Locale::TextOr("Trade/ReputationHint", ""));
}

} // namespace game
