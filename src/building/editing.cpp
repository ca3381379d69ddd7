// What the player does with things that stand already.
#include "building/building_assistant.hpp"
#include "building/building_parts.hpp"
#include "building/camera_controller.hpp"
#include "building/placement.hpp"
#include "building/shut_off.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/ui_assistant.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_storage.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;
using Constructions = CraftingBlueprint::ConstructionTypes;

namespace {

void TellHint(const std::string& hint) {
    Messenger<std::string>::Broadcast(UIEvent::UPDATE_BUILDING_HINT, hint, DONT_REQUIRE_LISTENER);
}

// Counts slots that hold something, not how many pieces lie in each. No collection counts as 0,
// since the loop tests the pointer before it asks for the size.
int Used(const ItemCollectionBase* collection) {
    int used = 0;
    for (std::uint32_t slot = 0; collection && slot < collection->Size(); ++slot)
        used += (*collection)[slot] != nullptr;
    return used;
}

// What it stands on; a wall may find its better floor on the other side of its line.
Cell Footing(const Placement& better, Cell cell) {
    // The cell stays as it is when it already bears the piece, or when the piece is no wall and so
    // has no other side.
    if (better.IsEnoughNecessaryConstructions(cell) ||
        better.blueprint.constructionType != Constructions::Construction)
        return cell;
    const Cell across = AcrossSide(cell);
    // Position, row, column and side change together, or the wall would be drawn on one cell and
    // recorded on another. Beyond the edge of the grid the old footing stays. Either way Bears
    // still has to be asked about the result.
    if (const Cell* found = better.model.grid.Find(across.mapJ, across.mapI)) {
        cell.PosX = found->PosX;
        cell.PosZ = found->PosZ;
        cell.mapJ = across.mapJ;
        cell.mapI = across.mapI;
        cell.position = across.position;
    }
    return cell;
}

bool Bears(const Placement& better, const Cell& footing) {
    return better.blueprint.needConstructionType == Constructions::GroundOrFloor ||
           better.IsEnoughNecessaryConstructions(footing);
}

} // namespace

// Looks the selection up by its drawn object. The pointer leads into buildedItemsGO, so it must
// not be used after Forget has erased from that list. With nothing selected the result is null.
BuildingItemGameObject* BuildingAssistant::currentBuildingItemGameObject() {
    const auto found = std::ranges::find_if(buildedItemsGO, [this](const BuildingItemGameObject& built) {
        return selected_ && built.buildingItemGO == selected_;
    });
    return found == buildedItemsGO.end() ? nullptr : &*found;
}

// Makes the item the selected one, which the other actions here then work on, and opens the window
// for the current kind of building. The old hint is wiped first, so one of the former item can't
// stay when this one has nothing to tell.
void BuildingAssistant::SelectBuildedItem(const BuildingItem& item, Vec3 framePosition, Vec3 frameSize) {
    const BuildingItemGameObject* chosen = Find(item);
    selected_ = chosen ? chosen->buildingItemGO : nullptr;
    TellHint("");
    const CraftingBlueprint* blueprint = item.BuildingInventoryItem();
    if (currentBuildingType == Types::Building) {
        UIAssistant::OpenManageBuildingWnd();
        UIAssistant::Send(BuildingEvent::UPDATE_BUILDING_IMPROVE_INF);
        // Tells beforehand what the next level would still need below it, by the same test that
        // ImproveCurrentBuildingItemGameObject makes.
        if (const CraftingBlueprint* next = blueprint ? GetNextLevelBuildingBleprint(*blueprint) : nullptr) {
            const Placement better(*model(), *next);
            if (!Bears(better, Footing(better, item.CellItem(model()->grid))))
                TellHint(next->hintLocalize());
        }
        // Comes after the hint on improvement and replaces it if both apply.
        if (blueprint && blueprint->constructionType == Constructions::Floor) // can't be removed yet
            if (const CraftingBlueprint* on =
                    Placement(*model(), *blueprint).OnFloor(item.CellItem(model()->grid)))
                TellHint(Replace(
                    Locale::TextOr("Building_Popup/StandsOnIt", "{0} stands on it, so it can't be removed"),
                    "{0}", on->nameLocalize()));
    } else if (currentBuildingType == Types::Furniture) {
        UIAssistant::CloseManageFurnitureWnd();
        UIAssistant::OpenManageFurnitureWnd();
    }
    if (selectIndicator) {
        // The indicator keeps its own height; only its place on the ground follows the item.
        selectIndicator->SetActive(true);
        selectIndicator->transform.SetPosition(
            {framePosition.x, selectIndicator->transform.Position().y, framePosition.z});
        // One indicator serves all items, and rotating an item turns it along, so the turn left
        // from the last one has to be undone.
        selectIndicator->transform.SetRotation(Quat(1, 0, 0, 0));
        if (auto* frame = selectIndicator->Get<SelectItemController>())
            frame->ChangeArea(frameSize);
    }
    if (selected_ && CameraController::Instance)
        CameraController::Instance->MoveCameraToPosition(selected_->transform.Position());
}

