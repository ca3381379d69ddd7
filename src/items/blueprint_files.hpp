// Recipes as content/blueprints/CATEGORY.json lists them, a line each:
//
//   {
//       "rows": 2, "cols": 2, "fuels": ["Resources_PineLogs", "Resources_Charcoal"],
//       "blueprints": [
//           {"_ID": 700, "makes": {"Food_Steak": 1}, "from": {"Food_Meat": 1}, "seconds": 60, "fuel": 1}
//       ]
//   }
//
// In a category with "rows" the materials lie in the cells in their order. "fuel" adds so many units of any
// of the "fuels" in cell 1, or in "fuelCell": a layout each. "needs": {"HP": 30} asks for stats. "all" holds
// for every recipe of its file. All other members are the fields of CraftingCategory and CraftingBlueprint.
//
// Saved games and content know a recipe by its _ID: no two have the same, and none ever changes.
#pragma once

#include <string>
#include <vector>

namespace game {

class ItemDatabase;

// Needs the items and stats. Each fault is a line with file and place, and the rest is read.
std::vector<std::string> ReadBlueprints(ItemDatabase& database);

} // namespace game
