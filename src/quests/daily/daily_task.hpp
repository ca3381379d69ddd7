// What can be asked for on a day: content/quests/daily.json. Each count of an item is an entry of its own.
#pragma once

#include "core/item_name.hpp"
#include "runtime/scene/describe.hpp"

#include <boost/describe/enum.hpp>

#include <string>
#include <vector>

namespace game {

enum class DailyTaskType { None, Video, CollectItems, Craft };
BOOST_DESCRIBE_ENUM(DailyTaskType, None, Video, CollectItems, Craft)

enum class DailyTaskStatus { None, Agree, Reward, Success }; // open, to be paid, paid
BOOST_DESCRIBE_ENUM(DailyTaskStatus, None, Agree, Reward, Success)

// The player is to hold so many of an item; they stay his.
struct DailyTask {
    std::string questID; // for reports; not stored
    int index = 0;       // tasks stand in this order
    std::string message; // term
    DailyTaskType type = DailyTaskType::None;
    ItemName itemID{};
    int count = 0, countFact = 0;
    DailyTaskStatus status = DailyTaskStatus::None;
    int reward = 0; // gold

    bool Open() const { return status == DailyTaskStatus::Agree || status == DailyTaskStatus::Reward; }
    static std::span<const rt::FieldRule> FieldRules();
    DESCRIBE(DailyTask, (), questID, index, message, type, itemID, count, countFact, status, reward)
};

struct DailyItem {
    ItemName item{};
    std::vector<int> counts;
    std::string where;        // it is found: the end of the term "Quest_popup/DailyWhere_..."
    int level = 0;            // of the player, from which he can come by it
    ItemName takes = kNoItem; // the furniture without which he can't
    DESCRIBE(DailyItem, (), item, counts, where, level, takes)
};

struct DailyKind {
    std::string name, message;
    DailyTaskType type = DailyTaskType::CollectItems;
    int reward = 0;
    bool rare = false; // too rare to be found in a day: it lies in a box of each place where he goes
    std::vector<DailyItem> items;
    DESCRIBE(DailyKind, (), name, message, type, reward, rare, items)

    int Size() const; // entries
    std::vector<int> EntriesFor(int level) const;
    DailyTask Task(int index, int entry) const; // index: its place in the list of tasks
};

struct DailyTables {
    std::vector<DailyKind> kinds; // the first one is for beginners
    DESCRIBE(DailyTables, (), kinds)
    static const DailyTables& Get();
    std::string WhereToFind(ItemName item) const; // "" if it isn't told
    bool IsRare(ItemName item) const;
};

} // namespace game
