/*
 * Decides what a tap or the use button does with a slot's item, and paints wear, rarity and
 * cooldown over the plain slot. TriggerUse sends the item to the first open window in a fixed
 * order and falls back to UseItself; ChooseUse heeds the card window alone. Both ask MayBeUsedHere
 * before anything moves and end in TellReferenceUsed, which repaints. The toggle on the same
 * object feeds Click, and its state also decides whether a cooldown is drawn.
 */
#include "inventory/item_collection_slot.hpp"

#include "inventory/info_box.hpp"
#include "inventory/inventory_window.hpp"
#include "inventory/promised.hpp"
#include "inventory/slot_variants.hpp"
#include "inventory/slot_windows.hpp"
#include "items/bag_room.hpp"
#include "items/grid_recipes.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ItemCollectionSlot)

void ItemCollectionSlot::OnCreate() {
    ItemCollectionSlotUI::OnCreate();
    TakePart(sliderStrength, "Wear");
    toggle = object->Get<Toggle>();
}

void ItemCollectionSlot::OnStart() {
    ItemCollectionSlotUI::OnStart();
    if (toggle)
        toggle->changed.Add(*this, [this](bool) { Click(); });
}

void ItemCollectionSlot::Click() {
    // The window is told on every click, so its card and buttons also follow when the slot is let
    // go or holds nothing. Chosen needs both an item and a toggle that is on.
    if (InventoryWindow::Instance)
        InventoryWindow::Instance->ShowSelected();
    if (const ItemPtr chosen = item(); chosen && toggle->on)
        Chosen(*chosen);
}

// --- use

void ItemCollectionSlot::UseItself(const ItemPtr& item) {
    if (item->IsRepairKit())
        RepairKitChosen(item);
    else if (Promised::MayBeUsed(*item))
        item->Use();
}

// A collection that holds its own items lets them be used. One of references asks the item's home
// collection and refuses when there is none. Callers come with an item from item(), so
// itemCollection is set.
bool ItemCollectionSlot::MayBeUsedHere(const InventoryItemBase& item) const {
    return !itemCollection->useReferences ||
           (item.itemCollection && item.itemCollection->canUseItemsFromReference);
}

void ItemCollectionSlot::TellReferenceUsed(const ItemPtr& item) {
    if (itemCollection && itemCollection->useReferences)
        itemCollection->NotifyReferenceUsed(item, item->ID(), index, 1);
    Repaint();
}

void ItemCollectionSlot::TriggerUse() {
    const ItemPtr used = item();
    if (!used || !MayBeUsedHere(*used))
        return;
    const SlotWindow *trader = SlotWindows::Visible(SlotWindows::traderC),
                     *mechanism = SlotWindows::Visible(SlotWindows::mechanism);
    // Judged by where the item itself lives, not by this slot's collection, since a slot of
    // references shows things that lie elsewhere.
    const bool carried = IsCarried(used->itemCollection.Get());
    if (const SlotWindow* box = SlotWindows::Visible(SlotWindows::box)) {
        const auto amount = static_cast<int>(used->currentStackSize);
        if (box->cells()->AddItem(used))
            MovedByBox({*used, amount, false});
    } else if (const SlotWindow* grid = SlotWindows::Visible(SlotWindows::craftingLayout)) {
        if (carried)
            UseInCraftingGrid(used, *grid);
        else
            InventoryManager::AddItem(used);
    } else if (const SlotWindow* vehicle = SlotWindows::Visible(SlotWindows::transport)) {
        carried ? vehicle->cellsFor(*used)->AddItem(used) : InventoryManager::AddItem(used);
    } else if (mechanism && !carried) {
        // Stands before the next branch so that, with a mechanism open, a tap on something not
        // carried brings it back instead of filling the requirements with it.
        InventoryManager::AddItem(used);
    } else if (trader || mechanism) {
        for (const SlotWindow* window : {trader, mechanism})
            if (window)
                UseInRequirements(used, *window);
    } else if (const SlotWindow* card = SlotWindows::Visible(SlotWindows::cardAccess)) {
        if (carried)
            itemCollection->SwapOrMerge(index, *card->cells(), 0);
        else
            InventoryManager::AddItem(used);
    } else {
        UseItself(used);
    }
    TellReferenceUsed(used);
}

// When no recipe takes it the player hears why not.
void ItemCollectionSlot::UseInCraftingGrid(const ItemPtr& item, const SlotWindow& window) {
    const CraftingCategory* category = window.currentCategory();
    if (!category || PutIn(*window.cells(), *category, item, window.underWay()))
        return;
    LangDatabase& texts = InventoryManager::langDatabase();
    (MakesAnythingOf(*category, item->ID()) ? texts.stationTakesNoMore : texts.stationHasNoUse)
        .Show({item->nameLocalize(), item->description()});
}

void ItemCollectionSlot::TellItDoesNotBelong(const InventoryItemBase& item) {
    InventoryManager::langDatabase().collectionDoesNotAllowType.Show(
        {item.nameLocalize(), item.description()});
}

