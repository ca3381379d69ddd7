// The running game: scenes, the frame, and everything that code asks of "the game" rather than of one object.
// A program has one World at a time; a test makes its own and steps it.
#pragma once

#include "runtime/scene/object.hpp"

#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

namespace rt {

// A part of the runtime that works once a frame: physics, animation, drawing. It comes up when first asked
// for with Use<T>() and lives as long as the world.
class System {
public:
    virtual ~System() = default;
    virtual void OnInput() {} // first in the frame: touches, finished requests of services
    virtual void OnPhysicsStep(float step) {
        (void)step;
    }                                              // after the components' own step; raises trigger events
    virtual void OnMove(float dt) { (void)dt; }    // before the components' OnUpdate: agents walk
    virtual void OnAnimate(float dt) { (void)dt; } // after routines, before OnLateUpdate; events of clips
    virtual void OnLayout() {}                     // after OnLateUpdate: widgets take their places
    virtual void OnDraw() {}                       // only with a window or an off-screen picture
    virtual void OnQuit() {}
};

struct FrameTime {
    float delta = 0; // scaled seconds of this frame
    float unscaledDelta = 0;
    float scale = 1; // 0 stops game time; frames go on
    float physicsStep = 0.02f;
    bool autoPhysics = true; // off: only StepPhysics moves bodies
    double now = 0;          // scaled seconds since the world began
    double unscaledNow = 0;
    double sceneStart = 0; // `now` when the active scene had loaded
    std::uint64_t frame = 0;
    float SinceSceneLoad() const { return static_cast<float>(now - sceneStart); }
};

enum class LoadMode { Replace, Add };

class Scene {
public:
    const std::string& Name() const { return name_; }
    const std::vector<Object*>& Roots() const { return roots_; }

private:
    friend class World;
    friend class Lifecycle;
    friend class Object;
    std::string name_;
    std::vector<Object*> roots_;
    bool templates_ = false; // holds definitions, which never come alive
    bool held_ = false;      // being filled: callbacks wait until it is whole
};

// A load under way. With allowActivation false it stops at 0.9 until allowed.
struct SceneLoad {
    float progress = 0;
    bool done = false;
    bool failed = false;
    bool allowActivation = true;
};

class World {
public:
    World();
    ~World(); // unloads every scene: OnDisable and OnDestroy run
    static World& Current();
    static bool Exists();

    // Steps the whole game by dt seconds of real time, see docs/house.md for the order.
    void Frame(float dt);
    void Pause(bool paused);
    void Focus(bool focused);
    void Quit(); // callbacks run; the program's loop ends after this frame
    bool Quitting() const;
    void StepPhysics(float step); // one physics step now, also while autoPhysics is off

    FrameTime time;

    // Fills a new scene; the content module sets this to read scene files. Throws when there is none of that
    // name.
    std::function<void(Scene&)> fillScene;
    Signal<Scene&, LoadMode> sceneLoaded; // after every creation of the scene, before its first start

    template<class T> T& Use() {
        System* found = Find(typeid(T));
        return static_cast<T&>(found ? *found : Keep(typeid(T), std::make_unique<T>()));
    }
    template<class T> T* FindSystem() const { return static_cast<T*>(Find(typeid(T))); }

    struct State; // the runtime's own book-keeping, in lifecycle.hpp
    State& Inner() { return *state_; }
    void DestroySoon(Object* object, Component* component, float afterSeconds);
    void Keep(Object& object);
    std::vector<Component*> FindComponents(bool (*wanted)(Component&), bool inactive, bool onlyFirst) const;

private:
    System* Find(std::type_index type) const;
    System& Keep(std::type_index type, std::unique_ptr<System> system);
    std::unique_ptr<State> state_;
};

inline FrameTime& Time() {
    return World::Current().time;
}

// --- objects
// ---------------------------------------------------------------------------------------------------

// In the active scene, or under a parent.
Object& Create(std::string name, Object* parent = nullptr);

// Copies an object or template with all below it; references inside the copy point into the copy. The name
// gets
// "(Clone)". OnCreate and OnEnable run inside this call, OnStart later. An inactive source gives an inactive
// copy.
Object& Instantiate(const Object& source, Object* parent = nullptr); // local values kept
Object& Instantiate(const Object& source, Vec3 position, Quat rotation,
                    Object* parent = nullptr); // in the world

// Marks it: until the frame's end it is found, counted as a child and referred to. Null does nothing.
void Destroy(Object* object, float afterSeconds = 0);
void Destroy(Component* component, float afterSeconds = 0);
// For lists rebuilt in the same frame: gone from its parent and from every Ref when this returns.
void DestroyNow(Object* object);
void KeepAcrossScenes(Object& object); // its root, with all below it
std::vector<Object*> KeptObjects();    // those roots

// --- look-ups: active objects only, in creation order
// ------------------------------------------------------------

Object* FindObject(std::string_view name);
Object* FindObjectAt(std::string_view path); // "Location/Terrain": first part by name, the rest below it
std::vector<Object*> FindTagged(std::string_view tag);
std::vector<Component*> FindComponents(bool (*wanted)(Component&), bool inactive, bool onlyFirst);

template<class T> std::vector<T*> FindAll(bool inactive = false) {
    std::vector<T*> all;
    for (Component* c : FindComponents(detail::Is<T>, inactive, false))
        all.push_back(detail::As<T>(*c));
    return all;
}
template<class T> T* FindFirst(bool inactive = false) {
    auto found = FindComponents(detail::Is<T>, inactive, true);
    return found.empty() ? nullptr : detail::As<T>(*found[0]);
}

// --- scenes
// --------------------------------------------------------------------------------------------------------

// The change comes after the running frame; the caller goes on to its end.
void LoadScene(std::string name, LoadMode mode = LoadMode::Replace);
std::shared_ptr<SceneLoad> LoadSceneAsync(std::string name, LoadMode mode = LoadMode::Replace);
Scene& ActiveScene();
inline const std::string& ActiveSceneName() {
    return ActiveScene().Name();
}

} // namespace rt
