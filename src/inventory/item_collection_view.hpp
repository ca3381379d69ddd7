#pragma once

#include "inventory/item_collection_slot_ui.hpp"

namespace rt {
class ToggleGroup;
}

namespace game {

class ItemCollectionBase;

// Shows a collection: every slot of it gets a slot on the screen. Those that stand below this object already
// are used first; missing ones are copied from `slot`.
class ItemCollectionView : public rt::Component {
public:
    std::string collectionName; // looked up at the start when `collection` is not set
    rt::Ref<ItemCollectionBase> collection;
    rt::Ref<rt::Object> slot;
    rt::Ref<rt::ToggleGroup> group; // of which one slot can be chosen

    void Show(ItemCollectionBase& shown);
    const std::vector<rt::Ref<ItemCollectionSlotUI>>& Slots() const { return slots_; }

    void OnStart() override;
    DESCRIBE(ItemCollectionView, (rt::Component), collectionName, collection, slot, group)

private:
    void Fill();
    std::vector<rt::Ref<ItemCollectionSlotUI>> slots_;
};

} // namespace game
