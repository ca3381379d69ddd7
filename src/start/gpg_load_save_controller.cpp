/*
 * Copies the whole store into two slots of the player's saved games and reads it back from
 * whichever slot still gives a game. One component, made on demand and kept across scenes, does
 * both. A save takes one snapshot and commits it to both slots in separate chains of callbacks,
 * which meet again in EndSave; a load lists the slots and tries them in turn. Outcomes are left in
 * status fields, which callers poll. Both chains share saveStatePP and the two save statuses, so a
 * new save must not begin while either status is InProcessing.
 */
#include "start/gpg_load_save_controller.hpp"

#include "core/cloud_save_controller.hpp"
#include "core/game_scenes.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game::SaveToCloud {
using namespace rt;
using CloudSaveController::SaveName;

REGISTER_COMPONENT(GPG_LoadSaveController)

namespace {

Ref<GPG_LoadSaveController> instance;
const std::string SaveNameAdded = SaveName + "Added";
const int asked = CloudSaveController::Saving.Add(
    [](bool preSaveToLocal) { GPG_LoadSaveController::Instance().Save(preSaveToLocal); });

} // namespace

GPG_LoadSaveController& GPG_LoadSaveController::Instance() {
    Initialization();
    return *instance;
}

// The object has to outlive scene changes, because it listens for them and because answers from
// the service may arrive after the scene that asked is gone.
bool GPG_LoadSaveController::Initialization() {
    if (instance)
        return false;
    Object& object = Create("GPG_LoadSaveController");
    KeepAcrossScenes(object);
    GPG_LoadSaveController& made = object.Add<GPG_LoadSaveController>();
    instance = made;
    World::Current().sceneLoaded.Add(made,
                                     [&made](Scene& scene, LoadMode) { made.OnChangeScence(scene.Name()); });
    return true;
}

// Wraps a callback so that it is dropped once this component no longer exists. The callbacks
// capture a bare this, and some a reference to a status field, so every one handed to the service
// has to go through here. The arguments are taken by value and moved on.
template<class F> auto GPG_LoadSaveController::WhileHere(F answer) {
    return [self = Ref<GPG_LoadSaveController>(this), answer = std::move(answer)](auto... answers) {
        if (self)
            answer(std::move(answers)...);
    };
}

void GPG_LoadSaveController::SingIn() {
    // Reset before the request: InitLoad waits for as long as the status is none, and an old
    // outcome would end that wait at once.
    singStatus = AuthenticateStatus::none;
    SavedGame().SignIn(WhileHere(
        [this](bool ok) { singStatus = ok ? AuthenticateStatus::singIn : AuthenticateStatus::singOut; }));
}

// The save after a scene load passes false, so it doesn't wait for the inventory and the location
// to be loaded.
void GPG_LoadSaveController::OnChangeScence(const std::string& scene) {
    if (GameScenes::IsPlayScene(scene))
        Save(false);
}

// --- load

void GPG_LoadSaveController::Load() {
    // LocalData is not cleared here and keeps its old value when no slot can be opened or read, so
    // it counts only together with a loadingStatus of Ok.
    loadingStatus = LoadingStatus::none;
    copyIsDamaged = false;
    if (!Authenticated()) {
        loadingStatus = LoadingStatus::Error;
        Log::Info("User is not Authenticated");
        return;
    }
    SavedGame().List(WhileHere([this](Status, const std::vector<Slot>& slots) {
        const auto main = std::ranges::find(slots, SaveName, &Slot::name);
        const auto added = std::ranges::find(slots, SaveNameAdded, &Slot::name);
        const bool isMain = main != slots.end(), isAdded = added != slots.end();
        Log::Info("### main found {}, added found {}, loading {}", isMain, isAdded,
                  isAdded && !isMain ? SaveNameAdded : SaveName);
        if (isMain)
            Log::Info("### main desc {}", main->description);
        if (isAdded)
            Log::Info("### added desc {}", added->description);
        // A save that was broken off leaves the main slot empty while the second holds the game.
        std::vector<std::string> names;
        // The main slot goes first when it is listed. With neither listed it is still tried, so
        // that the load ends through LoadNext like any other.
        if (isMain || !isAdded)
            names.push_back(SaveName);
        if (isAdded)
            names.push_back(SaveNameAdded);
        LoadNext(std::move(names), LoadingStatus::Ok);
    }));
}

// Until a slot gives a game that can be read.
void GPG_LoadSaveController::LoadNext(std::vector<std::string> names, LoadingStatus soFar) {
    // The list shrinks by one name per call, and loadingStatus is set only when it is empty, so a
    // waiting caller sees no result in between. soFar carries an earlier failure along: if the
    // main slot can't be opened and the second holds nothing readable, the load ends as Error, but
    // a readable second slot turns it into Ok.
    if (names.empty()) {
        loadingStatus = soFar;
        return;
    }
    const std::string name = names.front();
    names.erase(names.begin());
    SavedGame().Open(name, WhileHere([this, names, soFar](Status opened, const Slot& slot) {
                         if (opened != Status::Ok) {
                             Log::Error("### Load Error opening game: {}", EnumName(opened));
                             return LoadNext(names, LoadingStatus::Error);
                         }
                         SavedGame().Read(
                             slot, WhileHere([this, names, soFar](Status read, const std::string& data) {
                                 if (read != Status::Ok) {
                                     Log::Error("### Error reading game: {}", EnumName(read));
                                     return LoadNext(names, LoadingStatus::Error);
                                 }
                                 LocalData = DataPlayerPerfs::CreateFromXML(data);
                                 // An empty slot is no damage, but damage found earlier is
                                 // remembered. Unreadable text in the main slot and an empty
                                 // second one leave this true; a second one that can be read makes
                                 // it false.
                                 copyIsDamaged = !LocalData && (copyIsDamaged || !data.empty());
                                 // Success passes an empty list, which ends the search without
                                 // touching the remaining slots.
                                 LocalData ? LoadNext({}, LoadingStatus::Ok) : LoadNext(names, soFar);
                             }));
                     }));
}

