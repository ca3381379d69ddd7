// Where in this place a step of the story goes on.
#pragma once

#include "quests/guide/still_needed.hpp"

namespace game {

struct GoalHere { // a thing to go to, or a button of the HUD to press; neither: nothing can be shown
    rt::Object* thing = nullptr;
    const char* button = nullptr;
};
GoalHere FindGoalHere(const MiaQuest& step, const Needs& lacking);
// Of the raiders' tasks the one whose turn it is, as a step of the story; none: it is no such task's turn.
std::optional<MiaQuest> NextForRaiders(const MiaQuest& step);
rt::Object* WayTo(rt::Object& thing);          // itself, or what bars the way to it; none: no way leads there
rt::Object* WhereItLies(const Needs& lacking); // a box here, or what bars the way to it; none: elsewhere
// Leads it to the place of the adventurer's errand, or one of those where its things are found; returned: the
// other, if that holds no more of them.
QuestLocation SeekElsewhere(MiaQuest& step, const Needs& lacking);

} // namespace game
