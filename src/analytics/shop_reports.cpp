// What is reported of the shop.
#include "analytics/analytics_manager.hpp"
#include "items/item_names.hpp"
#include "store/pack_details.hpp"
#include "store/purchaser.hpp"
#include "store/sales.hpp"
#include "store/store_packs.hpp"

namespace game {

namespace {

const int looks = PackDetails::Looked.Add([](const std::string& packID) {
    const PackData& pack = StorePacks::Instance->Data(packID);
    if (AnalyticsManager::Instance && pack.number <= 0)
        AnalyticsManager::Instance->SelectItemsCount(pack.namePackEnglish() + "_1");
});

const int decisions = PackDetails::Decided.Add([](const PackDetails::Decision& decision) {
    if (!AnalyticsManager::Instance || decision.packID.empty())
        return;
    const PackData& pack = StorePacks::Instance->Data(decision.packID);
    const std::string name = pack.namePackEnglish(), type = pack.number > 0 ? "gold" : "real money";
    AnalyticsManager::Instance->ShopOpen(name, decision.buys);
    AnalyticsManager::Instance->ShopLotChoice(name, type, decision.buys);
    if (decision.buys)
        AnalyticsManager::Instance->ShopLotBuy(name, type);
});

const int forGold = Sales::BoughtForGold.Add([](const PackData& pack) {
    if (AnalyticsManager::Instance)
        AnalyticsManager::Instance->InAppPurchase(
            pack.namePackEnglish(), pack.pack->front().item == ItemName::Resources_XpBoosters ? "xp" : "gas",
            pack.number, pack.gold, "Gold");
});

const int forMoney = Purchaser::Paid.Add([](const Payment& paid) {
    if (AnalyticsManager::Instance)
        AnalyticsManager::Instance->Payment(paid.purchase.transaction, paid.product.amount,
                                            paid.product.title, paid.product.currency, paid.number);
});

const int codes = Purchaser::CodeUsed.Add([](const std::string& name, bool worked) {
    if (AnalyticsManager::Instance)
        AnalyticsManager::Instance->PromoCode(name, worked);
});

} // namespace
} // namespace game
