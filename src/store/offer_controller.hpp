#pragma once

#include "core/hook.hpp"
#include "runtime/scene/component.hpp"
#include "store/offer.hpp"

#include <set>

namespace game {

// Stands in a scene in which offers come up: on the map and at home, as the player arrives there.
class OfferController : public rt::Component {
public:
    static constexpr int order = -15; // after the day's reward, before the news of the map
    static constexpr int MAX_SHOW_OFFER = 2;
    bool onlyAfterDeath = false;           // at home
    static inline Hook<float()> MeanPrice; // of all he has bought, in dollars

    // At most two, and only while something can be sold for money: else the offer would be spent unseen.
    // Gives how many.
    int TryActivateOffers(LinkedGroupOffer group = LinkedGroupOffer::_noMatter);

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(OfferController, (rt::Component), onlyAfterDeath)

private:
    void Enter();
    bool entered_ = false;         // the prices may come later than the player
    std::set<const Offer*> shown_; // here each comes once
};

} // namespace game
