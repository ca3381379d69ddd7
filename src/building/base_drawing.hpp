// Puts up what a base is made of: the player's own, or somebody else's. Places are local to the container.
#pragma once

#include "building/building_model.hpp"
#include "runtime/scene/world.hpp"

namespace game {

const rt::Object& TemplateOf(const CraftingBlueprint& blueprint); // of what it makes, or throws
// In the middle of its cells.
void StandAt(rt::Object& drawn, const CraftingBlueprint& blueprint, const Cell& cell, float angle,
             const BuildingGrid& grid);
rt::Object& DrawBuilding(const CraftingBlueprint& blueprint, const Cell& cell, float angle,
                         const BuildingGrid& grid, rt::Object* container); // or throws

// The same objects in the same places; `copy` takes over what is wanted of each. What can be built may hold
// boxes and machines, and these must not start before they stand.
template<class Copy> void CopyObjects(const rt::Object& from, rt::Object& to, const Copy& copy) {
    copy(from, to);
    for (const rt::Object* child : from.Children())
        if (child->ActiveSelf()) {
            rt::Object& part = rt::Create(child->Name(), &to);
            part.transform.SetLocal(child->transform.LocalPosition(), child->transform.LocalRotation(),
                                    child->transform.LocalScale());
            CopyObjects(*child, part, copy);
        }
}

void DrawRoofs(const BuildingModel& base, const rt::Object& shingle,
               rt::Object& container); // a shingle a cell

} // namespace game
