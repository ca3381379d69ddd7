// What quests want to know of the place where the hero is.
#pragma once

#include "quests/quest_location.hpp"

#include <vector>

namespace game {

class BoxTrigger;

bool IsHere(const QuestLocation& place);
bool IsHunted();                               // somebody is after the hero
int LivingEnemies(std::string_view kind = ""); // of that name, or all; animals are none
bool IsCleared(const QuestLocation& place);    // the hero is there, and no enemy lives
// From now on so many of them live here, if any are at home in this place.
void BringEnough(const std::string& kind, int count);
std::vector<BoxTrigger*> Boxes(); // where a thing can lie: none that somebody carries or has left behind

} // namespace game
