/*
 * Finds a tool to make first when something nearby that a step lacks can't be gathered without
 * one. FindFirstTool goes from the lacking thing to the instrument it requires and on to a recipe
 * by hand; ToMake then tells whether to gather parts, fetch them from a box or craft.
 */
#include "quests/story/first_tool.hpp"

#include "core/the_hero.hpp"
#include "crafting/learning.hpp"
#include "hero/hero_tools.hpp"
#include "items/crafting_blueprint.hpp"
#include "quests/story/nearby.hpp"

#include <algorithm>

namespace game {

static FirstTool ToMake(const CraftingBlueprint& recipe, const MiaQuest& step) {
    Needs parts;
    for (const ItemAmountRow& row : recipe.requiredItems)
        parts[row.item] += row.amount;
    const auto [lacking, stored] = Split(parts);
    // A single part that can't be gathered nearby rules the tool out, so the player isn't sent
    // after half of it.
    if (std::ranges::any_of(lacking, [&](const auto& need) { return !Nearby::Gathered(step, {need}); }))
        return {};
    // Gathering comes before fetching: the box is shown only once nothing is lacking any more.
    if (!lacking.empty())
        return {&recipe, lacking, stored, {Nearby::Gathered(step, lacking)}};
    if (stored.empty())
        return {&recipe, {}, {}, {.button = "Actions/Craft"}};
    rt::Object* box = Nearby::Kept(stored);
    return box ? FirstTool{&recipe, {}, stored, {box}} : FirstTool();
}

FirstTool FindFirstTool(const MiaQuest& step, const Needs& lacking) {
    const auto* tools = TheHero::Get<HeroTools>();
    if (!tools || LacksTool(step) || ToPlace(step))
        return {};
    for (const auto& need : lacking) {
        const rt::Object* thing = Nearby::Gathered(step, {need}, Nearby::Tool::Lacking);
        if (!thing)
            continue;
        // The first tool that can be made wins, in the order of the needs and then of the
        // instruments. An empty result from ToMake only moves the search on.
        for (const RequiredInstrument kind : thing->Get<IInteractable>()->GetRequiredInstruments())
            if (const Instrument* tool = tools->Find(kind))
                if (const CraftingBlueprint* recipe = ByHand(tool->InstrumentBase);
                    recipe && IsReachable(*recipe))
                    if (FirstTool first = ToMake(*recipe, step); first.recipe)
                        return first;
    }
    return {};
}

} // namespace game
