#pragma once

#include "quests/guide/still_needed.hpp"

namespace game {

// What lay in his boxes and stations when he last left home: elsewhere the story doesn't ask him for what he
// has there.
Needs LeftAtHome();

// The step's station stands in another place, which may have become new since he was there.
Needs LeftInStation(const MiaQuest& step); // none while he is there
bool IsMended(const MiaQuest& step);

Needs AllHere(); // what lies in this place, grows, or is always carried by who lives here

// Of two places in which these lie, the one to search next, and where he has just searched all, if he has.
// Where he is, or goes to, comes first: he would run to and fro between them.
struct SearchGround {
    QuestLocation next, emptied;
};
SearchGround WhereToSearch(const QuestLocation& first, const QuestLocation& second, const Needs& wanted);

} // namespace game
