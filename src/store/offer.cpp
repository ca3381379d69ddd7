/*
 * Holds the table of timed offers and keeps the state of each as a few integers in the
 * preferences. The status itself is not stored: GetCurrentStatus derives it from the last showing,
 * the last purchase and the clock. Show and Buy write those times, and FixTime pulls back times
 * that lie too far ahead. The tier is kept apart from them, under the key of the offer's group.
 */
#include "store/offer.hpp"

#include "core/game_dates.hpp"
#include "core/player_prefs_extend.hpp"
#include "store/offer_conditions.hpp"

#include <algorithm>

namespace game {

namespace {

// Before an offer's id.
constexpr const char *kBoughtAt = "Off_timeLB", *kShownAt = "Off_timeAS", *kCountBought = "Off_amountB",
                     *kCountShown = "Off_amountS", *kPackShown = "Off_rodaPackS",
                     *kTakeInTier = "Off_takeInTier";

// Prefix and id are run together, as in "Off_timeASpack_38", so changing either one loses what
// players have saved.
int Read(const Offer& offer, const char* what, int otherwise = 0) {
    return PlayerPrefsExtend::GetInt(what + offer.idOffer, otherwise);
}
void Write(const Offer& offer, const char* what, int value) {
    PlayerPrefsExtend::SetInt(what + offer.idOffer, value);
}

} // namespace

// The order counts, since TryActivateOffers goes through it from the top and shows only a few. The
// vector is built once and not changed, so OfferController can hold pointers to its entries.
const std::vector<Offer>& AllOffers() {
    using enum Pack;
    using enum LinkedGroupOffer;
    using namespace OffersCondition;
    constexpr int always = Offer::kUnlimited;
    static const std::vector<Offer> all{
        {"pack_38",
         MillitaryBag,
         ActivateMillitaryBag,
         always,
         "groupProgressive_Bags",
         {{1, pack_38_1}, {2, pack_75_1}, {3, pack_76_1}, {4, pack_102_1}, {5, pack_103_1}}},
        {"pack_48",
         PackForBeginner,
         ActivatePackForBeginner,
         1,
         "groupProgressive_Beginner",
         {{1, pack_48_1}}},
        {"pack_51",
         Revenge,
         ActivateRevenge,
         always,
         "groupProgressive_Revenge",
         {{1, pack_51_1}, {2, pack_82_1}, {3, pack_83_1}, {4, pack_104_1}, {5, pack_105_1}}},
        {"pack_49",
         Unbreakable,
         ActivateUnbreakable,
         always,
         "groupProgressive_Medical",
         {{1, pack_49_1}, {2, pack_84_1}, {3, pack_85_1}, {4, pack_111_1}, {5, pack_112_1}}},
        {"pack_50", XP3Days, ActivateXp3Days, 1, "groupProgressive_Gold", {{1, pack_106_1}, {2, pack_107_1}}},
        {"pack_52",
         SupreSetForHacking,
         ActivateSupreSetForHacking,
         1,
         "groupProgressive_ForRaider",
         {{1, pack_90_1}, {2, pack_92_1}, {4, pack_52_1}}},
        {"pack_53",
         BunkerResearch,
         ActivateBunkerResearch,
         1,
         "groupProgressive_BunkerResearch",
         {{1, pack_53_1}, {2, pack_97_1}, {3, pack_98_1}, {4, pack_108_1}, {5, pack_109_1}}},
        {"pack_54",
         Unshackled,
         ActivateUnshackled,
         always,
         "test",
         {{1, pack_54_1}, {2, pack_99_1}, {3, pack_100_1}, {4, pack_101_1}, {5, pack_110_1}},
         Offer::DAY_5,
         Offer::DAY_3},
    };
    return all;
}

// All strict: in the very second in which it is shown or bought it counts as neither.
Offer::StatusOffer Offer::GetCurrentStatus() const {
    // The 64-bit type keeps the sums with the shop time and the cooldowns from overflowing.
    const std::int64_t now = GameDates::CurrentDate(), shown = Read(*this, kShownAt),
                       bought = Read(*this, kBoughtAt), end = shown + maxTimeLifeInShop;
    // Shown at 1000 and not bought, it is in the shop from 1001 to 11799. With the usual half day
    // it then rests from 11801 to 54999. An offer never shown has 0 for both times and falls
    // through to canShow.
    if (bought < shown && shown < now && now < end)
        return StatusOffer::inShop;
    // A purchase ends the stay in the shop at once. This test must come before the next one, which
    // looks only at the showing and not at the purchase.
    if (shown < bought && bought < now && now < bought + cooldownIfBought)
        return StatusOffer::onCooldown_Bought;
    if (end < now && now < end + cooldownIfNotBought)
        return StatusOffer::onCooldown_NotBought;
    return StatusOffer::canShow;
}

int Offer::SecondsLeft() const {
    // Goes below zero once the time is up, so check for inShop first.
    return Read(*this, kShownAt) + maxTimeLifeInShop - GameDates::CurrentDate();
}

Pack Offer::RodaPackShown() const {
    // The fallback must be given, as the default 0 is a real pack, pack_4_1.
    return static_cast<Pack>(Read(*this, kPackShown, static_cast<int>(Pack::_unknown)));
}

// Relies on the tiers standing in rising order. Gaps are allowed: pack_52 has tiers 1, 2 and 4, so
// a limit of 3 gives pack_92_1. A limit below the first tier gives _unknown.
Pack Offer::GetSuitablePack(int maxTierLvl) const {
    Pack suitable = Pack::_unknown;
    for (const OffersTier& tier : tiers) // the highest comes last
        if (tier.levelTier <= maxTierLvl)
            suitable = tier.pack;
    return suitable;
}

bool Offer::CanBeShow() const {
    // The count is never set back, so a limit of 1 means once for good.
    return Read(*this, kCountShown) < maxCountShow && GetCurrentStatus() == StatusOffer::canShow;
}

void Offer::Show(int maxTierLvl) const {
    Write(*this, kCountShown, Read(*this, kCountShown) + 1);
    Write(*this, kShownAt, GameDates::CurrentDate());
    // The pack is stored, not worked out again later, so the shop and the sale find the same one
    // even if the tier changes.
    Write(*this, kPackShown, static_cast<int>(GetSuitablePack(maxTierLvl)));
    Write(*this, kTakeInTier, 1);
}

void Offer::Buy() const {
    Write(*this, kCountBought, Read(*this, kCountBought) + 1);
    Write(*this, kBoughtAt, GameDates::CurrentDate());
    Write(*this, kTakeInTier, 0);
    SetTier(Tier() + 1);
}

// Only times more than five days ahead are touched. If both are, the later one becomes now and the
// earlier one now - 120, so comparing them still tells whether the last showing led to a purchase.
void Offer::FixTime() const {
    const std::int64_t now = GameDates::CurrentDate(), shown = Read(*this, kShownAt),
                       bought = Read(*this, kBoughtAt);
    constexpr int apart = 120; // they keep their order
    const bool wasShown = bought < shown;
    const auto mend = [&](const char* what, std::int64_t time, bool later) {
        if (time > now + DAY_5)
            Write(*this, what, static_cast<int>(later ? now : now - apart));
    };
    mend(kShownAt, shown, wasShown);
    mend(kBoughtAt, bought, !wasShown);
}

int Offer::Tier() const {
    return PlayerPrefsExtend::GetInt(groupProgressive);
}

void Offer::SetTier(int level) const {
    // The lower bound keeps a written tier from being 0, which stands for none yet.
    PlayerPrefsExtend::SetInt(groupProgressive, std::clamp(level, 1, 5));
}

} // namespace game
