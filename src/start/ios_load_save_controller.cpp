/*
 * Mirrors the player's state as XML under one key of a key-value cloud store. A single component,
 * made on first demand and kept across scenes, starts a delayed save when a playable scene has
 * loaded. Loading happens only when Load is called and leaves its outcome in LocalData and
 * loadingStatus. Changes made from outside are logged, not loaded.
 */
#include "start/ios_load_save_controller.hpp"

#include "core/cloud_save_controller.hpp"
#include "core/game_scenes.hpp"
#include "runtime/services/cloud_values.hpp"
#include "runtime/text/log.hpp"

namespace game::SaveToCloud {
using namespace rt;
using CloudSaveController::SaveNameIOS;

REGISTER_COMPONENT(IOS_LoadSaveController)

namespace {

Ref<IOS_LoadSaveController> instance;

} // namespace

IOS_LoadSaveController& IOS_LoadSaveController::Instance() {
    // Either result will do: false means that instance was set before, true that it has just been
    // set.
    Initialization();
    return *instance;
}

bool IOS_LoadSaveController::Initialization() {
    if (instance)
        return false;
    Object& object = Create("IOS_LoadSaveController");
    KeepAcrossScenes(object);
    IOS_LoadSaveController& made = object.Add<IOS_LoadSaveController>();
    instance = made;
    World::Current().sceneLoaded.Add(made,
                                     [&made](Scene& scene, LoadMode) { made.OnChangeScence(scene.Name()); });
    CloudValues::Service().Synchronise();
    CloudValues::Service().changedOutside.Add(
        made, [&made](int reason, int count) { made.StoreDidChangeExternally(reason, count); });
    return true;
}

void IOS_LoadSaveController::OnChangeScence(const std::string& scene) {
    if (GameScenes::IsPlayScene(scene))
        Save(true);
}

void IOS_LoadSaveController::StoreDidChangeExternally(int reason, int count) {
    Log::Info("The cloud changed {} values, reason {}", count, reason);
}

void IOS_LoadSaveController::Save(bool) {
    StartRoutine(Saving());
}

Routine IOS_LoadSaveController::Saving() {
    // The snapshot is taken after this pause, not inside the scene callback that starts the
    // routine.
    co_await Seconds{0.1f};
    Log::Info("Saving to the cloud");
    CloudValues::Service().Set(SaveNameIOS, DataPlayerPerfs::CreateCurrentState().SerializeToXML(true));
    CloudValues::Service().Synchronise();
    Log::Info("Saved to the cloud");
}

void IOS_LoadSaveController::Load() {
    Log::Info("Loading from the cloud");
    // Both results are cleared first, so a failed load doesn't leave an earlier snapshot beside
    // Error.
    LocalData.reset();
    loadingStatus = LoadingStatus::none;
    const auto text = CloudValues::Service().Get(SaveNameIOS);
    if (!text || text->empty()) {
        Log::Info("{}", text ? "kvObject.StringValue = NULL Or Empty" : "kvObject = NULL");
        loadingStatus = LoadingStatus::Error;
        Log::Info("Nothing loaded from the cloud");
        return;
    }
    LocalData = DataPlayerPerfs::CreateFromXML(*text);
    // Set only after parsing has returned: if that throws, the status stays none.
    loadingStatus = LoadingStatus::Ok;
    Log::Info("Loaded from the cloud");
}

} // namespace game::SaveToCloud
