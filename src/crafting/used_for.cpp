// Below a material: what it is for, and where it comes from.
#include "core/player_state.hpp"
#include "core/skills_state.hpp"
#include "crafting/learning.hpp"
#include "crafting/sources_of.hpp"
#include "inventory/info_box.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <limits>

namespace game {
using namespace rt;

namespace {

constexpr std::size_t kNamed = 3; // things made of it

struct Use {
    // Points into the item database's own list and copies nothing, so a Use is meant to be read at
    // once and not kept.
    const CraftingBlueprint* recipe;
    int steps; // until he can make it: 0 now, 1 once learned, then level by level, last what he must find
};

// The smaller the result, the sooner he can make it. A learned recipe gives 0 and a reachable one
// 1, from the bool turned into a number. One out of reach at level 5 gives 1 + 5 = 6, and one not
// yet found gives the largest int, which puts it last.
int StepsTo(const CraftingBlueprint& recipe) {
    if (!IsFound(recipe))
        return std::numeric_limits<int>::max();
    return IsReachable(recipe) ? !IsLearned(recipe) : 1 + recipe.accessLevel;
}

bool MakesThings(const CraftingCategory& category) { // others swap or mend them
    using enum BlueprintCategory;
    return category.ID != static_cast<int>(Trader) && category.ID != static_cast<int>(Quest) &&
           category.ID != static_cast<int>(Repair);
}

// Callers read resultItems.front() right after this check, which is sound because an empty result
// list fails here. Keep it first in their conditions.
bool IsInUse(const CraftingBlueprint& recipe) {
    return !recipe.retired && !recipe.resultItems.empty();
}

std::vector<Use> UsesOf(ItemName item) {
    std::vector<Use> uses;
    for (const CraftingCategory& category : ItemManager::database().craftingCategories) {
        if (!MakesThings(category))
            continue;
        // A recipe whose first result is the item itself is left out: that would name a thing as
        // being for itself.
        for (const CraftingBlueprint& recipe : category.blueprints)
            if (IsInUse(recipe) && recipe.resultItems.front().item != item &&
                std::ranges::find(recipe.requiredItems, item, &ItemAmountRow::item) !=
                    recipe.requiredItems.end())
                uses.push_back({&recipe, StepsTo(recipe)});
    }
    // Stable, so recipes with equal steps keep the order of the database.
    std::ranges::stable_sort(uses, {}, &Use::steps);
    return uses;
}

// The first recipe of that category which asks for the item, or null. The enum's value is used as
// a position in craftingCategories, so the list must keep the enum's order; MakesThings compares
// IDs instead.
const CraftingBlueprint* AskedFor(ItemName item, BlueprintCategory by) {
    const auto& recipes = ItemManager::database().craftingCategories[static_cast<std::size_t>(by)].blueprints;
    const auto found = std::ranges::find_if(recipes, [item](const CraftingBlueprint& recipe) {
        return std::ranges::find(recipe.requiredItems, item, &ItemAmountRow::item) !=
               recipe.requiredItems.end();
    });
    return found == recipes.end() ? nullptr : &*found;
}

std::string UsedFor(const ItemDefinition& item) {
    // An item that teaches a blueprint he has already learned says just that, and its uses are not
    // gathered.
    if (SkillsState::Instance && SkillsState::Instance->WasLearnedFoundingBlueprint(item.learnsBlueprint))
        return Locale::TextOr("Inventory_Popup/BlueprintHasBeenLearned_Label", "");
    const ItemName name = item.ID;
    std::vector<std::string> names;
    // The uses come nearest first, so the names kept are of what he can make soonest. Two recipes
    // with the same localized name count once, and the next different one takes the free place.
    for (const Use& use : UsesOf(name)) {
        std::string made = use.recipe->nameLocalize();
        if (names.size() < kNamed && std::ranges::find(names, made) == names.end())
            names.push_back(std::move(made));
    }
    // Recipes go before the fire: with three names already there, fuel is not mentioned.
    if (item.fuel && names.size() < kNamed)
        names.push_back(Locale::TextOr("Bag/Fire", "fire"));
    if (item.category && item.category->name == "Tuning")
        names.push_back(Locale::TextOr("Bag/Tuning", "your motorcycle"));
    if (const auto* repair = AskedFor(name, BlueprintCategory::Repair); repair && names.size() < kNamed)
        names.push_back(
            Locale::TextOr(repair->customName.empty() ? "Bag/Repairs" : repair->customName, "repairs"));
    // Swaps and errands are a last resort, named when nothing above gave a name.
    if (names.empty() &&
        (AskedFor(name, BlueprintCategory::Trader) || AskedFor(name, BlueprintCategory::Quest)))
        names.push_back(Locale::TextOr("Bag/Swaps", "swaps and errands"));
    std::string all;
    for (const std::string& one : names)
        all += (all.empty() ? "" : ", ") + one;
    if (!all.empty())
        return Locale::TextOr("Bag/UsedFor", "Used for:") + " " + all;
    // Nothing to name: trash is said to be for selling, and anything else gets an empty text,
    // which UseAndSource leaves out.
    return item.category && item.category->name == "Trash" ? Locale::TextOr("Bag/OnlyToSell", "Only to sell")
                                                           : "";
}

// For a recipe of level 5, a player at level 4 reads that it comes later, and one at level 5 reads
// the plain text. Without a PlayerState the plain text is used too.
std::string ByHand(int level) { // from which he can learn it
    return PlayerState::Instance && PlayerState::Instance->LVL < level
               ? Locale::Fill(
                     Locale::TextOr("Bag/ByHandLater", "your own hands from level {[level]} (Craft)"),
                     "level", std::to_string(level))
               : Locale::TextOr("Bag/ByHand", "your own hands (Craft)");
}

std::string Station(const CraftingCategory& station) { // and where it stands, if he can't build one at home
    const std::string where = Locale::TextOr("Crafting_Category_At/" + station.name, "");
    return station.nameLocalize() + (where.empty() ? "" : " " + where);
}

} // namespace

std::string SourcesOf(const ItemDefinition& item) {
    const ItemName name = item.ID;
    // A written source for this item, if the texts have one, stands before the crafting source.
    // With neither, the result is empty.
    std::string all = Locale::TextOr("Items_From/Item_" + std::to_string(NumberOf(item.ID)), "");
    for (const CraftingCategory& category : ItemManager::database().craftingCategories) {
        if (!MakesThings(category))
            continue;
        // The recipe must be one he has found, so the card does not give away a recipe still
        // hidden from him. As in UsesOf, the first result is what counts.
        const auto recipe = std::ranges::find_if(category.blueprints, [name](const CraftingBlueprint& one) {
            return IsInUse(one) && IsFound(one) && one.resultItems.front().item == name;
        });
        if (recipe == category.blueprints.end())
            continue;
        // Compared by address, so HandCategories must point at the database's own categories and
        // not at copies of them.
        const bool byHand = std::ranges::find(HandCategories(), &category) != HandCategories().end();
        all += (all.empty() ? "" : ", ") + (byHand ? ByHand(recipe->accessLevel) : Station(category));
        // One crafting source is enough: the first category with a fitting recipe wins, in the
        // order of the database.
        break;
    }
    return all;
}

namespace {

std::string UseAndSource(const ItemDefinition& item) {
    const std::string use = UsedFor(item), sources = SourcesOf(item);
    return sources.empty() ? use
                           : use + (use.empty() ? "" : "\n") +
                                 Locale::TextOr("Bag/ComesFrom", "Comes from:") + " " + sources;
}

// The bool is there to have the call made while globals are initialised, so that the item card
// gets its answer from UseAndSource without anyone calling this file.
const bool uses = ItemCard::UsedFor.Answer(UseAndSource);

} // namespace

} // namespace game
