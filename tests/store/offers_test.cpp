// When offers come, how long they stay, and what becomes of them.
#include "core/device.hpp"
#include "core/offers_condition.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/skills_state.hpp"
#include "core/visited_place.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/services/practice_purchases.hpp"
#include "runtime/storage/files.hpp"
#include "store/offer_controller.hpp"
#include "store/offer_popup.hpp"
#include "store/purchaser.hpp"
#include "store/store.hpp"

#include <optional>

using namespace game;
using Status = Offer::StatusOffer;

// Takes offers from their conditions through pop-up and shop to purchase and pause. SetUp installs
// a practice shop and builds the game's world; Start rebuilds that world to play a restart, while
// saved preferences remain. Try asks a temporary controller how many offers come, Of picks one by
// its group, and Shown finds the open pop-up. The purchase service is global, so it is set before
// the world is built and taken away after the world is gone.
class OffersTest : public testing::Test {
protected:
    QuietDevice device;
    std::optional<rt::World> world;
    // Must stay below device, whose folder name it uses: members are initialised in the order they
    // are declared.
    const std::string ledger = device.folder + "-offers.json";

    void SetUp() override {
        // Purchases left in the file by an earlier run would otherwise count in this one.
        rt::Files::Remove(ledger);
        rt::Purchases::Replace(std::make_unique<rt::PracticePurchases>(ledger));
        Start();
        // The answer stands for a player who has spent nothing; a test that needs another mean
        // replaces it.
        OfferController::MeanPrice.Answer([] { return 0.f; });
    }
    void TearDown() override {
        world.reset();
        rt::Purchases::Replace(nullptr);
    }
    void Start() {
        world.reset();
        world.emplace();
        rt::Instantiate(*rt::LoadTemplate("GameManager"));
        Run(3);
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i)
            world->Frame(0.1f);
    }
    static int Try(LinkedGroupOffer group = LinkedGroupOffer::_noMatter) {
        rt::Object& map = rt::Create("Offers");
        const int count = map.Add<OfferController>().TryActivateOffers(group);
        rt::Destroy(&map);
        return count;
    }
    static const Offer& Of(LinkedGroupOffer group) {
        // The result is dereferenced unchecked, so the group must belong to one of the offers; the
        // first match is taken.
        return *std::ranges::find(AllOffers(), group, &Offer::linkedGroup);
    }
    // Looks at root objects alone and gives null when no pop-up is open, so callers assert before
    // using it.
    static OfferPopup* Shown() {
        for (rt::Object* root : rt::ActiveScene().Roots())
            if (auto* popup = root->Get<OfferPopup>(); popup && popup->window->shown)
                return popup;
        return nullptr;
    }
};

TEST_F(OffersTest, StayForHoursAndThenPause) {
    const Offer& offer = Of(LinkedGroupOffer::Unshackled);
    const auto after = [&](double seconds) {
        rt::TrustedClock::Advance(seconds);
        return offer.GetCurrentStatus();
    };
    // The steps add up: in the shop until 10799, and from 10801 on pause. The pause of 259200
    // seconds, three days, counts from 10800 and ends at 270000. At the exact borders the status
    // is canShow.
    offer.Show(1);
    EXPECT_EQ(after(0), Status::canShow);
    EXPECT_EQ(after(1), Status::inShop);
    EXPECT_EQ(after(10798), Status::inShop);
    EXPECT_EQ(after(1), Status::canShow);
    EXPECT_EQ(after(1), Status::onCooldown_NotBought);
    EXPECT_EQ(after(259198), Status::onCooldown_NotBought);
    EXPECT_EQ(after(1), Status::canShow);
    offer.Show(1);
    after(10);
    // From here the pause counts from the purchase and is longer: 1 + 431998 + 1 seconds make five
    // days.
    offer.Buy();
    EXPECT_EQ(after(1), Status::onCooldown_Bought);
    EXPECT_EQ(after(431998), Status::onCooldown_Bought);
    EXPECT_EQ(after(1), Status::canShow);
}

TEST_F(OffersTest, OutliveAClockThatWasSetBack) {
    const Offer& offer = Of(LinkedGroupOffer::Revenge);
    offer.Show(1);
    rt::TrustedClock::Advance(-6 * 86400);
    // The showing now lies six days ahead of the clock. After the repair the offer runs from the
    // present, so a second later it is in the shop.
    offer.FixTime();
    rt::TrustedClock::Advance(1);
    EXPECT_EQ(offer.GetCurrentStatus(), Status::inShop);
}

TEST_F(OffersTest, ComeTwoAtMostAndTheThirdLater) {
    OffersCondition::SetIsFirstTimeInHomeLocation(true);
    OffersCondition::kCanActivateRevenge.Set(true);
    // Three offers qualify, but two come at once. The third keeps its condition and so can still
    // come after the restart.
    EXPECT_EQ(Try(), 2) << "the first for want of a bag: he has no things at all";
    EXPECT_TRUE(OffersCondition::kCanActivateRevenge.Get()) << "not spent on an offer that didn't come";
    // At the very instant of showing, the status is still canShow; a second later the offers count
    // as active.
    rt::TrustedClock::Advance(1);
    Start();
    EXPECT_EQ(Store::ActiveOffers().size(), 2);
    EXPECT_EQ(Try(), 1);
    EXPECT_EQ(Try(), 0);
}

