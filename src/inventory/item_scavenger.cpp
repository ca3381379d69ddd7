/*
 * Lets the player choose an amount of the item in a shop slot. The amount is kept in that item's
 * own currentStackSize, and shopPrice follows from it through SetAmount. The toggle leads to
 * SelectShopItem, the buttons change the amount, and OnSelected is sent once the new price stands.
 */
#include "inventory/item_scavenger.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"

namespace game {

REGISTER_COMPONENT(ItemScavenger)

void ItemScavenger::OnStart() {
    itemSlot = object->Get<ItemCollectionSlot>();
    toggle = object->Get<rt::Toggle>();
    if (!toggle)
        return;
    toggle->group = nullptr; // several things can be bought at once
    toggle->changed.Add(*this, [this](bool on) { SelectShopItem(on); });
    ShowButtons(false);
}

void ItemScavenger::ShowButtons(bool shown) {
    for (const auto& button : {plusButton, minusButton})
        if (button)
            button->object->SetActive(shown);
}

void ItemScavenger::SetAmount(std::uint32_t amount) {
    const ItemPtr item = itemSlot->item();
    item->currentStackSize = amount;
    // Three pieces at 20 coins each make a price of 60.
    shopPrice = item->Coins() * static_cast<float>(amount);
    if (itemSlot->amountText)
        itemSlot->amountText->SetText(std::to_string(amount));
}

void ItemScavenger::SelectShopItem(bool selected) {
    const ItemPtr item = itemSlot ? itemSlot->item() : nullptr;
    if (item && selected) {
        // An item that can't be stacked gets no buttons, as there is no second piece to add.
        ShowButtons(item->maxStackSize > 1);
        SetAmount(item->currentStackSize);
    } else {
        toggle->SetSilently(false); // nothing can be chosen where nothing lies
        CancelShopItem();
    }
    OnSelected();
}

void ItemScavenger::AddShopItem() {
    // At the full stack the amount stays as it is: with 5 of 5, min(6, 5) gives 5.
    if (const ItemPtr item = itemSlot ? itemSlot->item() : nullptr)
        SetAmount(std::min(item->currentStackSize + 1, item->maxStackSize));
    OnSelected();
}

void ItemScavenger::SubstractShopItem() {
    const ItemPtr item = itemSlot ? itemSlot->item() : nullptr;
    if (!item)
        return;
    if (item->currentStackSize <= 2) {
        toggle->Set(false); // which cancels the choice
        return;
    }
    SetAmount(item->currentStackSize - 1);
    OnSelected();
}

void ItemScavenger::CancelShopItem() {
    ShowButtons(false);
    // This has to come before the price is cleared: SetAmount(1) writes the price and the text of
    // one piece, which the lines below wipe out.
    if (itemSlot && itemSlot->item())
        SetAmount(1);
    shopPrice = 0;
    if (itemSlot && itemSlot->amountText)
        itemSlot->amountText->SetText("");
}

} // namespace game
