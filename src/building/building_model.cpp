/*
 * Owns the list of built things and decides when it reaches the store. Adding, removing and
 * clearing write at once, while SaveSoon only sets a flag that OnUpdate or the next general save
 * acts on. All of these go through SaveCollection, which refuses unless this is the Instance and
 * its base has not been replaced.
 */
#include "building/building_model.hpp"

#include "core/game.hpp"
#include "core/raid_state.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {
using namespace rt;
using Types = CraftingBlueprint::ConstructionTypes;

REGISTER_COMPONENT(BuildingModel)

static const bool whatIsStored = RaidState::ItemsBuilding.Answer([] {
    std::vector<ItemsLooting> all;
    if (!BuildingModel::Instance)
        return all;
    // The blueprint below needs no check, since GetBuiltFurniture leaves out items without one.
    for (const BuildingItem* built : BuildingModel::Instance->GetBuiltFurniture())
        for (ItemsLooting& stored :
             ObjectSaverLoader::GetSaved(built->uniqueName, built->BuildingInventoryItem()->isBox)) {
            stored.nameCointainer = built->uniqueName;
            all.push_back(std::move(stored));
        }
    return all;
});

static const int savedWithAll = Game::SavingPlace.Add([] {
    if (BuildingModel::Instance)
        BuildingModel::Instance->SaveWhatWaits();
});

void BuildingModel::OnCreate() {
    if (Instance)
        return; // the hub that came a second time goes again
    Instance = this;
    buildingCollection = BuildingCollection::Load();
}

void BuildingModel::SaveCollection() {
    if (Instance != this || isReplaced_)
        return; // somebody else's
    buildingCollection.Save();
    waits_ = false;
    savedAt_ = Time().unscaledNow;
}
void BuildingModel::SaveSoon() {
    waits_ = true;
}
void BuildingModel::StoreAnother(const BuildingCollection& base) {
    base.Save();
    // From here on SaveCollection does nothing for the standing base, so a late change or a
    // general save can't write over the one just stored.
    if (Instance)
        Instance->isReplaced_ = true;
}
void BuildingModel::SaveWhatWaits() {
    if (waits_)
        SaveCollection();
}
void BuildingModel::OnUpdate() {
    constexpr double often = 1; // seconds
    // Counted from the last write of any kind: after one at 10.0, a change at 10.3 is stored in
    // the first frame from 11.0 on. Unscaled time keeps this going while the game is paused.
    if (waits_ && Time().unscaledNow - savedAt_ >= often)
        SaveCollection();
}

// The reference stays good while others are added or removed, because a std::list doesn't move its
// elements.
BuildingItem& BuildingModel::AddItemToCollection(BuildingItem item) {
    BuildingItem& added = buildingCollection.buildingItems.emplace_back(std::move(item));
    SaveCollection();
    return added;
}

void BuildingModel::RemoveItemFromCollection(const BuildingItem& item) {
    // Compares addresses, not contents: the argument must be the element in the list, as a copy
    // would remove nothing. After this call the reference is dangling.
    std::erase_if(buildingCollection.buildingItems, [&](const BuildingItem& one) { return &one == &item; });
    SaveCollection();
}

void BuildingModel::ClearCollection() {
    buildingCollection.buildingItems.clear();
    // Must come before the save, which would otherwise return early for a replaced base.
    isReplaced_ = false;
    SaveCollection();
}

std::vector<BuildingItem*> BuildingModel::GetBuiltFurniture() {
    std::vector<BuildingItem*> found;
    for (BuildingItem& item : GetAllBuildingItems())
        if (const CraftingBlueprint* blueprint = item.BuildingInventoryItem();
            blueprint && (blueprint->constructionType == Types::Furniture ||
                          blueprint->constructionType == Types::VehicleCompleted))
            found.push_back(&item);
    return found;
}

static int Count(const std::list<BuildingItem>& items, Types type) {
    return static_cast<int>(std::ranges::count_if(items, [type](const BuildingItem& item) {
        const CraftingBlueprint* blueprint = item.BuildingInventoryItem();
        return blueprint && blueprint->constructionType == type;
    }));
}
int BuildingModel::GetFloorCount() const {
    return Count(GetAllBuildingItems(), Types::Floor);
}
int BuildingModel::GetConstructionCount() const {
    return Count(GetAllBuildingItems(), Types::Construction);
}

} // namespace game
