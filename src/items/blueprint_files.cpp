/*
 * Fills the crafting categories of the item database from one JSON text per category and returns
 * the faults it met. ReadBlueprints hands each category in turn to a single Reader, which takes
 * the file's special members out of the JSON, has the described fields read by rt::JsonReader, and
 * then reads the recipes one by one, each on top of what "all" says. Members of a recipe that are
 * no described fields arrive in UnknownMember and go to the recipe blueprint_ points at. Ids and
 * faults gather in the Reader over all files, so an _ID used twice is found across categories too.
 */
#include "items/blueprint_files.hpp"

#include "items/crafting_blueprint.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/json_reader.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <map>

namespace game {

namespace {

class Reader : public rt::JsonReader {
public:
    explicit Reader(ItemDatabase& database) : database_(database) {}
    std::vector<std::string> faults;

    void Read(CraftingCategory& category) {
        file_ = fmt::format("blueprints/{}.json", category.name);
        const auto text = rt::Content::Read(file_);
        if (!text)
            return; // no recipes
        rt::Json json;
        try {
            json = rt::ParseJson(*text);
        } catch (const rt::Json::exception& error) {
            return Wrong(error.what());
        }
        // These members have to leave json before ReadRecord: "all", "fuels" and "fuelCell" are no
        // fields of CraftingCategory and would be reported as faults, and "blueprints" is one, so
        // the recipes would be read there without the steps of ReadBlueprint.
        const rt::Json all = Taken(json, "all"), blueprints = Taken(json, "blueprints");
        ReadValue(Taken(json, "fuels"), rt::KindOf<std::vector<ItemName>>(), &fuels_);
        // The Reader is used again for the next file, so the cell is set back here, or that of the
        // file before could carry over.
        fuelCell_ = 1;
        ReadValue(Taken(json, "fuelCell"), rt::KindOf<int>(), &fuelCell_);
        // A file that gives a grid starts from a single cell and not from the usual 3 by 3: with
        // "rows": 2 and no "cols" it has 2 rows of 1 column.
        if (json.contains("rows"))
            category.cols = category.rows = 1;
        ReadRecord(json, rt::RecordOf<CraftingCategory>(), &category);
        for (std::size_t i = 0; i < blueprints.size(); ++i) {
            Inside inside(*this, i);
            unknown_ = false;
            ReadBlueprint(all, blueprints[i], category, json.contains("rows"));
            // An item name that does not exist drops the whole recipe, but only after it was read
            // to the end, so its other faults are reported as well. The same name in "all" drops
            // each recipe of the file, since "all" is read anew for each.
            if (unknown_)
                category.blueprints.pop_back();
        }
    }

private:
    // Moves the member out and erases it; one that is not there gives null, which ReadBlueprint
    // takes as "no defaults" in the case of "all".
    static rt::Json Taken(rt::Json& json, const char* member) {
        const auto found = json.find(member);
        if (found == json.end())
            return nullptr;
        rt::Json value = std::move(*found);
        json.erase(member);
        return value;
    }

    void ReadBlueprint(const rt::Json& all, const rt::Json& json, CraftingCategory& category, bool onGrid) {
        // The reference and blueprint_ point into the vector, so nothing may be added to
        // category.blueprints until this recipe is done.
        CraftingBlueprint& made = category.blueprints.emplace_back();
        blueprint_ = &made;
        fuel_ = 0;
        if (!all.is_null())
            ReadRecord(all, rt::RecordOf<CraftingBlueprint>(), &made);
        // Read after "all", so that the recipe's own values win. "makes" and "from" are different:
        // ReadRows only appends, so their rows come after those of "all".
        ReadRecord(json, rt::RecordOf<CraftingBlueprint>(), &made);
        blueprint_ = nullptr;
        // emplace leaves an entry that is there already, so the fault names the file that had the
        // _ID first. The recipe itself stays in the list.
        if (const auto [first, isNew] = ids_.emplace(made._ID, file_); !isNew)
            Wrong(fmt::format("_ID {} is taken already, in {}", made._ID, first->second));
        made.ID = made._ID;
        // A retired recipe is unlisted even where its text sets playerLearnedBlueprint to true.
        made.playerLearnedBlueprint &= !made.retired;
        // Both LayOut and the last step take fuels_.front(), which needs at least one fuel.
        if (fuel_ && fuels_.empty())
            return Wrong("the category has no fuels");
        // Has to come before the fuel joins requiredItems: LayOut copies that list and puts the
        // fuel in itself, so it would lie on the grid twice. Layouts written out in the file are
        // kept as they are.
        if (onGrid && made.blueprintLayouts.empty())
            LayOut(made, category);
        // The plain list of materials names only the first fuel; the others appear in the layouts
        // alone.
        if (fuel_)
            made.requiredItems.push_back({fuels_.front(), fuel_});
    }

