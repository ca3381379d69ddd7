// What the player wears: a slot a part of the body.
#pragma once

#include "items/item_collection_base.hpp"

namespace game {

struct EquippableSlot {
    std::vector<std::string> equipmentTypes; // names of what it accepts
    bool active = true;
    bool Accepts(const InventoryItemBase& item) const;
    DESCRIBE(EquippableSlot, (), equipmentTypes, active)
};

class CharacterUI : public ItemCollectionBase {
public:
    std::vector<EquippableSlot> equippableSlots; // by index; as many as the collection has

    CharacterUI();
    bool CanSetItem(std::uint32_t slot, const InventoryItemBase& item) const override;
    // A worn bag stays on while what lies in the inventory needs it.
    bool CanLeave(std::uint32_t slot, const ItemCollectionBase* to,
                  const InventoryItemBase* replacement) const override;
    void SortCollection() override {}                          // every thing has its part of the body
    int GetBestEquipSlot(const InventoryItemBase& item) const; // an empty one first; -1: none
    ItemPtr Worn(std::string_view equipmentType) const;

    DESCRIBE(CharacterUI, (ItemCollectionBase), equippableSlots)
};

inline constexpr std::uint32_t kBagSlots = 10; // of the inventory without a worn bag

// Makes the inventory larger by what the worn bag says.
class CollectionExtender : public rt::Component {
public:
    static constexpr int order = -55;                // before saved items are loaded
    rt::Ref<ItemCollectionBase> extendingCollection; // the inventory
    rt::Ref<CharacterUI> extenderCollection;         // where the bag is worn

    void OnCreate() override;
    void OnUpdate() override;
    static std::uint32_t SizeWith(const InventoryItemBase* bag);
    void Refresh(); // moves items out of slots that go
    static CollectionExtender* Of(const CharacterUI& extender);
    DESCRIBE(CollectionExtender, (rt::Component), extendingCollection, extenderCollection)

private:
    bool overfull_ = false; // a bag is gone, what lay in it still keeps its slots
};

} // namespace game
