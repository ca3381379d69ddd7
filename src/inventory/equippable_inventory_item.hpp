#pragma once

#include "items/inventory_item_base.hpp"

namespace game {

class CollectionExtender;

// What can be worn or held: clothes, weapons, bags.
class EquippableInventoryItem : public InventoryItemBase {
public:
    using InventoryItemBase::InventoryItemBase;

    bool IsWorn() const;
    int Use() override; // puts it on, or takes it off; what was worn there takes its place
    // The one that makes the player's inventory larger by a bag; none without a player.
    static CollectionExtender* GetExtenderCollection();
    // Whether a bag can come off when that many slots go with it; with `unequip` it lands in the inventory
    // itself.
    bool CanUnEquip(std::uint32_t slotCount, bool unequip) const;
};

} // namespace game
