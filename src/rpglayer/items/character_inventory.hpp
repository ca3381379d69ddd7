#pragma once

#include "rpglayer/items/item.hpp"

namespace game::rpg {

class CharacterSystem;

// The bag, the worn things and the purse of a character.
class CharacterInventory : public rt::Component {
public:
    std::vector<rt::Ref<rt::Object>> ItemEmbedSlot; // points of the body where things hang; nothing else may
    int Money = 50;

    std::vector<ItemSlotRef> ItemSlots;    // the bag, in the order in which things came
    std::vector<ItemSlotRef> ItemsEquiped; // one a point, worn while Active; often an entry of the bag
    rt::Ref<ItemManager> itemManager;
    rt::Ref<CharacterSystem> characterSystem;
    bool IsArmed = false;
    int ItemCount = 0;

    void AddItem(int itemIndex, int num); // a new thing that can be worn is put on at once
    void RemoveItem(int itemIndex, int num);
    void RemoveItem(ItemSlotRef item, int num);
    void RemoveAllItem();
    void UseItem(ItemSlotRef slot);

    int GetItemNum(int itemIndex) const;
    int FindNumberFromItem(int itemIndex) const { return GetItemNum(itemIndex); }
    bool IsExist(int itemIndex) const { return GetItemNum(itemIndex) > 0; }
    int FindSlotIndexFromItem(int itemIndex) const;            // place in the bag; -1: none left
    const ItemCollector* GetItemFromSlot(int slotIndex) const; // none when empty, or outside the bag

    void EquipItem(ItemSlotRef slot);
    void EquipItem(int slotIndex);
    void UnEquipItem(const ItemSlotRef& slot); // clears the point where it hangs, whatever is there
    void UnEquipAll();
    bool CheckEquiped(const ItemSlotRef& slot) const; // one of its kind is worn

    std::string GetItemEquipCharData() const;
    void ReadItemEquipCharData(const std::string& data);
    void InventoryUpdate(const std::string& data);

    void InventoryRangeOption(); // a shot from every worn weapon that shoots

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(CharacterInventory, (rt::Component), ItemEmbedSlot, Money)

private:
    ItemSlotRef First(int itemIndex) const;
    // None when it can't be worn, or there is no point for it.
    const ItemInventory* Wearable(int itemIndex) const;
    void Drop(const ItemSlotRef& slot);
    void Bare(std::size_t point);

    struct Hands { // how he strikes without a weapon
        WeaponType type = WeaponType::Melee;
        float distance = 0;
        Sounds launch, hit;
    };
    void StrikeWith(const Hands& hands) const;
    Hands bareHands_;
};

} // namespace game::rpg
