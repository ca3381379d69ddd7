/*
 * Runs the timetable that the trader and the peddler share, and draws the stock of the two shops.
 * One number, the start of the current visit, decides whether the two are there, away or due:
 * GetTrader works the answer out from it, and the other trader methods move it. A blueprint
 * promised for a later visit waits in the store under a key of its own until CallTrader redeems
 * it.
 */
#include "core/shops_state.hpp"

#include "core/game_dates.hpp"
#include "core/stored_value.hpp"
#include "runtime/math/random.hpp"

#include <algorithm>

namespace game {

namespace {

constexpr StoredValue<std::string> kReputationShop{"ReputationShop"}, kScavengerShop{"ScavengerShop"};
constexpr StoredValue<int> kTraderBlueprintID{"TraderBlueprintID"}, kPeddlerBlueprintID{"PeddlerBlueprintID"};
constexpr const char *kTrader = "Trader", *kPeddler = "Peddler";
constexpr StoredValue<int> kTraderDat{"TraderDat"};
constexpr StoredValue<int> kSaidAhead{"TraderSaidAhead"}; // what he will ask for once he comes to the map
constexpr StoredValue<int> kHeld{"TraderHeld"};           // what he has come back with already

constexpr int kSlots = 8;

NumberPairs Draw(Seller seller) {
    std::vector<int> wares = ShopsState::Wares(seller);
    NumberPairs stock;
    for (int slot = 0; slot < kSlots && !wares.empty(); ++slot) {
        const auto chosen = wares.begin() + rt::Random::Int(0, static_cast<int>(wares.size()));
        stock.emplace_back(slot, *chosen);
        // What is drawn leaves the copy, so no entry is drawn twice, and the loop ends early when
        // little is on offer: three wares fill slots 0 to 2.
        wares.erase(chosen);
    }
    return stock;
}

std::string OtherThan(const std::string& trader) {
    return trader == kPeddler ? kTrader : kPeddler;
}

void Store(const StoredValue<std::string>& kept, const NumberPairs& stock) {
    kept.Set(TextOf(stock));
}

void Remove(const StoredValue<std::string>& kept, NumberPairs& stock, ItemName item) {
    // Only this pair goes. The others keep their slot numbers, so a gap remains where the item
    // lay. An item that isn't found changes nothing.
    if (const auto found = std::ranges::find(stock, NumberOf(item), &NumberPairs::value_type::second);
        found != stock.end())
        stock.erase(found);
    Store(kept, stock);
}

} // namespace

int ShopsState::GetTrader(const std::string& name) {
    if (name != kTrader && name != kPeddler)
        return 0;
    const int now = GameDates::CurrentDate();
    if (now < traderDat) { // the clock was set back
        // Otherwise the elapsed time would be negative and the visit would last until the clock
        // had caught up. Now a visit starts at this moment and lasts its usual time.
        traderDat = now;
        kTraderDat.Set(now);
    }
    // Widened first, so that a damaged stored date can't overflow an int. With the default times,
    // 3600 seconds give 2, 50000 give -1 and 90000 give 1, while exactly 43200 or 86400 give 0.
    const std::int64_t elapsed = std::int64_t{now} - traderDat;
    if (elapsed > traderInterval)
        return 1;
    if (elapsed < traderDurability)
        return 2;
    return elapsed > traderDurability && elapsed < traderInterval ? -1 : 0;
}

int ShopsState::Offer(const std::string& name) const {
    return name == kPeddler ? peddlerBlueprintID : traderBlueprintID;
}

void ShopsState::GenerateTrader(const std::string& name) {
    if (name != kTrader && name != kPeddler)
        return;
    std::vector<int> offers = Wares(Seller::Trader);
    // The other one's offer is struck out so that the two ask for different things. A single
    // blueprint stays in, or nothing would be left to draw.
    if (offers.size() > 1)
        std::erase(offers, Offer(OtherThan(name)));
    const int chosen = rt::Random::Int(0, static_cast<int>(offers.size()));
    BeginVisit(name, offers.empty() ? 0 : offers[static_cast<std::size_t>(chosen)]);
}

void ShopsState::BeginVisit(const std::string& name, int blueprintID) {
    // Has to be asked before SaveTrader moves the date, after which the answer would be 2. During
    // a visit the other one's offer stays, so the two can be drawn one after the other without
    // wiping each other out.
    if (GetTrader(name) != 2)
        SaveTrader(OtherThan(name), 0); // he too comes, with something new
    SaveTrader(name, blueprintID);
}

void ShopsState::SaveTrader(const std::string& name, int blueprintID) {
    if (name != kTrader && name != kPeddler)
        return;
    // The date belongs to both, so saving either one's offer starts the visit anew for the two of
    // them.
    traderDat = GameDates::CurrentDate();
    kTraderDat.Set(traderDat);
    (name == kPeddler ? peddlerBlueprintID : traderBlueprintID) = blueprintID;
    (name == kPeddler ? kPeddlerBlueprintID : kTraderBlueprintID).Set(blueprintID);
}

void ShopsState::AnnounceTrader() {
    // A promise that is still open is repeated, not drawn again. The key is tested and not its
    // value, because 0 is what gets stored when there was nothing to draw.
    if (kSaidAhead.Exists())
        return BeginVisit(kTrader, kSaidAhead.Get());
    GenerateTrader(kTrader);
    kSaidAhead.Set(traderBlueprintID);
}

void ShopsState::CallTrader() {
    if (kSaidAhead.Exists()) {
        // Finds the key and begins the visit with the promised blueprint. The key is forgotten
        // only afterwards: without it AnnounceTrader would draw anew and store that as another
        // promise.
        AnnounceTrader();
        return kSaidAhead.Forget();
    }
    if (GetTrader(kTrader) == 2) // what the peddler asked for meanwhile stands: somebody may be fetching it
        return SaveTrader(kTrader, 0);
    // Puts the start a whole interval back: GetTrader answers 0 within this same second and 1 from
    // the next one on.
    traderDat = GameDates::CurrentDate() - traderInterval;
    kTraderDat.Set(traderDat);
}

void ShopsState::HoldTrader() {
    const std::vector<int> offers = Wares(Seller::Trader);
    // kHeld remembers the blueprint that was held last. The first call for a blueprint stores it
    // there and promises it again; the next call for the same one finds it, resets kHeld to 0 and
    // makes no new promise. A blueprint of 0 equals an empty kHeld and isn't held.
    const bool again =
        traderBlueprintID != kHeld.Get() && std::ranges::find(offers, traderBlueprintID) != offers.end();
    kHeld.Set(again ? traderBlueprintID : 0);
    if (again)
        kSaidAhead.Set(traderBlueprintID);
}

void ShopsState::GenarateReputationShop() {
    reputationShop = Draw(Seller::ReputationShop);
    Store(kReputationShop, reputationShop);
}
void ShopsState::GenarateScavengerShop() {
    scavengerShop = Draw(Seller::ScavengerShop);
    Store(kScavengerShop, scavengerShop);
}

void ShopsState::RemoveItemReputationShop(ItemName item) {
    Remove(kReputationShop, reputationShop, item);
}
void ShopsState::RemoveItemScavengerShop(ItemName item) {
    Remove(kScavengerShop, scavengerShop, item);
}

void ShopsState::LoadTrader() {
    // Without a stored date the start lies one interval back, so a first visit is due almost at
    // once and doesn't count as running already.
    traderDat = kTraderDat.Exists() ? kTraderDat.Get() : GameDates::CurrentDate() - traderInterval;
    traderBlueprintID = kTraderBlueprintID.Get();
    peddlerBlueprintID = kPeddlerBlueprintID.Get();
}
void ShopsState::LoadReputationShop() {
    reputationShop = PairsFrom(kReputationShop.Get());
}

} // namespace game
