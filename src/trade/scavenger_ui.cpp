#include "trade/scavenger_ui.hpp"

#include "core/game_manager.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"
#include "trade/barter.hpp"
#include "trade/stock.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ScavengerUI)

void ScavengerUI::OnCreate() {
    window->shownEvent.Add(*this, [this] { OnWindowShown(); });
}

void ScavengerUI::OnWindowShown() {
    GameManager* hub = GameManager::Instance.Get();
    if (!hub)
        return;
    if (!std::exchange(connected_, true)) {
        bag->collection->OnRepaint.Add(*this, [this](std::uint32_t) { changed_ = true; });
        for (const auto& slot : shop->Slots())
            slot->object->Get<ItemScavenger>()->OnSelected.Add(*this, [this] { changed_ = true; });
    }
    if (hub->scavengerShop.empty())
        hub->GenarateScavengerShop();
    ChooseNothing();
    PutOnSale(*shop->collection, hub->scavengerShop);
    offer->collection->Clear();
    changed_ = true;
}

// --- what is offered

void ScavengerUI::Offer(const ItemPtr& item, int slot) {
    LangDatabase& texts = InventoryManager::langDatabase();
    if (item->Coins() <= 0)
        texts.vendorCannotSellItem.Show({item->nameLocalize(), item->description()});
    else if (slot < 0)
        texts.itemCannotBeStored.Show({item->nameLocalize(), item->description()});
    else if (const float price = Barter::WorthOf(Chosen());
             price > 0 && Barter::WorthOf(offer->collection->GetItems()) >= price)
        LangDatabase::Notice("offerIsEnough").Show({item->nameLocalize(), item->description()});
    else {
        Withdraw(item);
        offer->collection->SetItem(static_cast<std::uint32_t>(slot), item);
    }
}

void ScavengerUI::Withdraw(const ItemPtr& item) {
    ItemCollectionBase& offered = *offer->collection;
    for (std::uint32_t slot = 0; slot < offered.Size(); ++slot)
        if (offered[slot] == item)
            offered.SetItem(slot, nullptr);
}

void ScavengerUI::ForgetWhatIsGone() {
    for (const ItemPtr& item : offer->collection->GetItems())
        if (item->itemCollection != bag->collection || item->currentStackSize == 0)
            Withdraw(item);
}

bool ScavengerUI::Marks(const ShopSlot& slot) const {
    return slot.itemCollection == bag->collection &&
           std::ranges::count(offer->collection->GetItems(), slot.item()) > 0;
}

bool ScavengerUI::Tapped(ShopSlot& slot) {
    if (slot.itemCollection == shop->collection)
        return false; // the slot itself is chosen
    if (slot.itemCollection == offer->collection || Marks(slot))
        Withdraw(slot.item());
    else
        Offer(slot.item(), offer->collection->FindFirstEmptySlot());
    return changed_ = true;
}

void ScavengerUI::Dropped(ShopSlot& slot, ItemCollectionSlotUI& on) {
    if (on.itemCollection == offer->collection)
        Offer(slot.item(), static_cast<int>(on.index));
    else if (slot.itemCollection == offer->collection)
        Withdraw(slot.item());
    else if (on.itemCollection == bag->collection)
        slot.FinishDrag(on);
    changed_ = true;
}

// --- what he wants for it

void ScavengerUI::ChooseNothing() {
    for (const auto& slot : shop->Slots())
        slot->object->Get<Toggle>()->Set(false);
}

ItemCollectionBase::Items ScavengerUI::Chosen() const {
    ItemCollectionBase::Items chosen;
    for (const auto& slot : shop->Slots())
        if (slot->item() && slot->object->Get<Toggle>()->on)
            chosen.push_back(slot->item());
    return chosen;
}

void ScavengerUI::OnExchangeButtonClicked() {
    ForgetWhatIsGone();
    if (!Barter::Exchange(offer->collection->GetItems(), Chosen()))
        return;
    AudioManager::AudioPlayOneShot({{"success"}});
    ChooseNothing();
    offer->collection->Clear();
    changed_ = true;
}

std::string ScavengerUI::PriceOf(const InventoryItemBase& item) const {
    return FormatNumber(item.Coins() * static_cast<float>(item.currentStackSize), "0");
}

void ScavengerUI::OnLateUpdate() {
    if (window->shown && std::exchange(changed_, false))
        RepaintLayout();
}

void ScavengerUI::TakeBackWhatIsTooMuch(float price) {
    const auto offered = offer->collection->GetItems();
    const auto paid = Barter::Payment(offered, price);
    for (std::size_t i = 0; i < offered.size(); ++i)
        if (paid[i] == 0)
            Withdraw(offered[i]);
}

void ScavengerUI::RepaintLayout() {
    ForgetWhatIsGone();
    const float price = Barter::WorthOf(Chosen());
    if (price > 0)
        TakeBackWhatIsTooMuch(price);
    const auto offered = offer->collection->GetItems();
    float worth = Barter::WorthOf(offered);
    for (const ItemCollectionView* view : {shop.Get(), bag.Get(), offer.Get()})
        for (const auto& slot : view->Slots())
            slot->Repaint();
    if (price > 0) { // then it is known how much of the offer goes
        const auto paid = Barter::Payment(offered, price);
        worth = 0;
        for (const auto& slot : offer->Slots())
            if (const auto at = std::ranges::find(offered, slot->item()); at != offered.end()) {
                const std::uint32_t units = paid[static_cast<std::size_t>(at - offered.begin())];
                const float part = (*at)->Coins() * static_cast<float>(units);
                slot->amountText->SetText(std::to_string(units));
                slot->object->Get<ShopSlot>()->price->SetText(FormatNumber(part, "0"));
                worth += part;
            }
    }
    slider->filled = Barter::Coverage(worth, price);
    const bool enough = price > 0 && worth >= price;
    message->SetText(price <= 0 ? Locale::TextOr("Trade/Choose", "Choose what you want")
                     : worth <= 0
                         ? Locale::TextOr("Trade/Offer", "Now offer something for it")
                         : fmt::format("{} / {}", FormatNumber(worth, "0"), FormatNumber(price, "0")));
    exchangeButton->SetInteractable(enough);
}

} // namespace game
