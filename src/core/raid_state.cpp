/*
 * Holds the loot of one raid as a list in memory and as text in the store. RaiderRober fills both,
 * RaiderFinish empties both, and LoadRaiderItems rebuilds the list from the text.
 */
#include "core/raid_state.hpp"

#include "core/attacked_while_away.hpp"
#include "core/items_looting.hpp"
#include "core/stored_value.hpp"

namespace game {

namespace {

constexpr StoredValue<std::string> kRaiderItems{"RaiderItems"};

std::string TextOf(const std::vector<ItemsLooting>& items) {
    std::string text;
    for (const ItemsLooting& item : items)
        AppendRecord(text, item);
    return text;
}

} // namespace

RaidState::RaidState() = default;
RaidState::~RaidState() = default;

bool RaidState::RaiderRober(const std::vector<BuildingItem>& roberItems) {
    if (!raiderItems.empty())
        return false;
    // The check above must come first: Looting takes items out of the containers, and its result
    // would replace loot that hasn't been dealt with.
    raiderItems = Looting(roberItems);
    kRaiderItems.Set(TextOf(raiderItems));
    return !raiderItems.empty();
}

void RaidState::RaiderFinish() {
    raiderItems.clear();
    kRaiderItems.Set("");
}

bool RaidState::RaiderLooting() {
    kRaiderAttackPassed.Set(true);
    return true;
}

void RaidState::LoadRaiderItems() {
    raiderItems.clear();
    // Records without an item are dropped, so the list can be shorter than the stored text.
    for (const ItemRecord& record : ReadRecords(kRaiderItems.Get(), kRaiderItems.key))
        if (record.ID != kNoItem)
            raiderItems.push_back({record});
}

} // namespace game
