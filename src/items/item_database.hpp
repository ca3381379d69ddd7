// All items there are, read from content.
//
// content/inventory.json lists stats, categories, rarities and equipment types. The items stand in
// content/items/*.json, a file a category, a line an item. "all" holds for every item of its file:
//
//   {
//       "all": {"category": "Food", "kind": "Consumable", "sound": "eat", "maxStackSize": 10},
//       "Food_Water": {"weight": 0.5, "stats": {"Coins": 4}, "restores": {"Water": 30}, "sound": "drink"},
//       "Food_Alcohol": {"stats": {"Coins": 9}, "restores": {"Hunger": 5}, "lowers": {"Water": 10}}
//   }
//
// A plain item, a weapon, a bag and a booster that lasts 300 s:
//
//   "Resources_PineLogs": {"mesh": "items/pine_logs", "weight": 3, "maxStackSize": 20, "fuel": true}
//   "Weapons_Bat": {"kind": "Equippable", "equipmentType": "Weapon", "stats": {"Attack": 12}}
//   "Clothes_BagMilitary": {"kind": "Equippable", "equipmentType": "Bag", "extendBySlots": 10}
//   "Heal_RedStimulants": {"stats": {"Invulnerability": 300}, "restores": {"Damage Cold Weapons": 25}}
//
// "needs": {"HP": 30} refuses its use to whoever has less. All other members are the fields described in
// item_definition.hpp. Names and descriptions stand in content/text/items/en.json and ru.json:
// "Items_Name/Item_5", "Items_Desc/Item_5" and, for a long one, "Items_Desc2/Item_5"; 5 is the item's id. An
// icon that is not named is the sprite "item:5"; `game --icons` draws them all anew from the items' meshes.
//
// Recipes stand in content/blueprints, see blueprint_files.hpp.
#pragma once

#include "items/inventory_item_base.hpp"

#include <string>
#include <string_view>
#include <vector>

namespace game {

struct CraftingCategory;
struct EquipmentType;
struct ItemCategory;
struct ItemRarity;
struct StatDefinition;

class ItemDatabase {
public:
    std::vector<ItemDefinition> items; // by id
    std::vector<ItemRarity> rarities;
    std::vector<ItemCategory> categories;
    std::vector<StatDefinition> statDefinitions;
    std::vector<EquipmentType> equipmentTypes;
    std::vector<CraftingCategory> craftingCategories; // by BlueprintCategory

    const ItemDefinition* Find(ItemName item) const; // none for an unknown id
    const ItemDefinition& operator[](ItemName name) const;
    const StatDefinition* FindStat(std::string_view statName) const;

    // A new item, in no collection yet; none for an unknown id.
    ItemPtr Create(ItemName item, std::uint32_t amount = 1) const;
    // The stack that was kept; an amount of 0, as old games wrote it, makes 1.
    ItemPtr Create(const ItemState& kept) const;

    // Reads the content; each fault is a line with file and place, and the rest is read. An item without data
    // still has a definition, with its plain name.
    std::vector<std::string> Load();

    ItemDatabase();
    ~ItemDatabase();
    ItemDatabase(const ItemDatabase&) = delete; // items point into its lists
    ItemDatabase& operator=(const ItemDatabase&) = delete;
};

namespace ItemManager {
const ItemDatabase& database(); // read when first asked for
}

} // namespace game
