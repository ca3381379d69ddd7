/*
 * Shows one deal and carries it out. OnWindowShown reads the deal, so Offer must have stored it by
 * then; OnLateUpdate redraws needs, reward and button from it while the window is open. Trade
 * hands the things over and then fetches the trader's next deal, which decides whether the window
 * stays.
 */
#include "trade/trader_ui.hpp"

#include "inventory/trigger_base.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TraderUI)

void TraderUI::OnCreate() {
    window->shownEvent.Add(*this, [this] { OnWindowShown(); });
}

void TraderUI::OnWindowShown() {
    // The category's number is an index into craftingCategories, so the enum has to keep the order
    // of that list.
    const auto category = deal_.ForErrand() ? BlueprintCategory::Quest : BlueprintCategory::Trader;
    iconTrader->sprite = ItemManager::database().craftingCategories[static_cast<std::size_t>(category)].icon;
    nameTrader->SetText(
        Locale::TextOr(deal_.ForErrand() ? "Trade/Adventurer" : "Event_Popup/Vendor_Desc_Label", "TRADER"));
    messageText->SetText(Locale::TextOr(fmt::format("TradeHints/Hint_{}", Random::Int(1, 5)), " "));
    if (deal_.offer)
        Deal::Offered(deal_);
}

// The rows and CanTrade both count through this, so an override changes the numbers and the button
// alike.
std::uint32_t TraderUI::Held(ItemName asked) const {
    return InventoryManager::GetItemCount(asked);
}

bool TraderUI::CanTrade() const {
    // An offer that asks for nothing passes at once, as all_of is true for an empty list.
    return deal_.offer && std::ranges::all_of(deal_.offer->requiredItems, [this](const ItemAmountRow& asked) {
               return Held(asked.item) >= asked.amount;
           });
}

void TraderUI::Trade() {
    if (!deal_.offer) {
        // Looked up before Hide, so that the answer can't depend on what closing the window
        // changes.
        const Ref<TriggerBase> person = TriggerBase::Used();
        window->Hide();
        if (person)
            person->Use();
        return;
    }
    // Checked again, as the button's state dates from the last update. If the deal itself refuses,
    // the same offer stays.
    if (!CanTrade() || !deal_.Trade())
        return;
    AudioManager::AudioPlayOneShot({{"success"}});
    deal_ = Deal::Today(deal_.trader);
    if (deal_.ForErrand())
        messageText->SetText(Locale::TextOr("Trade/ErrandDone", " "));
    else if (!deal_.offer)
        CloseByItself(*window);
}

void TraderUI::OnLateUpdate() {
    if (!window->shown)
        return;
    std::size_t items = 0;
    if (deal_.offer)
        for (const ItemAmountRow& asked : deal_.offer->requiredItems) {
            const std::uint32_t held = Held(asked.item);
            // With 3 held of 5 the row reads "3/5" and is not met; with 5 or more it is.
            Row(*needs, *needItem, items++)
                .Get<RecipeItem>()
                ->Show(asked.item, fmt::format("{}/{}", held, asked.amount), held >= asked.amount);
        }
    HideRows(*needs, items);
    reward->object->SetActive(deal_.offer);
    reward->Show(deal_.Box(), "1/1");
    tradeText->SetText(deal_.offer ? Locale::TextOr("Trade/Exchange", "Trade")
                                   : Locale::TextOr("Trade/AskForMore", "Ask"));
    // Without an offer CanTrade is false, yet the button must work, because it then asks for more.
    tradeButton->SetInteractable(CanTrade() || !deal_.offer);
}

} // namespace game
