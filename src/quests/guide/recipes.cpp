#include "quests/guide/recipes.hpp"

#include "crafting/learning.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"

#include <algorithm>
#include <array>

namespace game {

namespace {

constexpr std::array kStations{BlueprintCategory::CarpentryTable, BlueprintCategory::MeltingPlant,
                               BlueprintCategory::MedicalTableLaboratory, BlueprintCategory::Bonfire};

const CraftingCategory& ListOf(BlueprintCategory station) {
    return ItemManager::database().craftingCategories[static_cast<std::size_t>(station)];
}

const CraftingBlueprint* In(const CraftingCategory& category, ItemName item) {
    const auto makes = [item](const CraftingBlueprint& recipe) {
        return !recipe.isFinding && !recipe.resultItems.empty() && recipe.resultItems.front().item == item;
    };
    const auto found = std::ranges::find_if(category.blueprints, makes);
    return found == category.blueprints.end() ? nullptr : &*found;
}

bool FromRubbish(const CraftingBlueprint& recipe) { // the fuel aside, which comes last
    if (recipe.requiredItems.empty())
        return false;
    const ItemCategory* category = ItemManager::database()[recipe.requiredItems.front().item].category;
    return category && category->name == "Trash";
}

} // namespace

const CraftingBlueprint* ByHand(ItemName item) {
    for (const CraftingCategory* category : HandCategories())
        if (const CraftingBlueprint* recipe = In(*category, item))
            return recipe;
    return nullptr;
}

const CraftingBlueprint* Made(ItemName item) {
    if (const CraftingBlueprint* recipe = ByHand(item))
        return CanMake(*recipe) ? recipe : nullptr;
    for (const BlueprintCategory station : StationsFor(item))
        if (const CraftingBlueprint* recipe = In(ListOf(station), item))
            return FromRubbish(*recipe) ? nullptr : recipe;
    return nullptr;
}

std::vector<BlueprintCategory> StationsFor(ItemName product) {
    std::vector<BlueprintCategory> all;
    std::ranges::copy_if(kStations, std::back_inserter(all),
                         [product](BlueprintCategory station) { return In(ListOf(station), product); });
    return all;
}

std::optional<BlueprintCategory> StationFor(const CraftingBlueprint& recipe) {
    for (const BlueprintCategory station : kStations)
        if (std::ranges::any_of(ListOf(station).blueprints,
                                [&](const CraftingBlueprint& one) { return &one == &recipe; }))
            return station;
    return {};
}

std::optional<ItemName> FurnitureOf(BlueprintCategory station) {
    return rt::EnumFrom<ItemName>(std::string("Furniture_") + rt::EnumName(station));
}

} // namespace game
