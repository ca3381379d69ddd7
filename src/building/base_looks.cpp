// How the base looks, and what of it hears taps, while the player builds and when he doesn't.
#include "building/base_drawing.hpp"
#include "building/building_assistant.hpp"
#include "building/camera_controller.hpp"
#include "building/placement.hpp"
#include "core/ui_assistant.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;
using Constructions = CraftingBlueprint::ConstructionTypes;

namespace {

// Goes through a copy of the list, since destroying a child may change the container's own.
void DestroyChildren(const Ref<Object>& container) {
    if (container)
        for (Object* child : std::vector(container->Children()))
            Destroy(child);
}

} // namespace

// Cell and map sizes are measured from the renderers' bounds, so the template and the map each
// need a renderer on or below them. Without a template, map or container the old grid stays as it
// is.
void BuildingAssistant::DrawGrid() {
    const Object* source = LoadTemplate(cellTemplate);
    if (!source || !mapP || !gridCont)
        return;
    DestroyChildren(gridCont);
    const Vec3 size = source->GetInChildren<Renderer>(true)->WorldBounds().Size();
    const Vec3 ground = mapP->GetInChildren<Renderer>(true)->WorldBounds().Size();
    model()->grid.Fill(ground.x, ground.z, size.x, size.z, source->transform.LocalPosition().y);
    for (Cell& cell : model()->grid.cells) {
        Object& drawn = Instantiate(*source, gridCont.Get());
        drawn.SetName(fmt::format("cell_{0},{1}", cell.mapJ, cell.mapI));
        drawn.transform.SetLocalPosition({cell.PosX, cell.PosY, cell.PosZ});
        // This points into the model's own cells. Filling the grid again replaces what it points
        // to, so the cells have to be drawn anew after each Fill, as here.
        drawn.Get<CellController>()->cell = &cell;
        drawn.SetLayerOfAll(kLayerCells);
    }
    HideGrid();
}
void BuildingAssistant::ShowGrid() {
    MarkObstacles(); // he may have felled some
    if (gridCont)
        gridCont->SetActive(true);
}
void BuildingAssistant::HideGrid() {
    if (gridCont)
        gridCont->SetActive(false);
}

void BuildingAssistant::ShowMainNavFloor() {
    if (mainNavFloor)
        mainNavFloor->SetActive(true);
}
void BuildingAssistant::HideMainNavFloor() {
    if (mainNavFloor)
        mainNavFloor->SetActive(false);
}

// Marks only the parts flagged as walkable, from the controller's object on.
// ChangeBuildedItemsLayer overwrites these layers, so this has to come after it when both are
// wanted.
void BuildingAssistant::SetNavmeshWalkableLayer() {
    for (const BuildingItemGameObject& built : buildedItemsGO)
        if (auto* controller = built.buildingItemGO->GetInChildren<BuildingController>(true);
            controller && controller->isNavmeshWalkableCollider)
            controller->object->SetLayerOfAll(kLayerWalkable);
}

// Changes the handler alone and not what hangs below it, unlike the methods here that use
// SetLayerOfAll.
void BuildingAssistant::SetRangeHandlerLayer(int layer) {
    for (const BuildingItemGameObject& built : buildedItemsGO)
        if (auto* controller = built.buildingItemGO->GetInChildren<BuildingController>(true);
            controller && controller->_RangeHandler)
            controller->_RangeHandler->layer = layer;
}

void BuildingAssistant::ChangeBuildedItemsLayer(int layer) {
    for (const BuildingItemGameObject& built : buildedItemsGO)
        built.buildingItemGO->SetLayerOfAll(layer);
}

// Finished vehicles count with the furniture here. A built thing whose blueprint isn't found keeps
// its layer.
void BuildingAssistant::ChangeBuildingFurnitureLayer(int layer) {
    for (const BuildingItemGameObject& built : buildedItemsGO)
        if (const CraftingBlueprint* blueprint = built.buildingItem->BuildingInventoryItem();
            blueprint &&
            (IsFurniture(*blueprint) || blueprint->constructionType == Constructions::VehicleCompleted))
            built.buildingItemGO->SetLayerOfAll(layer);
}

