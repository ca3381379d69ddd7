// What the developer's window does with the base, and the attacks on it.
#include "building/building_assistant.hpp"
#include "building/camera_controller.hpp"
#include "core/attacked_while_away.hpp"
#include "core/ui_assistant.hpp"
#include "devtools/debug_wnd_controller.hpp"
#include "devtools/sample_base.hpp"
#include "enemies/zombie_wave_control.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <chrono>

namespace game {
using namespace rt;
using Constructions = CraftingBlueprint::ConstructionTypes;

namespace {

// Runs from the moment it is made, so where it is declared decides what is measured. The steady
// clock is not disturbed when the system time is changed.
class Stopwatch {
public:
    long long Milliseconds() const {
        // The cast cuts off the fraction: 1.9 ms is told as 1, and anything under a millisecond as
        // 0.
        return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() -
                                                                     start_)
            .count();
    }
    void Tell(const char* what) const { Log::Info("{}: {} ms", what, Milliseconds()); }

private:
    std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};

// An item without a blueprint counts as no construction, so callers need no null check of their
// own.
bool IsConstruction(const BuildingItem& item) {
    const CraftingBlueprint* blueprint = item.BuildingInventoryItem();
    return blueprint && blueprint->constructionType == Constructions::Construction;
}

} // namespace

// The gate for what needs a base: a builder is returned only together with a model, so callers may
// dereference model() without asking. Otherwise the window says why, and the caller has just to
// stop on null.
BuildingAssistant* DebugWndController::Builder() {
    BuildingAssistant* builder = BuildingAssistant::Instance.Get();
    if (builder && builder->model())
        return builder;
    DebugLogError(Locale::TextOr("Developer/OnlyAtHome", "Only at home"));
    return nullptr;
}

void DebugWndController::ResetBuildings() {
    if (BuildingAssistant* builder = Builder())
        builder->ResetBuildingData();
}

void DebugWndController::SomeTest() {
    if (!BuildingModel::Instance)
        return;
    // Asks the model directly and not through Builder, so without a base it ends silently.
    const std::vector<BuildingItem*> built = BuildingModel::Instance->GetBuiltFurniture();
    for (const char* kind : {"Bed", "Sofa"})
        Log::Info("{}", std::ranges::count_if(built, [kind](const BuildingItem* item) {
                      return item->blueprintName.find(kind) != std::string::npos;
                  }));
    for (const BuildingItem* item : built)
        Log::Info("{}", item->blueprintName);
}

// --- rooms

void DebugWndController::CalculateRoomBranches() {
    Log::Info("CalculateRoofBranches");
    if (const BuildingAssistant* builder = Builder())
        FillRooms(GetRoomBranches(*builder->model()));
}

void DebugWndController::CalculateRooms() {
    const BuildingAssistant* builder = Builder();
    if (!builder)
        return;
    const Stopwatch watch;
    // The qualifier is needed: inside this class the plain name would mean this method, which
    // takes no model.
    FillRooms(game::CalculateRooms(*builder->model()));
    // The time includes making the buttons in FillRooms, not just the search for rooms.
    watch.Tell("CalculateRooms");
}

// Replaces the list of rooms with one button for each. The earlier buttons go first, or the
// results of two searches would stand together.
void DebugWndController::FillRooms(const Rooms& rooms) {
    Empty(*roomsContainer);
    rooms.ForEach([this](const std::string& key, const Walls& room) {
        // The room is captured as a copy, because the Rooms passed in may be gone by the time the
        // button is pressed.
        AddButton(*markRoomBtn, "Branch:" + key, *roomsContainer).onClick.listeners.Add(*this, [this, room] {
            MarkRoomBranch(room);
        });
    });
}

void DebugWndController::MarkRoomBranch(const Walls& room) {
    Log::Info("MarkRoomBranch");
    BuildingAssistant* builder = Builder();
    if (!builder)
        return;
    std::vector<BuildingItemGameObject>& standing = builder->GetBuildedItemsGO();
    // All constructions lose their mark before the new room is marked, so the marks of the room
    // shown before do not remain.
    for (BuildingItemGameObject& built : standing)
        if (IsConstruction(*built.buildingItem))
            builder->SetUnmarkMaterial(built);
    for (const Wall& wall : room)
        Log::Info("{},{}_{}", wall->mapJ, wall->mapI, EnumName(wall->position));
    Log::Info("Branch count: {}", room.size());
    for (const Wall& wall : room) {
        // Cell and position alone are not enough, since something other than a construction may
        // share them; hence the last test. A wall with no match standing is logged with leading
        // dashes and the rest go on.
        const auto found = std::ranges::find_if(standing, [&wall](const BuildingItemGameObject& built) {
            const BuildingItem& item = *built.buildingItem;
            return wall->IsAt(item.cellJ, item.cellI) && item.position == wall->position &&
                   IsConstruction(item);
        });
        if (found != standing.end())
            builder->SetMarkMaterial(*found);
        else
            Log::Info("---{},{}{}", wall->mapJ, wall->mapI, EnumName(wall->position));
    }
}

