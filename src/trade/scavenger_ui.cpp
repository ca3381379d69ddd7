/*
 * Runs the window where things are bartered. The toggles of the shop's slots say what he wants,
 * the offer collection what he gives, and handlers merely set changed_; OnLateUpdate then calls
 * RepaintLayout. That drops what is gone, trims the offer to the price and shows how much of each
 * stack would go. Barter does the sums here and in the exchange itself, so what is shown and what
 * is paid follow the same rules.
 */
#include "trade/scavenger_ui.hpp"

#include "core/shops_state.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"
#include "trade/bargain.hpp"
#include "trade/barter.hpp"
#include "trade/stock.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ScavengerUI)

void ScavengerUI::OnCreate() {
    window->shownEvent.Add(*this, [this] { OnWindowShown(); });
}

void ScavengerUI::OnWindowShown() {
    ShopsState* hub = ShopsState::Instance.Get();
    if (!hub)
        return;
    // The window opens many times, but the handlers may be added only once, or each change would
    // be reported again and again.
    if (!std::exchange(connected_, true)) {
        for (const ItemCollectionView* carried : {bag.Get(), quick.Get()})
            carried->collection->OnRepaint.Add(*this, [this](std::uint32_t) { changed_ = true; });
        for (const auto& slot : shop->Slots())
            slot->object->Get<ItemScavenger>()->OnSelected.Add(*this, [this, slot] {
                changed_ = true;
                // OnSelected is also heard when a toggle goes off or its slot is empty; neither is
                // a wish.
                if (slot->item() && slot->object->Get<Toggle>()->on)
                    Wanted(*slot->item());
            });
    }
    if (hub->scavengerShop.empty())
        hub->GenarateScavengerShop();
    // Toggles belong to slots, not to things: one left on would choose whatever the new stock puts
    // there.
    ChooseNothing();
    PutOnSale(*shop->collection, hub->scavengerShop);
    offer->collection->Clear();
    changed_ = true;
}

// --- what is offered

bool ScavengerUI::Takes(const ItemPtr& item) const {
    const float price = Barter::WorthOf(Chosen());
    // Without a price nothing is enough yet, so he may offer first and choose later.
    const bool enough = price > 0 && Barter::WorthOf(offer->collection->GetItems()) >= price;
    if (item->Coins() <= 0)
        InventoryManager::langDatabase().vendorCannotSellItem.Show(
            {item->nameLocalize(), item->description()});
    else if (enough)
        LangDatabase::Notice("offerIsEnough").Show({item->nameLocalize(), item->description()});
    return item->Coins() > 0 && !enough;
}

bool ScavengerUI::Tapped(ShopSlot& slot) {
    return slot.itemCollection != shop->collection &&
           OfferFromBag::Tapped(slot); // else the slot itself is chosen
}

// --- what he wants for it

void ScavengerUI::ChooseNothing() {
    for (const auto& slot : shop->Slots())
        slot->object->Get<Toggle>()->Set(false);
}

ItemList ScavengerUI::Chosen() const {
    ItemList chosen;
    for (const auto& slot : shop->Slots())
        if (slot->item() && slot->object->Get<Toggle>()->on)
            chosen.push_back(slot->item());
    return chosen;
}

void ScavengerUI::OnExchangeButtonClicked() {
    // The offer only points at his things, and one may have been used since the last repaint.
    ForgetWhatIsGone();
    // On a refusal choice and offer stay, so he can change them and try again.
    if (!Barter::Exchange(offer->collection->GetItems(), Chosen()))
        return;
    AudioManager::AudioPlayOneShot({{"success"}});
    ChooseNothing();
    offer->collection->Clear();
    changed_ = true;
}

// Rounded so that he never reads "5 / 5" while something is missing: his things down, the others up.
static std::string Offered(float worth) {
    return FormatNumber(std::floor(worth), "0");
}
static std::string Asked(float price) {
    return FormatNumber(std::ceil(price), "0");
}

