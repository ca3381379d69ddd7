// How objects come alive and go. The rest of the runtime and the game use world.hpp; this is for the scene
// module and the loader of scene files.
#pragma once

#include "runtime/scene/call_list.hpp"
#include "runtime/scene/routine_list.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/log.hpp"

#include <map>
#include <unordered_map>

namespace rt {

// The started components that override one callback, by order number.
using Callbacks = std::map<int, std::vector<Component*>>;

struct World::State {
    explicit State(FrameTime& time) : routines(time), calls(time) {}

    Scene kept;      // objects that survive scene changes
    Scene templates; // definitions; never alive
    std::vector<std::unique_ptr<Scene>> scenes;
    Scene* active = nullptr;
    Scene* filling = nullptr; // new objects go here while a scene is read

    struct Change {
        std::string name;
        LoadMode mode;
        std::shared_ptr<SceneLoad> load;
        std::unique_ptr<Scene> scene; // filled, waiting to come alive
    };
    std::vector<Change> changes;

    // Everything alive or inactive, but no templates; in creation order.
    std::unordered_map<std::string, std::vector<Object*>> byName, byTag;
    std::vector<std::vector<Component*>> byType;

    Callbacks physicsSteps, updates, lateUpdates, guis;
    const Component* calling = nullptr; // whose callback of these lists runs
    std::vector<Component*> starting;

    struct Doom { // a destruction after some time
        double due;
        Ref<Object> object;
        Ref<Component> component;
    };
    std::vector<Doom> later;
    std::vector<Object*> dyingObjects;
    std::vector<Component*> dyingComponents;
    std::vector<Object*> goneObjects; // only their memory is left, until the frame ends
    std::vector<Component*> goneComponents;
    std::vector<std::unique_ptr<Scene>> gone;

    RoutineList routines;
    CallList calls;

    std::vector<std::pair<std::type_index, std::unique_ptr<System>>> systems;
    double physicsDebt = 0; // game time not yet stepped
    bool quitting = false;
};

class Lifecycle {
public:
    static World::State& State() { return World::Current().Inner(); }

    static std::string PathOf(const Object& object);
    static std::string Describe(const Component& component); // "Level01: Hut/Lamp:Light"

    // Runs a callback; what it throws is logged and ends only this call.
    template<class F> static void Guard(const Component& component, const char* callback, F&& call) {
        try {
            call();
        } catch (...) {
            Log::Exception(Describe(component) + "." + callback);
        }
    }

    // A bare object with no callbacks yet. Refresh brings it to life as far as its surroundings allow.
    static Object& NewObject(std::string name, Object* parent, Scene& scene);
    static Object& CopyTree(const Object& source, Object* parent, Scene& scene);
    static Scene& SceneForNew(); // the one being filled, else the active one

    static void Refresh(Object& object); // after a change of what decides whether it is active
    static void Refresh(const std::vector<Object*>& roots);
    static void Show(Component& component); // creation and enabling, as due
    static void Hide(Component& component);
    static void RunStarts();
    static void Call(Callbacks& list, void (Component::*callback)(), const char* name);

    static void Bury(Object& object); // all callbacks of its end, now
    static void Bury(Component& component);
    static void DestroyMarked();
    static void FreeGone();

    static void ChangeScenes();
    static void Unload(Scene& scene);
    static void Rename(std::unordered_map<std::string, std::vector<Object*>>& index, Object& object,
                       const std::string& from, const std::string& to);
    static void MoveToScene(Object& object, Scene& scene);

private:
    static void Mark(Object& object, bool aboveActive, std::vector<Component*>& changed);
    static void Retire(Object& object);
};

// While it lives, new objects go into the given scene and stay without callbacks. For reading scenes and
// templates.
class FillScope {
public:
    explicit FillScope(Scene& scene) : before_(std::exchange(Lifecycle::State().filling, &scene)) {}
    ~FillScope() { Lifecycle::State().filling = before_; }
    FillScope(const FillScope&) = delete;
    FillScope& operator=(const FillScope&) = delete;

private:
    Scene* before_;
};

} // namespace rt