TEST_F(OffersTest, AreNotSpentWhileNothingIsSold) {
    // The world goes first, so that none of its objects is left when the service is removed.
    world.reset();
    rt::Purchases::Replace(nullptr);
    Start();
    OffersCondition::SetIsFirstTimeInHomeLocation(true);
    EXPECT_EQ(Try(), 0);
    // The condition would read 2 had it been used up, as it does in the next test.
    EXPECT_EQ(OffersCondition::kFirstTimeInHomeLocation.Get(), 1);
}

TEST_F(OffersTest, ComeOnceTheProviderHasToldItsPrices) {
    world.reset();
    // Set before the world is built. Start and the first Run make 0.6 seconds, too early for the
    // prices; the 1.5 seconds of the second Run go past the delay, and the offer comes.
    dynamic_cast<rt::PracticePurchases&>(*rt::Purchases::Service()).delay = 1;
    Start();
    OffersCondition::SetIsFirstTimeInHomeLocation(true);
    rt::Create("Offers").Add<OfferController>();
    Run(3);
    EXPECT_EQ(OffersCondition::kFirstTimeInHomeLocation.Get(), 1);
    Run(15);
    EXPECT_EQ(OffersCondition::kFirstTimeInHomeLocation.Get(), 2);
    EXPECT_TRUE(Shown());
}

TEST_F(OffersTest, FitWhatThePlayerSpends) {
    const Offer& offer = Of(LinkedGroupOffer::BunkerResearch);
    OffersCondition::SetChargeUnshackled(1);
    for (const auto& [mean, tier] : {std::pair{1.9f, 1}, {5.f, 3}, {25.f, 5}}) {
        // The answer outlives the pass of the loop, so it needs its own copy of the mean.
        OfferController::MeanPrice.Answer([mean = mean] { return mean; });
        // Tries another group on purpose: the tier of BunkerResearch must follow the mean price
        // even when its own group isn't asked for.
        Try(LinkedGroupOffer::XP3Days);
        EXPECT_EQ(offer.Tier(), tier);
    }
    EXPECT_EQ(Of(LinkedGroupOffer::SupreSetForHacking).GetSuitablePack(3), Pack::pack_92_1);
}

TEST_F(OffersTest, ComeAtABunker) {
    EXPECT_EQ(Try(LinkedGroupOffer::BunkerResearch), 0);
    kArrivaledToBunker.Set(1);
    kLocName.Set("Large military bunker");
    EXPECT_EQ(Try(LinkedGroupOffer::BunkerResearch), 1);
}

TEST_F(OffersTest, OpenOneAfterAnotherAndAreBoughtOnce) {
    OffersCondition::SetIsFirstTimeInHomeLocation(true);
    Try();
    Run(5);
    rt::TrustedClock::Advance(1);
    OfferPopup* first = Shown();
    ASSERT_TRUE(first);
    std::string decided;
    const int heard = OfferPopup::Decided.Add(
        [&](const OfferPopup::Decision& d) { decided += d.offer + (d.buys ? " bought; " : " closed; "); });
    const int asked = rt::PracticePurchases::Asked.Add([](const rt::Product&) {
        dynamic_cast<rt::PracticePurchases&>(*rt::Purchases::Service())
            .Choose(rt::PracticePurchases::Choice::Buy);
    });
    first->Buy();
    // The second tap comes before the purchase is through and must not buy again: one "bought" is
    // reported and the counter stays at 1. The closing of the pop-up is reported first.
    first->Buy();
    Run(10);
    EXPECT_EQ(decided, "Army backpack closed; Army backpack bought; ");
    EXPECT_EQ(PlayerPrefsExtend::GetInt("Off_amountBpack_38"), 1);
    // The next offer opens by itself once the first is out of the way.
    ASSERT_TRUE(Shown());
    Shown()->window->Hide();
    Run(10);
    EXPECT_FALSE(Shown());
    EXPECT_EQ(Store::ActiveOffers().size(), 1) << "the closed one waits in the shop";
    // Both listeners must go before the test ends, as one of them writes into a local string.
    OfferPopup::Decided.Remove(heard);
    rt::PracticePurchases::Asked.Remove(asked);
}

TEST_F(OffersTest, OneThatCostsGoldTakesItOnce) {
    const Offer& known = Of(LinkedGroupOffer::XP3Days);
    // A copy, so that the tier can be changed without touching the shared list. The status is
    // saved apart from the object, which is why known shows the purchase at the end.
    Offer offer = known;
    offer.tiers = {{1, Pack::pack_87_1}}; // 75 gold
    offer.Show(1);
    OfferPopup::Open(offer);
    Run(5);
    OfferPopup* popup = Shown();
    ASSERT_TRUE(popup);
    EXPECT_TRUE(popup->coin->Active());
    EXPECT_TRUE(popup->buyButton->interactable);
    // Exactly the price, which would leave him with nothing. The purchase is refused and the
    // pop-up stays open.
    PlayerState::Instance->SaveGold(75);
    popup->Buy();
    Run(5);
    EXPECT_EQ(Shown(), popup) << "the last coin stays with him";
    EXPECT_EQ(PlayerState::Instance->gold, 75);

    PlayerState::Instance->SaveGold(200);
    rt::TrustedClock::Advance(1);
    // Two taps, one payment: 200 - 75 leaves 125, where a second payment would leave 50.
    popup->Buy();
    popup->Buy();
    Run(10);
    EXPECT_FALSE(Shown());
    EXPECT_EQ(PlayerState::Instance->gold, 125);
    EXPECT_TRUE(SkillsState::IsXpBoosterActive());
    rt::TrustedClock::Advance(1);
    EXPECT_EQ(known.GetCurrentStatus(), Status::onCooldown_Bought);
}
