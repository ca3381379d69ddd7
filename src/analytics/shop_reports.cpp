// What is reported of the shop, its mailbox and the offers. Packs go by their English names.
#include "analytics/analytics_manager.hpp"
#include "core/item_names.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "store/energy_refill.hpp"
#include "store/loot_boxes.hpp"
#include "store/offer_popup.hpp"
#include "store/pack_details.hpp"
#include "store/purchaser.hpp"
#include "store/sales.hpp"
#include "store/store.hpp"
#include "store/store_mail_box.hpp"
#include "store/store_packs.hpp"
#include "store/store_secret_box.hpp"

#include <algorithm>

namespace game {

namespace {

using Hub = AnalyticsManager;

// A set of things, or what the player was offered.
bool IsSpecial(const std::string& packID) {
    // A loot box is never special. Any other pack is if it holds more than one thing or is among
    // the active offers; the pack must be known to StorePacks.
    return !LootBoxes::IsBox(packID) && (StorePacks::Instance->Data(packID).pack->size() > 1 ||
                                         std::ranges::count(Store::ActiveOffers(), packID, &Ware::packID));
}

const int looks = PackDetails::Looked.Add([](const std::string& packID) {
    const PackData& pack = StorePacks::Instance->Data(packID);
    // Only packs with no positive number, those that count as real money below, are told here,
    // with "_1" added to the name: "X" becomes "X_1".
    if (pack.number <= 0)
        Hub::Report(Reported::SelectItemsCount, {pack.namePackEnglish() + "_1"});
});

const int decisions = PackDetails::Decided.Add([](const PackDetails::Decision& decision) {
    // A decision without a pack has nothing to be named by and is passed over.
    if (decision.packID.empty())
        return;
    const PackData& pack = StorePacks::Instance->Data(decision.packID);
    // The number alone decides the type: above 0 it is gold, otherwise real money.
    const std::string name = pack.namePackEnglish(), type = pack.number > 0 ? "gold" : "real money";
    // The true marks a special offer bought from the pack's details; the popup further down sends
    // false for the same report.
    if (decision.buys && pack.number <= 0 && IsSpecial(decision.packID))
        Hub::Report(Reported::BuySpecialOffer, {name, true});
    // These two go out whether or not he buys. A special pack bought for real money thus makes
    // four reports: BuySpecialOffer, ShopOpen, ShopLotChoice and ShopLotBuy.
    Hub::Report(Reported::ShopOpen, {name, decision.buys});
    Hub::Report(Reported::ShopLotChoice, {name, type, decision.buys});
    if (decision.buys)
        Hub::Report(Reported::ShopLotBuy, {name, type});
});

const int forGold = Sales::BoughtForGold.Add([](const PackData& pack) {
    // The first thing in the pack decides its kind: boosters are "xp", everything else is "gas".
    // An empty pack must not come here.
    Hub::Report(Reported::InAppPurchase,
                {pack.namePackEnglish(),
                 pack.pack->front().item == ItemName::Resources_XpBoosters ? "xp" : "gas", pack.number,
                 pack.gold, "Gold"});
});
const int forMoney = Purchaser::Paid.Add([](const Payment& paid) {
    // Five values, told by position from First to Fifth.
    Hub::Report(Reported::Payment, {paid.purchase.transaction, paid.product.amount, paid.product.title,
                                    paid.product.currency, paid.number});
});
const int codes = Purchaser::CodeUsed.Add([](const std::string& name, bool worked) {
    Hub::Report(Reported::PromoCode, {name, worked});
});

const int specialOffers = OfferPopup::Decided.Add([](const OfferPopup::Decision& decision) {
    // The showing is reported with either answer, and before the purchase.
    Hub::Report(Reported::ShowSpecialOffer, {decision.offer, decision.buys});
    if (decision.buys)
        Hub::Report(Reported::BuySpecialOffer, {decision.offer, false});
});

const int videos = StoreSecretBox::VideoAsked.Add([] { Hub::Report(Reported::ShopRewardedVideo); });
const int spins = StoreSecretBox::SpinStarted.Add([] { Hub::Report(Reported::WheelSpinStart); });
const int prizes = StoreSecretBox::SpinStopped.Add([](const StoreItem& prize) {
    Hub::Report(Reported::WheelSpinStop, {ItemManager::database()[prize.item].name});
});
const int energy = CoinEnergyPlus::Decided.Add([](const std::string& decision, int price) {
    if (!Hub::Instance)
        return;
    // The price isn't among the values told, so it is put into the hub before the report goes out.
    Hub::Instance->runPrice = price;
    Hub::Report(Reported::ReplenishEnergyForRunning, {decision});
});

const int mail = StoreMailBox::MailOpen.Add([](bool taken) { Hub::Report(Reported::MailOpen, {taken}); });
// The flag says whether everything asked for was moved: with 5 wanted and 3 moved, false and 3 are
// told.
const int takes = StoreMailBox::Took.Add([](const StoreMailBox::Take& take) {
    Hub::Report(Reported::TakingMailedItems,
                {ItemManager::database()[take.mail.item].name, take.moved == take.wanted, take.moved});
});

} // namespace

} // namespace game
