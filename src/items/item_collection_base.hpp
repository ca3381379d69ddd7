// A row of slots that hold stacks of items: the bag, the equipment, a box, the input of a station. It knows
// nothing of how it is shown: views listen to its events.
//
// No call makes or loses items: what is added leaves the collection it lay in, with that one's event; an item
// that joined another stack is left with 0 units. Items are taken by value: a caller may hand over what it
// reads from a slot that this empties.
#pragma once

#include "items/inventory_item_base.hpp"
#include "runtime/scene/component.hpp"

namespace game {

enum class FiltersMatchType { MatchAll, MatchAny };
BOOST_DESCRIBE_ENUM(FiltersMatchType, MatchAll, MatchAny)

using ItemCondition = std::function<bool(const InventoryItemBase&)>;

struct InventoryItemFilters {
    std::vector<ItemCondition> filters; // none: every item may enter
    FiltersMatchType matchType = FiltersMatchType::MatchAll;
    bool IsItemAbidingFilters(const InventoryItemBase& item) const;
};

class ItemCollectionBase : public rt::Component {
public:
    std::string collectionName = "MyCollection";
    std::uint32_t initialCollectionSize = 0;
    bool restrictByWeight = false;
    float restrictMaxWeight = 100;
    bool useReferences = false; // the slots only point at items that lie elsewhere
    bool canContainCurrencies = true;
    bool canDropFromCollection = false;
    bool canUseItemsFromReference = false;
    bool canUseFromCollection = false;
    bool canDragInCollection = true;
    bool canPutItemsInCollection = true;
    bool canStackItemsInCollection = true;
    bool canUnstackItemsInCollection = true;
    InventoryItemFilters filters;
    std::vector<ItemCondition> canAddItemConditionals;

    rt::Signal<const ItemList&, std::uint32_t, bool>
        OnAddedItem;                                  // where they lie now, units, from a collection?
    rt::Signal<float> OnCurrencyChanged;              // gold before
    rt::Signal<ItemPtr, std::uint32_t> OnDroppedItem; // slot
    rt::Signal<ItemPtr, ItemName, std::uint32_t, std::uint32_t> OnUsedItem;      // id, slot, amount
    rt::Signal<ItemPtr, ItemName, std::uint32_t, std::uint32_t> OnUsedReference; // id, slot, amount
    rt::Signal<ItemPtr, std::uint32_t> OnRemovedReference;                       // slot
    rt::Signal<ItemPtr, ItemName, std::uint32_t, std::uint32_t> OnRemovedItem;   // id, slot, amount
    rt::Signal<std::uint32_t, ItemPtr> OnSetItem;                                // slot, its item or none
    rt::Signal<std::uint32_t, std::uint32_t> OnResized;                          // slots before and now
    using Between = rt::Signal<ItemCollectionBase&, std::uint32_t, ItemCollectionBase&, std::uint32_t>;
    Between OnMergedSlots, OnSwappedItems; // from, slot, to, slot
    rt::Signal<ItemCollectionBase&, std::uint32_t, ItemCollectionBase&, std::uint32_t, std::uint32_t>
        OnUnstackedItem; // and the amount
    rt::Signal<> OnSorted;
    rt::Signal<std::uint32_t> OnRepaint; // something about this slot looks different

    // The first in the scenes, also one whose window is closed.
    static ItemCollectionBase* FindByName(std::string_view collectionName);

    // --- what lies in it
    std::uint32_t Size() const { return static_cast<std::uint32_t>(Slots().size()); }
    const ItemPtr& operator[](std::uint32_t slot) const { return Slots().at(slot).item; } // none: empty
    ItemList AllItems() const;                                                            // a place a slot
    ItemList GetItems() const; // without empty slots
    bool isEmpty() const;
    std::uint32_t GetItemCount(ItemName item) const; // units
    float GetWeight() const;
    ItemPtr Find(ItemName item) const; // the first

    // --- room; these count the room in stacks that are not full
    std::uint32_t CanAddItemCount(const InventoryItemBase& item, std::uint32_t earlyBailAmount) const;
    bool CanAddItem(const InventoryItemBase& item) const;
    bool CanAddItems(const std::vector<ItemAmountRow>& rows) const; // all together
    bool CanAddItems(const ItemList& items) const;
    int FindFirstEmptySlot() const; // -1: none
    int FindFirstEmptySlot(const InventoryItemBase& item) const;
    bool Takes(const InventoryItemBase& item) const; // as far as permission, filters and conditions go
    virtual bool CanSetItem(std::uint32_t slot, const InventoryItemBase& item) const; // were the slot empty

