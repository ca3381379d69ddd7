/*
 * Queues scene loads and carries them out later, in ChangeScenes. A load request only adds a
 * change to the world's state; ChangeScenes fills the new scene, waits until its activation is
 * allowed, unloads the old scenes if it replaces them, and then switches the new one on. Unloaded
 * scenes move to the state's `gone` list instead of being destroyed on the spot.
 */
#include "runtime/scene/lifecycle.hpp"
#include "runtime/scene/scene_change.hpp"

#include <algorithm>

namespace rt {

std::shared_ptr<SceneLoad> LoadSceneAsync(std::string name, LoadMode mode) {
    auto load = std::make_shared<SceneLoad>();
    // The queue shares `load` with the caller, who can follow it there. The null scene marks a
    // change not filled yet.
    Lifecycle::State().changes.push_back({std::move(name), mode, load, nullptr});
    return load;
}
void LoadScene(std::string name, LoadMode mode) {
    LoadSceneAsync(std::move(name), mode);
}
bool SceneChanging() {
    return std::ranges::any_of(Lifecycle::State().changes, [](const World::State::Change& change) {
        return change.mode == LoadMode::Replace;
    });
}
Scene& ActiveScene() {
    return *Lifecycle::State().active;
}

void Lifecycle::Unload(Scene& scene) {
    // A copy, so the scene's own list may change while components are switched off.
    const auto roots = scene.roots_;
    for (Object* root : roots)
        root->activeSelf_ = false;
    Refresh(roots); // every component is switched off before the first one is destroyed
    // The list is read anew each time, so roots added meanwhile are buried too. The loop ends only
    // because Bury takes the root out of it.
    while (!scene.roots_.empty())
        Bury(*scene.roots_.back());
}

void Lifecycle::ChangeScenes() {
    World& world = World::Current();
    auto& state = State();
    std::vector<World::State::Change> waiting;
    for (auto& change : std::exchange(state.changes, {})) { // callbacks may ask for further changes
        SceneLoad& load = *change.load;
        // A change that waited since an earlier call already has its scene and skips the filling.
        if (!change.scene) {
            // Filled before the old scene goes: a damaged file leaves the player where he is.
            change.scene = std::make_unique<Scene>();
            change.scene->name_ = change.name;
            change.scene->held_ = true;
            FillScope fill(*change.scene);
            try {
                if (!world.fillScene)
                    throw std::runtime_error("no scenes are known");
                world.fillScene(*change.scene);
            } catch (...) {
                Log::Exception("scene " + change.name);
                Unload(*change.scene);
                state.gone.push_back(std::move(change.scene));
                // `done` is set as well, so code that waits for it does not wait forever.
                load.failed = load.done = true;
                continue;
            }
            load.progress = 0.9f;
        }
        if (!load.allowActivation) {
            // The filled scene stays in its change. Later changes are still handled, so they can
            // overtake this one.
            waiting.push_back(std::move(change));
            continue;
        }
        if (change.mode == LoadMode::Replace) {
            for (auto& scene : state.scenes)
                Unload(*scene);
            // The old scenes are torn down completely before any component of the new one is
            // switched on.
            DestroyMarked();
            std::move(state.scenes.begin(), state.scenes.end(), std::back_inserter(state.gone));
            state.scenes.clear();
        }
        // Taken before the pointer moves into the list; the scene itself stays where it is.
        Scene& scene = *change.scene;
        state.scenes.push_back(std::move(change.scene));
        if (change.mode == LoadMode::Replace) {
            state.active = &scene;
            world.time.sceneStart = world.time.now;
        }
        // Must come before Refresh, which switches on the scene as a whole.
        scene.held_ = false;
        Refresh(scene.roots_);
        load.progress = 1;
        load.done = true;
        world.sceneLoaded(scene, change.mode);
    }
    // Waiting changes go before those that callbacks asked for during this call, which keeps the
    // order of the requests.
    state.changes.insert(state.changes.begin(), std::make_move_iterator(waiting.begin()),
                         std::make_move_iterator(waiting.end()));
}

// Call it from inside a catch block, as Signal does, while the exception is still being handled.
void ReportListenerFailure() {
    Log::Exception("a listener");
}

} // namespace rt
