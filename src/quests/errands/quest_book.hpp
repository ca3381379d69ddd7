#pragma once

#include "quests/errands/task.hpp"

#include <optional>
#include <ranges>

namespace game {

// What one asks of the player, the adventurer or the raiders, and how it is kept: each field of each task has
// a key of its own that ends with the task's number.
class QuestBook {
public:
    static constexpr double kDaysToFinish = 7; // of an accepted task

    explicit QuestBook(int firstNumber) : first_(firstNumber) {}
    std::vector<Task> taskList;

    Task& operator[](int number) { return taskList.at(static_cast<std::size_t>(number - first_)); }
    const Task& operator[](int number) const {
        return taskList.at(static_cast<std::size_t>(number - first_));
    }
    auto Numbers() const { return std::views::iota(first_, first_ + static_cast<int>(taskList.size())); }
    int Running() const;

    void RestoreProgress();        // of all tasks
    bool RestoreDrawn(int number); // its place and thing; false: what is stored is none of this game's
    void SaveQuestList() const;
    void SaveQuest(int number) const;

    void AgreeQuest(int number); // accepted: a week is left for it
    void SetStatus(int number, QuestStatus status);
    void SetProgress(int number, int done);
    void Finish(int number);   // the list goes on showing how much was done
    void GiveBack(int number); // it can be given again
    std::optional<double> SecondsLeft(int number) const;

private:
    int first_;
};

} // namespace game
