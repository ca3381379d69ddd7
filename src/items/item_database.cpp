/*
 * Builds the item definitions from content and creates items from them. Load first gives each id a
 * default definition, then a Reader fills in the shared lists, the item files and the links
 * between them, and blueprints come last. Faults are gathered as text instead of stopping the
 * load. The definitions point into the database's own lists, so those lists must not grow or be
 * replaced once items have been read.
 */
#include "items/item_database.hpp"

#include "core/item_state.hpp"
#include "items/blueprint_files.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/item_kinds.hpp"
#include "items/stat_definition.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/json_reader.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {

namespace {

template<class T> auto FindNamed(T& list, std::string_view name) {
    const auto found = std::ranges::find(list, name, &T::value_type::name);
    return found == list.end() ? nullptr : &*found;
}

// Holds the lists while inventory.json is read; a file that can't be parsed leaves them empty.
struct Lists {
    std::vector<StatDefinition> stats;
    std::vector<ItemCategory> categories;
    std::vector<ItemRarity> rarities;
    std::vector<EquipmentType> equipmentTypes;
    DESCRIBE(Lists, (), stats, categories, rarities, equipmentTypes)
};

class Reader : public rt::JsonReader {
public:
    // One flag an item, sized here, so the database's items must be set up before the Reader is
    // made.
    explicit Reader(ItemDatabase& database) : database_(database), described_(database.items.size()) {}
    std::vector<std::string> faults;

    void ReadLists(const std::string& file) {
        Lists lists;
        if (const rt::Json json = Parse(file); !json.is_null())
            ReadRecord(json, rt::RecordOf<Lists>(), &lists);
        Number(lists.stats);
        Number(lists.categories);
        Number(lists.rarities);
        database_.statDefinitions = std::move(lists.stats);
        database_.categories = std::move(lists.categories);
        database_.rarities = std::move(lists.rarities);
        database_.equipmentTypes = std::move(lists.equipmentTypes);
    }

    void ReadItems(const std::string& file) {
        const rt::Json json = Parse(file);
        if (!json.is_object())
            return;
        const auto all = json.find("all");
        for (const auto& [name, fields] : json.items()) {
            if (name == "all")
                continue;
            Inside inside(*this, name);
            const auto id = rt::EnumFrom<ItemName>(name);
            if (!id) {
                Wrong("no item has this name; a new one gets the next free number in content/names.json");
                continue;
            }
            const auto index = static_cast<std::size_t>(*id);
            // Recorded as a fault, but the second entry is still read, on top of the first.
            if (described_[index])
                Wrong("the item stands in the files twice");
            described_[index] = true;
            item_ = &database_.items[index];
            // The shared fields go first so that the item's own ones replace them. Stats are
            // appended instead: those from "all" stay, ahead of the item's own.
            if (all != json.end())
                ReadRecord(*all, rt::RecordOf<ItemDefinition>(), item_);
            ReadRecord(fields, rt::RecordOf<ItemDefinition>(), item_);
        }
    }

    void NameMissing() {
        for (std::size_t i = 0; i < described_.size(); ++i)
            if (!described_[i])
                faults.push_back(
                    fmt::format("items: no file describes {}", rt::EnumName(database_.items[i].ID)));
    }

private:
    // Sets the file and clears the place that Wrong prints. A missing or malformed file becomes a
    // fault and a null value, so the other files are still read.
    rt::Json Parse(const std::string& file) {
        file_ = file;
        place_.clear();
        const auto text = rt::Content::Read(file);
        if (!text) {
            Wrong("no such file");
            return nullptr;
        }
        try {
            return rt::ParseJson(*text);
        } catch (const rt::Json::exception& error) {
            Wrong(error.what());
            return nullptr;
        }
    }

    template<class T> static void Number(std::vector<T>& list) {
        for (std::size_t i = 0; i < list.size(); ++i)
            list[i].ID = static_cast<decltype(list[i].ID)>(i);
    }

    void Wrong(const std::string& reason) override {
        faults.push_back(fmt::format("{}: {}: {}", file_, place_, reason));
    }

    // Receives the members that ItemDefinition's DESCRIBE doesn't list, because they need a lookup
    // by name or fill a list. "stats", "restores" and "lowers" share one list and differ in
    // effect: {"restores": {"Hunger": 5}, "lowers": {"Water": 10}} adds a Restore of 5 and a
    // Decrease of 10.
    void UnknownMember(const std::string& name, const rt::Json& value) override {
        if (!item_)
            Wrong("no such field");
        else if (name == "category")
            Choose(item_->category, database_.categories, value);
        else if (name == "rarity")
            Choose(item_->rarity, database_.rarities, value);
        else if (name == "equipmentType")
            Choose(item_->equipmentType, database_.equipmentTypes, value);
        else if (name == "stats")
            AddStats(item_->stats, value, ActionEffect::Add);
        else if (name == "restores")
            AddStats(item_->stats, value, ActionEffect::Restore);
        else if (name == "lowers")
            AddStats(item_->stats, value, ActionEffect::Decrease);
        else if (name == "needs")
            AddStats(item_->usageRequirement, value, ActionEffect::Add);
        else
            Wrong("no such field");
    }

