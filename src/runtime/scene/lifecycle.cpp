/*
 * Takes objects and components from creation through their callbacks to deletion, over the lists
 * in World::State. A new object starts inactive; Refresh works out which active flags of a subtree
 * change and passes the components concerned to Show or Hide. Show queues a component for
 * RunStarts, which enters it into the callback lists that Call walks. The end has two stages: Bury
 * runs the last callbacks and sets gone_, then FreeGone sweeps the lists and deletes. Between the
 * two, pointers in those lists still lead to readable memory, so loops can test gone_ or shown_.
 */
#include "runtime/scene/lifecycle.hpp"

#include <algorithm>

namespace rt {

std::string Lifecycle::PathOf(const Object& object) {
    return object.parent_ ? PathOf(*object.parent_) + "/" + object.name_ : object.name_;
}

std::string Lifecycle::Describe(const Component& c) {
    // Until Object::Add has set object and type_, there is no path to give, so the text falls back
    // to the type's name or a fixed phrase.
    if (!c.object)
        return c.type_ ? c.type_->record.name : "a component";
    return fmt::format("{}: {}:{}", c.object->scene_->name_, PathOf(*c.object), c.type_->record.name);
}

Scene& Lifecycle::SceneForNew() {
    auto& state = State();
    return state.filling ? *state.filling : *state.active;
}

Object& Lifecycle::NewObject(std::string name, Object* parent, Scene& scene) {
    auto* object = new Object(scene, std::move(name));
    object->parent_ = parent;
    (parent ? parent->children_ : scene.roots_).push_back(object);
    // Templates stay out of the indexes, so look-ups by name or tag cannot return them. For the
    // rest, appending keeps each list in creation order.
    if (!scene.templates_) {
        State().byName[object->name_].push_back(object);
        State().byTag[object->tag_].push_back(object);
    }
    return *object;
}

// Changes the scene_ pointers of the subtree and nothing else. The caller moves the top object
// between the roots_ lists.
void Lifecycle::MoveToScene(Object& object, Scene& scene) {
    object.scene_ = &scene;
    for (Object* child : object.children_)
        MoveToScene(*child, scene);
}

void Lifecycle::Rename(std::unordered_map<std::string, std::vector<Object*>>& index, Object& object,
                       const std::string& from, const std::string& to) {
    if (object.scene_->templates_)
        return;
    std::erase(index[from], &object);
    auto& list = index[to];
    // Puts the object back by serial number, not at the end, so the list stays in creation order:
    // serial 5 goes between 3 and 9.
    auto place = std::upper_bound(list.begin(), list.end(), &object,
                                  [](Object* a, Object* b) { return a->Serial() < b->Serial(); });
    list.insert(place, &object);
}

// --- coming alive and going to sleep
// ---------------------------------------------------------------------------------

void Lifecycle::Mark(Object& object, bool aboveActive, std::vector<Component*>& changed) {
    const bool active = aboveActive && object.activeSelf_ && !object.gone_;
    // An unchanged object ends the descent, since the flags below it already follow from its own.
    // A lamp that was off by itself stays untouched when its hut is switched off.
    if (active == object.active_)
        return;
    object.active_ = active;
    changed.insert(changed.end(), object.components_.begin(), object.components_.end());
    for (Object* child : object.children_)
        Mark(*child, active, changed);
}

void Lifecycle::Refresh(const std::vector<Object*>& roots) {
    std::vector<Component*> changed;
    // All flags are settled before the first callback runs, so a callback sees the new state of
    // the whole subtree and not a half-changed one.
    for (Object* root : roots) {
        const Scene& scene = *root->scene_;
        Mark(*root, root->parent_ ? root->parent_->active_ : !scene.held_ && !scene.templates_, changed);
    }
    // Lower order numbers come first across all the roots. Being stable, the sort leaves equal
    // numbers in tree order, parents before children.
    std::stable_sort(changed.begin(), changed.end(),
                     [](Component* a, Component* b) { return a->type_->order < b->type_->order; });
    for (Component* c : changed) // a callback may switch others on or off: ask anew each time
        if (c->gone_)
            continue;
        else if (c->object->active_)
            Show(*c);
        else {
            Hide(*c);
            // Follows Hide so that a routine started in OnDisable is stopped too. SetEnabled calls
            // Hide alone, so this stop belongs to inactive objects, not to disabled components.
            State().routines.StopAll(*c);
        }
}

void Lifecycle::Refresh(Object& object) {
    Refresh(std::vector<Object*>{&object});
}

void Lifecycle::Show(Component& c) {
    if (!c.created_) {
        // Set before the callback, so that a nested Show does not create twice. A disabled
        // component still gets OnCreate here; enabled_ counts from the next test on.
        c.created_ = true;
        Guard(c, "OnCreate", [&] { c.OnCreate(); });
    }
    // Asked after OnCreate, which may itself have disabled the component, switched off its object
    // or ended it.
    if (c.shown_ || !c.enabled_ || !c.object->active_ || c.gone_)
        return;
    c.shown_ = true;
    Guard(c, "OnEnable", [&] { c.OnEnable(); });
    // A component hidden and shown again before RunStarts is still queued and must not enter
    // twice; one that has started does not start again.
    if (!c.started_ && !c.queued_) {
        c.queued_ = true;
        State().starting.push_back(&c);
    }
}

void Lifecycle::Hide(Component& c) {
    // shown_ pairs the callbacks: without an earlier OnEnable there is no OnDisable.
    if (!c.shown_)
        return;
    c.shown_ = false;
    Guard(c, "OnDisable", [&] { c.OnDisable(); });
}

void Lifecycle::RunStarts() {
    auto& state = State();
    for (int round = 0; !state.starting.empty(); ++round) {
        if (round == 1000) {
            Log::Error("starts go on creating new starts; the rest waits for the next frame");
            return;
        }
        // The batch is taken out first because an OnStart may show further components; these land
        // in the emptied list and get their own round.
        std::vector<Component*> batch = std::move(state.starting);
        state.starting.clear();
        std::stable_sort(batch.begin(), batch.end(),
                         [](Component* a, Component* b) { return a->type_->order < b->type_->order; });
        for (Component* c : batch) {
            // Cleared even for a component that is skipped below, or Show could not queue it again
            // later.
            c->queued_ = false;
            if (c->gone_ || c->dying_ || c->object->dying_ || !c->shown_)
                continue; // one that was switched off in between starts when it is back
            c->started_ = true;
            const ComponentType& type = *c->type_;
            // The lists are joined before OnStart runs, so a component whose OnStart throws still
            // gets its other callbacks.
            if (type.steps)
                state.physicsSteps[type.order].push_back(c);
            if (type.updates)
                state.updates[type.order].push_back(c);
            if (type.lateUpdates)
                state.lateUpdates[type.order].push_back(c);
            if (type.gui)
                state.guis[type.order].push_back(c);
            Guard(*c, "OnStart", [&] { c->OnStart(); });
        }
    }
}

void Lifecycle::Call(Callbacks& list, void (Component::*callback)(), const char* name) {
    for (auto& [order, components] : list) {
        // An index survives a reallocation of the vector, and n, read once, leaves components
        // added meanwhile to this list for the next pass.
        for (std::size_t i = 0, n = components.size(); i < n; ++i) {
            Component& c = *components[i]; // the list only grows while the frame runs
            if (!c.shown_)
                continue;
            State().calling = &c;
            Guard(c, name, [&] { (c.*callback)(); });
        }
    }
}

// --- the end
// ---------------------------------------------------------------------------------------------------------

void Lifecycle::Bury(Component& c) {
    if (c.gone_)
        return;
    auto& state = State();
    // Hiding first makes OnDisable precede OnDestroy. A component whose OnCreate never ran gets no
    // OnDestroy either.
    Hide(c);
    if (c.created_)
        Guard(c, "OnDestroy", [&] { c.OnDestroy(); });
    if (c.gone_)
        return; // its own OnDestroy ended it
    c.gone_ = c.dying_ = true;
    state.routines.StopAll(c);
    state.calls.Cancel(c, nullptr);
    c.Forget();
    // Retire marks the object gone and then walks components_ by index. Erasing during that walk
    // would move B into the slot of A just passed, and B would be skipped.
    if (!c.object->gone_)
        std::erase(c.object->components_, &c);
    state.goneComponents.push_back(&c);
}

void Lifecycle::Bury(Object& object) {
    if (object.gone_)
        return;
    // Switching the subtree off first runs OnDisable throughout, by order number, before Retire
    // begins with OnDestroy.
    object.activeSelf_ = false;
    Refresh(object);
    Retire(object);
    if (object.parent_)
        std::erase(object.parent_->children_, &object);
    else
        std::erase(object.scene_->roots_, &object);
    object.parent_ = nullptr;
}

void Lifecycle::Retire(Object& object) {
    if (object.gone_)
        return;
    object.gone_ = object.dying_ = true;
    // Children end before the object's own components, so OnDestroy runs from the bottom up.
    for (std::size_t i = 0; i < object.children_.size(); ++i)
        Retire(*object.children_[i]);
    for (std::size_t i = 0; i < object.components_.size(); ++i)
        Bury(*object.components_[i]);
    object.Forget();
    State().goneObjects.push_back(&object);
}

void Lifecycle::DestroyMarked() {
    auto& state = State();
    const double now = World::Current().time.now;
    std::vector<World::State::Doom> due;
    // Due entries are taken out before anything is destroyed. Destroy ignores null, so the half of
    // an entry that names nothing needs no test.
    std::erase_if(state.later, [&](auto& doom) {
        if (doom.due > now)
            return false;
        due.push_back(doom);
        return true;
    });
    for (auto& doom : due) {
        Destroy(doom.object.Get());
        Destroy(doom.component.Get());
    }
    // Exchanging leaves an empty list for what callbacks mark meanwhile; the loop repeats until
    // both lists stay empty.
    while (!state.dyingObjects.empty() || !state.dyingComponents.empty()) { // callbacks may destroy more
        for (Component* c : std::exchange(state.dyingComponents, {}))
            Bury(*c);
        for (Object* o : std::exchange(state.dyingObjects, {}))
            Bury(*o);
    }
}

void Lifecycle::FreeGone() {
    auto& state = State();
    if (state.goneObjects.empty() && state.goneComponents.empty())
        return;
    const auto gone = [](auto* entity) { return entity->gone_; };
    // Every sweep reads gone_ through the pointer, so all of them must come before the deletes
    // below.
    std::erase_if(state.starting, gone);
    for (Callbacks* list : {&state.physicsSteps, &state.updates, &state.lateUpdates, &state.guis})
        for (auto& [order, components] : *list)
            std::erase_if(components, gone);

    std::vector<char> cleaned(state.byType.size());
    for (Component* c : state.goneComponents) {
        const auto type = static_cast<std::size_t>(c->type_->index);
        // Sweeps the list of a type once, however many of its components ended. Templates do not
        // enter byType, so a type's index may lie beyond its end.
        if (type < cleaned.size() && !std::exchange(cleaned[type], 1))
            std::erase_if(state.byType[type], gone);
    }
    const auto clean = [&](auto& index, const std::string& key) {
        auto found = index.find(key);
        if (found == index.end())
            return;
        if (!found->second.empty())
            std::erase_if(found->second, gone);
        // Dropping empty lists keeps the index from growing with every name ever used by an object
        // that is gone.
        if (found->second.empty())
            index.erase(found);
    };
    std::unordered_map<std::string, int> names, tags;
    for (Object* o : state.goneObjects) {
        if (names.emplace(o->name_, 0).second)
            clean(state.byName, o->name_);
        if (tags.emplace(o->tag_, 0).second)
            clean(state.byTag, o->tag_);
    }
    for (Component* c : std::exchange(state.goneComponents, {}))
        delete c;
    for (Object* o : std::exchange(state.goneObjects, {}))
        delete o;
    state.gone.clear();
}

} // namespace rt
