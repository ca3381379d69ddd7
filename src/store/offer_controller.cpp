/*
 * Chooses the offers that come up in a scene and links them to sales and to the shop. The two
 * handlers below are registered at load and need no component. The component itself waits until
 * the purchaser is ready, makes one pass over the offers, and tries the bunker offer again at each
 * arrival.
 */
#include "store/offer_controller.hpp"

#include "core/saving.hpp"
#include "store/offer_popup.hpp"
#include "store/purchaser.hpp"
#include "store/sales.hpp"
#include "store/store.hpp"
#include "store/store_packs.hpp"
#include "worldmap/travel/traveller.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(OfferController)

namespace {

int TierOf(float meanPrice) {
    int tier = 1;
    // Each bound reached adds one: a mean of 5 passes 2 and 5 and gives tier 3, below 2 gives 1,
    // and 25 or more gives 5.
    for (const float least : {2.f, 5.f, 15.f, 25.f})
        tier += meanPrice >= least;
    return tier;
}

// In the purchase's own commit, wherever the player is.
const int sales = Sales::Sold.Add([](const Sale& sale) {
    // Looks for the pack last shown and not for the status, so a payment that completes after the
    // offer's time has run out still counts.
    const auto offer = std::ranges::find(AllOffers(), sale.pack, &Offer::RodaPackShown);
    if (offer != AllOffers().end())
        offer->Buy();
});

const bool shelf = Store::ActiveOffers.Answer([] {
    std::vector<Ware> wares;
    for (const Offer& offer : AllOffers()) {
        if (!Purchaser::IsInitialized() || offer.GetCurrentStatus() != Offer::StatusOffer::inShop)
            continue;
        const PackConfig& product = StorePacks::Instance->storePacksConfig.Get(offer.RodaPackShown());
        wares.push_back({product.idShort, offer.SecondsLeft(), product.discountPercent});
    }
    return wares;
});

} // namespace

void OfferController::OnStart() {
    // Must come before Enter, which judges the offers by these times.
    for (const Offer& offer : AllOffers())
        offer.FixTime();
    Enter();
    Traveller::Arrived.Add(*this,
                           [this](const Journey&) { TryActivateOffers(LinkedGroupOffer::BunkerResearch); });
}

void OfferController::OnUpdate() {
    Enter();
}

void OfferController::Enter() {
    // OnUpdate repeats this until the purchaser is ready; entered_ is set only then, so a late
    // start doesn't lose the pass.
    if (entered_ || !Purchaser::IsInitialized())
        return;
    entered_ = true;
    TryActivateOffers(onlyAfterDeath ? LinkedGroupOffer::Unshackled : LinkedGroupOffer::_noMatter);
}

int OfferController::TryActivateOffers(LinkedGroupOffer group) {
    if (!Purchaser::IsInitialized())
        return 0;
    const PlayerPrefsExtend::OneCommit together; // a used condition and its offer
    const int usual = TierOf(MeanPrice());
    int count = 0;
    for (const Offer& offer : AllOffers()) {
        if (offer.Tier() == 0 || offer.GetCurrentStatus() != Offer::StatusOffer::inShop)
            offer.SetTier(usual);
        const bool asked = group == LinkedGroupOffer::_noMatter || group == offer.linkedGroup;
        // IsActivate stands last because a true answer may use up the occasion. It goes on instead
        // of breaking off at the limit, so that later offers still get their tier above.
        if (!asked || count == MAX_SHOW_OFFER || shown_.contains(&offer) || !offer.CanBeShow() ||
            !offer.IsActivate())
            continue;
        offer.Show(offer.Tier());
        shown_.insert(&offer);
        OfferPopup::Open(offer);
        ++count;
    }
    if (count > 0)
        PlayerPrefsExtend::Save();
    return count;
}

} // namespace game
