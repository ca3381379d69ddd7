// What ObjectSaverLoader finds beside it on an object.
#pragma once

#include "items/inventory_item_base.hpp"

namespace game {

class ItemCollectionBase;

// A box: its items lie in it whether or not a window shows them.
class ItemContainer {
public:
    virtual ~ItemContainer() = default;
    virtual std::string uniqueName() const = 0;
    virtual void SetUniqueName(const std::string& name) = 0;
    virtual const ItemList& items() const = 0; // a place each; none: empty
    virtual void SetItems(ItemList items) = 0;
};

// A crafting station with what lies in it.
class ItemStation {
public:
    virtual ~ItemStation() = default;
    virtual std::string uniqueName() const = 0;
    virtual void SetUniqueName(const std::string& name) = 0;
    virtual ItemCollectionBase* craftingItemsCollection() = 0;       // the materials
    virtual ItemCollectionBase* craftingRewardItemsCollection() = 0; // the results
    virtual std::uint32_t MaterialSlots() const { return 9; }        // a mechanism has 12
    virtual bool KeepsItsName() const { return false; }              // traders and quests do
};

} // namespace game
