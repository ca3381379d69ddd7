// What a death sells: the offer waits where the hero wakes.
#include "app/at_home.hpp"
#include "core/offers_condition.hpp"
#include "runtime/services/practice_purchases.hpp"

using namespace game;

TEST_F(AtHome, ADeathBringsItsOfferAndNoOther) {
    rt::Purchases::Replace(std::make_unique<rt::PracticePurchases>(device.folder + "-home-offer.json"));
    Enter();
    OffersCondition::SetChargeUnshackled(1);
    OffersCondition::SetIsFirstTimeInHomeLocation(true);
    ComeHome();
    EXPECT_EQ(OffersCondition::ChargeUnshackled(), 0);
    EXPECT_EQ(OffersCondition::kFirstTimeInHomeLocation.Get(), 1) << "that one waits for the map";
    world.reset();
    rt::Purchases::Replace(nullptr);
}
