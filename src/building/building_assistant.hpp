// Builds up the home base: draws what stands there, and serves the windows in which the player places, moves,
// improves and removes. One at home; the base itself is BuildingModel's.
#pragma once

#include "building/base_damage.hpp"
#include "building/building_controller.hpp"
#include "building/building_item.hpp"
#include "building/building_model.hpp"
#include "core/stored_value.hpp"
#include "runtime/scene/world.hpp"

#include <optional>

namespace rt {
class MeshRenderer;
}

namespace game {

class CellSearch;
class Placement;

// A thing of the base and its object in the scene.
struct BuildingItemGameObject {
    BuildingItem* buildingItem = nullptr;
    rt::Ref<rt::Object> buildingItemGO;
    struct Look {
        rt::Ref<rt::MeshRenderer> renderer;
        rt::Asset<rt::Material> material;
        rt::Colour tint;
    };
    std::vector<Look> looks; // as it looks when nobody builds
};

// A page of the building window.
struct BuildingInventoryType {
    enum class BuildingInventoryTypes { Building, Furniture }; // floors and walls; all else
    BOOST_DESCRIBE_NESTED_ENUM(BuildingInventoryTypes, Building, Furniture)
    std::string _title; // term in "Building_Popup/"
    rt::Asset<rt::Sprite> icon_n, icon_hl;
    BuildingInventoryTypes type{};
    std::string title() const;
    DESCRIBE(BuildingInventoryType, (), _title, icon_n, icon_hl, type)
};

// Layers of what is built. A tap while building hears the default one.
inline constexpr int kLayerDefault = 0, kLayerNoTaps = 2, kLayerBuilding = 8, kLayerWalkable = 9,
                     kLayerCells = 10;

class BuildingAssistant : public rt::Component {
public:
    using Types = BuildingInventoryType::BuildingInventoryTypes;
    enum class BuildingModes { None, Create, Update }; // places something new, or moves what stands

    static constexpr int order = -20; // the grid stands before the place and the HUD ask for it
    static inline rt::Ref<BuildingAssistant> Instance;
    static constexpr StoredValue<bool> IsRoofOn{"IsRoofOn"}; // developers' own mark: no roof cares

    // --- of the scene
    rt::Ref<rt::Object> mapP;          // the ground: its size is the grid's
    rt::Ref<rt::Object> gridCont;      // the cells
    rt::Ref<rt::Object> buildingsCont; // what is built
    rt::Ref<rt::Object> vehiclesLocationPoints, roofShingleCont, mainNavFloor, selectIndicator,
        exitLocationPopup;
    rt::Ref<rt::Object> wayOut; // of the place
    std::string cellTemplate = "Built/Cell", roofShingleTemplate = "Built/RoofShingle";
    rt::Asset<rt::Material> prepareActiveDrawMaterial, prepareNotActiveDrawMaterial, hiddenDrawMaterial,
        markMaterial;
    std::vector<BuildingInventoryType> buildingInventoryTypes;
    std::vector<rt::Ref<rt::Object>> undergrowth; // groups of plants, hidden where something is built
    BaseDamage damage;

    // --- what the player does
    bool isBuildingMode = false;
    std::optional<Types> autoBuildingType, currentBuildingType; // page to open; open page
    BuildingModes currentBuildingMode = BuildingModes::None;
    const CraftingBlueprint* currentBlueprint = nullptr;
    std::optional<Cell> currentCell;
    float currRotationPrepareBuilding = 0;      // degrees
    rt::Ref<rt::Object> preparedBuildingItemGO; // shows where it would stand
    bool isPreparedPermitted = false;           // it may stand there

    static inline rt::Signal<const CraftingBlueprint&> MaterialsSpent; // on a floor, a wall or a better one
    // In the building window: whether he now begins to place that one, or was about to anyway.
    static inline rt::Signal<const CraftingBlueprint&, bool> Chosen;
    static inline rt::Signal<const CraftingBlueprint&> Placed;         // something new stands
    static inline rt::Signal<const CraftingBlueprint&, bool> Improved; // into that; false: he lacks materials
    static inline rt::Signal<> Begun, Finished;    // the player opens the building window, and closes it
    static inline rt::Signal<> RaiderAttackFailed; // a fault of the game: the attack is given up

    BuildingModel* model() const { return BuildingModel::Instance.Get(); }

    // --- drawing the base
    void DrawBuildedItems();
    void ResetBuildingContainer();
    void ResetBuildingData(); // nothing stands any more, and nothing is stored
    void DrawGrid();
    void ShowGrid();
    void HideGrid();
    int GetAllBuldingsCount() const { return model() ? model()->GetCollectionItemsCount() : 0; }
    std::vector<BuildingItemGameObject>& GetBuildedItemsGO() { return buildedItemsGO; }
    BuildingItemGameObject* Find(const BuildingItem& item); // by its key; none
    void ShowMainNavFloor();
    void HideMainNavFloor();
    void SetNavmeshWalkableLayer();
    void SetRangeHandlerLayer(int layer);
    void ChangeBuildedItemsLayer(int layer);
    void ChangeBuildingFurnitureLayer(int layer);
    void AllBuildsSetBuildingControllerEnable(bool on);
    void ChangeInventoryTriggerForAllBuilding(bool on);
    void HideSomeBuildings(); // dims what the open page doesn't deal with
    void ShowAllBuildigs();
    void SetMarkMaterial(BuildingItemGameObject& built); // stands out
    void SetUnmarkMaterial(BuildingItemGameObject& built);
    void DrawRoofs();
    void HideRoofs();

