// What quests want to know of the place where the hero is.
#pragma once

#include "quests/quest_location.hpp"

namespace game {

bool IsHere(const QuestLocation& place);
int LivingEnemies();                        // animals are none
bool IsCleared(const QuestLocation& place); // the hero is there, and no enemy lives

} // namespace game
