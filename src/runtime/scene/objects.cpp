// Making, destroying and finding objects.
#include "runtime/scene/lifecycle.hpp"

#include <algorithm>

namespace rt {

Object& Create(std::string name, Object* parent) {
    Object& object =
        Lifecycle::NewObject(std::move(name), parent, parent ? parent->InScene() : Lifecycle::SceneForNew());
    // There are no components yet, so no callbacks run. This sets active_ where the surroundings
    // allow it, and a later Add then shows its component at once.
    Lifecycle::Refresh(object);
    return object;
}

Object& Instantiate(const Object& source, Object* parent) {
    Object& copy = Lifecycle::CopyTree(source, parent, parent ? parent->InScene() : Lifecycle::SceneForNew());
    // The name is set before Refresh, so OnCreate already sees it: a copy of "Lamp" is
    // "Lamp(Clone)".
    copy.SetName(source.Name() + "(Clone)");
    Lifecycle::Refresh(copy);
    return copy;
}

Object& Instantiate(const Object& source, Vec3 position, Quat rotation, Object* parent) {
    Object& copy = Lifecycle::CopyTree(source, parent, parent ? parent->InScene() : Lifecycle::SceneForNew());
    copy.SetName(source.Name() + "(Clone)");
    // These are world values, even below a parent, and are set before Refresh so that the first
    // callbacks find the copy in its place.
    copy.transform.SetRotation(rotation);
    copy.transform.SetPosition(position);
    Lifecycle::Refresh(copy);
    return copy;
}

void World::DestroySoon(Object* object, Component* component, float afterSeconds) {
    State& state = *state_;
    if (afterSeconds > 0) {
        // Asked at 10 with a delay of 2.5, the entry falls due at 12.5. Until then dying_ stays
        // false, and the target can still be destroyed sooner.
        state.later.push_back({time.now + afterSeconds, object, component});
    } else if (object && !std::exchange(object->dying_, true)) {
        state.dyingObjects.push_back(object);
    } else if (component && !std::exchange(component->dying_, true)) {
        state.dyingComponents.push_back(component);
    }
}

void Destroy(Object* object, float afterSeconds) {
    if (object)
        World::Current().DestroySoon(object, nullptr, afterSeconds);
}
void Destroy(Component* component, float afterSeconds) {
    if (component)
        World::Current().DestroySoon(nullptr, component, afterSeconds);
}
// Runs the callbacks of the end before it returns, unlike Destroy, which leaves them to
// DestroyMarked. The memory still stays until FreeGone.
void DestroyNow(Object* object) {
    if (object)
        Lifecycle::Bury(*object);
}

void World::Keep(Object& object) {
    Object* root = &object;
    // A tree lies in one scene, so the whole of it moves: keeping the Lamp of Hut/Lamp keeps the
    // Hut as well.
    while (root->parent_)
        root = root->parent_;
    if (root->scene_ == &state_->kept)
        return;
    // Must precede MoveToScene, which overwrites the scene_ that leads to the old list. Active
    // flags stay as they are, so no callbacks run.
    std::erase(root->scene_->roots_, root);
    Lifecycle::MoveToScene(*root, state_->kept);
    state_->kept.roots_.push_back(root);
}
void KeepAcrossScenes(Object& object) {
    World::Current().Keep(object);
}
std::vector<Object*> KeptObjects() {
    return Lifecycle::State().kept.Roots();
}

// --- look-ups
// ----------------------------------------------------------------------------------------------------------

Object* FindObject(std::string_view name) {
    const auto& index = Lifecycle::State().byName;
    const auto found = index.find(std::string(name));
    // The index holds inactive objects too, hence the test. Its creation order makes the oldest
    // active one win.
    if (found != index.end())
        for (Object* o : found->second)
            if (o->Active())
                return o;
    return nullptr;
}

Object* FindObjectAt(std::string_view path) {
    const auto slash = path.find('/');
    if (slash == path.npos)
        return FindObject(path);
    const auto& index = Lifecycle::State().byName;
    // The first part may name an object at any depth, not just a root. If what lies below one
    // match is absent or inactive, the next match is tried.
    const auto found = index.find(std::string(path.substr(0, slash)));
    if (found != index.end())
        for (Object* o : found->second)
            if (o->Active())
                if (Object* below = o->FindPath(path.substr(slash + 1)); below && below->Active())
                    return below;
    return nullptr;
}

std::vector<Object*> FindTagged(std::string_view tag) {
    std::vector<Object*> all;
    const auto& index = Lifecycle::State().byTag;
    const auto found = index.find(std::string(tag));
    if (found != index.end())
        std::copy_if(found->second.begin(), found->second.end(), std::back_inserter(all),
                     [](Object* o) { return o->Active(); });
    return all;
}

std::vector<Component*> World::FindComponents(bool (*wanted)(Component&), bool inactive,
                                              bool onlyFirst) const {
    std::vector<Component*> all;
    int types = 0;
    for (const auto& components : state_->byType) {
        // A list holds components of one type, so the answer for its first component serves for
        // all of them.
        if (components.empty() || !wanted(*components.front()))
            continue;
        ++types;
        for (Component* c : components)
            if (!c->gone_ && !c->object->scene_->held_ && (inactive || c->object->active_)) {
                all.push_back(c);
                // Leaves this type's list only, so the result may hold one component for each
                // matching type. With firsts of serial 8 and 3, the sort below puts 3 in front.
                if (onlyFirst)
                    break;
            }
    }
    // The list of a single type is already in creation order; results from several need merging by
    // serial.
    if (types > 1)
        std::sort(all.begin(), all.end(),
                  [](Component* a, Component* b) { return a->Serial() < b->Serial(); });
    return all;
}
std::vector<Component*> FindComponents(bool (*wanted)(Component&), bool inactive, bool onlyFirst) {
    return World::Current().FindComponents(wanted, inactive, onlyFirst);
}

} // namespace rt
