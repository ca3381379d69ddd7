// Recipes: of items, and of everything that can be built.
#pragma once

#include "core/item_name.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/describe.hpp"

#include <string>
#include <vector>

namespace rt {
struct Sound;
}

namespace game {

struct StatDefinition;

// A list of recipes, and the station that works by it.
enum class BlueprintCategory {
    Weapons,
    Resources,
    Food,
    Clothes,
    Furniture,
    Building,
    Mechanism,
    CarpentryTable,
    Bonfire,
    WaterCollector,
    Garden,
    ArmorerDesk,
    MeatDryer,
    MeltingPlant,
    StoneCutter,
    MedicalTable,
    Trader,
    SewingTable,
    WorkbenchNails,
    SkinDryer,
    Repair,
    Mill,
    BreadMaker,
    Smithy,
    WaterTank,
    Heal,
    Quest,
    Transport,
    OilRig,
    ChemicalLabratory1,
    ChemicalLabratory2,
    ChemicalLabratory3,
    ImprovedMeltingPlant,
    ArmorUpgradeTable,
    SpecialWeaponTable,
    SpecialBlueprint,
    MedicalTableLaboratory,
    Cooker
};
BOOST_DESCRIBE_ENUM(BlueprintCategory, Weapons, Resources, Food, Clothes, Furniture, Building, Mechanism,
                    CarpentryTable, Bonfire, WaterCollector, Garden, ArmorerDesk, MeatDryer, MeltingPlant,
                    StoneCutter, MedicalTable, Trader, SewingTable, WorkbenchNails, SkinDryer, Repair, Mill,
                    BreadMaker, Smithy, WaterTank, Heal, Quest, Transport, OilRig, ChemicalLabratory1,
                    ChemicalLabratory2, ChemicalLabratory3, ImprovedMeltingPlant, ArmorUpgradeTable,
                    SpecialWeaponTable, SpecialBlueprint, MedicalTableLaboratory, Cooker)

// An arrangement of items on a grid that makes the recipe.
struct CraftingBlueprintLayout {
    struct Cell {
        int index = 0;
        ItemName item{};
        int amount = 0; // 0: the cell stays empty
        DESCRIBE(Cell, (), index, item, amount)
    };
    struct Row {
        int index = 0;
        std::vector<Cell> columns;
        DESCRIBE(Row, (), index, columns)
    };
    int ID = 0;
    bool enabled = true;
    std::vector<Row> rows;
    DESCRIBE(CraftingBlueprintLayout, (), ID, enabled, rows)
};

struct CraftingBlueprint {
    enum class ConstructionTypes {
        Floor,
        Construction,
        Furniture,
        VehicleCompleted,
        FurnitureCompleted,
        Ground,
        GroundOrFloor
    };
    BOOST_DESCRIBE_NESTED_ENUM(ConstructionTypes, Floor, Construction, Furniture, VehicleCompleted,
                               FurnitureCompleted, Ground, GroundOrFloor)
    enum class BlueprintCategory {
        Food,
        Ammunition,
        Factory,
        Warehouse,
        Defense,
        Decoration,
        Radio,
        Constraction,
        Transport
    };
    BOOST_DESCRIBE_NESTED_ENUM(BlueprintCategory, Food, Ammunition, Factory, Warehouse, Defense, Decoration,
                               Radio, Constraction, Transport)

    ConstructionTypes constructionType{};
    BlueprintCategory blueprintCategory{};
    int row = 1, col = 1; // cells of the building grid
    bool isRotate = false;
    bool isLimitedCount = false;
    int maxCount = 0; // in one base
    int level = 0;    // of improvement
    ConstructionTypes needConstructionType{};
    int needConstructionLevel = 0; // of what it stands on
    bool isCanImproved = false;
    std::string improveName;
    bool isCanAssembled = false;
    std::string assembledName;
    std::string hint, _hintLocalize; // the text, and its term
    bool isBox = false;
    bool isCanBeRuined = false, isDefenceFurn = false;
    float maxDurability = 0;
    int _ID = 0; // by which it is stored and learned; `ID` is only its number in a list
    int accessLevel = 0, accessPoints = 0;
    bool isFinding = false; // has to be found before it can be learned
    int ID = 0;
    bool useItemResultNameAndDescription = true;
    std::string customName, customDescription; // the name also when the texts are the result's
    std::vector<ItemAmountRow> requiredItems;
    struct StatNeed { // the player's stat has to be at least so high
        const StatDefinition* stat = nullptr;
        float least = 0;
    };
    std::vector<StatNeed> usageRequirement;
    bool playerLearnedBlueprint = true; // may be listed at all
    bool retired = false;               // never made again; what was made of it stays
    float craftingCost = 0;             // gold
    float successChanceFactor = 1;
    std::vector<ItemAmountRow> resultItems;
    float craftingTimeDuration = 0; // seconds
    float craftingTimeSpeedupFactor = 1, craftingTimeSpeedupMax = 1;
    std::vector<CraftingBlueprintLayout> blueprintLayouts;

    std::string name() const; // by which it is stored where it was built
    std::string nameLocalize() const;
    std::string description() const;
    std::string hintLocalize() const;

    DESCRIBE(CraftingBlueprint, (), constructionType, blueprintCategory, row, col, isRotate, isLimitedCount,
             maxCount, level, needConstructionType, needConstructionLevel, isCanImproved, improveName,
             isCanAssembled, assembledName, hint, _hintLocalize, isBox, isCanBeRuined, isDefenceFurn,
             maxDurability, _ID, accessLevel, accessPoints, isFinding, ID, useItemResultNameAndDescription,
             customName, customDescription, requiredItems, playerLearnedBlueprint, retired, craftingCost,
             successChanceFactor, resultItems, craftingTimeDuration, craftingTimeSpeedupFactor,
             craftingTimeSpeedupMax, blueprintLayouts)
};

// What can be learned first comes first.
struct BlueprintComparer {
    bool operator()(const CraftingBlueprint& x, const CraftingBlueprint& y) const {
        return x.accessLevel < y.accessLevel;
    }
};

struct CraftingCategory {
    int ID = 0; // BlueprintCategory
    std::string name, description;
    rt::Asset<rt::Sprite> icon;
    bool alsoScanBankForRequiredItems = false;
    int rows = 3, cols = 3;
    std::vector<CraftingBlueprint> blueprints;
    rt::Asset<rt::Sound> soundSuccess, soundCrafting, soundCanceled, soundFailed; // made by hand

    std::string nameLocalize() const;
    DESCRIBE(CraftingCategory, (), name, description, icon, alsoScanBankForRequiredItems, rows, cols,
             blueprints, soundSuccess, soundCrafting, soundCanceled, soundFailed)
};

} // namespace game
