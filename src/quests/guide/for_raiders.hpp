// Where it goes on with the tasks that the raiders have given him.
#pragma once

#include "quests/guide/still_needed.hpp"

namespace game {

struct Task;

bool IsForRaiders(const MiaQuest& step); // it waits until the tasks that they gave him are done

bool Seeks(const Task& task); // it wants a thing brought, and he carries too few of it
struct TaskWay {
    QuestLocation to{}, emptied{}; // the latter where he has just searched all
    Needs lacking{};               // for what he has to make
};
TaskWay WayFor(const Task& task);
QuestLocation RaidersPlace(); // where the first of their tasks leads that leads anywhere

// One of their tasks as a step of the story: what they want made, or brought and he hasn't got, or an errand
// of the adventurer's; none: it is none of these.
std::optional<MiaQuest> ToMakeForRaiders(const Task& task, MiaQuest step = {});

} // namespace game