// --- roofs

void DebugWndController::ShowRoofs() {
    BuildingAssistant* builder = Builder();
    if (!builder)
        return;
    const Stopwatch watch;
    builder->DrawRoofs();
    watch.Tell("DrawRoofs");
}
void DebugWndController::HideRoofs() {
    if (BuildingAssistant* builder = Builder())
        builder->HideRoofs();
}

void DebugWndController::RoomTest() {
    const BuildingAssistant* builder = Builder();
    const bool on = BuildingAssistant::IsRoofOn.Get();
    // Turning it on is refused while building, but turning it off is allowed at any time.
    if (!builder || (!on && builder->isBuildingMode))
        return;
    BuildingAssistant::IsRoofOn.Set(!on);
    // Here on is still the value from before the switch, so the label has the two texts the other
    // way round: it was on, now it reads False.
    roomBtn->object->GetInChildren<Text>(true)->SetText(on ? "Room:False" : "Room:True");
}

void DebugWndController::MoveCameraToVehicle() {
    BuildingAssistant* builder = Builder();
    if (!builder || !CameraController::Instance)
        return;
    // The first finished motorcycle found is the one shown. Other finished vehicles are passed
    // over by the check of the name.
    for (const BuildingItemGameObject& built : builder->GetBuildedItemsGO())
        if (const CraftingBlueprint* blueprint = built.buildingItem->BuildingInventoryItem();
            blueprint && blueprint->constructionType == Constructions::VehicleCompleted &&
            blueprint->name() == "VehiclesCompleted_MotoCompleted") {
            CameraController::Instance->MoveCameraToVehicle(built.buildingItemGO->transform.Position());
            // Leaves the method too, so the error after the loop is told just when no motorcycle
            // was found.
            return UIAssistant::CloseWnd(object); // it would hide the way there
        }
    DebugLogError(Locale::TextOr("Developer/NoVehicle", "No finished motorcycle stands here"));
}

// --- attacks

void DebugWndController::ZombiePassed() {
    kZombieWavePassed.Set(true);
    // A stored visit that can't be parsed is taken as now. Each press puts the visit one more day
    // back: after two presses it lies two days before where it was.
    const DateTime visit = DateTime::Parse(kLastVisit.Get()).value_or(TrustedClock::LocalNow());
    kLastVisit.Set(visit.Plus(-kSecondsADay).Format());
}

void DebugWndController::RunZombieWave() {
    const Object* control = FindObject("MonsterControl");
    // Here the wave is merely asked for: the flag is raised, and the control is left to act on it.
    if (auto* wave = control ? control->Get<ZombieWaveControl>() : nullptr)
        wave->startSpawnZombies = true;
    else
        Builder(); // says why nothing comes
}

void DebugWndController::RunRaiderAttack() {
    const Stopwatch watch;
    // Nothing is fought here. The flag is set, and the time told is that of setting it;
    // CheckRaiderAttack is the one that runs the test.
    kRaiderAttackPassed.Set(true);
    watch.Tell("RunRaiderAttack");
}

void DebugWndController::CheckRaiderAttack() {
    BuildingAssistant* builder = Builder();
    if (!builder)
        return;
    // A fault in the test is shown in the window instead of ending the game, so the developer can
    // read what went wrong.
    try {
        const Stopwatch watch;
        builder->TestRaiderAttack();
        // The time is taken before anything is written out, so it covers the test alone.
        const std::string result = "OK " + std::to_string(watch.Milliseconds());
        DebugLog(result);
        Log::Info("{}", result);
    } catch (const std::exception& fault) {
        DebugLogError(std::string("Error: ") + fault.what());
    }
}

// --- other bases

void DebugWndController::LoadDataToCollection() {
    StoreSampleBase("developed");
    DebugLog("Data has been loaded");
    Log::Info("Data has been loaded");
}
void DebugWndController::LoadEarlyBase() {
    LoadDataToCollectionStatic();
    DebugLog("Data has been loaded");
}
// Static, so it has no window to write to and tells the log alone. LoadEarlyBase calls it and adds
// the message in the window.
void DebugWndController::LoadDataToCollectionStatic() {
    StoreSampleBase("early");
    Log::Info("Data has been loaded");
}

} // namespace game
