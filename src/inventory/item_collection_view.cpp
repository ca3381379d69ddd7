/*
 * Ties slots on the screen to the cells of a collection by index. The start gathers the slots
 * below the object, Show subscribes to the collection, and Fill gives each slot its collection and
 * index. Later OnRepaint redraws a single slot, while OnResized runs Fill again.
 */
#include "inventory/item_collection_view.hpp"

#include "items/item_collection_base.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ItemCollectionView)

void ItemCollectionView::OnStart() {
    for (ItemCollectionSlotUI* found : object->GetAllInChildren<ItemCollectionSlotUI>(true))
        slots_.emplace_back(found);
    ItemCollectionBase* shown =
        collection ? collection.Get() : ItemCollectionBase::FindByName(collectionName);
    if (shown)
        Show(*shown);
}

void ItemCollectionView::Show(ItemCollectionBase& shown) {
    if (collection) {
        collection->OnRepaint.RemoveAll(*this);
        collection->OnResized.RemoveAll(*this);
    }
    collection = shown;
    shown.OnResized.Add(*this, [this](std::uint32_t, std::uint32_t) { Fill(); });
    shown.OnRepaint.Add(*this, [this](std::uint32_t index) {
        // Without a `slot` to copy, the collection can have more cells than the screen has slots.
        if (index < slots_.size() && slots_[index])
            slots_[index]->Repaint();
    });
    Fill();
}

void ItemCollectionView::Fill() {
    // With 4 slots found and a collection of 6, two copies are made, "Slot_5" and "Slot_6".
    while (slot && slots_.size() < collection->Size()) {
        Object& made = Instantiate(*slot, object);
        made.SetName("Slot_" + std::to_string(slots_.size() + 1));
        slots_.emplace_back(made.Get<ItemCollectionSlotUI>());
    }
    for (std::uint32_t i = 0; i < slots_.size(); ++i) {
        ItemCollectionSlotUI& shown = *slots_[i];
        shown.itemCollection = collection;
        shown.index = i;
        if (auto* toggle = shown.object->Get<Toggle>())
            toggle->group = group;
        // Slots are hidden, not removed: if the collection shrinks from 6 to 4, those with index 4
        // and 5 go dark and serve again when it grows.
        if (slot)
            shown.object->SetActive(i < collection->Size());
        shown.Repaint();
    }
}

} // namespace game
