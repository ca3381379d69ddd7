// The base in the scene: what happened to it meanwhile, and how it is drawn.
#include "building/building_assistant.hpp"

#include "building/base_attacks.hpp"
#include "building/base_drawing.hpp"
#include "core/attacked_while_away.hpp"
#include "core/exception_extention.hpp"
#include "core/news.hpp"
#include "core/raid_state.hpp"
#include "core/raider_status.hpp"
#include "core/saving.hpp"
#include "core/stored_value.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/item_storage.hpp"
#include "runtime/math/random.hpp"
#include "runtime/render/render.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <stdexcept>

namespace game {
using namespace rt;
using Constructions = CraftingBlueprint::ConstructionTypes;

REGISTER_COMPONENT(BuildingAssistant)

namespace {

constexpr StoredValue<bool> kFixedTimer{"isFixProblemWithTimer"};

int Roll(int from, int to) {
    return Random::Int(from, to + 1);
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
    if (!model())
        return;
    selected_ = nullptr; // it goes too, its record stays
    PutBackMoved();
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

static int Ruins(BuildingModel& model) {
    return static_cast<int>(std::ranges::count_if(model.GetAllBuildingItems(), &BuildingItem::IsBroken));
}

// Among other ruins, maybe of the same horde while he fought it, no number would be right.
static std::string TextOf(const HordeDamage& done, int ruins) {
    if (ruins > done.broken)
        return Locale::TextOr("Horde/WasHere", "A horde has been at your home!");
    if (done.broken + done.damaged == 0)
        return Locale::TextOr("Horde/BrokeNothing", "A horde was here, but it has broken nothing");
    const std::string text =
        Locale::TextOr("Horde/Broke", "A horde was here. Broken: {[broken]}, damaged: {[damaged]}");
    return Locale::Fill(Locale::Fill(text, "broken", std::to_string(done.broken)), "damaged",
                        std::to_string(done.damaged));
}

static std::string TextOfRaid(int broken) {
    if (broken > 0)
        return Locale::Fill(
            Locale::TextOr("Raid/Broke", "Somebody broke in while you were away. Broken: {[broken]}"),
            "broken", std::to_string(broken));
    return kRaiderStatus.Get() == RaiderStatus::RaidOver
               ? Locale::TextOr("Raid/WereHere", "Raiders have been at your home!")
               : Locale::TextOr("Raid/Visitors", "You had visitors. They took nothing");
}

void BuildingAssistant::RunOfflineAttacks() {
    constexpr float settled = 2; // seconds: he has looked around
    const DateTime now = TrustedClock::LocalNow();
    Try("Run zombie wave", [&] {
        if (kZombieWavePassed.Get()) {
            kZombieWavePassed.Set(false); // first: a fault must not come back at each start
            const DateTime visit = DateTime::Parse(kLastVisit.Get()).value_or(now);
            const HordeDamage done = RunZombieWaves(
                *model(), damage,
                WavesAfter(double(now.ticks - visit.ticks) / (kSecondsADay * kTicksASecond)), Roll);
            model()->SaveCollection();
            const int ruins = Ruins(*model());
            CallLater([done, ruins] { News::Meanwhile(TextOf(done, ruins)); }, settled);
        }
        kLastVisit.Set(now.Format());
    });
    if (!kRaiderAttackPassed.Get())
        return;
    const int broken = RunRaiderAttack();
    if (broken > 0 || (RaidState::Instance && RaidState::Instance->raiderItems.empty())) // else the list of
        CallLater([broken] { News::Meanwhile(TextOfRaid(broken)); }, settled); // what they took tells it
}

int BuildingAssistant::RunRaiderAttack() {
    if (!kRaiderAttackPassed.Get() || !RaidState::Instance)
        return 0;
    const int before = Ruins(*model());
    // A kill must not let them come twice, or lose what they took.
    const PlayerPrefsExtend::OneCommit together;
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
    return Ruins(*model()) - before;
}

void BuildingAssistant::TestRaiderAttack() {
    CheckRaiderAttackConstructions(
        GetPotentionaCellForRaiderAttack(*model(), GetPotentionalRoomsForRaiderAttack(*model())), damage,
        Roll);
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
    ResetCurrentBuildingItem();
    for (const BuildingItemGameObject& built : std::exchange(buildedItemsGO, {}))
        DestroyNow(built.buildingItemGO.Get()); // vehicles too, which stand elsewhere
}

void BuildingAssistant::ResetBuildingData() {
    ResetBuildingContainer();
    model()->ClearCollection();
}

BuildingItemGameObject* BuildingAssistant::Find(const BuildingItem& item) {
    const auto found =
        std::ranges::find_if(buildedItemsGO, [key = item.Key()](const BuildingItemGameObject& built) {
            return built.buildingItem->Key() == key;
        });
    return found == buildedItemsGO.end() ? nullptr : &*found;
}

} // namespace game
