// What all items of one kind have in common. Definitions never change while the game runs; the items that the
// player holds are InventoryItemBase.
#pragma once

#include "core/item_name.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/describe.hpp"

#include <optional>
#include <string>
#include <vector>

namespace rt {
struct MeshData;
}

namespace game {

struct StatDefinition;

struct ItemCategory {
    std::uint32_t ID = 0; // place in the list
    std::string name;
    float cooldownTime = 0; // seconds between two uses of its items
    DESCRIBE(ItemCategory, (), name, cooldownTime)
};

struct ItemRarity {
    std::uint32_t ID = 0;
    std::string name;
    rt::Colour color;
    DESCRIBE(ItemRarity, (), name, color)
};

// Where an item can be worn: "Head", "Weapon", "Bag" ...
struct EquipmentType {
    std::string name;
    DESCRIBE(EquipmentType, (), name)
};

enum class ActionEffect { Add, AddExperience, Restore, Decrease };
BOOST_DESCRIBE_ENUM(ActionEffect, Add, AddExperience, Restore, Decrease)

// One stat that an item carries.
struct StatDecorator {
    const StatDefinition* stat = nullptr;
    std::string value;
    bool isFactor = false;
    ActionEffect actionEffect = ActionEffect::Add;

    int intValue() const; // 0 when the text is no number
    float floatValue() const;
};

enum class ItemKind { Plain, Consumable, Equippable };
BOOST_DESCRIBE_ENUM(ItemKind, Plain, Consumable, Equippable)

struct ItemDefinition {
    ItemName ID{};
    std::string name, description; // English
    ItemKind kind = ItemKind::Plain;
    const ItemCategory* category = nullptr;
    const ItemRarity* rarity = nullptr;
    std::vector<StatDecorator> stats;
    std::vector<StatDecorator> usageRequirement; // the player's stats have to be at least so high

    rt::Asset<rt::Sprite> icon; // a picture of the mesh, see app/icons.hpp
    rt::Asset<rt::MeshData> mesh;
    float weight = 0; // kg a unit
    std::uint32_t maxStackSize = 1;
    float buyPrice = 0, sellPrice = 0; // gold
    std::uint32_t requiredLevel = 0;
    bool isDroppable = true, isSellable = true, isStorable = true;
    bool fuel = false;               // crafting lists name fuels apart
    int maxRepair = 100;             // repairs wear an item too, up to this
    bool useCategoryCooldown = true; // else its own
    float cooldownTime = 0;          // seconds
    std::string sound;               // when used or put on
    int learnsBlueprint = -1;        // _ID of what a scroll teaches
    bool givesXpBooster = false;     // a day of double experience a unit
    const EquipmentType* equipmentType = nullptr;
    std::uint32_t extendBySlots = 0; // a worn bag makes the inventory so much larger

    std::string nameLocalize() const; // in the player's language, like the two below
    std::string descriptionLocalize() const;
    std::optional<std::string> description2() const;                // the long one; not every item has it
    const StatDecorator* FindStat(std::string_view statName) const; // the first of that name
    DESCRIBE(ItemDefinition, (), kind, icon, mesh, weight, maxStackSize, buyPrice, sellPrice, requiredLevel,
             isDroppable, isSellable, isStorable, fuel, maxRepair, useCategoryCooldown, cooldownTime, sound,
             learnsBlueprint, givesXpBooster, extendBySlots)
};

} // namespace game
