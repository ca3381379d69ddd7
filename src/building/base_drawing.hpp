// Puts up what a base is made of: the player's own, or somebody else's. Places are local to the container.
#pragma once

#include "building/building_model.hpp"
#include "runtime/scene/object.hpp"

namespace game {

const rt::Object& TemplateOf(const CraftingBlueprint& blueprint); // of what it makes, or throws
// In the middle of its cells.
void StandAt(rt::Object& drawn, const CraftingBlueprint& blueprint, const Cell& cell, float angle,
             const BuildingGrid& grid);
rt::Object& DrawBuilding(const CraftingBlueprint& blueprint, const Cell& cell, float angle,
                         const BuildingGrid& grid, rt::Object* container); // or throws

void DrawRoofs(const BuildingModel& base, const rt::Object& shingle,
               rt::Object& container); // a shingle a cell

} // namespace game
