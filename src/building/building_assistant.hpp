#pragma once

#include "items/crafting_blueprint.hpp"
#include "runtime/scene/ref.hpp"

namespace game {

// Builds up the home base. None is made yet, so callers ask first whether there is one.
class BuildingAssistant {
public:
    static inline rt::Ref<BuildingAssistant> Instance;
    virtual ~BuildingAssistant() = default;
    virtual bool isBuildingMode() const { return false; }                         // the player edits his base
    virtual const CraftingBlueprint* currentBlueprint() const { return nullptr; } // chosen for placing
    virtual void HideBuildingMode() {}
    virtual void
    AutoBuildFurniture(const CraftingBlueprint& blueprint) = 0; // lets the player choose its place
    virtual int GetAllBuldingsCount() const { return 0; }       // what stands in the base
    virtual void ShowBuildingExitLocationPopup() {}             // "build something before you go"
};

} // namespace game
