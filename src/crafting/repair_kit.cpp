/*
 * Finds what a kit can mend, tells whether mending is worth it, and does it. An item's durability
 * field counts wear, so what is left is MaxDurability minus that field. CanRepair and Repair both
 * build on LifeAfter, so the test and the result agree.
 */
#include "crafting/repair_kit.hpp"

#include "core/item_names.hpp"
#include "core/saving.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "items/stat_definition.hpp"

#include <algorithm>

namespace game::RepairKit {

ItemList Candidates(const InventoryItemBase& kit) {
    const bool weapons = kit.ID() == ItemName::Resources_WeaponRepairKit;
    ItemList all = InventoryManager::GetItemInventory();
    if (const InventoryPlayer* player = PlayerManager::currentInventory())
        for (const ItemCollectionBase* worn :
             {static_cast<const ItemCollectionBase*>(player->characterUI.Get()),
              static_cast<const ItemCollectionBase*>(player->skillbarCollection.Get())})
            if (worn)
                std::ranges::copy(worn->GetItems(), std::back_inserter(all));
    std::erase_if(all, [&](const ItemPtr& item) {
        return item->categoryName() != (weapons ? "Weapons" : "Clothes") ||
               !item->definition.FindStat(StatNames::Durability);
    });
    return all;
}

int LifeAfter(const InventoryItemBase& item) {
    return item.maxRepair - item.repair - incrementRepair;
}

bool CanRepair(const InventoryItemBase& item) {
    const int most = item.MaxDurability();
    // Only when the repair gains something: with 200 at most and a life of 90 the item comes back
    // to 180, so one with 150 left passes and one with 190 left does not.
    return item.itemCollection && LifeAfter(item) > 0 &&
           most - item.durability < most * LifeAfter(item) / 100;
}

bool Repair(const ItemPtr& item, const ItemPtr& kit) {
    if (!item || !kit || !kit->itemCollection || kit->currentStackSize == 0 || !CanRepair(*item))
        return false;
    // Read before repair rises, or the ten percent would be taken off twice.
    const int life = LifeAfter(*item);
    item->repair += incrementRepair;
    // Stored as wear: 200 at most and a life of 90 give 200 - 180 = 20.
    item->durability = item->MaxDurability() - item->MaxDurability() * life / 100;
    if (item->itemCollection)
        item->itemCollection->OnRepaint(item->index);
    kit->itemCollection->TakeFrom(kit->index, 1);
    PlayerPrefsExtend::Save();
    return true;
}

} // namespace game::RepairKit
