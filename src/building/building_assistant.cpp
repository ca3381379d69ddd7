// The base in the scene: how it starts, how it is drawn, and how it looks while the player builds.
#include "building/building_assistant.hpp"

#include "building/base_drawing.hpp"
#include "building/camera_controller.hpp"
#include "core/base_attacks.hpp"
#include "core/exception_extention.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/raid_state.hpp"
#include "core/stored_value.hpp"
#include "core/ui_assistant.hpp"
#include "effects/map_marker.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/math/random.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace game {
using namespace rt;
using Constructions = CraftingBlueprint::ConstructionTypes;

REGISTER_COMPONENT(BuildingAssistant)

namespace {

constexpr StoredValue<bool> kFixedTimer{"isFixProblemWithTimer"};

bool IsFurniture(const CraftingBlueprint& blueprint) {
    return blueprint.constructionType == Constructions::Furniture ||
           blueprint.constructionType == Constructions::FurnitureCompleted;
}

int Roll(int from, int to) {
    return Random::Int(from, to + 1);
}

void DestroyChildren(const Ref<Object>& container) {
    if (container)
        for (Object* child : std::vector(container->Children()))
            Destroy(child);
}

// A failing step is told and must not keep the player from his base.
template<class Step> bool Try(const char* label, Step step) {
    try {
        step();
        return true;
    } catch (const std::exception& fault) {
        ExceptionExtention::ShowException(label, fault);
        return false;
    }
}

} // namespace

std::string BuildingInventoryType::title() const {
    return Locale::TextOr("Building_Popup/" + _title, _title);
}

// --- start

void BuildingAssistant::OnCreate() {
    if (!Instance)
        Instance = this;
    if (!model())
        return; // the place was started without the hub: there is nothing to build up
    ResetCurrentBuildingItem();
    DrawGrid();
    RepairOldTimerFault();
    RunOfflineAttacks();
}

void BuildingAssistant::OnStart() {
    if (model())
        DrawBuildedItems();
}

void BuildingAssistant::OnDestroy() { // the player leaves
    if (model())
        model()->SaveWhatWaits();
}

// An early version counted timers against what stood; that was once made good for everybody.
void BuildingAssistant::RepairOldTimerFault() {
    if (kFixedTimer.Get())
        return;
    for (BuildingItem& item : model()->GetAllBuildingItems())
        if (item.IsBroken())
            item.durability = item.BuildingInventoryItem()->maxDurability;
    model()->SaveCollection();
    kFixedTimer.Set(true);
}