void ItemCollectionSlot::UseInRequirements(const ItemPtr& item, const SlotWindow& window) {
    ItemCollectionBase& cells = *window.cells();
    if (std::ranges::count(window.currentBlueprintItems(), item->ID(), &CurrentBlueprintItems::ID) == 0)
        TellItDoesNotBelong(*item);
    // Serves one cell per call: the first that asks for this item and is still short. With 5 of 5
    // in the first cell and 1 of 3 in the second, the first is skipped and the second is filled
    // towards 3.
    for (const CurrentBlueprintItems& wanted : window.currentBlueprintItems()) {
        const ItemPtr there = wanted.cell < cells.Size() ? cells[wanted.cell] : nullptr;
        if (wanted.ID != item->ID() || (there && there->currentStackSize >= wanted.amount))
            continue;
        if (item->itemCollection && wanted.cell < cells.Size())
            item->itemCollection->FillSlot(item->index, cells, wanted.cell, wanted.amount);
        return;
    }
}

void ItemCollectionSlot::ChooseUse() {
    const ItemPtr used = item();
    if (!used)
        return;
    // Sent before the check below, so listeners hear of the press even when the use is then
    // refused.
    UsePressed(*used);
    if (!MayBeUsedHere(*used))
        return;
    if (const SlotWindow* card = SlotWindows::Visible(SlotWindows::cardAccess)) {
        if (IsCarried(itemCollection.Get()))
            itemCollection->SwapOrMerge(index, *card->cells(), 0);
    } else {
        UseItself(used);
    }
    TellReferenceUsed(used);
}

// Beside another window one tap is enough; in the bag alone the first one only chooses.
bool ItemCollectionSlot::CheckMobileInput(int taps) {
    bool beside = false;
    for (const auto* window : {&SlotWindows::box, &SlotWindows::craftingLayout, &SlotWindows::transport,
                               &SlotWindows::traderC, &SlotWindows::mechanism, &SlotWindows::cardAccess})
        beside = beside || SlotWindows::Visible(*window);
    return ItemCollectionSlotUI::CheckMobileInput(beside ? 2 : taps);
}

void ItemCollectionSlot::ShowInfo() const {
    ItemPtr shown = item();
    const SlotWindow* trader = SlotWindows::Visible(SlotWindows::traderC);
    const SlotWindow* window = trader ? trader : SlotWindows::Visible(SlotWindows::mechanism);
    if (!shown && window && dynamic_cast<const ItemCollectionSlotTrader*>(this)) {
        const auto& all = window->currentBlueprintItems();
        // Only a cell of the window's own collection can stand for something wanted. An empty
        // trader slot without a match shows the trader's reward instead; at a mechanism it stays
        // empty.
        const auto wanted = window->cells() == itemCollection.Get()
                                ? std::ranges::find(all, index, &CurrentBlueprintItems::cell)
                                : all.end();
        if (wanted != all.end())
            shown = NewItem(wanted->ID);
        else if (trader)
            shown = NewItem(trader->reward());
    }
    if (InfoBox::Instance)
        InfoBox::Instance->HandleInfoBox(shown);
}

// --- looks

void ItemCollectionSlot::Repaint() {
    ItemCollectionSlotUI::Repaint();
    const ItemPtr shown = item();
    ShowRarity(shown);
    if (!sliderStrength)
        return;
    const StatDecorator* limit = shown ? shown->definition.FindStat(StatNames::Durability) : nullptr;
    const float most = limit ? limit->floatValue() : 0;
    sliderStrength->object->SetActive(shown && (most > 0 || !hideSliderWhenFull));
    // durability counts the wear, not what remains: 30 of 120 gives 1 - 0.25, a bar three quarters
    // full. Wear past the limit is held at 0, and without a limit nothing is divided.
    sliderStrength->filled = most > 0 ? std::max(0.f, 1 - static_cast<float>(shown->durability) / most) : 0;
}

void ItemCollectionSlot::ShowRarity(const ItemPtr& shown) {
    auto* back = object->Get<Image>();
    if (!back)
        return;
    // Kept once, before the first tint. Reading the colours on each repaint would mix the tint
    // into an already tinted slot, a little stronger every time.
    if (!plain_)
        plain_ = {back->colour, back->lower};
    const ItemRarity* rarity = shown ? shown->definition.rarity : nullptr;
    const bool tinted = rarity && rarity->ID > 0; // the first one is that of common things
    // Moves each channel 28% of the way to the rare colour and leaves alpha: own 0.5 and rare 1.0
    // give 0.64. Without a tint both ends are the same, which brings the plain colour back.
    const auto mixed = [&](Colour own) {
        const Colour rare = tinted ? rarity->color : own;
        return Colour(glm::mix(own.r, rare.r, 0.28f), glm::mix(own.g, rare.g, 0.28f),
                      glm::mix(own.b, rare.b, 0.28f), own.a);
    };
    back->colour = mixed(plain_->first);
    back->lower = mixed(plain_->second);
}

void ItemCollectionSlot::RepaintCooldown() {
    static constexpr std::uint32_t sharedCooldown[] = {1, 4, 5, 6}; // food, medicine, stimulants, scrolls
    // Only the chosen slot shows a cooldown. One without a toggle, switched off or empty gets 1,
    // which hides the picture.
    const ItemPtr shown = toggle && toggle->on ? item() : nullptr;
    if (!shown)
        return ShowCooldown(1);
    const ItemCategory* category = shown->definition.category;
    if (category && std::ranges::find(sharedCooldown, category->ID) != std::end(sharedCooldown))
        return ShowCooldown(shown->isInCooldown2() ? shown->cooldownFactor2() : 1);
    ItemCollectionSlotUI::RepaintCooldown();
}

} // namespace game
