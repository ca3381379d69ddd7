/*
 * Turns the table of daily tasks into single tasks and tells where their items are found. Within a
 * kind the counts of its items are numbered through as entries, from 0 and in the order of the
 * table. Counting the entries, filtering them by what the player can do and building a task from
 * one must all walk the items in that same order, or a number would mean another task.
 */
#include "quests/daily/daily_task.hpp"

#include "crafting/learning.hpp"
#include "quests/guide/recipes.hpp"
#include "runtime/scene/content_check.hpp"
#include "runtime/storage/load_once.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {

namespace {

const rt::ContentCheck checked([](const rt::ContentCheck::Note& note) {
    rt::CheckFile<DailyTables>("quests/daily.json", note);
});

std::string WhereTerm(const DailyItem& item) {
    return "Quest_popup/DailyWhere_" + item.where;
}
// An empty answer means no complaint, so an item without a place passes.
const rt::RecordRule<DailyItem> whereItIs([](const DailyItem& item) {
    return item.where.empty() || rt::Locale::EnglishText(WhereTerm(item))
               ? ""
               : "where: no text for " + WhereTerm(item) + " in content/text";
});

} // namespace

std::span<const rt::FieldRule> DailyTask::FieldRules() {
    // Static, since the returned span only points at the array.
    static constexpr rt::FieldRule rules[] = {{.field = "questID", .skip = true},
                                              {.field = "index", .attribute = true}};
    return rules;
}

int DailyKind::Size() const {
    std::size_t size = 0;
    for (const DailyItem& item : items)
        size += item.counts.size();
    return static_cast<int>(size);
}

// The number grows past unsuitable items too, so that it fits Task: with counts {5, 10} and {3}, a
// first item above his level leaves only entry 2. The result ascends, which the binary search in
// GenDailyTasksList needs.
std::vector<int> DailyKind::EntriesFor(int level) const {
    std::vector<int> entries;
    int entry = 0;
    for (const DailyItem& item : items)
        for (std::size_t i = 0; i < item.counts.size(); ++i, ++entry)
            if (const CraftingBlueprint* takes = item.takes == kNoItem ? nullptr : ByHand(item.takes);
                item.level <= level && (!takes || CanMake(*takes)))
                entries.push_back(entry);
    return entries;
}

// Entry 2 of counts {5, 10} and {3}: it is past the first item, 2 - 2 leaves 0, and that is the 3
// of the second. An entry beyond the last leaves item and count at their defaults.
DailyTask DailyKind::Task(int index, int entry) const {
    DailyTask task{.questID = fmt::format("Daily_{}_{}", name, entry),
                   .index = index,
                   .message = message,
                   .type = type,
                   .status = DailyTaskStatus::Agree,
                   .reward = reward};
    for (const DailyItem& item : items) {
        if (entry < static_cast<int>(item.counts.size())) {
            task.itemID = item.item;
            task.count = item.counts[static_cast<std::size_t>(entry)];
            break;
        }
        entry -= static_cast<int>(item.counts.size());
    }
    return task;
}

// If the table can't be loaded, callers get one without kinds instead of a null pointer.
const DailyTables& DailyTables::Get() {
    static const DailyTables none;
    const auto* tables = rt::LoadRecordOnce<DailyTables>("quests", "daily");
    return tables ? *tables : none;
}

std::string DailyTables::WhereToFind(ItemName item) const {
    for (const DailyKind& kind : kinds)
        for (const DailyItem& one : kind.items)
            if (one.item == item && (!one.where.empty() || kind.rare))
                return rt::Locale::TextOr(kind.rare ? "Quest_popup/DailyWhere_anyPlace" : WhereTerm(one), "");
    return "";
}

bool DailyTables::IsRare(ItemName item) const {
    return std::ranges::any_of(kinds, [item](const DailyKind& kind) {
        return kind.rare && std::ranges::find(kind.items, item, &DailyItem::item) != kind.items.end();
    });
}

} // namespace game
