#include "building/building_model.hpp"

#include "core/raid_state.hpp"
#include "inventory/object_saver_loader.hpp"

namespace game {

namespace {

const bool whatIsStored = RaidState::ItemsBuilding.Answer([] {
    std::vector<ItemsLooting> all;
    if (!BuildingModel::Instance)
        return all;
    for (const BuildingItem& built : BuildingModel::Instance->GetBuiltFurniture())
        for (ItemsLooting& stored : ObjectSaverLoader::GetSaved(built.uniqueName, built.isBox)) {
            stored.nameCointainer = built.uniqueName;
            all.push_back(std::move(stored));
        }
    return all;
});

} // namespace

} // namespace game
