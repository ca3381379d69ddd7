#pragma once

#include "core/hook.hpp"
#include "core/item_name.hpp"
#include "core/number_pairs.hpp"
#include "runtime/scene/describe.hpp"
#include "runtime/scene/ref.hpp"
#include "runtime/services/clock.hpp"

namespace game {

enum class Seller { Trader, ReputationShop, ScavengerShop };

// What the trader and the two shops have on offer, and when it changes.
class ShopsState {
public:
    static inline rt::Ref<ShopsState> Instance; // a part of the hub
    virtual ~ShopsState() = default;

    static inline Hook<std::vector<int>(Seller)> Wares; // ids: the trader's blueprints, the shops' items

    int traderInterval = rt::kSecondsADay; // seconds from the start of one visit to the next
    int traderDurability = 43200;          // seconds a visit lasts
    int traderDat = 0;                     // when the current visit began
    int traderBlueprintID = 0;             // what he offers; 0: not drawn yet
    int peddlerBlueprintID = 0;            // the same of the one at the hero's gate: never the trader's

    // "Trader" and "Peddler" come and go together. 1: a new visit is due, 2: he is there, -1: he is away, 0:
    // changing just now, or nobody of that name.
    int GetTrader(const std::string& name);
    int Offer(const std::string& name) const;
    void GenerateTrader(const std::string& name); // a new offer; a visit begins
    void SaveTrader(const std::string& name, int blueprintID);
    void AnnounceTrader(); // he says over the radio what he will ask for when he comes
    void CallTrader();     // he comes, with what he has said or something new, and a visit begins or is due
    void HoldTrader();     // the next time he asks for the same, but not for ever: it may be too much

    // Slot and item id, up to eight, no item twice.
    NumberPairs reputationShop;
    NumberPairs scavengerShop; // new in every run of the program
    void GenarateReputationShop();
    void GenarateScavengerShop();
    void RemoveItemReputationShop(ItemName item);
    void RemoveItemScavengerShop(ItemName item);

    DESCRIBE(ShopsState, (), traderInterval, traderDurability)

protected:
    void LoadTrader();
    void LoadReputationShop();

private:
    void BeginVisit(const std::string& name, int blueprintID);
};

} // namespace game
