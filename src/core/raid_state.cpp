#include "core/raid_state.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"

namespace game {

namespace {

std::string TextOf(const std::vector<ItemsLooting>& items) {
    std::string text;
    for (const ItemsLooting& item : items)
        AppendRecord(text, item);
    return text;
}

} // namespace

bool RaidState::RaiderRober(const std::vector<BuildingItem>& roberItems) {
    if (!raiderItems.empty())
        return false;
    raiderItems = Looting(roberItems);
    PlayerPrefsExtend::SetString("RaiderItems", TextOf(raiderItems));
    return !raiderItems.empty();
}

void RaidState::RaiderFinish() {
    raiderItems.clear();
    PlayerPrefsExtend::SetString("RaiderItems", "");
}

bool RaidState::RaiderLooting() {
    PlayerPrefsX::SetBool("isRaiderAttackPassed", true);
    return true;
}

void RaidState::LoadRaiderItems() {
    raiderItems.clear();
    for (const ItemRecord& record : ReadRecords(PlayerPrefsExtend::GetString("RaiderItems"), "RaiderItems"))
        if (record.ID >= 0)
            raiderItems.push_back({record});
}

} // namespace game
