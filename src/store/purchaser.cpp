/*
 * Stands between the shop and the provider that takes the money. After the game has loaded,
 * InitializePurchasing hands over the list of products, and OnInitialized keeps the answer and the
 * prices. BuyPack then notes what was asked for and sets buying to Waits, until OnPurchaseFailed
 * or ProcessPurchase brings the result. The windows read buying in each frame and are not called
 * from here. ProcessPurchase also has to cope with purchases that nobody has just asked for.
 */
#include "store/purchaser.hpp"

#include "core/cloud_save_controller.hpp"
#include "core/game.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/saving.hpp"
#include "runtime/text/log.hpp"
#include "store/loot_boxes.hpp"
#include "store/sales.hpp"
#include "store/store_packs.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(Purchaser)

namespace {

const StorePacks& Goods() {
    return *StorePacks::Instance;
}

bool IsPromo(std::string_view key) {
    // The beginning of the name is not enough: the pack must exist as well, since its data is read
    // later.
    return key.starts_with("pack_promo_") && Goods().packs.contains(key);
}

// 0: it is no box.
int BoxesIn(const PackConfig& product) {
    // The last character of the long key chooses the size: '2' - '1' = 1 gives the second entry of
    // kPacked. The keys of boxes therefore have to end in a digit that kPacked covers.
    return LootBoxes::IsBox(product.idShort) ? LootBoxes::kPacked[product.idLong.back() - '1'] : 0;
}

// The key under which a transaction is remembered, so that its goods are given once.
std::string NotedAs(const Purchase& purchase) {
    return "Purchase_" + purchase.transaction;
}

} // namespace

void Purchaser::OnCreate() {
    // A second component stays idle: it neither replaces the first nor waits for the game to load.
    if (Instance)
        return;
    Instance = this;
    // Not before: there is no gold yet to add to, and a copy from the cloud could still replace the goods.
    Game::Loaded.Add(*this, [this] { InitializePurchasing(); });
}

void Purchaser::OnDestroy() {
    // The component that started the service is the one that stops it.
    if (listens_ && Purchases::Service())
        Purchases::Service()->Stop();
}

void Purchaser::InitializePurchasing() {
    // A provider that is already in place is kept.
    if (!Purchases::Service())
        Purchases::Replace(Provider());
    if (!Purchases::Service())
        return;
    listens_ = true;
    std::vector<Product> products;
    for (const PackConfig& product : Goods().storePacksConfig.packs)
        if (!product.IdPlatform().empty())
            products.push_back({product.IdPlatform(), Goods().Data(product.idShort).namePackLocalize(),
                                product.StaticPrice(), "USD", ""});
    // A promo pack uses its key as the product id, so ProcessPurchase can recognise it without an
    // entry in the configuration.
    for (const auto& [key, data] : Goods().packs)
        if (IsPromo(key))
            products.push_back({key, key, 0, "USD", ""});
    Purchases::Service()->Start(std::move(products), *this);
}

void Purchaser::OnInitializeFailed(const std::string& reason) {
    Log::Error("OnInitializeFailed InitializationFailureReason: {}", reason);
}

void Purchaser::OnInitialized(const std::vector<Product>& products) {
    products_ = products;
    for (const PackConfig& product : Goods().storePacksConfig.packs) {
        const auto sold = std::ranges::find(products_, product.IdPlatform(), &Product::id);
        // Stored under the long key, variant included, as PriceTag::Of looks it up. A product that
        // the provider does not know gets no price here.
        if (sold != products_.end())
            StorePacks::Instance->prices[product.idLong] = sold->price;
        else if (!product.IdPlatform().empty())
            Log::Info("Product with id {} not found", product.IdPlatform());
    }
    IsPricesUpdated = true;
}

void Purchaser::Consider(const std::string& packID) {
    // A purchase under way keeps its state, because its answer is still to come and BuyPack must
    // go on refusing others.
    if (buying != Buying::Waits)
        buying = Buying::Nothing;
    // Worked out here and kept, so that MayBuy and the notes, which are asked in each frame, just
    // compare keys.
    enough_ = Sales::HasEnoughOf(packID) ? packID : "";
}

