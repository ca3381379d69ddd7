// What the player knows how to make.
#pragma once

#include "runtime/scene/signal.hpp"

namespace game {

struct CraftingBlueprint;
struct CraftingCategory;

// Made by hand anywhere, in the order of the list.
const std::vector<const CraftingCategory*>& HandCategories();
// Of such a category, what can be learned first comes first. What must be found shows when it is found.
std::vector<const CraftingBlueprint*> ListedBlueprints(const CraftingCategory& category);

bool IsFound(const CraftingBlueprint& blueprint);     // or need not be found first
bool IsReachable(const CraftingBlueprint& blueprint); // by the player's level
bool IsLearned(const CraftingBlueprint& blueprint);   // or costs nothing to learn
bool CanMake(const CraftingBlueprint& blueprint);     // once he has the materials: he can learn it at least
// For skill points; false, with a notice, when there are too few.
bool Learn(const CraftingBlueprint& blueprint);
// Forgets all that points were spent on and gives them back, for gold. False: he has too little gold, or
// nothing to forget.
bool ResetLearned();
inline rt::Signal<const std::string&> ResetDecided;        // "Reset", once it is done, or "Cancel"
inline rt::Signal<const CraftingBlueprint&> LearningAsked; // by its button, also with too few points
int CountToLearn();                                        // reachable and not learned yet
bool BringsRecipes(int level);                             // some become reachable with it

} // namespace game