// Leaves selected_ alone. Callers that give up the selection clear it themselves.
void BuildingAssistant::HideSelectedIndicator() {
    UIAssistant::CloseManageBuildingWnd();
    UIAssistant::CloseManageFurnitureWnd();
    if (selectIndicator)
        selectIndicator->SetActive(false);
    TellHint(""); // it was of the thing that is no longer chosen
}

void BuildingAssistant::Forget(const BuildingItemGameObject& built) {
    // Copied because built may be an entry of the very list that is erased from below; comparing
    // with built itself would read an entry that has been shifted or is gone.
    const Ref<Object> gone = built.buildingItemGO;
    if (auto* controller = gone ? gone->GetInChildren<BuildingController>(true) : nullptr)
        controller->buildingItem = nullptr; // a blow may still meet it in this frame
    std::erase_if(buildedItemsGO,
                  [&](const BuildingItemGameObject& one) { return one.buildingItemGO == gone; });
}

// Takes a thing out of the list, the model and the scene, in that order. Both handles are read
// before Forget, after which built may no longer be valid.
void BuildingAssistant::RemoveBuildingItemGameObject(const BuildingItemGameObject& built) {
    const Ref<Object> drawn = built.buildingItemGO;
    const BuildingItem* item = built.buildingItem;
    Forget(built);
    model()->RemoveItemFromCollection(*item);
    Destroy(drawn.Get());
    HidePlants();
}

// Picks the selected thing up and starts the preview with its blueprint, angle and cell. The drawn
// object is only hidden here, while its record leaves the model, so that its old place counts as
// free.
void BuildingAssistant::MoveCurrentBuildingItemGameObject() {
    BuildingItemGameObject* built = currentBuildingItemGameObject();
    const CraftingBlueprint* blueprint = built ? built->buildingItem->BuildingInventoryItem() : nullptr;
    if (!blueprint)
        return;
    currRotationPrepareBuilding = built->buildingItem->rotateAngle;
    // The cell, the record and its copy in moved_ are all taken before Forget and the removal,
    // since built can't be asked afterwards.
    const Cell cell = built->buildingItem->CellItem(model()->grid);
    const BuildingItem* item = built->buildingItem;
    moved_ = *item;
    BuildingCollection::RememberMoved(*moved_);
    selected_->SetActive(false);
    Forget(*built);
    model()->RemoveItemFromCollection(*item);
    currentCell.reset(); // else the preview first looks for a place near the last one
    currentBuildingMode = BuildingModes::Update;
    currentBlueprint = blueprint;
    ChangeBuildedItemsLayer(kLayerBuilding);
    ShowWhatIsFree();
    HideSelectedIndicator();
    // Has to follow HideSelectedIndicator, which empties the hint.
    TellHint(blueprint->hintLocalize());
    InitCell(cell, false, false);
}

