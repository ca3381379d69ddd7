#pragma once

#include "runtime/scene/signal.hpp"
#include "runtime/services/purchases.hpp"

namespace rt {

// Plays a real provider without money. What is paid and not completed stands in a file of its own, as a real
// one keeps it with the player's account.
class PracticePurchases : public Purchases {
public:
    explicit PracticePurchases(std::string ledger) : file_(std::move(ledger)) {}

    enum class Choice { Buy, Cancel, Fail };
    static inline Signal<const Product&> Asked; // whoever shows it answers by Choose
    void Choose(Choice choice);

    float delay = 0;    // seconds before each answer
    bool twice = false; // reports each purchase twice

    void Start(std::vector<Product> products, PurchaseListener& listener) override;
    void Stop() override { listener_ = nullptr; }
    void Buy(const std::string& product) override;
    void Restore() override;

private:
    void Later(std::function<void()> answer);
    bool Pay(const std::string& product);
    void Report();
    std::string file_;
    std::vector<Product> products_;
    std::string asked_; // product
    PurchaseListener* listener_ = nullptr;
};

} // namespace rt
