/*
 * Plays a shop on top of a ledger file. Buy asks through the Asked signal, Choose settles the
 * reply, Pay enters the purchase in the ledger, and Report offers unfinished entries to the
 * listener, striking out those it calls Complete. Listener calls go through Later, so they come in
 * a later frame. Start has to come first, as it sets products and listener.
 */
#include "runtime/services/practice_purchases.hpp"

#include "runtime/services/answers.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/json.hpp"
#include "runtime/text/log.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace rt {

namespace {

struct Paid {
    std::string transaction, product;
    DESCRIBE(Paid, (), transaction, product)
};
struct Ledger {
    int count = 0; // of all that were ever paid
    std::vector<Paid> unfinished;
    DESCRIBE(Ledger, (), count, unfinished)
};

// A missing file gives an empty ledger without a word; one that can't be parsed is logged.
Ledger ReadLedger(const std::string& file) {
    Ledger ledger;
    std::string error;
    if (const auto text = Files::Read(file); text && !FromJson(*text, ledger, &error))
        Log::Error("{}: {}", file, error);
    return ledger;
}

} // namespace

// The provider may be replaced before its answer is due.
void PracticePurchases::Later(std::function<void()> answer) {
    DeliverNextFrame(
        [this, answer = std::move(answer)] {
            // Tested on delivery, not when asked. The pointer is compared first, so a provider
            // already destroyed isn't touched, and after Stop the answer is dropped.
            if (Service() == this && listener_)
                answer();
        },
        delay);
}

void PracticePurchases::Start(std::vector<Product> products, PurchaseListener& listener) {
    products_ = std::move(products);
    for (Product& product : products_)
        product.price = fmt::format("${:.2f}", product.amount);
    listener_ = &listener;
    Restore();
}

void PracticePurchases::Restore() {
    Later([this] {
        listener_->OnInitialized(products_);
        Report();
    });
}

void PracticePurchases::Buy(const std::string& product) {
    const auto known = std::ranges::find(products_, product, &Product::id);
    // Set before Choose, which takes the product from here. With nobody connected to Asked no
    // reply could ever come, so the purchase fails at once.
    asked_ = product;
    if (known == products_.end() || Asked.Empty())
        return Choose(Choice::Fail);
    Asked(Product(*known));
}

void PracticePurchases::Choose(Choice choice) {
    // Emptying asked_ makes a second Choose for the same question do nothing.
    const std::string product = std::exchange(asked_, "");
    if (product.empty())
        return;
    if (choice == Choice::Buy && Pay(product))
        return Later([this] { Report(); });
    // A Buy that couldn't be written to the ledger also ends here, as Declined.
    const auto reason = choice == Choice::Cancel ? PurchaseFailure::Cancelled : PurchaseFailure::Declined;
    Later([=, this] { listener_->OnPurchaseFailed(product, reason); });
}

bool PracticePurchases::Pay(const std::string& product) {
    Ledger ledger = ReadLedger(file_);
    // The time keeps it apart from those of a ledger that was thrown away.
    ledger.unfinished.push_back(
        {fmt::format("practice-{}-{}", TrustedClock::UtcNow().ticks, ++ledger.count), product});
    return Files::Write(file_, ToJson(ledger, true));
}

void PracticePurchases::Report() {
    // Walks a copy of the list, so entries may be struck from the file meanwhile. listener_ is
    // tested each time, as ProcessPurchase may call Stop.
    for (const Paid& paid : ReadLedger(file_).unfinished)
        for (int time = 0; time < (twice ? 2 : 1); ++time)
            if (listener_ &&
                listener_->ProcessPurchase({paid.transaction, paid.product}) == PurchaseAnswer::Complete) {
                // Read anew because the listener may have bought something during the call;
                // writing back the older copy would lose that.
                Ledger ledger = ReadLedger(file_);
                std::erase_if(ledger.unfinished,
                              [&](const Paid& one) { return one.transaction == paid.transaction; });
                Files::Write(file_, ToJson(ledger, true));
            }
}

} // namespace rt
