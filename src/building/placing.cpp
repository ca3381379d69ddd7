// How the player places something: a preview shows where it would stand, a press makes it real.
#include "building/base_drawing.hpp"
#include "building/building_assistant.hpp"
#include "building/camera_controller.hpp"
#include "building/free_ground.hpp"
#include "building/shut_off.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "core/ui_assistant.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_storage.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <cstdlib>

namespace game {
using namespace rt;
using Constructions = CraftingBlueprint::ConstructionTypes;

namespace {

constexpr float kTurnSeconds = 0.25f;
// The cells must not cover the preview of a floor: of clear things only the nearest is drawn.
constexpr float kAboveCells = 0.06f; // metres
// All furniture has its front on the side that the camera at home doesn't see.
constexpr float kFrontToCamera = 180; // degrees

// No listener is required, so a hint sent while nothing listens is dropped and the placing goes
// on.
void TellHint(const std::string& hint) {
    Messenger<std::string>::Broadcast(UIEvent::UPDATE_BUILDING_HINT, hint, DONT_REQUIRE_LISTENER);
}

// What stands where he wants another wall, door or window; none.
const CraftingBlueprint* StandingWall(const Placement& rules, const Cell& cell) {
    // Floors and furniture give null here even where a wall stands, so Refusal goes on to its
    // general reasons for them.
    return rules.blueprint.constructionType == Constructions::Construction ? rules.WallOn(cell) : nullptr;
}

std::string NeedsFloor(const CraftingBlueprint& blueprint) {
    const std::string hint = blueprint.hintLocalize();
    return hint.empty() ? Locale::TextOr("Building_Popup/NeedsFloor", "It needs a floor") : hint;
}

// The floor that furniture needs, when it can stand nowhere and he can't pay for one; else none.
const CraftingBlueprint* MissingFloor(const Placement& rules, const Cell& cell) {
    const CraftingBlueprint &placed = rules.blueprint,
                            *floor = InventoryManager::GetBuildingBlueprint("Building_Floor1");
    // The search for a place comes last, so it runs only once the cheaper tests have passed. The
    // level test leaves out furniture that this floor could not carry anyway: for that, naming the
    // floor's materials would mislead.
    return IsFurniture(placed) && placed.needConstructionType == Constructions::Floor &&
                   placed.needConstructionLevel <= floor->level && !IsRequiredInventoryEnough(*floor) &&
                   !rules.IsEnoughNecessaryConstructions(cell) && !FindPlaceOffDoors(rules, cell, false)
               ? floor
               : nullptr;
}

std::string InTheWay() { // something of the place
    return Locale::TextOr("Building_Popup/Obstacle", "Something lies in the way");
}

// Why it may not stand there.
std::string Refusal(const Placement& rules, const Cell& cell) {
    // The first reason that fits is the one told, so the tests run from the particular to the
    // general. Moving "The place is taken" up would hide the ruin or wall that he could do
    // something about.
    const CraftingBlueprint& blueprint = rules.blueprint;
    if (rules.IsRuinOn(cell))
        return Locale::TextOr("Building_Popup/Ruin",
                              "Something broken lies there: clear it away by hand first");
    // With maxCount 1 and one already built, 1 >= 1 refuses the second.
    if (blueprint.isLimitedCount && GetCountBuildedBlueprint(rules.model, blueprint) >= blueprint.maxCount)
        return Locale::TextOr("Building_Popup/NoMore", "There can be no more of these");
    if (const CraftingBlueprint* floor = MissingFloor(rules, cell))
        return NeedsFloor(blueprint) + ". " + NotEnoughMaterials(*floor);
    // Furniture that needs a floor and lacks one is told of the floor, even if some resource lies
    // on the cell too. Off the grid the obstacle is named in either case.
    const bool onFloor = blueprint.needConstructionType == Constructions::Floor,
               hasFloor = rules.IsEnoughNecessaryConstructions(cell);
    if (!rules.IsBuildingOnGrid(cell) ||
        (rules.IsBuildingOnCellWithSomeResouce(cell) && (hasFloor || !onFloor))) // else no clearing helps
        return InTheWay();
    if (const CraftingBlueprint* wall = StandingWall(rules, cell))
        return StandsHere(*wall);
    // Taken is the answer when the support is there, or when the blueprint needs no floor, has no
    // hint of its own and would not stand half on a floor. What is left gets the blueprint's hint,
    // or the general one about floors.
    if (hasFloor || (!onFloor && blueprint.hintLocalize().empty() && !rules.IsHalfOnFloor(cell)))
        return Locale::TextOr("Building_Popup/Taken", "The place is taken");
    return NeedsFloor(blueprint);
}

// Why the next one is not offered, after one that was paid with materials.
std::string NothingNext(const CraftingBlueprint& blueprint) {
    // Materials come first: only when he could pay for another one is the lack of a place the
    // reason.
    if (!IsRequiredInventoryEnough(blueprint))
        return NotEnoughMaterials(blueprint);
    return blueprint.constructionType == Constructions::Construction
               ? Locale::TextOr("Building_Popup/SidesTaken", "All outer sides are taken")
               : Locale::TextOr("Building_Popup/Taken", "The place is taken");
}

} // namespace

// Begins a placing and leads to the first preview. The blueprint is kept by address, so it must
// outlive the placing. A moved item goes back before anything reads the base, otherwise its old
// place would count as free. The last cell is used again only if the preview there was permitted;
// otherwise the camera controller is asked for the central cell.
void BuildingAssistant::SetCurrentBuildingItem(const CraftingBlueprint& blueprint, bool isAutoSelectCell,
                                               BuildingModes mode) {
    PutBackMoved();
    currentBuildingMode = mode;
    currentBlueprint = &blueprint;
    currRotationPrepareBuilding = blueprint.isRotate ? kFrontToCamera : 0;
    ChangeBuildedItemsLayer(kLayerBuilding); // taps are for the cells now
    ShowWhatIsFree();
    TellHint(blueprint.hintLocalize());
    if (currentCell && isPreparedPermitted)
        InitCell(currentCell, isAutoSelectCell, IsFurniture(blueprint));
    else if (CameraController::Instance)
        CameraController::Instance->SetCentralCell();
    // InitCell ends the placing when it gets no cell, and that clears both currentBlueprint and
    // the hint. The reason is therefore told only now, and from the parameter, as the member is
    // null.
    if (!currentBlueprint) // nowhere: it says what is missing
        TellHint(model()->GetFloorCount() > 0 && !IsFurniture(blueprint) ? NothingNext(blueprint)
                                                                         : blueprint.hintLocalize());
}

// Starts afresh on a cell; none ends the placing. It and PrepareDrawInventoryItem call each other:
// a redirected call passes false for both flags, so the automatic choice is not made again for the
// place it found. The cell is taken by value, as callers pass currentCell itself and nested calls
// change that while the outer one still reads its cell.
void BuildingAssistant::InitCell(std::optional<Cell> cell, bool isAutoSelectCell,
                                 bool isFirstTimeAutoSelectCell) {
    if (!cell) {
        ResetCurrentBuildingItem();
        return;
    }
    currentCell = cell;
    // DrawInventoryItem overwrites the handle, so the old preview must go first or it would stay
    // in the scene. From here on, a preview in the handle belongs to this attempt.
    RemovePreparedBuildingItem();
    if (currentBlueprint)
        PrepareDrawInventoryItem(*cell, isAutoSelectCell, isFirstTimeAutoSelectCell);
}

// One ShutOff, made for the current rotation, serves all candidates of the search. A candidate for
// which it returns a text would cut something off and is passed over.
CellSearch::Found BuildingAssistant::ProposedPlace(const Placement& rules, const Cell& near, bool indoors) {
    const ShutOff tried(*this, rules.blueprint, currRotationPrepareBuilding);
    return FindPlaceOffDoors(rules, near, indoors,
                             [&tried](const Cell& cell) { return tried.By(cell).empty(); });
}

// An empty text means nothing is lost; a floor is not even tested. ShutOff is made anew on each
// call, so it follows the present rotation and base.
std::string BuildingAssistant::ShutsOff(const Cell& cell) {
    return currentBlueprint && currentBlueprint->constructionType != Constructions::Floor
               ? ShutOff(*this, *currentBlueprint, currRotationPrepareBuilding).By(cell)
               : "";
}

// He may build it there, but is told what comes of it.
std::string BuildingAssistant::Warning(const CellSearch& search, const Cell& cell) {
    // Only one warning is told, and the order decides which: the last gap in the walls, then what
    // gets shut off, then a blocked doorway.
    if (search.ShutsIn(cell))
        return Locale::TextOr("Building_Popup/LastGap", "The last gap: a door belongs here");
    if (std::string lost = ShutsOff(cell); !lost.empty())
        return lost;
    // Two kinds of none: an empty optional means that the doorway stays free and gives no warning,
    // a null pointer inside it means something of the place, which has no blueprint to take a name
    // from.
    const auto close = search.rules.InDoorway(cell);
    return close ? Replace(Locale::TextOr("Building_Popup/Doorway", ""), "{0}",
                           *close ? (*close)->nameLocalize()
                                  : Locale::TextOr("Building_Popup/Something", "Something"))
                 : "";
}

// Either passes a better cell back to InitCell or draws the preview on this one, permitted or
// refused, with its hint. The automatic choices come first, because even a permitted cell may be a
// poor proposal.
void BuildingAssistant::PrepareDrawInventoryItem(const Cell& cell, bool isAutoSelectCell,
                                                 bool isFirstAutoSelectCell) {
    const CellSearch search(*model(), *currentBlueprint);
    // The first wall of a row begins the outline, it doesn't cut the room in two.
    if (isAutoSelectCell && currentBlueprint->constructionType == Constructions::Construction &&
        (isFirstAutoSelectCell || !search.rules.IsFloorInCell(cell.mapJ, cell.mapI)))
        if (auto place = search.GetOuterSide(cell); place || (place = search.GetWallInTheWay(cell)))
            return InitCell(place, false, false);
    // The first floor goes beside floors that exist; free ground is looked for only if there is no
    // such place.
    if (isFirstAutoSelectCell && currentBlueprint->constructionType == Constructions::Floor)
        if (auto place = FindPlaceBesideFloors(search.rules, cell);
            place || (place = FindFreeGround(search.rules, cell)))
            return InitCell(place, false, false);
    if (isAutoSelectCell && IsFurniture(*currentBlueprint)) {
        // The last argument asks for a place indoors: for the first proposal, and later while the
        // last cell has a floor. After one placed in the yard it is false, so the next may stand
        // there too.
        if (const auto place = ProposedPlace( // the next one beside the last, even in the yard
                search.rules, cell,
                isFirstAutoSelectCell || search.rules.IsFloorInCell(cell.mapJ, cell.mapI)))
            return InitCell(place, false, false);
        if (const auto barred = search.GetNearestCell(cell); // he may still tap that one himself
            barred && search.rules.IsBuildingPermitted(*barred, true)) {
            // InitCell has removed the old preview and none is drawn here, so PlaceBuildingItem
            // returns at once until he taps a cell. The cleared flag also keeps the next blueprint
            // from starting on this cell.
            isPreparedPermitted = false;
            UIAssistant::OpenConfirmBuildingWnd();
            TellHint(Locale::TextOr("Building_Popup/NoWayLeft",
                                    "Anywhere here it would bar the way: lay another floor first"));
            return;
        }
    }
    if (search.rules.IsBuildingPermitted(cell, true)) {
        DrawInventoryItem(cell, true);
        TellHint(Warning(search, cell));
        return;
    }
    // Closed before the branches below, since DrawInventoryItem opens the confirm window again,
    // for a refused preview too. Closing it afterwards would leave a preview without its window.
    UIAssistant::CloseManageFurnitureWnd();
    UIAssistant::CloseConfirmBuildingWnd();
    if (currentBlueprint->constructionType == Constructions::Construction) {
        // A door is meant for the wall that he taps, one more wall for a free side beside it.
        const CraftingBlueprint* standing = search.rules.WallOn(cell);
        // True when the tapped side should show its refusal instead of the preview jumping
        // elsewhere: a ruin lies there, or what stands has another improveName. With the same
        // improveName the corrected cell is taken.
        const bool stays = search.rules.IsRuinOn(cell) ||
                           (standing && standing->improveName != currentBlueprint->improveName);
        if (isAutoSelectCell)
            InitCell(isFirstAutoSelectCell ? search.GetNearestCell(cell) : search.NextConstructionCell(cell),
                     false, false);
        else if (const auto corrected = search.GetCorrectionConstructionCell(cell); corrected && !stays)
            InitCell(corrected, false, false);
        else
            DrawInventoryItem(cell, false);
        // The nested InitCell may have drawn a permitted preview or ended the placing, so the
        // state is read again. After an end there is no preview, and only a ruin is still told.
        // The cell here is the one asked for, not the corrected one.
        const bool refused = preparedBuildingItemGO && !isPreparedPermitted;
        if (refused || search.rules.IsRuinOn(cell))
            TellHint(Refusal(search.rules, cell));
        return;
    }
    const bool floor = currentBlueprint->constructionType == Constructions::Floor;
    auto nearest = isAutoSelectCell ? search.GetNearestCell(cell) : std::nullopt;
    // The place beside other floors wins only with a strictly greater Compactness; on a tie the
    // nearest stays.
    if (nearest && floor) // rather one that completes a square than one that lies alone or ahead
        if (const auto beside = FindPlaceBesideFloors(search.rules, cell);
            beside && Compactness(search.rules, *beside) > Compactness(search.rules, *nearest))
            nearest = beside;
    // An automatic floor without a place passes none on and so ends the placing. Furniture, and a
    // cell he tapped himself, get a refused preview with the reason instead.
    if (nearest || (isAutoSelectCell && floor))
        InitCell(nearest, false, false);
    else {
        DrawInventoryItem(cell, false);
        TellHint(Refusal(search.rules, cell));
    }
}

// Copies the blueprint's template as a preview that is not in the model, so the rules don't count
// it as built. isActive picks the material and is remembered as isPreparedPermitted.
void BuildingAssistant::DrawInventoryItem(const Cell& cell, bool isActive) {
    const Object& source = TemplateOf(*currentBlueprint);
    Object& preview =
        Create(fmt::format("{0}_{1},{2}", source.Name(), cell.mapJ, cell.mapI), buildingsCont.Get());
    preparedBuildingItemGO = &preview;
    isPreparedPermitted = isActive;
    CopyObjects(source, preview, [this, isActive](const Object& from, Object& to) {
        const auto* shown = from.Get<MeshRenderer>();
        if (!shown)
            return;
        auto& renderer = to.Add<MeshRenderer>();
        renderer.mesh = shown->mesh;
        renderer.shadows = false;
        renderer.material = isActive ? prepareActiveDrawMaterial : prepareNotActiveDrawMaterial;
    });
    // A scale of 1 becomes 1.04, so the faces of the preview don't coincide with those of an equal
    // piece standing in the same place.
    preview.transform.SetLocalScale(source.transform.LocalScale() + Vec3(0.04f));
    StandAt(preview, *currentBlueprint, cell, currRotationPrepareBuilding, model()->grid);
    // Must follow StandAt, which puts the preview on its cell: raised earlier, it would lose the
    // extra height.
    preview.transform.SetLocalPosition(preview.transform.LocalPosition() + kUp * kAboveCells);
    preview.SetLayerOfAll(kLayerBuilding);
    UIAssistant::OpenConfirmBuildingWnd();
    if (CameraController::Instance)
        CameraController::Instance->MoveCameraToPosition(preview.transform.Position());
}

// Clearing the handle tells the other methods that there is no preview; a second call does
// nothing.
void BuildingAssistant::RemovePreparedBuildingItem() {
    if (preparedBuildingItemGO)
        Destroy(preparedBuildingItemGO.Get());
    preparedBuildingItemGO = nullptr;
}

// What was paid and what stands reach the disk together.
void BuildingAssistant::KeepWithBag() {
    // Call it only after both the model and the bag have changed, or a half-done state would be
    // saved.
    if (PlayerState::Instance)
        PlayerPrefsExtend::Save();
}

// The angle changes at once and the preview catches up over the next frames. PlaceBuildingItem
// reads the angle, not the preview, so a press in the middle of a turn still builds at the full
// quarter. The angle is not wrapped: from 180, two turns give 360.
float BuildingAssistant::RotateInventoryItem() {
    currRotationPrepareBuilding += 90;
    if (preparedBuildingItemGO)
        StartRoutine(Turn(preparedBuildingItemGO, 90));
    if (isPreparedPermitted && currentBlueprint && currentCell) // turned, it may leave another way
        TellHint(Warning(CellSearch(*model(), *currentBlueprint), *currentCell));
    return currRotationPrepareBuilding;
}

// Turns by the difference to the last frame, so quick presses that overlap add up to the right
// angle. Halfway, t = 0.5 gives smooth = 0.25 * 2 = 0.5, that is 45 of 90 degrees; the clamp to 1
// makes the sum come out whole. The loop tests the reference after each frame, as the preview may
// be destroyed meanwhile.
Routine BuildingAssistant::Turn(Ref<Object> turned, float degrees) {
    co_await NextFrame{};
    float done = 0;
    for (float step = 0; step < 1 && turned;) {
        step += Time().delta / kTurnSeconds;
        const float t = std::min(step, 1.f), smooth = t * t * (3 - 2 * t);
        turned->transform.Turn(kUp, degrees * (smooth - done));
        done = smooth;
        co_await NextFrame{};
    }
}

// Makes the preview real, either as the moved item in its new place, which costs nothing, or as a
// new one that is paid for and followed by a proposal for the next.
void BuildingAssistant::PlaceBuildingItem() {
    if (!currentBlueprint || !currentCell || !preparedBuildingItemGO)
        return;
    const CraftingBlueprint& blueprint = *currentBlueprint; // what follows may end the placing
    const Cell cell = *currentCell;
    // Asked again because a refused preview has the confirm window too. These rules are not kept
    // for later: they describe the base before the change.
    if (const Placement rules(*model(), blueprint); !rules.IsBuildingPermitted(cell, true)) {
        TellHint(Refusal(rules, cell));
        return;
    }
    const float angle = currRotationPrepareBuilding;
    if (moved_ && selected_) {
        StandAt(*selected_, blueprint, cell, angle, model()->grid);
        selected_->SetActive(true); // there, so that the map marks it there
        SavePlacedBuildingItem(*selected_, blueprint, cell, angle, kLayerBuilding);
        // Emptied before ResetCurrentBuildingItem, which calls PutBackMoved: a record still held
        // there would be added to the model a second time.
        moved_.reset();
        BuildingCollection::ForgetMoved();
        KeepWithBag();
        selected_ = nullptr;
        RemovePreparedBuildingItem();
        ResetCurrentBuildingItem();
        UIAssistant::CloseConfirmBuildingWnd();
        return;
    }
    SavePlacedBuildingItem(DrawPlaceBuildingItem(blueprint, cell, angle), blueprint, cell, angle,
                           kLayerBuilding);
    RemovePreparedBuildingItem();
    // Paid only after the new item is in the model, and saved after both. The free cells are shown
    // last, so that they take the new item into account.
    WriteOffRequeredInventory(blueprint, false);
    KeepWithBag();
    ShowWhatIsFree();
    Placed(blueprint);
    UIAssistant::CloseConfirmBuildingWnd();
    InitCell(currentCell, true, false); // the next one right beside it
    // No blueprint now means that the placing has ended, which also cleared the hint. If the
    // materials would do for another, NothingNext names the lack of a place; otherwise the hint
    // says what the next one needs.
    if (!currentBlueprint && !IsFurniture(blueprint))
        TellHint(IsRequiredInventoryEnough(blueprint) ? NothingNext(blueprint) : BuiltTheLast(blueprint));
}

// Enters a drawn object into the model and ties the two together, for new and moved items alike.
// The unique name is set before the names are read. A container or station gives the record its
// own unique name; anything else goes by its blueprint's name.
BuildingItemGameObject& BuildingAssistant::SavePlacedBuildingItem(Object& drawn,
                                                                  const CraftingBlueprint& blueprint,
                                                                  const Cell& cell, float angle, int layer) {
    if (auto* saver = drawn.Get<ObjectSaverLoader>())
        saver->SetUniqueName();
    std::string name = blueprint.name();
    if (const auto* box = drawn.Get<ItemContainer>())
        name = box->uniqueName();
    else if (const auto* station = drawn.Get<ItemStation>())
        name = station->uniqueName();
    BuildingItemGameObject& built =
        AddObject(model()->AddItemToCollection(BuildingItem(name, blueprint, cell, angle)), drawn);
    ChangeInventoryTrigger(built, false);
    drawn.SetLayerOfAll(layer);
    HidePlants();
    return built;
}

// Placing furniture takes the finished item, its resultItems; improving it, or building a floor or
// wall, takes requiredItems. Blueprints of other types cost nothing here.
void BuildingAssistant::WriteOffRequeredInventory(const CraftingBlueprint& blueprint, bool isImprove) {
    const bool furniture = IsFurniture(blueprint);
    const bool building = blueprint.constructionType == Constructions::Floor ||
                          blueprint.constructionType == Constructions::Construction;
    if (!furniture && !building)
        return;
    // Furniture was made before: it is itself taken out of the bag.
    for (const ItemAmountRow& row :
         furniture && !isImprove ? blueprint.resultItems : blueprint.requiredItems) {
        // A row is taken whole or not at all: with 1 in the bag and 2 asked, nothing is removed
        // and no message goes out for that row.
        if (InventoryManager::GetItemCount(row.item) < row.amount)
            continue;
        InventoryManager::RemoveItem(row.item, row.amount);
        if (building)
            Messenger<const CraftingBlueprint*>::Broadcast(BuildingEvent::UPDATE_REQUIRED_INVENTORY_ITEM,
                                                           &blueprint, DONT_REQUIRE_LISTENER);
        else if (!isImprove)
            Messenger<>::Broadcast(BuildingEvent::UPDATE_FURNITURE_ITEMS, DONT_REQUIRE_LISTENER);
    }
    if (building)
        MaterialsSpent(blueprint);
}

// Undoes a move that was not finished. The object itself was never shifted, only the preview was,
// so showing it again puts it back where it stood. Does nothing when no item is being moved.
void BuildingAssistant::PutBackMoved() {
    if (!moved_)
        return;
    // The exchange empties moved_ before the record is added, so the item can't be put back twice.
    BuildingItem& item = model()->AddItemToCollection(*std::exchange(moved_, {}));
    BuildingCollection::ForgetMoved();
    if (selected_) {
        selected_->SetActive(true);
        AddObject(item, *selected_);
        if (isBuildingMode && CameraController::Instance) // not at where he last tried it
            CameraController::Instance->MoveCameraToPosition(selected_->transform.Position());
    }
    selected_ = nullptr;
}

// Ends the placing from any state. PutBackMoved has to run before selected_ is cleared, as it
// needs the object, and before the free cells are shown. Callers that want to give a reason must
// do it afterwards, because the hint is emptied at the end.
void BuildingAssistant::ResetCurrentBuildingItem() {
    currRotationPrepareBuilding = 0;
    autoBuildingType.reset();
    PutBackMoved();
    currentBuildingMode = BuildingModes::None;
    selected_ = nullptr;
    currentBlueprint = nullptr;
    currentCell.reset();
    RemovePreparedBuildingItem();
    ShowWhatIsFree();
    UIAssistant::Send(UIEvent::UNCHECK_ALL_INVENTORY_ITEM_TOGGLE);
    // Gives the built items their usual layer back after SetCurrentBuildingItem changed it. The
    // furniture layer is set after this, so that the general change doesn't override it.
    ChangeBuildedItemsLayer(kLayerDefault);
    if (currentBuildingType == Types::Building)
        ChangeBuildingFurnitureLayer(kLayerBuilding);
    TellHint("");
}

} // namespace game
