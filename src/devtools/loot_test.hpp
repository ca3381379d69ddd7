// A panel on which whoever balances the loot lists places with their chests, and sees what lies in them on
// average.
#pragma once

#include "inventory/loot_generator.hpp"
#include "runtime/scene/world.hpp"

#include <map>

namespace rt {
class DropDown;
class Text;
} // namespace rt

namespace game {

// --- marks on the objects of the panel

class LocationPanelMarker : public rt::Component { // a place
    DESCRIBE(LocationPanelMarker, (rt::Component))
};
class ParentLootBoxes : public rt::Component { // its chests
    DESCRIBE(ParentLootBoxes, (rt::Component))
};
class ParentLootPanels : public rt::Component { // all places
    DESCRIBE(ParentLootPanels, (rt::Component))
};

// A kind of chest to choose.
class DropDownChests : public rt::Component {
public:
    rt::Ref<rt::DropDown> dropDown;
    std::vector<rt::Ref<rt::Object>> chestTemplateArray;
    void OnCreate() override;
    DESCRIBE(DropDownChests, (rt::Component), dropDown, chestTemplateArray)
};

// On a button that adds a chest or a place, or removes the one it lies in.
class AddRemoveBoxOrPanel : public rt::Component {
public:
    rt::Ref<rt::Object> boxTemplate, panelTemplate;
    void OnRemovePress();
    void OnAddLootBoxButton() { InstLootBoxTemplate(); }
    void OnAddPanelButton() { InstPanelTemplate(); }
    rt::Object& InstLootBoxTemplate();
    rt::Object& InstPanelTemplate();
    DESCRIBE(AddRemoveBoxOrPanel, (rt::Component), boxTemplate, panelTemplate, OnRemovePress,
             OnAddLootBoxButton, OnAddPanelButton)
};

// --- what is asked for

struct BoxList {
    rt::Ref<rt::Object> LootBox; // a template
    int BoxCount = 0;
};
struct ListLoot {
    std::string LocationName;
    std::vector<BoxList> LootBoxes;
};

// --- and what was drawn

struct BoxData {
    std::string boxName;
    int boxCount = 0;
    std::string itemDropRange;                             // how many stacks lie in one: "0-3"
    std::vector<InventoryItemGeneratorItemID> allGenItems; // what may lie in it
    std::map<ItemName, int> itemGeneratedCount;
    std::map<ItemName, float> avgGeneratedCount; // a chest
};
struct ExportStructure {
    std::string locationName;
    std::vector<BoxData> boxesData;
};

class CheckListForLootGenerate : public rt::Component {
public:
    static inline rt::Ref<CheckListForLootGenerate> instance;
    rt::Ref<rt::Text> result;

    std::vector<ListLoot> MakeLootList() const; // of the places that are ticked
    static int Iteration(); // how often each chest is filled; throws when that is no number
    std::vector<ExportStructure> Generate() const;
    void ShowLoot(); // the averages as a text
    void OnStart() override { instance = this; }
    DESCRIBE(CheckListForLootGenerate, (rt::Component), result, ShowLoot)
};

} // namespace game