    // --- putting in. A stack joins another one where it fits whole, else takes an empty slot; only without
    // one it is spread over what room there is. False, with a notice to the player: it stays with the caller.
    // `stored` gets the stacks that hold the units now.
    bool AddItem(ItemPtr item, ItemList* stored = nullptr, bool fireEvents = true);
    bool AddItems(const ItemList& items, ItemList* stored = nullptr,
                  bool fireEvents = true); // false: some stay
    // Puts it there without any question; what lay there becomes loose.
    void SetItem(std::uint32_t slot, ItemPtr item, bool fireEvents = true);
    // Replaces everything, a slot an entry; silent, so that a window can copy a station and back.
    void SetItems(const ItemList& items);
    void Clear(); // silent too; the items become loose

    // --- taking out
    std::uint32_t RemoveItem(ItemName item, std::uint32_t amount);    // smallest stacks first; units removed
    bool RemoveItem(ItemPtr item);                                    // the whole stack
    std::uint32_t TakeFrom(std::uint32_t slot, std::uint32_t amount); // units removed

    // --- moving, as fingers do; false: nothing changed
    bool SwapOrMerge(std::uint32_t slot, ItemCollectionBase& other, std::uint32_t otherSlot);
    bool CanMergeSlots(std::uint32_t slot, const ItemCollectionBase& other, std::uint32_t otherSlot) const;
    bool MergeSlots(std::uint32_t slot, ItemCollectionBase& other, std::uint32_t otherSlot);
    bool SwapSlots(std::uint32_t slot, ItemCollectionBase& other, std::uint32_t otherSlot,
                   bool fireEvents = true);
    // Onto a stack of the same or into the empty slot, until `most` lie there; the rest stays.
    bool FillSlot(std::uint32_t slot, ItemCollectionBase& other, std::uint32_t otherSlot, std::uint32_t most);
    bool UnstackSlot(std::uint32_t slot, std::uint32_t amount); // into the first empty slot
    bool UnstackSlot(std::uint32_t slot, ItemCollectionBase& to, std::uint32_t toSlot, std::uint32_t amount);
    virtual void SortCollection(); // like beside like in full stacks, the free slots last

    // --- size
    bool AddSlots(std::uint32_t amount, bool fireEvents = true);
    bool CanRemoveSlots(std::uint32_t amount) const; // the last ones are empty
    bool RemoveSlots(std::uint32_t amount, bool fireEvents = true);
    bool Resize(std::uint32_t size); // false when items would lie outside

    // --- gold, the only currency
    float Gold() const { return gold_; }
    void SetGold(float gold);

    // Whether the item in that slot may go to another collection (none: for good), with `replacement` (or
    // nothing) in its place.
    virtual bool CanLeave(std::uint32_t slot, const ItemCollectionBase* to,
                          const InventoryItemBase* replacement) const {
        return (void)slot, (void)to, (void)replacement, true;
    }
    // True: using an item here does something else, so the item's own use must not run.
    virtual bool OverrideUseMethod(const InventoryItemBase&) { return false; }

    void NotifyItemAdded(ItemPtr item, std::uint32_t amount, bool cameFromCollection);
    void NotifyItemRemoved(ItemPtr item, ItemName id, std::uint32_t slot, std::uint32_t amount);
    void NotifyMergedSlots(std::uint32_t slot, ItemCollectionBase& other, std::uint32_t otherSlot);
    void NotifyReferenceUsed(ItemPtr item, ItemName id, std::uint32_t slot, std::uint32_t amount);
    // A stack that was used up leaves its slot.
    void NotifyItemUsed(ItemPtr item, std::uint32_t amount);
    void NotifyItemDropped(ItemPtr item); // leaves its slot, with events

    DESCRIBE(ItemCollectionBase, (rt::Component), collectionName, initialCollectionSize, restrictByWeight,
             restrictMaxWeight, useReferences, canContainCurrencies, canDropFromCollection,
             canUseItemsFromReference, canUseFromCollection, canDragInCollection, canPutItemsInCollection,
             canStackItemsInCollection, canUnstackItemsInCollection)

private:
    friend class RoomPlan;
    struct Slot {
        ItemName id = kNoItem; // beside the pointer: looking for an item touches no other memory
        ItemPtr item;
    };
    std::vector<Slot>& Slots() const;
    void Put(std::uint32_t slot, const ItemPtr& item);
    std::uint32_t UnitsByWeight(const InventoryItemBase& item) const;
    bool Fill(const ItemPtr& item, ItemList& stored);
    void Join(std::uint32_t slot, InventoryItemBase& item, std::uint32_t amount, ItemList& stored);
    void TellFull(const InventoryItemBase& item) const;

    mutable std::vector<Slot> slots_;
    mutable bool made_ = false;
    float gold_ = 0;
};

} // namespace game
