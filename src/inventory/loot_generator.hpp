#pragma once

#include "items/inventory_item_base.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// A row of a loot table.
struct InventoryItemGeneratorItemID {
    ItemName item{};
    float chanceFactor = 1;
    std::uint32_t minStackSize = 1,
                  maxStackSize = 2; // the greater one only comes when the dice show their most
    float probabilityWeight = 1;
    // How much of its strength an item has left; 0: it is new.
    float durabilityMinPercent = 0, durabilityMaxPercent = 0;
    DESCRIBE(InventoryItemGeneratorItemID, (), item, chanceFactor, minStackSize, maxStackSize,
             probabilityWeight, durabilityMinPercent, durabilityMaxPercent)
};

struct CellChance {
    int numberCells = 0;
    float probabilityWeight = 1;
    DESCRIBE(CellChance, (), numberCells, probabilityWeight)
};

// content/loot/NAME.json:
//   {"CellChanceArray": [{"numberCells": 0}, {"numberCells": 3, "probabilityWeight": 2}],
//    "ItemIds": [{"item": "Food_Water"}, {"item": "Weapons_Bat", "durabilityMinPercent": 20,
//    "durabilityMaxPercent": 80}]}
struct LootGeneratorSettings {
    std::vector<CellChance> CellChanceArray;           // how many stacks
    bool generateAtGameStart = true;                   // else when the box first comes in sight
    std::vector<InventoryItemGeneratorItemID> ItemIds; // each is drawn once at most
    int minAmountTotal = 2, maxAmountTotal = 5;
    bool MonstersGeneration = false; // drawn anew also where a place comes back as it was left
    DESCRIBE(LootGeneratorSettings, (), CellChanceArray, generateAtGameStart, ItemIds, minAmountTotal,
             maxAmountTotal, MonstersGeneration)
};
const LootGeneratorSettings* LoadAsset(LootGeneratorSettings*, const std::string& name);
bool AssetExists(LootGeneratorSettings*, const std::string& name);

// Fills the box of its object by chance.
class InventoryItemPercentageLootGenerator : public rt::Component {
public:
    rt::Asset<LootGeneratorSettings> GeneratorSettings;

    void DrawAnew(); // for a box that stands here for the first time, though the place itself comes back
    void OnCreate() override;
    void OnEnable() override;
    DESCRIBE(InventoryItemPercentageLootGenerator, (rt::Component), GeneratorSettings)

private:
    void Generate(int cells);
    bool generated_ = false;
};

// Draws that many rows of the table, no row twice.
ItemList DrawLoot(const LootGeneratorSettings& settings, int cells);
int DrawCells(const LootGeneratorSettings& settings);

// What lies in an item that can be opened: content/loot/parcels/ITEM.json. None: it is no parcel.
const LootGeneratorSettings* ParcelOf(const ItemDefinition& item);

} // namespace game
