// What the guide says: it decides nothing, and asks for nothing beyond what was decided.
#pragma once

#include "quests/guide/next_goal.hpp"

namespace game {

std::string TextOf(const NextGoal& goal);
std::string Missing(const Needs& lacking); // ". Missing: Cloth 24"; "": nothing

} // namespace game
