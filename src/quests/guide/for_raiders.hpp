// Where it goes on with the tasks that the raiders have given him.
#pragma once

#include "quests/guide/still_needed.hpp"

namespace game {

struct Task;

bool IsForRaiders(const MiaQuest& step); // The step waits until the tasks that they gave him are done.

// The task wants a thing brought, and
bool Seeks(const Task& task); // he carries too few of it;
bool Wears(const Task& task); // the only one that he has is on his body, where nobody takes it from.
struct TaskWay {
    QuestLocation to{};      // Where the task goes on.
    QuestLocation emptied{}; // The place that he has just searched to the end, if there is one.
    Needs lacking{};         // What he lacks for the thing that he has to make.
};
TaskWay WayFor(const Task& task);
QuestLocation RaidersPlace(); // Where their first task that leads anywhere goes on.
// Seconds until they come to his home for their share of the house to which they have sent him.
std::optional<float> TimeToShare();
// While he carries nothing that would content them: what he fetches for it, his things where he died first.
void TakeShare(Reckoning& has);

// Tells one of their tasks as a step of the story. That works for things that he has to make or to find, and
// for errands of the adventurer's. For all other tasks it returns none.
std::optional<MiaQuest> ToMakeForRaiders(const Task& task, MiaQuest step = {});

} // namespace game
