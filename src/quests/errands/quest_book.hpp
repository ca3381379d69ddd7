#pragma once

#include "quests/errands/quest_tables.hpp"

#include <optional>

namespace game {

// All quests of the adventurer and the raiders in one list, and how it is kept: each field of each quest has
// a key of its own that ends with the quest's position.
class QuestBook {
public:
    static constexpr int k = 20;                // the first ones are the adventurer's
    static constexpr double kDaysToFinish = 7;  // of an accepted quest
    static constexpr double kDaysOfPause = 0.5; // until the adventurer thinks of something new

    std::vector<Task> taskList;

    Task& operator[](int index) { return taskList.at(static_cast<std::size_t>(index)); }
    const Task& operator[](int index) const { return taskList.at(static_cast<std::size_t>(index)); }
    int Size() const { return static_cast<int>(taskList.size()); }

    void Open();            // as it was left, or a new one
    void CreateQuestList(); // new errands; what was done for the raiders stays
    void SaveQuestList() const;

    void AgreeQuest(int index); // accepted: a week is left for it
    void FindThing(int index);  // the hero has it: what follows on this quest can be given from now on
    void SetStatus(int index, QuestStatus status);
    void SetProgress(int index, int done);
    void Finish(int index);   // the list goes on showing how much was done
    void GiveBack(int index); // it can be given again
    std::optional<double> SecondsLeft(int index) const;

private:
    void GetQuestList();
    void SaveQuest(int index) const;
    void AddRaidersQuests();
};

} // namespace game
