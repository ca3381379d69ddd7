#pragma once

#include "core/hook.hpp"
#include "runtime/scene/component.hpp"
#include "runtime/services/purchases.hpp"
#include "store/pack_data.hpp"

namespace game {

struct Payment {
    rt::Purchase purchase;
    rt::Product product;
    int number; // of boxes
};

// Buys for real money, one thing at a time, and hands over what was paid: each purchase once, however often
// it is reported. It lives on the hub's object, across all scenes.
class Purchaser : public rt::Component, public rt::PurchaseListener {
public:
    static inline rt::Ref<Purchaser> Instance;
    bool IsPricesUpdated = false; // the provider has told its prices

    enum class Buying { Nothing, Waits, Given, Unsaved, Unavailable, Cancelled, Declined };
    Buying buying = Buying::Nothing; // what became of the last purchase, or that it waits for its answer
    Pack asked = Pack::_unknown;     // by it

    void Consider(const std::string& packID); // a window about it opens
    bool HasEnoughOf(const std::string& packID) const { return packID == enough_; }

    // One purchase at a time, and an offer only once: also while the window that has sold it is still open.
    bool MayBuy(const std::string& packID) const;

    static bool IsInitialized() { return Instance && Instance->IsPricesUpdated; }
    void BuyPack(const std::string& productId) { BuyPack(EnumUtil::ToPack(productId)); } // "pack_30_1"
    void BuyPack(Pack pack);
    void RestorePurchases();

    static inline Hook<std::unique_ptr<rt::Purchases>()> Provider; // by the player's settings; may be none
    static inline rt::Signal<const Payment&> Paid;                 // and kept
    static inline rt::Signal<const std::string&, bool>
        CodeUsed; // a promotion's name; whether it gave anything

    void InitializePurchasing();
    void OnInitializeFailed(const std::string& reason) override;
    rt::PurchaseAnswer ProcessPurchase(const rt::Purchase& purchase) override;
    void OnPurchaseFailed(const std::string& product, rt::PurchaseFailure reason) override;
    void OnInitialized(const std::vector<rt::Product>& products) override;

    void OnCreate() override;
    void OnDestroy() override;
    DESCRIBE(Purchaser, (rt::Component))

private:
    bool listens_ = false;
    std::string enough_;                // the pack considered last, when he needs no more of it
    std::vector<rt::Product> products_; // that are sold
};

} // namespace game
