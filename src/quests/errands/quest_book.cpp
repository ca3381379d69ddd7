/*
 * Keeps a numbered list of tasks in step with the player prefs: one part reads progress and drawn
 * places back, one writes whole tasks out, and the rest move a single task through its statuses.
 * SetStatus and SetProgress change the task in memory, then the store, then raise Quest::Changed,
 * so a listener finds both up to date. The deadline lives only in the store, under the Time key.
 * RestoreProgress goes over the list as it stands, so that has to be filled first.
 */
#include "quests/errands/quest_book.hpp"

#include "core/difficulty_type.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/saving.hpp"
#include "quests/errands/quest.hpp"
#include "quests/errands/quest_date.hpp"
#include "quests/errands/quest_keys.hpp"
#include "quests/errands/quest_tables.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

static std::string Key(const char* field, int number) {
    return fmt::format("Quest{}_{}", field, number);
}

int QuestBook::Running() const {
    return static_cast<int>(std::ranges::count_if(taskList, &Task::Running));
}

// --- how it is kept

void QuestBook::RestoreProgress() {
    for (const int number : Numbers()) {
        Task& task = (*this)[number];
        const int status = PlayerPrefsExtend::GetInt(Key("Status", number), static_cast<int>(task.status));
        // A stored number outside the enum leaves the status the list was built with, so the cast
        // yields only values of QuestStatus.
        if (status >= 0 && status <= static_cast<int>(QuestStatus::Success))
            task.status = static_cast<QuestStatus>(status);
        task.countFact = PlayerPrefsExtend::GetIntWithin(Key("CountFact", number), 0, 0, task.count);
    }
}

bool QuestBook::RestoreDrawn(int number) {
    const QuestTables& tables = QuestTables::Get();
    const auto scene = PlayerPrefsExtend::GetString(Key("Scene", number));
    const auto difficulty = static_cast<DifficultyType>(PlayerPrefsExtend::GetInt(Key("Difficulty", number)));
    const auto place = std::ranges::find_if(tables.locations, [&](const QuestLocation& known) {
        return known.scene == scene && known.difficulty == difficulty;
    });
    const QuestThing thing{static_cast<ItemName>(PlayerPrefsExtend::GetInt(Key("Item", number))),
                           PlayerPrefsExtend::GetInt(Key("Blueprint", number))};
    // Place and thing are assigned only after both were found in the tables, so false leaves the
    // task untouched. Scene and difficulty must match in the same entry, and the title comes from
    // the table, not the store.
    if (place == tables.locations.end() || std::ranges::find(tables.items, thing) == tables.items.end())
        return false;
    (*this)[number].location = *place;
    (*this)[number].item = thing;
    return true;
}

void QuestBook::SaveQuestList() const {
    for (const int number : Numbers())
        SaveQuest(number);
}

// The deadline is not among these fields, so saving the list doesn't move it.
void QuestBook::SaveQuest(int number) const {
    const Task& task = (*this)[number];
    const bool anywhere = task.location.scene.empty();
    const auto value = [number](const char* field, auto n) {
        PlayerPrefsExtend::SetInt(Key(field, number), static_cast<int>(n));
    };
    const auto text = [number](const char* field, const std::string& said) {
        PlayerPrefsExtend::SetString(Key(field, number), said);
    };
    value("Type", task.type);
    text("Message", task.message);
    text("MessageShort", task.messageShort);
    text("Location", task.location.title);
    text("Scene", task.location.scene);
    value("Difficulty", anywhere ? DifficultyType::Easy : task.location.difficulty);
    value("Item", task.item.index);
    value("Blueprint", task.item.blueprint);
    value("Status", task.status);
    value("Stater", task.stater);
    value("Count", task.count);
    value("CountFact", task.countFact);
}

// --- what happens to one

void QuestBook::AgreeQuest(int number) {
    const PlayerPrefsExtend::OneCommit together;
    kQuestActive.Set(true);
    // The deadline goes in before the status, since SetStatus raises Changed and a listener may
    // ask SecondsLeft at once.
    QuestDate::WriteIn(Key("Time", number), kDaysToFinish * kSecondsADay);
    SetStatus(number, QuestStatus::Agree);
    PlayerPrefsExtend::Save();
}

void QuestBook::SetStatus(int number, QuestStatus status) {
    (*this)[number].status = status;
    PlayerPrefsExtend::SetInt(Key("Status", number), static_cast<int>(status));
    Quest::Changed();
}

void QuestBook::SetProgress(int number, int done) {
    (*this)[number].countFact = done;
    PlayerPrefsExtend::SetInt(Key("CountFact", number), done);
    Quest::Changed();
}

void QuestBook::Finish(int number) {
    // Zero goes only into the store while countFact stays in memory: a task finished at 3 still
    // shows 3, and GiveBack or the next RestoreProgress reads 0.
    PlayerPrefsExtend::SetInt(Key("CountFact", number), 0);
    SetStatus(number, QuestStatus::Success);
}

void QuestBook::GiveBack(int number) {
    (*this)[number].countFact = PlayerPrefsExtend::GetInt(Key("CountFact", number));
    QuestDate::Forget(Key("Time", number));
    SetStatus(number, QuestStatus::In);
}

std::optional<double> QuestBook::SecondsLeft(int number) const {
    constexpr double week = kDaysToFinish * kSecondsADay;
    // A deadline more than 7 days ahead is cut to 3.5: accept, set the clock back one day, and the
    // 8 days found become 3.5.
    return QuestDate::SecondsLeft(Key("Time", number), week, week / 2);
}

} // namespace game
