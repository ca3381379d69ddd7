#include "start/scene_preloading.hpp"

#include "core/game_manager.hpp"
#include "core/visited_place.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"
#include "start/select_server.hpp"

#include <algorithm>
#include <chrono>
#include <filesystem>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ScenePreloading)

void ScenePreloading::OnStart() {
    nameNextScene = kNameNextScene.Get();
    ShowHelp();
    if (GameManager::Instance) // else the screen is only looked at
        Load();
}

void ScenePreloading::Load() {
    const auto isArchived = [this](const SceneOptions& scene) {
        return scene.name == nameNextScene && scene.loadFromBundle;
    };
    if (std::ranges::any_of(GameManager::Instance->SceneOptionsList, isArchived)) {
        tempPath = SelectServer::ArchivePath();
        StartRoutine(LoadFromBundle());
    } else {
        StartRoutine(LoadFromApp());
    }
}

Routine ScenePreloading::LoadFromApp() {
    co_await Seconds{0.1f};
    operation = LoadSceneAsync(nameNextScene);
    while (!operation->done) {
        ShowProgress(operation->progress);
        co_await NextFrame{};
    }
    Fail(); // a scene that has come would have taken this one's place
}

Routine ScenePreloading::LoadFromBundle() {
    auto& held = GameManager::Instance->AssetBundleScenes;
    if (!held) {
        const auto bundle = Archive::Open(tempPath);
        while (!bundle->Advance())
            co_await NextFrame{};
        if (bundle->Ready())
            held = bundle;
    }
    if (!held) {
        Log::Error("Failed to load AssetBundle!");
        Fail();
        co_return;
    }
    operation = LoadSceneAsync(std::filesystem::path(nameNextScene).stem().string());
    operation->allowActivation = false;
    while (operation->progress < 0.9f && !operation->done) {
        Log::Info("operation.progress {}", operation->progress);
        ShowProgress(operation->progress);
        co_await NextFrame{};
    }
    if (operation->failed) {
        Fail();
        co_return;
    }
    ShowProgress(0.95f);
    // A slow machine's frames count less time than they take: whichever clock is first ends the pause.
    const double end = Time().unscaledNow + pauseBeforeActivation;
    const auto endByTheWall =
        std::chrono::steady_clock::now() + std::chrono::duration<float>(pauseBeforeActivation);
    while (Time().unscaledNow < end && std::chrono::steady_clock::now() < endByTheWall)
        co_await NextFrame{};
    operation->allowActivation = true;
}

void ScenePreloading::ShowProgress(float value) {
    progress = value;
    LoadingSlider->Set(value);
}

void ScenePreloading::Fail() {
    ShowProgress(0);
    failedPopUp->Show();
}

void ScenePreloading::Retry() {
    failedPopUp->Hide();
    CallLater([this] { Load(); }, 0.5f); // a pop-up back at once would look like no try at all
}

void ScenePreloading::ReturnToStart() {
    GameManager::Instance->OnPause(true); // stores all it holds
    GameManager::Instance->AssetBundleScenes = nullptr;
    if (!tempPath.empty())
        Files::Remove(tempPath);
    // What lives across scenes belongs to this run; the main menu makes it anew.
    for (Object* kept : KeptObjects())
        Destroy(kept);
    LoadScene("Init");
}

} // namespace game
