/*
 * Shows one recipe in a list and passes the choice of it on to the crafting window. Show has to
 * come before Repaint, which reads the stored blueprint without a check, while Choose does nothing
 * until there is one.
 */
#include "crafting/recipe_row.hpp"

#include "crafting/crafting_window_standard.hpp"
#include "crafting/learning.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"

namespace game {

REGISTER_COMPONENT(RecipeRow)

void RecipeRow::Show(const CraftingBlueprint& blueprint) {
    blueprint_ = &blueprint;
    icon->sprite = ItemManager::database()[blueprint.resultItems.front().item].icon;
}

void RecipeRow::Repaint(bool selected) {
    const bool reachable = IsReachable(*blueprint_);
    const float alpha = reachable ? 1 : 0.65f;
    blueprintName->SetText(blueprint_->nameLocalize());
    blueprintName->colour.a = alpha;
    icon->colour = {alpha, alpha, alpha, alpha};
    mark->object->SetActive(reachable && !IsLearned(*blueprint_));
    // Both texts share one field: at level 8, a recipe with accessLevel 12 shows the lock and 12,
    // and from level 12 on it is blank.
    level->SetText(reachable ? "" : "<icon=lock> " + std::to_string(blueprint_->accessLevel));
    chosen->object->SetActive(selected);
}

void RecipeRow::Choose() {
    if (CraftingWindowStandard::Instance && blueprint_)
        CraftingWindowStandard::Instance->SetCraftingBlueprint(*blueprint_);
}

} // namespace game
