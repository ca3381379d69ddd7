/*
 * Shows what lies at one index of a collection and turns taps and drags into uses and moves.
 * item() reads the collection afresh on each call, so a slot owns no item. A tap runs through
 * OnClick and CheckMobileInput to TriggerUse; a drag runs through OnBeginDrag and OnDrag to
 * OnEndDrag, which hands the slot under the finger to DropOn and so to FinishDrag. The drag's
 * state, in DraggedItem and scrolled, is shared by all slots, so one drag must end before the next
 * begins.
 */
#include "inventory/item_collection_slot_ui.hpp"

#include "inventory/dragged_item.hpp"
#include "inventory/dropped_item.hpp"
#include "inventory/info_box.hpp"
#include "inventory/slot_variants.hpp"
#include "inventory/slot_windows.hpp"
#include "items/character_ui.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/interface/widgets.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ItemCollectionSlotUI)

void ItemCollectionSlotUI::OnCreate() {
    TakePart(amountText, "Count");
    TakePart(itemName, "Name");
    TakePart(icon, "Icon");
    TakePart(cooldownVisualizer, "Cooldown");
}

ItemPtr ItemCollectionSlotUI::item() const {
    // Null for a missing collection, an index past its end or an empty cell. Whoever got an item
    // may therefore use itemCollection unchecked.
    return itemCollection && index < itemCollection->Size() ? (*itemCollection)[index] : nullptr;
}

void ItemCollectionSlotUI::TriggerUse() {
    if (const ItemPtr used = item())
        used->Use();
}

void ItemCollectionSlotUI::TriggerUnstack() {
    const ItemPtr stack = item();
    if (!stack || stack->currentStackSize < 2)
        return;
    // Rounds down: of 5, 2 go and 3 stay.
    if (!itemCollection->UnstackSlot(index, stack->currentStackSize / 2))
        TellFull(*stack);
}

// A tap that was meant for what lay there before moves none of his things.
void ItemCollectionSlotUI::OnClick(const PointerEvent& event) {
    const ItemPtr there = item();
    // Held weakly, so that the slot doesn't keep a used-up item alive. The first tap on an item
    // counts as one even when the finger's count says 2.
    const bool another = tapped_.lock() != there; // since the tap before put that one on
    tapped_ = there;
    event.heard = !JustOpened(*object) && CheckMobileInput(another ? 1 : event.taps);
}

bool ItemCollectionSlotUI::CheckMobileInput(int taps) {
    if (taps < 2)
        return false;
    TriggerUse();
    return true;
}

void ItemCollectionSlotUI::ShowInfo() const {
    if (InfoBox::Instance)
        InfoBox::Instance->HandleInfoBox(item());
}

// --- dragging

bool ItemCollectionSlotUI::Drags() const {
    return item() && itemCollection->canDragInCollection;
}

static Ref<ScrollView> scrolled; // by this drag; like DraggedItem, one at a time

// In a list that scrolls a finger moving up or down scrolls it; moving aside it takes the item along.
void ItemCollectionSlotUI::OnBeginDrag(const PointerEvent& event) {
    // 3 across and 10 down scrolls, 10 across and 3 down drags. Without an active bar the item is
    // taken whichever way the finger goes.
    const Vec2 way = glm::abs(event.position - event.pressed);
    if (auto* list = object->GetInParents<ScrollView>();
        list && way.y > way.x && list->bar && list->bar->object->Active()) {
        scrolled = list;
        return list->OnBeginDrag(event);
    }
    if (DraggedItem::Instance && Drags())
        DraggedItem::Instance->Take(*this, event.position);
}

void ItemCollectionSlotUI::OnDrag(const PointerEvent& event) {
    if (scrolled)
        return scrolled->OnDrag(event);
    if (DraggedItem::Instance)
        DraggedItem::Instance->Follow(event.position);
}

