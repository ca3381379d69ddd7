#pragma once

#include "store/pack.hpp"

#include <limits>
#include <string>
#include <vector>

namespace game {

enum class LinkedGroupOffer {
    _noMatter,
    MillitaryBag,
    PackForBeginner,
    Revenge,
    Unbreakable,
    XP3Days,
    SupreSetForHacking,
    BunkerResearch,
    Unshackled
};

struct OffersTier {
    int levelTier; // 1 to 5: the more he spends, the more is in it
    Pack pack;
};

// A pack that is sold for a few hours after something has happened to the player. What became of it is kept
// in the store; times are seconds since 1970.
struct Offer {
    static constexpr int kUnlimited = std::numeric_limits<int>::max();
    static constexpr int kHalfDay = 43'200, DAY_3 = 259'200, DAY_5 = 432'000;
    static constexpr int maxTimeLifeInShop = 10'800;

    std::string idOffer;
    LinkedGroupOffer linkedGroup{};
    bool (*IsActivate)() = nullptr; // uses up what it answers to, so it is asked last
    int maxCountShow = kUnlimited;
    std::string groupProgressive; // key of its tier
    std::vector<OffersTier> tiers;
    int cooldownIfBought = kHalfDay, cooldownIfNotBought = kHalfDay;

    enum class StatusOffer { canShow, inShop, onCooldown_Bought, onCooldown_NotBought };
    StatusOffer GetCurrentStatus() const;
    int SecondsLeft() const;    // in the shop
    Pack RodaPackShown() const; // the last one; _unknown: never
    Pack GetSuitablePack(int maxTierLvl) const;

    bool CanBeShow() const;
    void Show(int maxTierLvl) const; // it is in the shop from now on
    void Buy() const;                // that pack was sold
    void FixTime() const;            // after the device's clock was set back

    int Tier() const; // 0: none yet
    void SetTier(int level) const;
};

const std::vector<Offer>& AllOffers();

} // namespace game
