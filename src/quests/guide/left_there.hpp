#pragma once

#include "quests/guide/still_needed.hpp"

namespace game {

// A place where he isn't, as he left it.
struct PlaceAsLeft {
    Needs inBoxes;
    std::vector<std::string> whole; // The doors, machines and stations there, by _uniqueName.
    bool isKnown = false;           // False: he finds it new, but for what he has mended and lost there.
    bool Holds(const Needs& some) const;
};
const PlaceAsLeft& AsLeft(const QuestLocation& place);

// All that lies in this place, that grows there and he has the tool for, or that its infected always carry.
// At home nothing out of boxes.
Needs AllHere();

// Things lie in two places. This says which of them he searches next. The one where he is, or to which he
// goes, comes first, or he would run to and fro between them.
struct SearchGround {
    QuestLocation next;
    QuestLocation emptied; // The place that he has just searched to the end, if there is one.
};
SearchGround WhereToSearch(const QuestLocation& first, const QuestLocation& second, const Needs& wanted);

// What the first steps take: at home, till he has picked all of it there. It comes back in a day.
QuestLocation WhereItGrows(const Needs& wanted);

} // namespace game
