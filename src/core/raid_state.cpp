#include "core/raid_state.hpp"

#include "building/building_model.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "enemies/raider.hpp"
#include "inventory/object_saver_loader.hpp"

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
    if (Raider::Looting)
        raiderItems = Raider::Looting(roberItems);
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

std::vector<ItemsLooting> RaidState::ItemsBuilding() {
    std::vector<ItemsLooting> all;
    if (!BuildingModel::Instance)
        return all;
    for (const BuildingItem& built : BuildingModel::Instance->GetBuiltFurniture())
        for (ItemsLooting& stored : ObjectSaverLoader::GetSaved(built.uniqueName, built.isBox)) {
            stored.nameCointainer = built.uniqueName;
            all.push_back(std::move(stored));
        }
    return all;
}

void RaidState::LoadRaiderItems() {
    raiderItems.clear();
    for (const ItemRecord& record : ReadRecords(PlayerPrefsExtend::GetString("RaiderItems"), "RaiderItems"))
        if (record.ID >= 0)
            raiderItems.push_back({record});
}

} // namespace game
