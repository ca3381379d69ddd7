/*
 * These slots change what a tap does or how a cell is painted and leave the rest to their base.
 * Taps come in through CheckMobileInput: loot is picked up at once, a quick slot hands the count
 * on to its base, a trader's cell explains itself while empty. Each Repaint lets the base paint
 * first and then lays its own colour, text, icon or bars over the result, so that order must stay.
 */
#include "inventory/slot_variants.hpp"

#include "inventory/info_box.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ItemCollectionSlotLoot)
REGISTER_COMPONENT(ItemCollectionSlotUIBox)
REGISTER_COMPONENT(ItemCollectionSlotUIKeyTrigger)
REGISTER_COMPONENT(ItemCollectionSlotTrader)
REGISTER_COMPONENT(ItemCollectionSlotStatic)

namespace {

// The part of an item's strength that is left; none for what never wears.
std::optional<float> Strength(const ItemPtr& item) {
    const StatDecorator* limit = item ? item->definition.FindStat(StatNames::Durability) : nullptr;
    const float most = limit ? limit->floatValue() : 0;
    if (most <= 0)
        return std::nullopt;
    // durability counts the wear, not what is left: 50 of 200 gives 0.75, and wear beyond the
    // limit stays at 0.
    return std::max(0.f, 1 - static_cast<float>(item->durability) / most);
}

void ShowBar(const Ref<Image>& bar, bool shown, float filled) {
    if (!bar)
        return;
    bar->object->SetActive(shown);
    bar->filled = filled;
}

} // namespace

void ItemCollectionSlotLoot::PickupItem() {
    if (const ItemPtr taken = item())
        taken->PickupItem();
    Repaint();
}

bool ItemCollectionSlotLoot::CheckMobileInput(int) {
    PickupItem();
    return true;
}

void ItemCollectionSlotLoot::Repaint() {
    const ItemPtr shown = item();
    object->SetActive(shown || !hideWhenEmpty);
    ItemCollectionSlot::Repaint();
    // Set after the base has painted, so that the colour of the rarity is the one that remains.
    if (shown && shown->definition.rarity && itemName)
        itemName->colour = shown->definition.rarity->color;
}

void ItemCollectionSlotUIBox::TriggerUse() {
    const ItemPtr taken = item();
    // When PutOn succeeds the item is on the body already, so nothing goes into the bag and no
    // move is told.
    if (!taken || !MayBeUsedHere(*taken) || PutOn(taken))
        return;
    // Read before AddItem, so that the message carries the amount as it was before the move.
    const auto amount = static_cast<int>(taken->currentStackSize);
    const bool added = InventoryManager::AddItem(taken);
    MovedByBox({*taken, amount, true, added});
    Repaint();
}

std::string ItemCollectionSlotUIKeyTrigger::keyCombination() const {
    return keyCombinationText ? keyCombinationText->text : "";
}
void ItemCollectionSlotUIKeyTrigger::SetKeyCombination(const std::string& keys) {
    if (keyCombinationText)
        keyCombinationText->SetText(keys);
}

void ItemCollectionSlotUIKeyTrigger::TriggerUse() {
    const ItemPtr used = item();
    if (!used || !itemCollection->canUseFromCollection)
        return;
    UseItself(used);
    TellReferenceUsed(used);
}

bool ItemCollectionSlotUIKeyTrigger::CheckMobileInput(int taps) {
    // With usesAtOnce the base hears of two taps even when there was one.
    return ItemCollectionSlot::CheckMobileInput(usesAtOnce ? 2 : taps);
}

bool ItemCollectionSlotTrader::CheckMobileInput(int taps) {
    if (item())
        return ItemCollectionSlot::CheckMobileInput(taps);
    ShowInfo(); // what is wanted, and where it lies
    return true;
}

void ItemCollectionSlotTrader::Repaint() {
    ItemCollectionSlot::Repaint();
    const ItemPtr shown = item();
    // An empty cell counts as 0, so with an amountInfo of "5" it reads "0/5".
    if (amountText)
        amountText->SetText(std::to_string(shown ? shown->currentStackSize : 0) + "/" + amountInfo);
    if (iconInfo && icon) { // the wanted thing stays in view; `iconInfo` says what it is
        if (!shown && startIconSprite.name.empty())
            icon->sprite = iconInfo->sprite;
        icon->object->SetActive(true);
    }
}

void ItemCollectionSlotStatic::OnCreate() {
    ItemCollectionSlotUI::OnCreate();
    TakePart(sliderDurability, "Wear");
    TakePart(sliderRepair, "Repair");
}

void ItemCollectionSlotStatic::ShowInfo() const {
    if (InfoBox::Instance)
        InfoBox::Instance->HandleInfoBox2(item());
}

void ItemCollectionSlotStatic::OnPointerLeave(const PointerEvent&) {
    if (InfoBox::Instance)
        InfoBox::Instance->HandleInfoBox2(nullptr);
}

void ItemCollectionSlotStatic::Repaint() {
    ItemCollectionSlotUI::Repaint();
    const ItemPtr shown = item();
    if (shown && amountText && itemCollection->object->Name() == "RepairKitContainer")
        amountText->SetText(std::to_string(shown->currentStackSize));
    const auto strength = Strength(shown);
    ShowBar(sliderDurability, shown && (strength || !hideSliderWhenFull), strength.value_or(0));
    // The repairs are held between 0 and the greatest number: 7 of 5 count as 5, which is full.
    // Where none are possible both are 0, which counts as full too and keeps the division below
    // from running.
    const int most = shown ? shown->maxRepair : 0,
              used = shown ? std::clamp(shown->repair, 0, std::max(0, most)) : 0;
    ShowBar(sliderRepair, shown && !(used == most && hideSliderWhenFull),
            most > 0 ? static_cast<float>(used) / static_cast<float>(most) : 0);
}

} // namespace game