// Switches the controller component only; the object stays active and drawn.
void BuildingAssistant::AllBuildsSetBuildingControllerEnable(bool on) {
    for (const BuildingItemGameObject& built : buildedItemsGO)
        if (auto* controller = built.buildingItemGO->GetInChildren<BuildingController>(true))
            controller->SetEnabled(on);
}

// The range handler and the extra objects are switched together, as whole objects, and either may
// be absent.
void BuildingAssistant::ChangeInventoryTrigger(BuildingItemGameObject& built, bool on) {
    if (auto* controller = built.buildingItemGO->GetInChildren<BuildingController>(true)) {
        if (controller->_RangeHandler)
            controller->_RangeHandler->SetActive(on);
        for (const Ref<Object>& extra : controller->_extraSelectGOs)
            if (extra)
                extra->SetActive(on);
    }
}
void BuildingAssistant::ChangeInventoryTriggerForAllBuilding(bool on) {
    for (BuildingItemGameObject& built : buildedItemsGO)
        ChangeInventoryTrigger(built, on);
}

// No material means each renderer gets back the one kept in its look. The looks themselves aren't
// changed, so a thing can be painted many times over and still return to its own. The tint is put
// back in both cases.
void BuildingAssistant::PaintModel(BuildingItemGameObject& built, const Asset<Material>* material) {
    for (const BuildingItemGameObject::Look& look : built.looks)
        if (look.renderer) {
            look.renderer->material = material ? *material : look.material;
            look.renderer->tint = look.tint;
        }
}

void BuildingAssistant::SetMarkMaterial(BuildingItemGameObject& built) {
    PaintModel(built, &markMaterial);
}
void BuildingAssistant::SetUnmarkMaterial(BuildingItemGameObject& built) {
    PaintModel(built, nullptr);
}

// Fades the kind he isn't working on: with Building chosen, furniture gets the hidden material and
// walls their own, and with another type it is the other way round. Things that are neither keep
// their look, and with no type chosen nothing is repainted.
void BuildingAssistant::HideSomeBuildings() {
    if (!currentBuildingType)
        return;
    const bool building = *currentBuildingType == Types::Building;
    for (BuildingItemGameObject& built : buildedItemsGO) {
        const CraftingBlueprint* blueprint = built.buildingItem->BuildingInventoryItem();
        if (blueprint && IsFurniture(*blueprint))
            PaintModel(built, building ? &hiddenDrawMaterial : nullptr);
        else if (blueprint && blueprint->constructionType == Constructions::Construction)
            PaintModel(built, building ? nullptr : &hiddenDrawMaterial);
    }
}
void BuildingAssistant::ShowAllBuildigs() {
    for (BuildingItemGameObject& built : buildedItemsGO)
        PaintModel(built, nullptr);
}

// Undoes what building mode changed. The models get their own materials back first; once the type
// is reset, HideSomeBuildings does nothing until another is chosen.
void BuildingAssistant::HideBuildingMode() {
    ShowAllBuildigs();
    isBuildingMode = false;
    currentBuildingType.reset();
    ResetCurrentBuildingItem();
    HideSelectedIndicator();
    HideGrid();
    if (CameraController::Instance)
        CameraController::Instance->SetNormalMode();
    UIAssistant::CloseConfirmBuildingWnd();
    UIAssistant::CloseBuildingWnd();
    UIAssistant::ShowUI();
}

void BuildingAssistant::ShowBuildingExitLocationPopup() {
    if (exitLocationPopup)
        exitLocationPopup->SendMessage("OnShow");
}

// --- roofs

void BuildingAssistant::DrawRoofs() {
    // The roofs are made anew from the model on each call, so a change to the walls shows only
    // after calling this again. If the template is missing, the old roofs stay.
    const Object* source = LoadTemplate(roofShingleTemplate);
    if (!source || !roofShingleCont)
        return;
    roofShingleCont->SetActive(true);
    DestroyChildren(roofShingleCont);
    // Without game:: the name would find this method and not the function that draws.
    game::DrawRoofs(*model(), *source, *roofShingleCont);
}

// The shingles are destroyed and not just hidden, so switching the container on again would show
// nothing; DrawRoofs has to bring them back.
void BuildingAssistant::HideRoofs() {
    if (!roofShingleCont)
        return;
    DestroyChildren(roofShingleCont);
    roofShingleCont->SetActive(false);
}

} // namespace game
