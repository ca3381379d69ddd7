// What the traders can have on offer.
#include "core/player_state.hpp"
#include "core/shops_state.hpp"
#include "core/skills_state.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"
#include "trade/deal.hpp"

namespace game {

namespace {

float Price(const ItemDefinition& item, const char* stat) {
    const StatDecorator* price = item.FindStat(stat);
    return price ? price->floatValue() : 0;
}

bool Sells(Seller seller, const ItemDefinition& item) {
    if (!item.isSellable)
        return false;
    if (SkillsState::Instance && SkillsState::Instance->WasLearnedFoundingBlueprint(item.learnsBlueprint))
        return false; // he could only throw it away
    if (seller == Seller::ReputationShop)
        return static_cast<int>(Price(item, StatNames::ReputationCoins)) > 0;
    return Price(item, StatNames::Coins) > 0 && !(item.category && item.category->name == "Trash");
}

const bool known = ShopsState::Wares.Answer([](Seller seller) {
    std::vector<int> wares;
    if (seller == Seller::Trader) {
        // The finer things take days to find: the story doesn't wait for them.
        const float level = PlayerState::Instance && !Deal::Awaited() ? PlayerState::Instance->LVL : 0;
        const auto& categories = ItemManager::database().craftingCategories;
        const auto index = static_cast<std::size_t>(BlueprintCategory::Trader);
        if (index < categories.size())
            for (const CraftingBlueprint& offer : categories[index].blueprints)
                if (static_cast<float>(offer.accessLevel) <= level) // a beginner has none of the finer things
                    wares.push_back(offer._ID);
        return wares;
    }
    for (const ItemDefinition& item : ItemManager::database().items)
        if (Sells(seller, item))
            wares.push_back(static_cast<int>(item.ID));
    return wares;
});

} // namespace

} // namespace game
