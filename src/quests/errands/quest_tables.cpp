/*
 * Turns the rows of the quest tables into the tasks that the adventurer and the raiders hand out.
 * QuestTables::Get() supplies the rows; Errand() and RaidersTask() resolve their positions into
 * places and things, and Errands() and RaidersTasks() do so for whole lists. An open position,
 * below 0, is drawn at random for the adventurer but left at the task's default for the raiders. A
 * rule checks the rows' positions against the list sizes, since the lookups use at(), which throws
 * past the end.
 */
#include "quests/errands/quest_tables.hpp"

#include "core/difficulty_type.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content_check.hpp"
#include "runtime/storage/load_once.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

static const RecordRule<QuestTables> positions([](const QuestTables& tables) -> std::string {
    for (const std::vector<QuestRow>* rows : {&tables.adventurer, &tables.raiders})
        for (const QuestRow& row : *rows) {
            // The location joins the grounds so that one comparison covers both, and so that max()
            // never gets an empty range, for which it is undefined. A -1 passes, as it stands for
            // no position.
            std::vector<int> places = row.grounds;
            places.push_back(row.location);
            if (std::ranges::max(places) >= std::ssize(tables.locations) ||
                row.item >= std::ssize(tables.items))
                return fmt::format("{}: row {} names a place or thing behind the last",
                                   rows == &tables.raiders ? "raiders" : "adventurer", &row - rows->data());
        }
    return "";
});

static const ContentCheck checked([](const ContentCheck::Note& note) {
    CheckFile<QuestTables>("quests/errands.json", note);
});

// Without the record this gives empty tables: Errands() and RaidersTasks() then return empty
// lists, while Errand() throws at its first at().
const QuestTables& QuestTables::Get() {
    static const QuestTables none;
    const auto* tables = LoadRecordOnce<QuestTables>("quests", "errands");
    return tables ? *tables : none;
}

template<class T> static const T& Drawn(const std::vector<T>& list, int below) {
    return list.at(static_cast<std::size_t>(Random::Int(0, below)));
}

Task Errand(int number, bool gentle) {
    const QuestTables& tables = QuestTables::Get();
    const QuestRow& row = tables.adventurer.at(static_cast<std::size_t>(number));
    Task task;
    task.message = fmt::format("Quest_popup/Task_{}", number);
    task.type = row.type;
    task.stater = QuestStarter::Adventurer;
    task.status = row.locked ? QuestStatus::Out : QuestStatus::In;
    // gentle goes before the type. Without it a Dynamic row draws among the first drawnLocations,
    // and a row of another type among the whole list.
    const int places = gentle                           ? tables.gentleLocations
                       : row.type == QuestType::Dynamic ? tables.drawnLocations
                                                        : static_cast<int>(tables.locations.size());
    task.location = row.location < 0 ? Drawn(tables.locations, places)
                                     : tables.locations.at(static_cast<std::size_t>(row.location));
    task.item = row.item < 0 ? Drawn(tables.items, tables.drawnItems)
                             : tables.items.at(static_cast<std::size_t>(row.item));
    return task;
}

std::vector<Task> Errands() {
    std::vector<Task> all;
    while (all.size() < QuestTables::Get().adventurer.size())
        all.push_back(Errand(static_cast<int>(all.size())));
    return all;
}

static Task RaidersTask(const QuestRow& row, int number) { // from 1; the three before it are of one kind
    const QuestTables& tables = QuestTables::Get();
    Task task;
    const bool killAll = row.type == QuestType::Kill_All;
    task.message = killAll ? fmt::format("Raiders/Quest_KillAll_Description_{}", Random::Int(1, 3))
                           : fmt::format("Raiders/Quest_{}_Description", number);
    task.messageShort =
        killAll ? "Raiders/Quest_KillAll_Short" : fmt::format("Raiders/Quest_{}_Short", number);
    task.type = row.type;
    task.stater = QuestStarter::Raiders;
    if (row.location >= 0)
        task.location = tables.locations.at(static_cast<std::size_t>(row.location));
    if (row.item >= 0)
        task.item = tables.items.at(static_cast<std::size_t>(row.item));
    task.count = row.count;
    task.group = row.group;
    task.price = row.price;
    task.weight = row.weight;
    task.picture = row.picture;
    for (const int place : row.grounds)
        task.grounds.push_back(tables.locations.at(static_cast<std::size_t>(place)));
    return task;
}

std::vector<Task> RaidersTasks() {
    std::vector<Task> all;
    // The first row gets number -2, the second -1, the third 0 and the fourth 1. So the first
    // three rows have to be Kill_All, which puts no number of its row into its terms.
    for (const QuestRow& row : QuestTables::Get().raiders)
        all.push_back(RaidersTask(row, static_cast<int>(all.size()) - 2));
    return all;
}

} // namespace game