void BuildingAssistant::RunOfflineAttacks() {
    const DateTime now = TrustedClock::LocalNow();
    Try("Run zombie wave", [&] {
        if (kZombieWavePassed.Get()) {
            kZombieWavePassed.Set(false); // first: a fault must not come back at each start
            const DateTime visit = DateTime::Parse(kLastVisit.Get()).value_or(now);
            RunZombieWaves(*model(), damage,
                           WavesAfter(double(now.ticks - visit.ticks) / (86'400 * kTicksASecond)), Roll);
            model()->SaveCollection();
        }
        kLastVisit.Set(now.Format());
    });
    RunRaiderAttack();
}

void BuildingAssistant::RunRaiderAttack() {
    if (!kRaiderAttackPassed.Get() || !RaidState::Instance)
        return;
    const PlayerPrefsExtend::OneCommit
        together; // a kill must not let them come twice, or lose what they took
    const bool done = Try("Run raider attack", [&] {
        const std::vector<BuildingItem*> plunder = game::RunRaiderAttack(*model(), damage, Roll);
        Try("Raider robbery", [&] {
            std::vector<BuildingItem> items;
            for (const BuildingItem* item : plunder)
                items.push_back(*item);
            RaidState::Instance->RaiderRober(items);
        });
    });
    kRaiderAttackPassed.Set(false);
    PlayerPrefsExtend::Save();
    if (!done)
        RaiderAttackFailed();
}

void BuildingAssistant::TestRaiderAttack() {
    CheckRaiderAttackConstructions(
        GetPotentionaCellForRaiderAttack(*model(), GetPotentionalRoomsForRaiderAttack(*model())), damage,
        Roll);
}

// --- the grid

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

// --- what stands

void BuildingAssistant::DrawBuildedItems() {
    buildedItemsGO.clear();
    for (BuildingItem& item : model()->GetAllBuildingItems())
        Try(("Draw buildingirem:" + item.blueprintName).c_str(), [&] { DrawBuildedItem(item); });
    ShowMainNavFloor();
    SetNavmeshWalkableLayer();
    HidePlants();
}

void BuildingAssistant::DrawBuildedItem(BuildingItem& item) {
    const CraftingBlueprint* blueprint = item.BuildingInventoryItem();
    if (!blueprint)
        throw std::runtime_error("there is no such blueprint");
    Object& drawn = DrawPlaceBuildingItem(*blueprint, item.CellItem(model()->grid), item.rotateAngle);
    AddObject(item, drawn);
    if (item.IsBroken())
        if (auto* controller = drawn.GetInChildren<BuildingController>(true))
            controller->ShowRuin();
    Try("Fill loot in building object", [&] {
        if (auto* box = drawn.Get<ItemContainer>())
            box->SetUniqueName(item.uniqueName);
        else if (auto* station = drawn.Get<ItemStation>())
            station->SetUniqueName(item.uniqueName);
        if (auto* saver = drawn.Get<ObjectSaverLoader>())
            saver->LoadBuiltObject(item.uniqueName);
        // One that was built before it could hold anything has only now got a name of its own.
        if (const auto* station = drawn.Get<ItemStation>();
            station && station->uniqueName() != item.uniqueName) {
            item.uniqueName = station->uniqueName();
            model()->SaveSoon();
        }
    });
}

Object& BuildingAssistant::DrawPlaceBuildingItem(const CraftingBlueprint& blueprint, const Cell& cell,
                                                 float angle) {
    if (blueprint.constructionType != Constructions::VehicleCompleted)
        return DrawBuilding(blueprint, cell, angle, model()->grid, buildingsCont.Get());
    Object* point =
        vehiclesLocationPoints ? vehiclesLocationPoints->FindPath(blueprint.assembledName) : nullptr;
    if (!point)
        throw std::runtime_error("there is no place for " + blueprint.assembledName);
    Object& drawn = DrawBuilding(blueprint, cell, angle, model()->grid, point);
    drawn.transform.SetLocal(Vec3(0), Quat(1, 0, 0, 0), drawn.transform.LocalScale());
    return drawn;
}

BuildingItemGameObject& BuildingAssistant::AddObject(BuildingItem& item, Object& drawn) {
    BuildingItemGameObject& built = buildedItemsGO.emplace_back();
    built.buildingItem = &item;
    built.buildingItemGO = &drawn;
    if (auto* controller = drawn.GetInChildren<BuildingController>(true)) {
        controller->buildingItem = &item;
        const Object& model = controller->buildingModel ? *controller->buildingModel : drawn;
        for (MeshRenderer* renderer : model.GetAllInChildren<MeshRenderer>(true))
            built.looks.push_back({renderer, renderer->material, renderer->tint});
    }
    return built;
}

// At once: a box that goes must not be stored any more, with what has just been taken out of it.
void BuildingAssistant::ResetBuildingContainer() {
    if (buildingsCont)
        for (Object* child : std::vector(buildingsCont->Children()))
            DestroyNow(child);
}

void BuildingAssistant::ResetBuildingData() {
    ResetBuildingContainer();
    buildedItemsGO.clear();
    model()->ClearCollection();
}

BuildingItemGameObject* BuildingAssistant::Find(const BuildingItem& item) {
    const auto found =
        std::ranges::find_if(buildedItemsGO, [key = item.Key()](const BuildingItemGameObject& built) {
            return built.buildingItem->Key() == key;
        });
    return found == buildedItemsGO.end() ? nullptr : &*found;
}

// --- looks and layers

void BuildingAssistant::ShowMainNavFloor() {
    if (mainNavFloor)
        mainNavFloor->SetActive(true);
}
void BuildingAssistant::HideMainNavFloor() {
    if (mainNavFloor)
        mainNavFloor->SetActive(false);
}

void BuildingAssistant::SetNavmeshWalkableLayer() {
    for (const BuildingItemGameObject& built : buildedItemsGO)
        if (auto* controller = built.buildingItemGO->GetInChildren<BuildingController>(true);
            controller && controller->isNavmeshWalkableCollider)
            controller->object->SetLayerOfAll(kLayerWalkable);
}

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

void BuildingAssistant::ChangeBuildingFurnitureLayer(int layer) {
    for (const BuildingItemGameObject& built : buildedItemsGO)
        if (const CraftingBlueprint* blueprint = built.buildingItem->BuildingInventoryItem();
            blueprint &&
            (IsFurniture(*blueprint) || blueprint->constructionType == Constructions::VehicleCompleted))
            built.buildingItemGO->SetLayerOfAll(layer);
}

void BuildingAssistant::AllBuildsSetBuildingControllerEnable(bool on) {
    for (const BuildingItemGameObject& built : buildedItemsGO)
        if (auto* controller = built.buildingItemGO->GetInChildren<BuildingController>(true))
            controller->SetEnabled(on);
}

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
    const Object* source = LoadTemplate(roofShingleTemplate);
    if (!source || !roofShingleCont)
        return;
    roofShingleCont->SetActive(true);
    DestroyChildren(roofShingleCont);
    game::DrawRoofs(*model(), *source, *roofShingleCont);
}

void BuildingAssistant::HideRoofs() {
    if (!roofShingleCont)
        return;
    DestroyChildren(roofShingleCont);
    roofShingleCont->SetActive(false);
}

} // namespace game
