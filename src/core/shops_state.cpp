#include "core/shops_state.hpp"

#include "core/game_manager.hpp"
#include "core/player_prefs_extend.hpp"
#include "items/item_database.hpp"
#include "runtime/math/random.hpp"

#include <algorithm>

namespace game {

namespace {

constexpr int kSlots = 8;

template<class Sells> NumberPairs Draw(Sells sells) {
    std::vector<int> pool;
    for (const ItemDefinition& item : ItemManager::database().items)
        if (sells(item))
            pool.push_back(static_cast<int>(item.ID));
    NumberPairs stock;
    for (int slot = 0; slot < kSlots && !pool.empty(); ++slot) {
        const auto chosen = pool.begin() + rt::Random::Int(0, static_cast<int>(pool.size()));
        stock.emplace_back(slot, *chosen);
        pool.erase(chosen);
    }
    return stock;
}

float Price(const ItemDefinition& item, const char* stat) {
    const StatDecorator* price = item.FindStat(stat);
    return price ? price->floatValue() : 0;
}

void Store(const char* key, const NumberPairs& stock) {
    PlayerPrefsExtend::SetString(key, TextOf(stock));
}

void Remove(const char* key, NumberPairs& stock, int itemID) {
    if (const auto found = std::ranges::find(stock, itemID, &NumberPairs::value_type::second);
        found != stock.end())
        stock.erase(found);
    Store(key, stock);
}

} // namespace

int ShopsState::GetTrader(const std::string& name) {
    if (name != "Trader")
        return 0;
    const int now = GameManager::CurrentDate();
    if (now < traderDat) { // the clock was set back
        traderDat = now;
        PlayerPrefsExtend::SetInt("TraderDat", now);
    }
    const std::int64_t elapsed = std::int64_t{now} - traderDat;
    if (elapsed > traderInterval)
        return 1;
    if (elapsed < traderDurability)
        return 2;
    return elapsed > traderDurability && elapsed < traderInterval ? -1 : 0;
}

void ShopsState::GenerateTrader(const std::string& name) {
    const auto& categories = ItemManager::database().craftingCategories;
    const auto index = static_cast<std::size_t>(BlueprintCategory::Trader);
    if (index >= categories.size() || categories[index].blueprints.empty())
        return SaveTrader(name, 0);
    const auto& offers = categories[index].blueprints;
    const int chosen = rt::Random::Int(0, static_cast<int>(offers.size()));
    SaveTrader(name, offers[static_cast<std::size_t>(chosen)]._ID);
}

void ShopsState::SaveTrader(const std::string& name, int blueprintID) {
    if (name != "Trader")
        return;
    traderDat = GameManager::CurrentDate();
    traderBlueprintID = blueprintID;
    PlayerPrefsExtend::SetInt("TraderDat", traderDat);
    PlayerPrefsExtend::SetInt("TraderBlueprintID", traderBlueprintID);
}

void ShopsState::GenarateReputationShop() {
    reputationShop = Draw([](const ItemDefinition& item) {
        return static_cast<int>(Price(item, StatNames::ReputationCoins)) > 0;
    });
    Store("ReputationShop", reputationShop);
}
void ShopsState::GenarateScavengerShop() {
    scavengerShop = Draw([](const ItemDefinition& item) {
        return Price(item, StatNames::Coins) > 0 && !(item.category && item.category->name == "Trash");
    });
    Store("ScavengerShop", scavengerShop);
}

void ShopsState::RemoveItemReputationShop(int itemID) {
    Remove("ReputationShop", reputationShop, itemID);
}
void ShopsState::RemoveItemScavengerShop(int itemID) {
    Remove("ScavengerShop", scavengerShop, itemID);
}

void ShopsState::LoadTrader() {
    traderDat = PlayerPrefsExtend::GetInt("TraderDat", GameManager::CurrentDate() - traderInterval);
    traderBlueprintID = PlayerPrefsExtend::GetInt("TraderBlueprintID");
}
void ShopsState::LoadReputationShop() {
    reputationShop = PairsFrom(PlayerPrefsExtend::GetString("ReputationShop"));
}

} // namespace game
