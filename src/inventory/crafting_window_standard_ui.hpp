#pragma once

#include "items/crafting_blueprint.hpp"

namespace game {

// The window of all recipes. None is made yet, so callers ask first whether there is one.
class CraftingWindowStandardUI {
public:
    static inline rt::Ref<CraftingWindowStandardUI> Instance;
    virtual ~CraftingWindowStandardUI() = default;

    bool regenerateBlueprints = false; // what the player knows has changed: list it anew

    // Of all its categories, those that the player could learn or make.
    virtual std::vector<const CraftingBlueprint*> AvailableBlueprints() const = 0;
};

} // namespace game
