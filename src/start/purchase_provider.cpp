// Who takes the player's money.
#include "runtime/services/practice_purchases.hpp"
#include "runtime/storage/files.hpp"
#include "start/config.hpp"
#include "store/purchaser.hpp"

namespace game {

const bool providerKnown = Purchaser::Provider.Answer([]() -> std::unique_ptr<rt::Purchases> {
    if (Config::Purchases() != "practice")
        return nullptr;
    // Beside the player's data, like a real account apart from it.
    return std::make_unique<rt::PracticePurchases>(rt::Files::DataDirectory() + "-purchases.json");
});

} // namespace game
