// Purchases for real money. Without a provider nothing is sold.
#pragma once

#include <boost/describe/enum.hpp>

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace rt {

struct Product {
    std::string id, title;
    float amount = 0;     // what it costs
    std::string currency; // "USD"
    std::string price;    // as the player reads it; the provider writes it
};

struct Purchase {
    std::string transaction; // the same however often it is reported
    std::string product;
};

// Pending: it is reported again until it is complete, also after a restart.
enum class PurchaseAnswer { Complete, Pending };

enum class PurchaseFailure { Unavailable, Cancelled, Declined };
BOOST_DESCRIBE_ENUM(PurchaseFailure, Unavailable, Cancelled, Declined)

class PurchaseListener {
public:
    virtual ~PurchaseListener() = default;
    virtual void OnInitializeFailed(const std::string& reason) = 0;
    virtual PurchaseAnswer ProcessPurchase(const Purchase& purchase) = 0; // it is paid
    virtual void OnPurchaseFailed(const std::string& product, PurchaseFailure reason) = 0;
    virtual void OnInitialized(const std::vector<Product>& sold) = 0; // of those asked for
};

// Calls its listener at the start of a frame, never out of a call to it.
class Purchases {
public:
    virtual ~Purchases() = default;

    // Also reports every purchase that was paid and never completed.
    virtual void Start(std::vector<Product> products, PurchaseListener& listener) = 0;
    virtual void Stop() = 0; // the listener goes
    virtual void Buy(const std::string& product) = 0;
    virtual void Restore() = 0; // reports again what the player's account has paid

    static Purchases* Service(); // none unless replaced
    static void Replace(std::unique_ptr<Purchases> service);
};

} // namespace rt