void ItemCollectionSlotUI::OnEndDrag(const PointerEvent& event) {
    // Cleared before the list hears of the end, so the next drag, from any slot, chooses anew.
    if (const Ref<ScrollView> list = std::exchange(scrolled, nullptr))
        return list->OnEndDrag(event);
    // Release comes before Drags so that the drag is let go even when the item has vanished in the
    // meantime.
    if (!DraggedItem::Instance || !DraggedItem::Instance->Release() || !Drags())
        return;
    const auto widgets = WidgetsUnder(event.position);
    for (const Object* under : widgets)
        if (auto* slot = under->GetInParents<ItemCollectionSlotUI>()) {
            // The first slot found ends the search, even one without a collection, so a drop on it
            // never throws the item into the world.
            if (slot->itemCollection)
                DropOn(*slot);
            return;
        }
    // On the land beside the open bag. While it is closed the finger has only slipped off a quick slot.
    if (itemCollection->canDropFromCollection && !widgets.empty() && widgets.front()->Name() == "Dim")
        DropIntoWorld(*item(), event.position);
}

bool ItemCollectionSlotUI::LaysHalf() {
    return Input::KeyHeld("Left Shift") || Input::KeyHeld("Right Shift");
}

bool ItemCollectionSlotUI::FinishDrag(ItemCollectionSlotUI& to) {
    const ItemPtr moved = item();
    if (!moved || (itemCollection == to.itemCollection && index == to.index))
        return false;
    const ItemPtr there = to.item();
    const std::uint32_t all = moved->currentStackSize;
    const bool half = LaysHalf() && all > 1 && !to.itemCollection->useReferences;
    // The size the target should reach, not the number moved: 9 dragged onto 3 gives 3 + 4 = 7,
    // held to the stack limit, and the odd one stays behind.
    const std::uint32_t then = (there ? there->currentStackSize : 0) + all / 2;
    const auto amount = static_cast<int>(half ? all / 2 : all);
    if (half ? !itemCollection->FillSlot(index, *to.itemCollection, to.index,
                                         std::min(then, moved->maxStackSize))
             : !itemCollection->SwapOrMerge(index, *to.itemCollection, to.index)) {
        // The item lying there is asked about too, since a swap would have moved it into this
        // collection.
        if (TellItIsNeeded(*moved, to.itemCollection.Get(), there.get()) ||
            (there && TellItIsNeeded(*there, itemCollection.Get(), moved.get())))
            return false;
        if (there && dynamic_cast<CharacterUI*>(itemCollection.Get()) &&
            InventoryManager::IsInventoryCollection(*to.itemCollection))
            return moved->Use() > 0; // taken off, beside what lies there
        LangDatabase& texts = InventoryManager::langDatabase();
        const bool belongs = to.itemCollection->CanSetItem(to.index, *moved);
        (belongs ? texts.itemCannotBeStored : texts.collectionDoesNotAllowType)
            .Show({moved->nameLocalize(), moved->description()});
        return false;
    }
    const bool fromBox = dynamic_cast<ItemCollectionSlotUIBox*>(this);
    const bool toBox = dynamic_cast<ItemCollectionSlotUIBox*>(&to);
    // Only moves that cross between box and other slots are reported; fromBox then also serves as
    // the direction.
    if (fromBox != toBox && SlotWindows::Visible(SlotWindows::box))
        MovedByBox({*moved, amount, fromBox});
    return true;
}

// --- looks

void ItemCollectionSlotUI::ShowIcon(const Asset<Sprite>& sprite, float strength) {
    if (!icon)
        return;
    icon->colour = {strength, strength, strength, strength};
    icon->sprite = sprite;
    icon->object->SetActive(!sprite.name.empty());
}

void ItemCollectionSlotUI::Repaint() {
    const ItemPtr shown = item();
    // A lone item shows no number.
    if (amountText)
        amountText->SetText(shown && shown->currentStackSize != 1 ? std::to_string(shown->currentStackSize)
                                                                  : "");
    if (itemName)
        itemName->SetText(shown ? shown->nameLocalize() : "");
    if (shown)
        ShowIcon(shown->definition.icon, 1);
    else
        ShowIcon(disableIconWhenEmpty ? Asset<Sprite>() : startIconSprite, 0.3f);
}

void ItemCollectionSlotUI::RepaintCooldown() {
    const ItemPtr shown = item();
    ShowCooldown(shown && shown->isInCooldown() ? shown->cooldownFactor() : 1);
}

void ItemCollectionSlotUI::ShowCooldown(float part) {
    if (!cooldownVisualizer)
        return;
    // A quarter over leaves three quarters covered; from 1 on the picture is switched off.
    cooldownVisualizer->filled = 1 - part;
    cooldownVisualizer->SetEnabled(part < 1);
}

} // namespace game