std::string ScavengerUI::PriceOf(const InventoryItemBase& item) const {
    const float worth = Barter::WorthOf(item) * static_cast<float>(item.currentStackSize);
    // A thing in the shop is a price and rounds up; his own rounds down. 4.8 reads "5" there and
    // "4" here.
    return item.itemCollection == shop->collection ? Asked(worth) : Offered(worth);
}

void ScavengerUI::OnLateUpdate() {
    // The mark is cleared before the repaint, so that a change made during it brings another one
    // on the next frame.
    if (window->shown && std::exchange(changed_, false))
        RepaintLayout();
}

// In the order in which it was offered, so that what is added pays only the rest.
void ScavengerUI::KeepWhatIsNeeded(float price) {
    // A copy, as the collection is emptied before it is filled again.
    ItemList offered = offer->collection->GetItems();
    if (const bool before = std::exchange(priced_, price > 0);
        priced_ && !before) // whole stacks lay there: now the dearest stay his
        std::ranges::stable_sort(offered, {}, [](const ItemPtr& item) { return Barter::WorthOf(*item); });
    offer->collection->Clear();
    const auto paid = Barter::Payment(offered, price);
    std::uint32_t slot = 0;
    // Without a price everything stays. The slots are filled from 0 on, so no gap remains where a
    // thing was dropped.
    for (std::size_t i = 0; i < offered.size(); ++i)
        if (price <= 0 || paid[i] > 0)
            offer->collection->SetItem(slot++, offered[i]);
}

void ScavengerUI::RepaintLayout() {
    ForgetWhatIsGone();
    const float price = Barter::WorthOf(Chosen());
    KeepWhatIsNeeded(price);
    // Read again, since KeepWhatIsNeeded may have dropped or reordered things.
    const auto offered = offer->collection->GetItems();
    float worth = Barter::WorthOf(offered);
    // Before the texts of the offer are set below, so that they have the last word over what
    // Repaint writes.
    for (const ItemCollectionView* view : {shop.Get(), bag.Get(), quick.Get(), offer.Get()})
        for (const auto& slot : view->Slots())
            slot->Repaint();
    Bargain names;
    for (const ItemPtr& item : Chosen())
        names.Takes(*item, item->currentStackSize);
    if (price > 0) { // then it is known how much of the offer goes
        const auto paid = Barter::Payment(offered, price);
        worth = 0;
        for (const auto& slot : offer->Slots())
            if (const auto at = std::ranges::find(offered, slot->item()); at != offered.end()) {
                // `paid` goes by the place in `offered`, not by slot. Of a stack of five just the
                // units that are needed are shown and counted.
                const std::uint32_t units = paid[static_cast<std::size_t>(at - offered.begin())];
                const float part = Barter::WorthOf(**at) * static_cast<float>(units);
                slot->amountText->SetText(std::to_string(units));
                slot->object->Get<ShopSlot>()->price->SetText(Offered(part));
                worth += part;
                names.Gives(**at, units);
            }
    } else {
        for (const ItemPtr& item : offered)
            names.Gives(*item, item->currentStackSize);
    }
    const std::string named = names.Text();
    bargain->SetText(named.empty() ? Locale::TextOr("Trade/BarterHint", "") : named);
    slider->filled = Barter::Coverage(worth, price);
    const bool enough = price > 0 && worth >= price;
    // Once it is enough, both sides round up: 5.3 for 5.2 reads "6 / 6", where rounding down would
    // give "5 / 6" beside an open button.
    message->SetText(
        price <= 0 ? Locale::TextOr("Trade/Choose", "Choose what you want")
        : worth <= 0
            ? Locale::TextOr("Trade/Offer", "Now offer something for it")
            : fmt::format("{} / {}", enough ? Asked(std::max(worth, price)) : Offered(worth), Asked(price)));
    exchangeButton->SetInteractable(enough);
}

} // namespace game
