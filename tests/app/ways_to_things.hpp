// What a player would do for a thing: look for it where he has seen such things, or make it, whichever costs
// him less. Prices are seconds of play.
#pragma once

#include "core/item_name.hpp"

#include <map>
#include <set>
#include <vector>

namespace game {

struct CraftingBlueprint;

using Amounts = std::map<ItemName, float>;

// What a visit of a place yields, and how long he is busy there with all that may hold such a thing.
struct Yield {
    Amounts things, seconds;
    float fare = 0; // there and back
};

struct Recipe {
    const CraftingBlueprint* blueprint;
    ItemName station; // kNoItem: made by hand
    std::vector<ItemAmountRow> materials;
    ItemName Makes() const;
    int Amount() const;
};

const std::vector<Recipe>& Recipes(); // all that a hero can make

class WaysToThings {
public:
    static constexpr float kNoWay = 1e8f;
    static constexpr float kPointOfExperience = 0.16f; // by felling trees

    void Reckon(const std::map<std::string, Yield>& places, const std::set<ItemName>& stations);
    float Price(ItemName item) const;
    const Recipe* Making(ItemName item) const; // none: it is found

private:
    float PriceOf(const Recipe& recipe, const std::set<ItemName>& stations) const;

    Amounts prices_;
    std::map<ItemName, const Recipe*> recipes_;
};

} // namespace game
