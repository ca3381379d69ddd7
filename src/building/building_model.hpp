// What stands in a base. The player's is the one on the hub's object: it alone is stored, and read once a
// run, wherever he is.
#pragma once

#include "building/building_collection.hpp"
#include "runtime/scene/component.hpp"

#include <vector>

namespace game {

class BuildingModel : public rt::Component {
public:
    static inline rt::Ref<BuildingModel> Instance;

    BuildingGrid grid; // of the home base; empty until home was entered

    // --- changes, each stored at once
    BuildingItem& AddItemToCollection(BuildingItem item);
    void RemoveItemFromCollection(const BuildingItem& item);
    void ClearCollection();
    void SaveCollection(); // after a change of an item in place
    void SaveSoon();       // where many come one after another: within a second, and with every save
    void SaveWhatWaits();
    // For the next start. The base that stands until then is stored no more.
    static void StoreAnother(const BuildingCollection& base);

    // --- questions
    std::list<BuildingItem>& GetAllBuildingItems() {
        return buildingCollection.buildingItems;
    } // the list itself
    const std::list<BuildingItem>& GetAllBuildingItems() const { return buildingCollection.buildingItems; }
    int GetCollectionItemsCount() const { return static_cast<int>(GetAllBuildingItems().size()); }
    std::vector<BuildingItem*> GetBuiltFurniture(); // and finished vehicles
    int GetFloorCount() const;
    int GetConstructionCount() const; // walls

    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(BuildingModel, (rt::Component))

private:
    BuildingCollection buildingCollection;
    bool waits_ = false;      // a change is not stored yet
    bool isReplaced_ = false; // in the store, by another base
    double savedAt_ = -1;     // real seconds
};

} // namespace game
