/*
 * Lets a tester put together places and chests on a panel, fills those chests many times and shows
 * the average number of each item in one chest. The buttons add and remove rows; MakeLootList
 * reads the ticked places back from the widgets, Generate draws the loot for them and ShowLoot
 * turns the figures into text. The panel's objects are the only store of what was asked for, so
 * each press of ShowLoot reads them anew.
 */
#include "devtools/loot_test.hpp"

#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <stdexcept>

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationPanelMarker)
REGISTER_COMPONENT(ParentLootBoxes)
REGISTER_COMPONENT(ParentLootPanels)
REGISTER_COMPONENT(DropDownChests)
REGISTER_COMPONENT(AddRemoveBoxOrPanel)
REGISTER_COMPONENT(CheckListForLootGenerate)

// --- the panel

void DropDownChests::OnCreate() {
    // The options must stand in the same order as chestTemplateArray, because MakeLootList uses
    // the selected number as an index into it.
    dropDown->options.clear();
    for (const Ref<Object>& chest : chestTemplateArray)
        dropDown->options.push_back(chest->Name());
}

void AddRemoveBoxOrPanel::OnRemovePress() {
    // The button must lie directly under the row or place that it removes, as its parent goes with
    // all that is in it.
    Destroy(object->Parent());
}
Object& AddRemoveBoxOrPanel::InstLootBoxTemplate() {
    // Up to the place that holds this button, then down to its list of chests, so that a new chest
    // lands in its own place and not in another.
    const Object& place = *object->GetInParents<LocationPanelMarker>()->object;
    return Instantiate(*boxTemplate, place.GetInChildren<ParentLootBoxes>(true)->object);
}
Object& AddRemoveBoxOrPanel::InstPanelTemplate() {
    return Instantiate(*panelTemplate, FindFirst<ParentLootPanels>(true)->object);
}

std::vector<ListLoot> CheckListForLootGenerate::MakeLootList() const {
    std::vector<ListLoot> asked;
    for (const auto* place : object->GetAllInChildren<LocationPanelMarker>()) {
        if (!place->object->GetInChildren<Toggle>()->on)
            continue;
        ListLoot& list = asked.emplace_back();
        list.LocationName = place->object->GetInChildren<InputField>()->Value();
        // A count that is no number becomes 0: the chest is still listed, but nothing is drawn for
        // it.
        for (const auto* row : place->object->GetAllInChildren<DropDownChests>())
            list.LootBoxes.push_back(
                {row->chestTemplateArray.at(static_cast<std::size_t>(row->dropDown->selected)),
                 ParseInt(row->object->GetInChildren<InputField>()->Value()).value_or(0)});
    }
    return asked;
}

int CheckListForLootGenerate::Iteration() {
    const Object* field = FindObject("InputFieldIterationCount");
    const std::string text = field ? field->Get<InputField>()->Value() : "";
    if (const auto number = ParseInt(text))
        return *number;
    // ShowLoot catches this and shows the message in place of the averages. A missing field ends
    // here too, with an empty text.
    throw std::invalid_argument("\"" + text + "\" is no number of iterations");
}

// --- the loot

std::vector<ExportStructure> CheckListForLootGenerate::Generate() const {
    const int iterations = Iteration();
    std::vector<ExportStructure> all;
    for (const ListLoot& place : MakeLootList()) {
        ExportStructure& found = all.emplace_back();
        found.locationName = place.LocationName;
        for (const BoxList& asked : place.LootBoxes) {
            const auto* generator = asked.LootBox->Get<InventoryItemPercentageLootGenerator>();
            const LootGeneratorSettings* table = generator ? generator->GeneratorSettings.Get() : nullptr;
            // A chest without a generator or without a table is left out of the result.
            if (!table)
                continue;
            BoxData& box = found.boxesData.emplace_back();
            box.boxName = asked.LootBox->Name();
            box.boxCount = asked.BoxCount;
            if (!table->CellChanceArray.empty()) {
                // Rows for 0, 2 and 3 cells give "0-3". Without rows the range stays blank.
                const auto [fewest, most] =
                    std::ranges::minmax(table->CellChanceArray, {}, &CellChance::numberCells);
                box.itemDropRange = fmt::format("{}-{}", fewest.numberCells, most.numberCells);
            }
            box.allGenItems = table->ItemIds;
            // Widened before multiplying, as 100000 iterations of 50000 chests would not fit into
            // an int.
            const long long chests = static_cast<long long>(iterations) * asked.BoxCount;
            // With no chests the counts stay empty, and so the division below is never reached
            // with 0.
            if (chests > 0)
                for (const InventoryItemGeneratorItemID& row : box.allGenItems)
                    box.itemGeneratedCount[row.item] = 0; // so rare that none may come
            // Adds up the sizes of the stacks, not their number: stacks of 5 and 4 from three
            // chests make 9, an average of 3 a chest.
            for (long long i = 0; i < chests; ++i)
                for (const ItemPtr& item : DrawLoot(*table, DrawCells(*table)))
                    box.itemGeneratedCount[item->ID()] += static_cast<int>(item->currentStackSize);
            for (const auto& [item, count] : box.itemGeneratedCount)
                box.avgGeneratedCount[item] = static_cast<float>(count) / static_cast<float>(chests);
        }
    }
    return all;
}

void CheckListForLootGenerate::ShowLoot() {
    std::string text;
    try {
        for (const ExportStructure& place : Generate()) {
            text += "<b>" + place.locationName + "</b>\n";
            for (const BoxData& box : place.boxesData) {
                text += fmt::format("{} x {} ({})\n", box.boxName, box.boxCount, box.itemDropRange);
                for (const auto& [item, average] : box.avgGeneratedCount)
                    text += fmt::format("    {:.2f}  {}\n", average, ItemManager::database()[item].name);
            }
        }
    } catch (const std::invalid_argument& fault) {
        text = fault.what();
    }
    // Each ticked place adds at least its name, so the text is empty only when no place is ticked;
    // then the help is shown.
    if (text.empty())
        text = Locale::TextOr("Developer/LootHelp", "");
    result->SetText(text);
}

} // namespace game