    // Makes a layout for each fuel, or a single one without fuel. With 2 by 2 cells, 1 Food_Meat,
    // 1 fuel and fuelCell 1, the cells are meat and fuel; two fuels in the category then give
    // layouts 0 and 1, which differ in cell 1 only.
    void LayOut(CraftingBlueprint& made, const CraftingCategory& category) {
        std::vector<ItemAmountRow> cells = made.requiredItems;
        const auto fuelCell = static_cast<std::size_t>(fuelCell_);
        if (fuel_) {
            // Empty cells of amount 0 fill the gap up to the fuel's place. With one material and
            // fuelCell 3 the list grows to 3 cells, and the fuel becomes the fourth.
            cells.resize(std::max(cells.size(), fuelCell), {{}, 0});
            cells.insert(cells.begin() + fuelCell_, {fuels_.front(), fuel_});
        }
        if (std::ssize(cells) > category.rows * category.cols)
            return Wrong("more materials than cells");
        for (std::size_t i = 0; i < (fuel_ ? fuels_.size() : 1); ++i) {
            if (fuel_)
                cells[fuelCell].item = fuels_[i];
            made.blueprintLayouts.push_back(LayoutOf(cells, category.cols));
            made.blueprintLayouts.back().ID = static_cast<int>(i);
        }
    }

    // Deals the cells out row by row: with 2 columns, cell 3 lands in row 1, column 1. A row is
    // opened by its first cell, so rows behind the last cell are not listed.
    static CraftingBlueprintLayout LayoutOf(const std::vector<ItemAmountRow>& cells, int columns) {
        CraftingBlueprintLayout layout;
        for (int i = 0; i < std::ssize(cells); ++i) {
            if (i % columns == 0)
                layout.rows.push_back({i / columns, {}});
            const ItemAmountRow& cell = cells[static_cast<std::size_t>(i)];
            layout.rows.back().columns.push_back({i % columns, cell.item, static_cast<int>(cell.amount)});
        }
        return layout;
    }

    void UnknownMember(const std::string& name, const rt::Json& value) override {
        // blueprint_ is set only while a recipe or "all" is read; at any other time an unknown
        // member belongs to the category and is a fault.
        if (!blueprint_)
            Wrong("no such field");
        else if (name == "makes")
            ReadRows(value, blueprint_->resultItems);
        else if (name == "from")
            ReadRows(value, blueprint_->requiredItems);
        else if (name == "seconds")
            ReadValue(value, rt::KindOf<float>(), &blueprint_->craftingTimeDuration);
        else if (name == "fuel")
            ReadValue(value, rt::KindOf<std::uint32_t>(), &fuel_);
        else if (name == "needs")
            ReadNeeds(value);
        else
            Wrong("no such field");
    }

    void ReadRows(const rt::Json& json, std::vector<ItemAmountRow>& rows) {
        if (!json.is_object())
            return Wrong("not a list like {\"Food_Meat\": 1}");
        for (const auto& [name, amount] : json.items()) {
            Inside inside(*this, name);
            ItemAmountRow& row = rows.emplace_back();
            if (const auto item = rt::EnumFrom<ItemName>(name)) {
                row.item = *item;
            } else {
                unknown_ = true;
                Wrong("no item has this name");
            }
            ReadValue(amount, rt::KindOf<std::uint32_t>(), &row.amount);
        }
    }

    void ReadNeeds(const rt::Json& json) {
        if (!json.is_object())
            return Wrong("not a list like {\"HP\": 30}");
        for (const auto& [name, value] : json.items()) {
            Inside inside(*this, name);
            CraftingBlueprint::StatNeed need{database_.FindStat(name)};
            if (!need.stat)
                return Wrong("no such stat");
            ReadValue(value, rt::KindOf<float>(), &need.least);
            blueprint_->usageRequirement.push_back(need);
        }
    }

    // Only notes the fault and stops nothing: a caller that cannot go on has to return by itself.
    void Wrong(const std::string& reason) override {
        faults.push_back(fmt::format("{}: {}: {}", file_, place_, reason));
    }

    ItemDatabase& database_;
    CraftingBlueprint* blueprint_ = nullptr; // being read
    bool unknown_ = false;                   // one of its things: the recipe is left out
    std::uint32_t fuel_ = 0;
    std::vector<ItemName> fuels_;
    int fuelCell_ = 1;
    std::map<int, std::string> ids_; // where each stands
    std::string file_;
};

} // namespace

std::vector<std::string> ReadBlueprints(ItemDatabase& database) {
    const auto names = rt::NamesOf<BlueprintCategory>();
    // The values of BlueprintCategory run from 0 without a gap, so each is also the index of its
    // category here. A value out of that row would index past the end.
    database.craftingCategories.assign(names.size(), {});
    Reader reader(database);
    for (const auto& name : names) {
        CraftingCategory& category = database.craftingCategories[static_cast<std::size_t>(name.value)];
        category.ID = static_cast<int>(name.value);
        category.name = name.text;
        reader.Read(category);
    }
    // What stands in a base is stored by name, so a text may not change it.
    for (const BlueprintCategory built :
         {BlueprintCategory::Building, BlueprintCategory::Furniture, BlueprintCategory::Mechanism})
        for (CraftingBlueprint& blueprint :
             database.craftingCategories[static_cast<std::size_t>(built)].blueprints)
            if (blueprint.customName.empty() && !blueprint.resultItems.empty())
                blueprint.customName = rt::EnumName(blueprint.resultItems.front().item);
    return std::move(reader.faults);
}

} // namespace game