    template<class T> void Choose(const T*& chosen, const std::vector<T>& list, const rt::Json& name) {
        // The type is tested before get, which throws on anything but a string. When nothing
        // matches, an earlier choice, such as one from "all", stays.
        if (const T* found = name.is_string() ? FindNamed(list, name.get<std::string>()) : nullptr)
            chosen = found;
        else
            Wrong("none is called " + rt::WriteJson(name));
    }

    void AddStats(std::vector<StatDecorator>& to, const rt::Json& stats, ActionEffect effect) {
        if (!stats.is_object())
            return Wrong("not a list like {\"Water\": 30}");
        for (const auto& [name, value] : stats.items()) {
            Inside inside(*this, name);
            StatDecorator decorator{database_.FindStat(name), "", false, effect};
            // An unknown stat is left out, so the decorators stored here have a stat that can be
            // followed without a null check.
            if (!decorator.stat) {
                Wrong("no such stat");
                continue;
            }
            ReadValue(value, rt::KindOf<std::string>(), &decorator.value);
            to.push_back(std::move(decorator));
        }
    }

    ItemDatabase& database_;
    std::vector<bool> described_;
    // Null until the first item is read; UnknownMember then knows that it is among the lists,
    // where an extra member is a fault.
    ItemDefinition* item_ = nullptr;
    std::string file_;
};

} // namespace

// Defined here because the header just declares the list types, and the vectors need them complete
// to be built and destroyed.
ItemDatabase::ItemDatabase() = default;
ItemDatabase::~ItemDatabase() = default;

std::vector<std::string> ItemDatabase::Load() {
    const auto names = rt::NamesOf<ItemName>();
    items.assign(names.size(), {});
    // The position in the names serves as the id. These defaults come before the files, so a file
    // can still name another icon.
    for (std::size_t id = 0; id < names.size(); ++id) {
        ItemDefinition& item = items[id];
        item.ID = ItemName{static_cast<int>(id)};
        item.name = rt::Locale::EnglishText(fmt::format("Items_Name/Item_{}", id)).value_or(names[id].text);
        item.description = rt::Locale::EnglishText(fmt::format("Items_Desc/Item_{}", id)).value_or("");
        item.icon = fmt::format("item:{}", id);
    }
    Reader reader(*this);
    // Has to precede the items, whose categories, rarities, equipment types and stats are looked
    // up in these lists.
    reader.ReadLists("inventory.json");
    for (const std::string& file : rt::Content::List("items"))
        reader.ReadItems(file);
    reader.NameMissing();
    std::vector<std::string> faults = std::move(reader.faults);
    std::ranges::move(ReadBlueprints(*this), std::back_inserter(faults));
    return faults;
}

const ItemDefinition* ItemDatabase::Find(ItemName item) const {
    const auto index = static_cast<std::size_t>(item);
    // A negative id such as kNoItem turns into a huge index, so one comparison refuses both ends.
    return index < items.size() ? &items[index] : nullptr;
}

// Unchecked, unlike Find: the id has to be a known one.
const ItemDefinition& ItemDatabase::operator[](ItemName name) const {
    return items[static_cast<std::size_t>(name)];
}

const StatDefinition* ItemDatabase::FindStat(std::string_view statName) const {
    const auto found = std::ranges::find(statDefinitions, statName, &StatDefinition::statName);
    return found == statDefinitions.end() ? nullptr : &*found;
}

ItemPtr ItemDatabase::Create(ItemName name, std::uint32_t amount) const {
    const ItemDefinition* definition = Find(name);
    if (!definition)
        return nullptr;
    // A kind without a registered class becomes a plain InventoryItemBase. The amount is set as
    // given, without regard to maxStackSize.
    const auto made = itemKinds.find(definition->kind);
    ItemPtr item = made == itemKinds.end() ? std::make_shared<InventoryItemBase>(*definition)
                                           : made->second(*definition);
    item->currentStackSize = amount;
    return item;
}

ItemPtr ItemDatabase::Create(const ItemState& kept) const {
    ItemPtr item = Create(kept.ID, std::max(1u, kept.amount));
    if (item) {
        item->durability = kept.durability;
        // kNoItem gives null silently, since it stands for no item; any other unknown id is
        // logged.
        item->repair = kept.repair;
    } else if (kept.ID != kNoItem) {
        rt::Log::Warning("There is no item {}: left out", kept.ID);
    }
    return item;
}

const ItemDatabase& ItemManager::database() {
    static ItemDatabase database;
    // A static's initializer runs once, so the content is loaded on the first call alone. Load and
    // what it calls must use the database they are given: calling this function from there would
    // enter the initialization again.
    static const bool loaded = [] {
        for (const std::string& fault : database.Load())
            rt::Log::Error("{}", fault);
        return true;
    }();
    (void)loaded;
    return database;
}

} // namespace game