    bool IsOnLand(rt::Vec3 place) const;  // over one of the cells
    void HideBuildingMode();              // the player builds no more
    void ShowBuildingExitLocationPopup(); // "build something before you go"

    // --- placing
    void SetCurrentBuildingItem(const CraftingBlueprint& blueprint, bool isAutoSelectCell,
                                BuildingModes mode);
    void InitCell(std::optional<Cell> cell, bool isAutoSelectCell, bool isFirstTimeAutoSelectCell);
    float RotateInventoryItem(); // the preview, by a quarter
    void PlaceBuildingItem();
    // Where nobody gets any more once the chosen thing stands there; empty: all stays open.
    std::string ShutsOff(const Cell& cell);
    void ResetCurrentBuildingItem(); // places nothing any more; what was being moved stands where it stood

    // --- what stands
    BuildingItemGameObject* currentBuildingItemGameObject(); // the chosen one; none
    void SelectBuildedItem(const BuildingItem& item, rt::Vec3 framePosition, rt::Vec3 frameSize);
    void HideSelectedIndicator();
    void MoveCurrentBuildingItemGameObject();
    void RotateCurrentBuildingItemGameObject(float& angle);
    void ImproveCurrentBuildingItemGameObject();
    void PutBackInInventoryCurrentBuildingItemGameObject();
    void RemoveCurrentBuildingItemGameObject();

    // --- furniture that the player carries
    void AutoBuildFurniture(const CraftingBlueprint& blueprint); // opens the building window on it
    // All its parts are in: it becomes what it is for.
    void SaveAssembledFurniture(const BuildingItem& mechanism);
    static std::vector<const CraftingBlueprint*> GetFurnitureBlueprint(); // one a slot that holds it
    static bool IsFurnitureInInventory(const CraftingBlueprint* blueprint);
    static int GetCountInventoryItemsInBuildingItemGameObject(const rt::Object& object); // slots in use

    // --- damage
    int RunRaiderAttack();   // if one is due; how much it has broken
    void TestRaiderAttack(); // works out which walls would break now, and breaks none
    void BringDamageBuilding(BuildingItem& item, float amount);
    void RemoveDestroyedObject(const BuildingItem& item); // clears a ruin; some of its materials can be found

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;
    DESCRIBE(BuildingAssistant, (rt::Component), mapP, gridCont, buildingsCont, vehiclesLocationPoints,
             roofShingleCont, mainNavFloor, selectIndicator, exitLocationPopup, wayOut, cellTemplate,
             roofShingleTemplate, prepareActiveDrawMaterial, prepareNotActiveDrawMaterial, hiddenDrawMaterial,
             markMaterial, buildingInventoryTypes, undergrowth, damage)

private:
    void RepairOldTimerFault();
    void RunOfflineAttacks();
    void DrawBuildedItem(BuildingItem& item);
    rt::Object& DrawPlaceBuildingItem(const CraftingBlueprint& blueprint, const Cell& cell,
                                      float angle); // or throws
    BuildingItemGameObject& AddObject(BuildingItem& item, rt::Object& object);
    void ChangeInventoryTrigger(BuildingItemGameObject& built, bool on);
    void MarkObstacles();                 // cells where something of the place lies
    void ShowWhatIsFree();                // cells that invite a tap: of furniture only where it can stand
    void HidePlants();                    // below what is built
    void ThinWallsAround(rt::Vec3 place); // those that could hide the hero from the player
    void PaintModel(BuildingItemGameObject& built, const rt::Asset<rt::Material>* material); // none: as it is

    void PrepareDrawInventoryItem(const Cell& cell, bool isAutoSelectCell, bool isFirstAutoSelectCell);
    void DrawInventoryItem(const Cell& cell, bool isActive);
    // For furniture.
    std::optional<Cell> ProposedPlace(const Placement& rules, const Cell& near, bool indoors);
    std::string Warning(const CellSearch& search, const Cell& cell);
    void RemovePreparedBuildingItem();
    void PutBackMoved(); // where it stood
    static void KeepWithBag();
    BuildingItemGameObject& SavePlacedBuildingItem(rt::Object& object, const CraftingBlueprint& blueprint,
                                                   const Cell& cell, float angle, int layer);
    void WriteOffRequeredInventory(const CraftingBlueprint& blueprint, bool isImprove);
    void RemoveBuildingItemGameObject(const BuildingItemGameObject& built); // with its record
    void Forget(const BuildingItemGameObject& built);                       // it leaves the list
    rt::Routine Turn(rt::Ref<rt::Object> object, float degrees);            // softly

    std::vector<BuildingItemGameObject> buildedItemsGO;
    rt::Ref<rt::Object> selected_;
    rt::Vec3 wallsThinnedAround_{1e6f};
    std::optional<BuildingItem> moved_; // while it is being moved it belongs to nobody else
};

} // namespace game