// The angle belongs to the caller and grows by 90 even if nothing is selected.
void BuildingAssistant::RotateCurrentBuildingItemGameObject(float& angle) {
    angle += 90;
    BuildingItemGameObject* built = currentBuildingItemGameObject();
    if (!built)
        return;
    StartRoutine(Turn(built->buildingItemGO, 90));
    if (selectIndicator)
        StartRoutine(Turn(selectIndicator, 90));
    // Saved at once with the final angle, while the routines are still turning what is seen. The
    // question about the way below therefore gets the angle as a number.
    built->buildingItem->rotateAngle = angle;
    model()->SaveCollection();
    // Turned, it may leave another way.
    if (const CraftingBlueprint* blueprint = built->buildingItem->BuildingInventoryItem())
        TellHint(ShutOff(*this, *blueprint, angle, selected_.Get())
                     .By(built->buildingItem->CellItem(model()->grid)));
}

// Replaces the selected thing with its next level. Everything that can refuse is asked first, and
// materials are written off only after the new one has taken the old one's place.
void BuildingAssistant::ImproveCurrentBuildingItemGameObject() {
    BuildingItemGameObject* built = currentBuildingItemGameObject();
    const CraftingBlueprint* blueprint = built ? built->buildingItem->BuildingInventoryItem() : nullptr;
    const CraftingBlueprint* next =
        blueprint && blueprint->isCanImproved ? GetNextLevelBuildingBleprint(*blueprint) : nullptr;
    if (!next)
        return;
    // Both calls get the old blueprint as well as the new one, so the amount asked for and the
    // amount named in the hint rest on the same pair.
    if (!IsRequiredInventoryEnough(*next, blueprint)) {
        TellHint(NotEnoughMaterials(*next, blueprint));
        return Improved(*next, false);
    }
    const Placement better(*model(), *next);
    // The improved piece may need another floor than the old one did, so a wall can move to the
    // other side of its line here.
    const Cell cell = Footing(better, built->buildingItem->CellItem(model()->grid));
    if (!Bears(better, cell)) {
        TellHint(next->hintLocalize());
        return;
    }

    // The new one stands before the old one goes: if it can't be drawn, nothing is lost.
    const float angle = built->buildingItem->rotateAngle;
    Object& drawn = DrawPlaceBuildingItem(*next, cell, angle);
    const Ref<Object> old = built->buildingItemGO;
    auto* from = old->Get<ItemContainer>();
    auto* to = drawn.Get<ItemContainer>();
    if (from && to) {
        // A copy, since the next line empties the old container. It is emptied before the new one
        // is filled, so no item lies in two containers at once.
        const ItemList items = from->items();
        from->SetItems({});
        to->SetItems(items);
    }
    SavePlacedBuildingItem(drawn, *next, cell, angle, kLayerDefault);
    if (const auto* saver = old->Get<ObjectSaverLoader>(); saver && !saver->saveName().empty())
        PlayerPrefsExtend::DeleteKey(saver->saveName());
    // Saving the new one may have changed the list that built points into. The old entry is
    // therefore found again through its object, with selected_ set to it for the lookup.
    selected_ = old;
    if (BuildingItemGameObject* replaced = currentBuildingItemGameObject())
        RemoveBuildingItemGameObject(*replaced);
    // Only now does the selection pass to the new object; before the removal it would have been
    // the new one that was found and destroyed.
    selected_ = &drawn;
    WriteOffRequeredInventory(*next, true);
    KeepWithBag();
    if (auto* controller = drawn.GetInChildren<BuildingController>(true)) {
        controller->SetEnabled(true);
        controller->SelectObject();
    }
    Improved(*next, true);
}

// Returns the selected thing to the inventory, provided it is empty and its blueprint names
// something to give back.
void BuildingAssistant::PutBackInInventoryCurrentBuildingItemGameObject() {
    BuildingItemGameObject* built = currentBuildingItemGameObject();
    const CraftingBlueprint* blueprint = built ? built->buildingItem->BuildingInventoryItem() : nullptr;
    if (!blueprint || blueprint->resultItems.empty())
        return;
    if (GetCountInventoryItemsInBuildingItemGameObject(*built->buildingItemGO) > 0) {
        TellHint(Locale::TextOr("Building_Popup/ItemIsNotEmpty", "Item is not empty"));
        return;
    }
    // Adding comes before removing: if the inventory refuses, the thing still stands.
    if (!InventoryManager::AddItems(RowsToItems(blueprint->resultItems, true)))
        return; // it told why
    RemoveBuildingItemGameObject(*built);
    KeepWithBag();
    selected_ = nullptr;
    HideSelectedIndicator();
    UIAssistant::Send(BuildingEvent::UPDATE_FURNITURE_ITEMS);
}

