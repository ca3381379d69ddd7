/*
 * Finds out what room the player's things have left: an empty slot is a null entry in the
 * collections that loot goes to, and a stack is open while it is below its maximum size.
 */
#include "items/bag_room.hpp"

#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/player.hpp"

#include <algorithm>

namespace game {

std::uint32_t FreeSlots() {
    std::ptrdiff_t free = 0;
    for (const ItemCollectionBase* bag : InventoryManager::GetLootToCollections())
        free += std::ranges::count(bag->AllItems(), nullptr);
    return static_cast<std::uint32_t>(free);
}

bool HasOpenStack(ItemName item) {
    // Null entries are empty slots, so held is tested before anything is read from it.
    const auto isOpen = [item](const ItemPtr& held) {
        return held && held->ID() == item && held->currentStackSize < held->maxStackSize;
    };
    return std::ranges::any_of(InventoryManager::GetItemInventory(), isOpen) ||
           std::ranges::any_of(InventoryManager::GetSkillbarItems(), isOpen);
}

bool IsCarried(const ItemCollectionBase* collection) {
    const InventoryPlayer* player = PlayerManager::currentInventory();
    // Told by address and not by content; null is never carried, and without a current player only
    // the inventory collections count.
    return collection && (InventoryManager::IsInventoryCollection(*collection) ||
                          (player && player->skillbarCollection == collection));
}

} // namespace game
