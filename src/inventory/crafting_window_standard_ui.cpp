/*
 * Connects the crafting window to SkillsState through the initialisers of two constants, so both
 * handlers exist before any window does and have to test Instance. One counts recipes, the other
 * marks the window's list for rebuilding.
 */
#include "inventory/crafting_window_standard_ui.hpp"

#include "core/game_manager.hpp"

#include <algorithm>

namespace game {

namespace {

const bool counted = SkillsState::GetCountBlueprintsNotLearning.Answer([] {
    if (!CraftingWindowStandardUI::Instance || !GameManager::Instance)
        return 0;
    const GameManager& hub = *GameManager::Instance;
    const auto available = CraftingWindowStandardUI::Instance->AvailableBlueprints();
    // At LVL 5 a recipe with accessLevel 5 and accessPoints 2 counts until it has its points.
    return static_cast<int>(std::ranges::count_if(available, [&](const CraftingBlueprint* blueprint) {
        return blueprint->accessLevel <= hub.LVL && blueprint->accessPoints > 0 &&
               !hub.HasBlueprintPoints(blueprint->_ID);
    }));
});

const int found = SkillsState::BlueprintFound.Add([](int) {
    if (CraftingWindowStandardUI::Instance)
        CraftingWindowStandardUI::Instance->regenerateBlueprints = true;
});

} // namespace

} // namespace game
