// Where in this place a step of the story goes on.
#pragma once

#include "quests/guide/still_needed.hpp"

namespace game {

// He goes to a thing, or presses a button of the HUD. With neither, nothing can be shown here.
struct GoalHere {
    rt::Object* thing = nullptr;
    const char* button = nullptr;
};
GoalHere FindGoalHere(const MiaQuest& step, const Needs& lacking);
// Chooses the raiders' task that he does next, and returns it as a step of the story. It returns none when
// that task can't be told as a step: then the raiders' list leads him.
std::optional<MiaQuest> NextForRaiders(const MiaQuest& step);
rt::Object* WayTo(rt::Object& thing); // The thing itself, or what bars the way to it.
// The box here that holds some of it, or what bars the way to that box. None: no box here does.
rt::Object* WhereItLies(const Needs& lacking);
// Sets the step's source to the place where he should search next. Returned is the place that he has just
// searched to the end, if there is one.
QuestLocation SeekElsewhere(MiaQuest& step, const Needs& lacking);

} // namespace game
