#pragma once

#include "quests/guide/still_needed.hpp"

namespace game {

// A place where he isn't, as he left it.
struct PlaceAsLeft {
    Needs inBoxes;
    std::vector<std::string> broken, whole; // what can be, by its _uniqueName; neither: he finds it new
    bool IsKnown() const { return !broken.empty() || !whole.empty(); }
    bool Holds(const Needs& some) const;
};
const PlaceAsLeft& AsLeft(const QuestLocation& place);

Needs AllHere(); // what lies in this place, grows, or is always carried by who lives here

// Of two places in which these lie, the one to search next, and where he has just searched all, if he has.
// Where he is, or goes to, comes first: he would run to and fro between them.
struct SearchGround {
    QuestLocation next, emptied;
};
SearchGround WhereToSearch(const QuestLocation& first, const QuestLocation& second, const Needs& wanted);

} // namespace game