// The selection is cleared only after the removal, because built was found through it.
void BuildingAssistant::RemoveCurrentBuildingItemGameObject() {
    BuildingItemGameObject* built = currentBuildingItemGameObject();
    const CraftingBlueprint* blueprint = built ? built->buildingItem->BuildingInventoryItem() : nullptr;
    if (!blueprint)
        return;
    const Placement rules(*model(), *blueprint);
    const Cell cell = built->buildingItem->CellItem(model()->grid);
    // A floor that carries something stays, or furniture and walls would be left without support.
    // It is refused here without a word.
    if (blueprint->constructionType == Constructions::Floor &&
        (rules.IsFloorUnderFurniture(cell) || rules.IsConstructionOnFloor(cell)))
        return;
    RemoveBuildingItemGameObject(*built);
    KeepWithBag();
    selected_ = nullptr;
    HideSelectedIndicator();
}

// Adds up the used slots of its container and of all its stations. A box with 2 things and a
// station with 1 in the making and 3 finished give 6; only 0 lets the thing be put back.
int BuildingAssistant::GetCountInventoryItemsInBuildingItemGameObject(const Object& built) {
    int used = 0;
    if (const auto* box = built.Get<ItemContainer>())
        used += static_cast<int>(
            std::ranges::count_if(box->items(), [](const ItemPtr& item) { return item != nullptr; }));
    for (ItemStation* station : built.GetAll<ItemStation>())
        used += Used(station->craftingItemsCollection()) + Used(station->craftingRewardItemsCollection());
    return used;
}

// Replaces a finished mechanism with what it becomes. Nothing happens if it isn't among the built
// things or its blueprint has no assembled form.
void BuildingAssistant::SaveAssembledFurniture(const BuildingItem& mechanism) {
    BuildingItemGameObject* built = Find(mechanism);
    const CraftingBlueprint* blueprint = built ? built->buildingItem->BuildingInventoryItem() : nullptr;
    const CraftingBlueprint* assembled = blueprint ? GetAssembledMechanismBleprint(*blueprint) : nullptr;
    if (!assembled)
        return;
    const bool vehicle = assembled->constructionType == Constructions::VehicleCompleted;
    // A completed vehicle has no cell in the house, so it gets a default one; other things take
    // over the cell of the mechanism.
    const Cell cell = vehicle ? Cell{} : built->buildingItem->CellItem(model()->grid);
    const float angle = built->buildingItem->rotateAngle;
    const Ref<Object> old = built->buildingItemGO;
    Object& drawn = DrawPlaceBuildingItem(*assembled, cell, angle); // first: if it fails the mechanism stays
    SavePlacedBuildingItem(drawn, *assembled, cell, angle, kLayerDefault);
    // Points the lookup in the next line at the old mechanism, which has to be in the list still;
    // the selection is then dropped.
    selected_ = old;
    RemoveBuildingItemGameObject(*currentBuildingItemGameObject());
    selected_ = nullptr;
    KeepWithBag();
    ChangeInventoryTriggerForAllBuilding(true);
    // Runs half a second later, when this function has long returned, so it captures the flag by
    // value and none of the locals by reference.
    CallLater(
        [vehicle] {
            News::Urgent(vehicle ? Locale::TextOr("Building_Popup/ItemAssembledLookAtTheLocation",
                                                  "Item assembled, look at the map")
                                 : Locale::TextOr("Building_Popup/ItemAssembled", "Item assembled"));
        },
        0.5f);
    if (vehicle && CameraController::Instance)
        CameraController::Instance->MoveCameraToVehicle(drawn.transform.Position());
}

} // namespace game
