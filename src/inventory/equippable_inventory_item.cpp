/*
 * Puts wearable things on and takes them off. Use asks the base class first, then either offers a
 * worn item back to the inventory or brings an unworn one into the best slot of the current
 * player's CharacterUI. Bags need more care, since the inventory shrinks with them; CanUnEquip
 * judges that on the collection of the extender that GetExtenderCollection finds.
 */
#include "inventory/equippable_inventory_item.hpp"

#include "core/kellbrook_logger.hpp"
#include "items/character_ui.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_kinds.hpp"
#include "items/player.hpp"
#include "sound/audio_manager.hpp"

#include <algorithm>

namespace game {

static const bool known = RegisterItemKind<EquippableInventoryItem>(ItemKind::Equippable);

bool EquippableInventoryItem::IsWorn() const {
    return dynamic_cast<const CharacterUI*>(itemCollection.Get()) != nullptr;
}

// With a thing that comes from no collection, as out of the mail. A larger bag takes in the one it replaces.
static bool ReplaceWorn(CharacterUI& character, std::uint32_t slot, const ItemPtr& item) {
    const ItemPtr worn = character[slot];
    if (!worn)
        return character.AddItem(item);
    const CollectionExtender* extender = CollectionExtender::Of(character);
    // Only a thing that adds slots may push out a worn one, and the old one needs a cell: with 20
    // items inside, a SizeWith of 21 passes and 20 does not.
    if (item->definition.extendBySlots == 0 || !extender || !extender->extendingCollection ||
        extender->extendingCollection->GetItems().size() >= CollectionExtender::SizeWith(item.get()))
        return false;
    // The worn one leaves first to free the slot, and goes into the inventory only after the new
    // one is on and its slots count.
    character.RemoveItem(worn);
    return character.AddItem(item) && extender->extendingCollection->AddItem(worn);
}

int EquippableInventoryItem::Use() {
    if (const int refused = InventoryItemBase::Use(); refused < 0)
        return refused;
    const ItemPtr self = shared_from_this();
    if (IsWorn()) {
        const auto bags = InventoryManager::GetLootToCollections();
        const bool stays = !bags.empty() && TellItIsNeeded(*self, bags.front());
        return !stays && InventoryManager::AddItem(self) ? 1 : -2;
    }
    InventoryPlayer* player = PlayerManager::currentInventory();
    CharacterUI* character = player ? player->characterUI.Get() : nullptr;
    const int slot = character ? character->GetBestEquipSlot(*this) : -1;
    if (slot < 0)
        return -2;
    const auto target = static_cast<std::uint32_t>(slot);
    // An item from a collection trades places with what is worn; one without a collection has no
    // slot to swap with.
    const bool put = itemCollection ? itemCollection->SwapSlots(index, *character, target)
                                    : ReplaceWorn(*character, target, self);
    if (!put) {
        if (const ItemPtr& worn = (*character)[target])
            TellItIsNeeded(*worn, itemCollection.Get(), this);
        return -2;
    }
    NotifyItemUsed(1, false);
    AudioManager::AudioPlayOneShot({definition.sound});
    return 1;
}

CollectionExtender* EquippableInventoryItem::GetExtenderCollection() {
    InventoryPlayer* player = PlayerManager::currentInventory();
    if (!player) {
        KellbrookLogger::LogWarning("No current player, can't get collections.");
        return nullptr;
    }
    // An extender counts only if the collection it extends is among this player's inventories.
    for (CollectionExtender* extender : rt::FindAll<CollectionExtender>(true))
        if (std::ranges::find(player->inventoryCollections, extender->extendingCollection) !=
            player->inventoryCollections.end())
            return extender;
    return nullptr;
}

bool EquippableInventoryItem::CanUnEquip(std::uint32_t slotCount, bool unequip) const {
    const CollectionExtender* extender = GetExtenderCollection();
    if (!extender || !extender->extendingCollection) {
        KellbrookLogger::LogWarning("Can't unequip bag, no inventory found with extender collection");
        return false;
    }
    const ItemCollectionBase& bag = *extender->extendingCollection;
    const int free = bag.FindFirstEmptySlot(*this);
    // With unequip the bag needs a cell that is still there afterwards: of 30 slots with a bag of
    // 10, free cell 19 passes (29 < 30), cell 20 does not.
    if (free < 0 || (unequip && static_cast<std::uint32_t>(free) + definition.extendBySlots >= bag.Size()))
        return false;
    return bag.CanRemoveSlots(slotCount);
}

} // namespace game
