/*
 * Reckons what a thing costs the hero in seconds of play, and by which recipe it comes cheapest.
 * Reckon first prices what the places yield, then lets recipes undercut these prices, pass after
 * pass, until none falls further. Price and Making read the two maps it fills, so they know
 * nothing before its first call. The list behind Recipes is built once, and one of the maps points
 * into it.
 */
#include "app/ways_to_things.hpp"

#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "crafting/learning.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"

#include <algorithm>

namespace game {

ItemName Recipe::Makes() const {
    return blueprint->resultItems.front().item;
}
int Recipe::Amount() const {
    return static_cast<int>(blueprint->resultItems.front().amount);
}

const std::vector<Recipe>& Recipes() {
    using enum BlueprintCategory;
    using enum ItemName;
    // Built on the first call and not changed afterwards, because recipes_ keeps pointers to its
    // elements.
    static const std::vector<Recipe> all = [] {
        std::vector<Recipe> found;
        for (const CraftingCategory* category : HandCategories())
            for (const CraftingBlueprint& one : category->blueprints)
                if (!one.isFinding && one.playerLearnedBlueprint && !one.resultItems.empty())
                    found.push_back({&one, kNoItem, one.requiredItems});
        for (const auto& [category, station] : {std::pair{CarpentryTable, Furniture_CarpentryTable},
                                                {Bonfire, Furniture_Bonfire},
                                                {MeltingPlant, Furniture_MeltingPlant},
                                                {StoneCutter, Furniture_StoneCutter},
                                                {MedicalTable, Furniture_MedicalTable},
                                                {SewingTable, Furniture_SewingTable},
                                                {WorkbenchNails, Furniture_WorkbenchNails},
                                                {MeatDryer, Furniture_MeatDryer},
                                                {SkinDryer, Furniture_SkinDryer},
                                                {Smithy, Furniture_Smithy}})
            for (const CraftingBlueprint& one : InventoryManager::GetBlueprints(category)) {
                Recipe recipe{&one, station, {}};
                for (const auto& row : one.blueprintLayouts.front().rows) // with the fuel
                    for (const auto& cell : row.columns)
                        if (cell.amount > 0)
                            recipe.materials.push_back({cell.item, static_cast<std::uint32_t>(cell.amount)});
                found.push_back(recipe);
            }
        return found;
    }();
    return all;
}

void WaysToThings::Reckon(const std::map<std::string, Yield>& places, const std::set<ItemName>& stations) {
    prices_.clear();
    recipes_.clear();
    for (const auto& [name, place] : places)
        for (const auto& [item, amount] : place.things) {
            // With a fare of 60, 30 seconds of search and 3 pieces, one costs 60 / 3 + 30 / 3 =
            // 30. Of 12 pieces only 6 share the fare. An item missing from seconds makes at()
            // throw.
            constexpr float batch = 6; // few trips are for one thing only
            const float price = place.fare / std::min(amount, batch) + place.seconds.at(item) / amount;
            // The right side is evaluated first, so Price still finds a new item unknown, not at
            // the 0 that [] inserts.
            prices_[item] = std::min(price, Price(item));
        }
    // A material may get its price from a recipe further down the list, so another pass follows
    // whenever a price fell.
    for (bool cheaper = true; std::exchange(cheaper, false);)
        for (const Recipe& recipe : Recipes()) {
            const float price = PriceOf(recipe, stations);
            // Gains of less than a thousandth don't count: against 100, a price of 99.95 is passed
            // over and 99 is taken. This keeps tiny gains from prolonging the passes.
            if (price >= Price(recipe.Makes()) * 0.999f)
                continue;
            prices_[recipe.Makes()] = price;
            recipes_[recipe.Makes()] = &recipe;
            cheaper = true;
        }
}

float WaysToThings::Price(ItemName item) const {
    const auto known = prices_.find(item);
    return known == prices_.end() ? kNoWay : known->second;
}
const Recipe* WaysToThings::Making(ItemName item) const {
    const auto known = recipes_.find(item);
    return known == recipes_.end() ? nullptr : known->second;
}

// 10 seconds of work and 2 pieces at 20 make 50; if the recipe yields 2, each costs 25.
float WaysToThings::PriceOf(const Recipe& recipe, const std::set<ItemName>& stations) const {
    float price = recipe.blueprint->craftingTimeDuration;
    for (const ItemAmountRow& row : recipe.materials)
        price += Price(row.item) * static_cast<float>(row.amount);
    constexpr float uses = 5; // of what has to be built or learned first
    if (recipe.station != kNoItem && !stations.contains(recipe.station))
        price += Price(recipe.station) / uses;
    // From level 3 to 5 he lacks 700 + 800 points, which adds 1500 * 0.16 / 5 = 48 seconds. At the
    // access level or above it nothing is added.
    for (int level = PlayerState::Instance->LVL; level < recipe.blueprint->accessLevel; ++level)
        price += static_cast<float>(level * 100 + 400) * kPointOfExperience / uses;
    return price / static_cast<float>(recipe.Amount());
}

} // namespace game
