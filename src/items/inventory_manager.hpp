// The player's collections together: where things land that he gets, what he has, what he wears.
#pragma once

#include "items/inventory_item_base.hpp"
#include "runtime/scene/component.hpp"

namespace game {

struct CraftingBlueprint;
class CharacterUI;
class ItemCollectionBase;
struct LangDatabase;
enum class BlueprintCategory;

// Where the player wears things; the first quick slot counts too.
enum class EquipmentName { Head, Body, Legs, Boots, Weapon, Bag, Skillbar };
BOOST_DESCRIBE_ENUM(EquipmentName, Head, Body, Legs, Boots, Weapon, Bag, Skillbar)

class InventoryManager : public rt::Component {
public:
    static inline bool loadedEquip = false; // what the player wears is in memory
    // The bag is in memory: what it holds may be saved. Stays true until the program ends.
    static inline bool wasInventoryLoaded = false;
    static LangDatabase& langDatabase();

    static inline rt::Signal<const InventoryItemBase&> Given; // to the player: he has it

    // --- registries; a collection that is gone leaves them by itself
    static void AddInventoryCollection(ItemCollectionBase& collection, int priority);
    static void RemoveInventoryCollection(const ItemCollectionBase& collection);
    static void AddEquipCollection(CharacterUI& collection, int priority = 0);
    static void RemoveEquipCollection(const CharacterUI& collection);
    static void AddBankCollection(ItemCollectionBase& collection);
    static void RemoveBankCollection(const ItemCollectionBase& collection);
    static std::vector<ItemCollectionBase*> GetLootToCollections(); // as they were registered
    static bool IsInventoryCollection(const ItemCollectionBase& collection);

    // --- what the player has
    static ItemList GetItemInventory();
    static ItemPtr FindItemInventory(ItemName item);
    static std::uint32_t GetItemCount(ItemName item, bool checkBank = false); // in the quick slots too

    // Into the collection with the highest priority that takes all of it; only when none does, spread over
    // several. False, with a notice: what found no room stays with the caller. While he lies dead nothing
    // has.
    static bool AddItem(ItemPtr item, ItemList* stored = nullptr);
    static bool AddItem(ItemName item);
    static bool AddItems(ItemList items, ItemList* stored = nullptr); // all or none; some may come by mail
    // From the quick slots last. Answers how many units went.
    static std::uint32_t RemoveItem(ItemName item, std::uint32_t amount, bool checkBank = false);
    static void RemoveAllItemsInventory();

    // Gold and reanimators lie in no bag and need no room there: they are used up and count at once.
    static bool WorksAtOnce(const InventoryItemBase& item);
    static bool PutToWork(ItemPtr item); // false: the hub isn't there yet

    static bool CanAddItem(const InventoryItemBase& item);
    static bool CanAddItem(const ItemAmountRow& row);
    static bool CanAddItems(const std::vector<ItemAmountRow>& rows); // all together
    static bool CanRemoveItemsThenAdd(const std::vector<ItemAmountRow>& add,
                                      const std::vector<ItemAmountRow>& removeFirst);
    // A quick look that does not ask how many: an empty slot, or a stack of these that is not full.
    static bool CanAddItemLight(const InventoryItemBase& item);

    // --- gold: the hub keeps the player's; the bank's lies in its collections
    static float GetCurrencyCount(bool checkBank = false);
    static bool CanRemoveCurrency(float amount, bool checkBank = false);
    static bool AddCurrency(float amount);
    static bool RemoveCurrency(float amount);

    // --- what the player wears
    static ItemPtr GetCurrentEquippableItem(EquipmentName name);
    static ItemPtr GetCurrentSkillbarItem(); // in the first quick slot
    static ItemList GetSkillbarItems();      // in all of them
    static void RemoveAllCurrentEquippableItems();

    // --- recipes
    static const std::vector<CraftingBlueprint>& GetBlueprints(BlueprintCategory category);
    static const std::vector<CraftingBlueprint>& GetBuildingBlueprints();
    static std::vector<const CraftingBlueprint*> GetBuildingBlueprints(int level);
    static const std::vector<CraftingBlueprint>& GetFurnitureBlueprints();
    static const std::vector<CraftingBlueprint>& GetMechanismBlueprints();
    static const CraftingBlueprint* GetBuildingBlueprint(const std::string& name); // of those three

    DESCRIBE(InventoryManager, (rt::Component))
};

// New items for the rows, with applyStacking in stacks no larger than they may be.
ItemList RowsToItems(const std::vector<ItemAmountRow>& rows, bool applyStacking);

} // namespace game
