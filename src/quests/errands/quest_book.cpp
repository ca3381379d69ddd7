#include "quests/errands/quest_book.hpp"

#include "core/location_name.hpp"
#include "core/player_prefs_extend.hpp"
#include "quests/errands/quest_date.hpp"
#include "quests/errands/quest_keys.hpp"
#include "quests/quest.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/log.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

namespace {

std::string Key(const char* field, int index) {
    return fmt::format("Quest{}_{}", field, index);
}

template<class T> const T& Drawn(const std::vector<T>& list, int below) {
    return list.at(static_cast<std::size_t>(Random::Int(0, below)));
}

// An errand by its row, with a place and a thing of its own where the row leaves them open.
Task Errand(int index) {
    const QuestTables& tables = QuestTables::Get();
    const QuestRow& row = tables.adventurer.at(static_cast<std::size_t>(index));
    Task task;
    task.message = fmt::format("Quest_popup/Task_{}", index);
    task.type = row.type;
    task.stater = QuestStarter::Adventurer;
    task.status = row.locked ? QuestStatus::Out : QuestStatus::In;
    const int places =
        row.type == QuestType::Dynamic ? tables.drawnLocations : static_cast<int>(tables.locations.size());
    task.location = row.location < 0 ? Drawn(tables.locations, places)
                                     : tables.locations.at(static_cast<std::size_t>(row.location));
    task.item = row.item < 0 ? Drawn(tables.items, tables.drawnItems)
                             : tables.items.at(static_cast<std::size_t>(row.item));
    return task;
}

Task RaidersQuest(const QuestRow& row, int number) { // from 1; the three before it are of one kind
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
    for (const int place : row.grounds)
        task.grounds.push_back(tables.locations.at(static_cast<std::size_t>(place)));
    return task;
}

QuestStatus StoredStatus(int index, QuestStatus otherwise) {
    const int status = PlayerPrefsExtend::GetInt(Key("Status", index), static_cast<int>(otherwise));
    return status < 0 || status > static_cast<int>(QuestStatus::Success) ? otherwise
                                                                         : static_cast<QuestStatus>(status);
}

// Which place and thing were drawn. False: what is stored is none of this game's.
bool ReadDrawn(Task& task, int index) {
    const QuestTables& tables = QuestTables::Get();
    const auto scene = PlayerPrefsExtend::GetString(Key("Scene", index));
    const auto difficulty = static_cast<DifficultyType>(PlayerPrefsExtend::GetInt(Key("Difficulty", index)));
    const auto place = std::ranges::find_if(tables.locations, [&](const QuestLocation& known) {
        return known.scene == scene && known.difficulty == difficulty;
    });
    const QuestThing thing{static_cast<ItemName>(PlayerPrefsExtend::GetInt(Key("Item", index))),
                           PlayerPrefsExtend::GetInt(Key("Blueprint", index))};
    if (place == tables.locations.end() || std::ranges::find(tables.items, thing) == tables.items.end())
        return false;
    task.location = *place;
    task.item = thing;
    return true;
}

} // namespace

void QuestBook::Open() {
    kQuestActive.Get() ? GetQuestList() : CreateQuestList();
}

void QuestBook::GetQuestList() {
    taskList.clear();
    for (int i = 0; i < k; ++i) {
        Task& task = taskList.emplace_back(Errand(i));
        const QuestStatus status = StoredStatus(i, task.status);
        if (ReadDrawn(task, i)) {
            task.status = status;
            continue;
        }
        Log::Warning("Errand {} is damaged: there is a new one in its place", i);
        if (status == QuestStatus::Success)
            task.status = status;
        SaveQuest(i);
    }
    AddRaidersQuests();
}

void QuestBook::CreateQuestList() {
    const PlayerPrefsExtend::OneCommit together;
    taskList.clear();
    for (int i = 0; i < k; ++i)
        taskList.push_back(Errand(i));
    AddRaidersQuests();
    PlayerPrefsExtend::SetInt("numberAllQuest", Size());
    SaveQuestList();
}

void QuestBook::AddRaidersQuests() {
    int number = -2;
    for (const QuestRow& row : QuestTables::Get().raiders) {
        const int index = Size();
        Task& task = taskList.emplace_back(RaidersQuest(row, number++));
        task.status = StoredStatus(index, task.status);
        task.countFact = PlayerPrefsExtend::GetIntWithin(Key("CountFact", index), 0, 0, task.count);
    }
}

void QuestBook::SaveQuestList() const {
    for (int i = 0; i < Size(); ++i)
        SaveQuest(i);
}

void QuestBook::SaveQuest(int index) const {
    const Task& task = (*this)[index];
    const bool anywhere = task.location.scene.empty();
    const auto number = [index](const char* field, auto value) {
        PlayerPrefsExtend::SetInt(Key(field, index), static_cast<int>(value));
    };
    const auto text = [index](const char* field, const std::string& value) {
        PlayerPrefsExtend::SetString(Key(field, index), value);
    };
    number("Type", task.type);
    text("Message", task.message);
    text("MessageShort", task.messageShort);
    text("Location", task.location.title);
    text("Scene", task.location.scene);
    number("Difficulty", anywhere ? DifficultyType::Easy : task.location.difficulty);
    number("Item", task.item.index);
    number("Blueprint", task.item.blueprint);
    number("Status", task.status);
    number("Stater", task.stater);
    number("Count", task.count);
    number("CountFact", task.countFact);
}

// --- what happens to one

void QuestBook::AgreeQuest(int index) {
    const PlayerPrefsExtend::OneCommit together;
    kQuestActive.Set(true);
    QuestDate::WriteIn(Key("Time", index), kDaysToFinish * QuestDate::kDay);
    if ((*this)[index].stater != QuestStarter::Raiders)
        QuestDate::WriteIn(kQuestNext, kDaysOfPause * QuestDate::kDay);
    SetStatus(index, QuestStatus::Agree);
    PlayerPrefsExtend::Save();
}

void QuestBook::FindThing(int index) {
    SetStatus(index, QuestStatus::TakeItem);
    for (const QuestUnlock& unlock : QuestTables::Get().unlocks)
        if (unlock.found == index)
            SetStatus(unlock.opens, QuestStatus::In);
}

void QuestBook::SetStatus(int index, QuestStatus status) {
    (*this)[index].status = status;
    PlayerPrefsExtend::SetInt(Key("Status", index), static_cast<int>(status));
    Quest::Changed();
}

void QuestBook::SetProgress(int index, int done) {
    (*this)[index].countFact = done;
    PlayerPrefsExtend::SetInt(Key("CountFact", index), done);
    Quest::Changed();
}

void QuestBook::Finish(int index) {
    PlayerPrefsExtend::SetInt(Key("CountFact", index), 0);
    SetStatus(index, QuestStatus::Success);
}

void QuestBook::GiveBack(int index) {
    (*this)[index].countFact = PlayerPrefsExtend::GetInt(Key("CountFact", index));
    QuestDate::Forget(Key("Time", index));
    SetStatus(index, QuestStatus::In);
}

std::optional<double> QuestBook::SecondsLeft(int index) const {
    constexpr double week = kDaysToFinish * QuestDate::kDay;
    return QuestDate::SecondsLeft(Key("Time", index), week, week / 2);
}

} // namespace game
