/*
 * Wears an item down and tells the player of it, with at most one urgent message for a call.
 */
#include "hero/wear_down.hpp"

#include "core/news.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/text/locale.hpp"

namespace game {

static bool HasAnother(const InventoryItemBase& item) {
    const ItemPtr held = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    // The held one is added to the count: one in hand and one counted make 2, so there is another.
    return InventoryManager::GetItemCount(item.ID()) + (held && held->ID() == item.ID()) > 1;
}

void WearDown(InventoryItemBase& item, int steps) {
    constexpr float nearly = 0.25f; // of what it bears; the HUD calls it worn out from there on
    const float before = item.DurabilityPercentage();
    item.ChangeDurability(-steps);
    const float left = item.DurabilityPercentage();
    if (left <= 0)
        return TellThatItBroke(item);
    // Only the step that crosses the mark warns: 0.27 to 0.24 does, 0.24 to 0.21 does not. A break
    // has returned above, with its own message.
    if (before > nearly && left <= nearly && !HasAnother(item))
        News::Urgent(rt::Locale::Fill(
            rt::Locale::TextOr("HUD/SoonBreaks", "{[thing]} will soon break: I should carry another"),
            "thing", item.nameLocalize()));
}

void TellThatItBroke(const InventoryItemBase& item) {
    const std::string text = rt::Locale::Fill(
        rt::Locale::TextOr("EventShowMessage/Message_ToolWasBroken", "Worn out for good: {[thing]}"), "thing",
        item.nameLocalize());
    News::Urgent(text);
    ToldThatItBroke(text);
}

} // namespace game
