/*
 * Decides whether a pickaxe or an axe should come before the resources a step lacks.
 * FindFirstTool() goes through the tools in order, prefers one that lies in a box of his, and
 * otherwise has ToMake() work out the next move towards crafting it. A result without a recipe
 * from ToMake() sends the search on to the next tool.
 */
#include "quests/guide/first_tool.hpp"

#include "core/game_scenes.hpp"
#include "core/item_names.hpp"
#include "crafting/learning.hpp"
#include "items/crafting_blueprint.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/guide/recipes.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/scene/scene_change.hpp"

#include <algorithm>

namespace game {

static FirstTool ToMake(const CraftingBlueprint& recipe, const MiaQuest& step) {
    const bool atHome = rt::ActiveSceneName() == GameScenes::home;
    const auto isHere = [&](const auto& need) { return Nearby::Gathered(step, {need}) != nullptr; };
    Needs parts;
    for (const ItemAmountRow& row : recipe.requiredItems)
        parts[row.item] += row.amount;
    auto [lacking, stored, taken] = Split(parts);
    if (std::ranges::any_of(taken, &Kept::IsFarAway) || !std::ranges::all_of(lacking, isHere))
        return {};
    if (!atHome) { // what lies there serves there alone
        // The copy has to come before the erase, or the parts that can be gathered here would be
        // lost from both lists.
        std::ranges::copy_if(stored, std::inserter(lacking, lacking.end()), isHere);
        std::erase_if(stored, isHere);
    }
    if (!lacking.empty())
        return {&recipe, lacking, stored, {Nearby::Gathered(step, lacking)}};
    if (stored.empty())
        return {&recipe, {}, {}, {.button = "Actions/Craft"}};
    if (!atHome)
        return {&recipe, {}, stored, {Nearby::WayOut()}, true};
    rt::Object* box = Nearby::HisWith(stored);
    return box ? FirstTool{&recipe, {}, stored, {box}} : FirstTool();
}

FirstTool FindFirstTool(const MiaQuest& step, const Needs& lacking) {
    using enum ItemName;
    if (LacksTool(step) || ToPlace(step))
        return {};
    struct Tool {
        ItemName item;
        MiaQuestCheckItems kind;
        std::vector<ItemName> yields;
    };
    static const std::vector<Tool> tools{
        {Weapons_StonePickaxe, MiaQuestCheckItems::Pickaxe, {Resources_IronOre, Resources_Limestone}},
        {Weapons_StoneAxe, MiaQuestCheckItems::Axe, {Resources_PineLogs}}};
    FirstTool later;
    for (const auto& [item, kind, yields] : tools) {
        if (std::ranges::none_of(yields, [&](ItemName one) { return lacking.contains(one); }) ||
            HasAlready(kind))
            continue;
        const Needs kept = ToolInBox(kind);
        // No recipe is set here; the filled stored is what makes IsFirst() true.
        if (rt::Object* box = kept.empty() ? nullptr : Nearby::HisWith(kept))
            return {nullptr, {}, kept, {box}};
        if (const CraftingBlueprint* recipe = ByHand(item); recipe && IsReachable(*recipe)) {
            if (FirstTool first = ToMake(*recipe, step); first.recipe)
                return first;
            // Noted but not returned, since the next tool may still work out: with ore and logs
            // lacking and no way to make the pickaxe, the axe can be returned. If both get here,
            // the axe's name remains, as the last one noted.
            later.item = item;
        }
    }
    return later;
}

} // namespace game
