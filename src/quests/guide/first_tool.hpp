#pragma once

#include "quests/guide/goal_here.hpp"

namespace game {

// What he makes, or takes from his box, before he goes elsewhere for ore, stones or logs: the tool for them.
struct FirstTool {
    const CraftingBlueprint* recipe = nullptr; // none: he has the tool, or can't make it yet
    Needs lacking, stored;                     // for it: found here, all of it, and ready at home
    GoalHere here;
    bool atHome = false;     // only there he has all for it
    ItemName item = kNoItem; // he can't make this one here
    bool IsFirst() const { return recipe || !stored.empty(); }
};
FirstTool FindFirstTool(const MiaQuest& step, const Needs& lacking);

} // namespace game