bool Purchaser::MayBuy(const std::string& packID) const {
    if (HasEnoughOf(packID))
        return false;
    // While an answer is awaited, nothing can be bought; after a failure or a cancelled purchase,
    // the player may try again.
    if (buying != Buying::Given && buying != Buying::Unsaved)
        return buying != Buying::Waits;
    // After a successful purchase just the offer that was bought is barred. Ordinary packs can be
    // bought again straight away.
    const PackConfig& paid = Goods().storePacksConfig.Get(asked);
    return !paid.isOffer || paid.idShort != packID;
}

void Purchaser::BuyPack(Pack pack) {
    // Leaves asked alone while a purchase waits, since ProcessPurchase compares the delivery with
    // it.
    if (pack == Pack::_unknown || buying == Buying::Waits)
        return;
    asked = pack;
    // The early returns below leave this as their result.
    buying = Buying::Unavailable;
    const std::string& id = Goods().storePacksConfig.Get(pack).IdPlatform();
    if (!IsPricesUpdated || !Purchases::Service())
        return Log::Info("BuyProductWithPlatformId is FAILED. Purchaser is not initialized.");
    if (std::ranges::find(products_, id, &Product::id) == products_.end())
        return Log::Info("The product {} cannot be purchased", id);
    Log::Info("Purchase of {}", id);
    // Set before the call, so that an answer given during Buy is not overwritten afterwards.
    buying = Buying::Waits;
    Purchases::Service()->Buy(id);
}

void Purchaser::OnPurchaseFailed(const std::string& product, PurchaseFailure reason) {
    Log::Info("OnPurchaseFailed: FAIL. Product: '{}', PurchaseFailureReason: {}", product, EnumName(reason));
    buying = reason == PurchaseFailure::Cancelled  ? Buying::Cancelled
             : reason == PurchaseFailure::Declined ? Buying::Declined
                                                   : Buying::Unavailable;
}

PurchaseAnswer Purchaser::ProcessPurchase(const Purchase& purchase) {
    const PackConfig& product = Goods().storePacksConfig.GetPackConfigByPlatformId(purchase.product);
    const bool promo = IsPromo(purchase.product);
    if (product.pack == Pack::_unknown && !promo) {
        Log::Error("ProcessPurchase: FAIL. Unrecognized product: '{}'", purchase.product);
        // Left pending and not completed, because nothing has been given for it.
        return PurchaseAnswer::Pending; // a newer version may know it
    }
    const std::string note = NotedAs(purchase);
    const bool isNew = !PlayerPrefsExtend::HasKey(note);
    if (isNew) {
        // The note and the goods belong in one commit. The note alone would cost the player his
        // goods, and the goods alone would be given again with the next delivery.
        const PlayerPrefsExtend::OneCommit together;
        PlayerPrefsExtend::SetInt(note, 1);
        if (promo)
            Sales::PromoPack(purchase.product);
        else if (const int boxes = BoxesIn(product))
            Sales::BuyPack(purchase.product, boxes);
        else
            Sales::BuyStaticPack(purchase.product);
        if (!promo && Sales::HasEnoughOf(product.idShort)) // its window may still be open
            enough_ = product.idShort;
    }
    // Runs for a known transaction too. If an earlier save failed, the note keeps the goods from
    // being given twice, and this attempt can still complete the purchase.
    const bool kept = PlayerPrefsExtend::Save();
    // A promo pack or a late delivery of something else must not change what the window says about
    // the pack asked for.
    if (!promo && product.pack == asked)
        buying = kept ? Buying::Given : Buying::Unsaved;
    if (!kept)
        return PurchaseAnswer::Pending;
    Log::Info("ProcessPurchase: PASS. Product: '{}'", purchase.product);
    if (!isNew)
        return PurchaseAnswer::Complete;
    // Looked up for its title and price. A purchase whose product is no longer in the list is
    // still completed, but Paid is not sent for it.
    const auto sold = std::ranges::find(products_, purchase.product, &Product::id);
    if (promo)
        CodeUsed(sold != products_.end() ? sold->title : purchase.product,
                 !Goods().Data(purchase.product).pack->empty());
    else if (sold != products_.end())
        Paid({purchase, *sold, std::max(1, BoxesIn(product))});
    // Goes to the cloud after the save on the device has succeeded, so the copy contains the
    // purchase and its note.
    CloudSaveController::SaveGame(true);
    return PurchaseAnswer::Complete;
}

void Purchaser::RestorePurchases() {
    if (!Purchases::Service())
        return Log::Info("RestorePurchases FAIL. Not initialized.");
    Log::Info("RestorePurchases started ...");
    Purchases::Service()->Restore();
}

} // namespace game
