// Where in this place a step of the story goes on.
#pragma once

#include "quests/story/still_needed.hpp"

namespace game {

struct Task;

extern const QuestLocation kHome;

struct GoalHere { // a thing to go to, or a button of the HUD to press; neither: nothing can be shown
    rt::Object* thing = nullptr;
    const char* button = nullptr;
};
GoalHere FindGoalHere(const MiaQuest& step, const Needs& lacking);
bool IsForRaiders(const MiaQuest& step); // it waits until the tasks that they gave him are done
// One of their tasks as a step of the story: what they want made, or brought and he hasn't got, or an errand
// of the adventurer's; none: it is none of these.
std::optional<MiaQuest> ToMakeForRaiders(const Task& task, MiaQuest step = {});
// That of all their tasks whose turn it is; none: it is another one's.
std::optional<MiaQuest> NextForRaiders(const MiaQuest& step);
rt::Object* WhereItLies(const Needs& lacking); // a box here, or what bars the way to it; none: elsewhere
// Leads it to the place of the adventurer's errand, or one of those where its things are found; returned: the
// other, if that holds no more of them.
QuestLocation SeekElsewhere(MiaQuest& step, const Needs& lacking);

} // namespace game