// --- save

SavingStatus GPG_LoadSaveController::GetSavingStatus() const {
    using enum SavingStatus;
    // A slot still being written outweighs a failure of the other: main Error with added
    // InProcessing gives InProcessing, and Error only once both have ended.
    if (saveStatusMain == InProcessing)
        return InProcessing;
    if (saveStatusMain == Ok && saveStatusAdded == Ok)
        return Ok;
    if (saveStatusAdded == InProcessing)
        return InProcessing;
    return saveStatusMain == Error || saveStatusAdded == Error ? Error : none;
}

Routine GPG_LoadSaveController::Saving(bool preSaveToLocal) {
    // The flag is stored, so it holds over restarts too, until InitLoad::LoadMainMenu forgets it.
    // The statuses stay as they were.
    if (kDamagedHere.Get()) {
        Log::Info("The copies in the cloud stay: the game here was damaged");
        co_return;
    }
    if (saveStatusMain == SavingStatus::InProcessing || saveStatusAdded == SavingStatus::InProcessing) {
        Log::Info("Save in procces");
        oneMoreSave = true;
        co_return;
    }
    if (!Authenticated()) {
        saveStatusMain = saveStatusAdded = SavingStatus::Error;
        Log::Info("User is not Authenticated");
        co_return;
    }
    // Both are marked before the wait and before either chain starts. Requests made during the
    // wait are then only noted, and the chain that ends first finds the other one still busy and
    // can't start the next save too early.
    saveStatusMain = saveStatusAdded = SavingStatus::InProcessing;
    // Asked to save the open containers and the location as well, the routine looks once a second
    // until both the inventory and the location are loaded.
    while (preSaveToLocal && !(InventoryManager::wasInventoryLoaded && DataPlayerPerfs::IsLocationLoaded()))
        co_await Seconds{1};
    try {
        // Kept in a member, since the commits read it after this routine has ended.
        saveStatePP = DataPlayerPerfs::CreateCurrentState().SerializeToXML(preSaveToLocal);
    } catch (...) {
        Log::Exception("cloud save");
        saveStatusMain = saveStatusAdded = SavingStatus::Error;
        co_return;
    }
    SaveAdded();
    SaveMain();
}

void GPG_LoadSaveController::SaveAdded() {
    SavedGame().Open(SaveNameAdded, WhileHere([this](Status opened, const Slot& slot) {
                         if (opened == Status::Ok)
                             return Commit(slot, saveStatusAdded, "### Added");
                         Log::Error("### Added Error opening game: {}", EnumName(opened));
                         EndSave(saveStatusAdded, SavingStatus::Error);
                     }));
}

// Opens the slot, removes it, opens it again under the same name and commits into the fresh one.
// The outcome of the removal is not looked at; the second opening decides whether the chain goes
// on.
void GPG_LoadSaveController::SaveMain() {
    SavedGame().Open(SaveName, WhileHere([this](Status opened, const Slot& old) {
                         if (opened != Status::Ok) {
                             Log::Error("### Main Error opening game on removing: {}", EnumName(opened));
                             return EndSave(saveStatusMain, SavingStatus::Error);
                         }
                         SavedGame().Remove(
                             old, WhileHere([this](Status) {
                                 SavedGame().Open(
                                     SaveName, WhileHere([this](Status reopened, const Slot& slot) {
                                         if (reopened == Status::Ok)
                                             return Commit(slot, saveStatusMain, "### Main");
                                         Log::Error("### Main Error opening game: {}", EnumName(reopened));
                                         EndSave(saveStatusMain, SavingStatus::Error);
                                     }));
                             }));
                     }));
}

// outcome refers to one of the two status fields of this component, so the check in WhileHere
// covers it as well. Every path of both chains must end in EndSave, or the slot stays InProcessing
// and blocks all later saves.
void GPG_LoadSaveController::Commit(const Slot& slot, SavingStatus& outcome, const char* which) {
    SavedGame().Commit(slot, saveStatePP, WhileHere([this, &outcome, which](Status status, const Slot&) {
                           if (status == Status::Ok)
                               Log::Info("{}Game Slot has Saved", which);
                           else
                               Log::Error("{}Error saving game: {}", which, EnumName(status));
                           EndSave(outcome, status == Status::Ok ? SavingStatus::Ok : SavingStatus::Error);
                       }));
}

// What was asked for meanwhile follows only when both slots have ended: a save can't begin before.
void GPG_LoadSaveController::EndSave(SavingStatus& outcome, SavingStatus result) {
    // The flag is taken back only when both slots are done, as the exchange stands last in the
    // condition. The save that follows passes true, whatever the noted requests had asked for.
    outcome = result;
    if (saveStatusMain != SavingStatus::InProcessing && saveStatusAdded != SavingStatus::InProcessing &&
        std::exchange(oneMoreSave, false))
        Save(true);
}

} // namespace game::SaveToCloud
