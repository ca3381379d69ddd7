/*
 * Changes single objects and components and keeps the tree and the shared indexes in step. Setters
 * that affect activity store the new value and then call Lifecycle, which runs the callbacks due
 * before the setter returns. A scene's roots_ serves as the child list for objects without a
 * parent, so moves and sibling order treat both alike. CopyTree builds a whole inactive copy first
 * and fills in component fields in a second pass; its caller then brings the copy to life with
 * Refresh.
 */
#include "runtime/scene/copy.hpp"
#include "runtime/scene/lifecycle.hpp"

#include <algorithm>

namespace rt {

Object::Object(Scene& scene, std::string name) : name_(std::move(name)), scene_(&scene) {}
Object::~Object() = default;

void Object::SetName(std::string name) {
    // Must run while name_ still holds the old name, which is the key under which the index lists
    // this object.
    Lifecycle::Rename(Lifecycle::State().byName, *this, name_, name);
    name_ = std::move(name);
}

void Object::SetTag(std::string tag) {
    Lifecycle::Rename(Lifecycle::State().byTag, *this, tag_, tag);
    tag_ = std::move(tag);
}

void Object::SetLayerOfAll(int value) {
    layer = value;
    for (Object* child : children_)
        child->SetLayerOfAll(value);
}

void Object::SetActive(bool active) {
    if (activeSelf_ == active || gone_)
        return;
    activeSelf_ = active;
    // Below an inactive parent the flag is stored but active_ stays false, so no callbacks run
    // until the parent comes alive.
    Lifecycle::Refresh(*this);
}

void Object::SetParent(Object* parent, bool keepWorldPlace) {
    if (parent == parent_ || gone_)
        return;
    // Walks up from the new parent before anything is changed. In A/B/C, moving A below C meets C,
    // B, then A, and throws with the tree intact.
    for (const Object* above = parent; above; above = above->parent_)
        if (above == this)
            throw std::logic_error(name_ + " cannot lie below itself");
    // World values depend on the parent, so they are read before the link changes and written back
    // after it.
    const Vec3 position = transform.Position(), scale = transform.Scale();
    const Quat rotation = transform.Rotation();
    // Needs the old parent_ and scene_ to find the list that holds the object. With a null parent
    // it becomes a root of the scene it is already in.
    std::erase(parent_ ? parent_->children_ : scene_->roots_, this);
    parent_ = parent;
    if (parent && parent->scene_ != scene_)
        Lifecycle::MoveToScene(*this, *parent->scene_);
    (parent ? parent->children_ : scene_->roots_).push_back(this);
    transform.Changed();
    if (keepWorldPlace) {
        transform.SetRotation(rotation);
        transform.SetScale(scale);
        transform.SetPosition(position);
    }
    Lifecycle::Refresh(*this);
}

int Object::SiblingIndex() const {
    const auto& list = parent_ ? parent_->children_ : scene_->roots_;
    return static_cast<int>(std::find(list.begin(), list.end(), this) - list.begin());
}

void Object::SetSiblingIndex(int index) {
    auto& list = parent_ ? parent_->children_ : scene_->roots_;
    std::erase(list, this);
    // The size is read after the erase: among four siblings, index 9 becomes 3, the last place,
    // and -1 becomes 0.
    list.insert(list.begin() + std::clamp(index, 0, static_cast<int>(list.size())), this);
}

Object* Object::FindPath(std::string_view path) const {
    if (path.empty())
        return const_cast<Object*>(this);
    const auto slash = path.find('/');
    const auto name = path.substr(0, slash);
    // Siblings may share a name. For "Body/Hat", a first Body without a Hat does not end the
    // search; the next Body is tried.
    for (Object* child : children_)
        if (child->name_ == name)
            if (Object* found = slash == path.npos ? child : child->FindPath(path.substr(slash + 1)))
                return found;
    return nullptr;
}

Object* Object::FindBelow(std::string_view name) {
    if (name_ == name)
        return this;
    for (Object* child : children_)
        if (Object* found = child->FindBelow(name))
            return found;
    return nullptr;
}

Component& Object::Add(const ComponentType& type) {
    Component* c = type.make();
    c->type_ = &type;
    c->object = this;
    components_.push_back(c);
    if (!scene_->templates_) {
        auto& all = Lifecycle::State().byType;
        // A list is made on the first component of a type: with five lists, index 7 extends the
        // table to eight.
        if (all.size() <= static_cast<std::size_t>(type.index))
            all.resize(type.index + 1);
        all[type.index].push_back(c);
    }
    // Type, object and index entry are in place by now, as OnCreate may use them. On an inactive
    // object the component waits for Refresh.
    if (active_)
        Lifecycle::Show(*c);
    return *c;
}

void Object::SendMessage(std::string_view method, const Argument& argument, bool needsReceiver) {
    bool heard = false;
    const auto components = components_; // a receiver may add and remove components
    // One receiver may end another. The copied pointer can still be read, as the memory stays
    // until FreeGone, and gone_ tells to pass it over.
    for (Component* c : components)
        if (!c->gone_)
            Lifecycle::Guard(*c, std::string(method).c_str(),
                             [&] { heard |= CallByName(*c, method, argument); });
    if (!heard && needsReceiver)
        Log::Error("{}: no component has a method {}", Lifecycle::PathOf(*this), method);
}

bool Component::ActiveAndEnabled() const {
    return enabled_ && object && object->Active();
}

void Component::SetEnabled(bool enabled) {
    if (enabled_ == enabled)
        return;
    // Stored even without an object or while it is inactive; Show reads it when the object comes
    // alive.
    enabled_ = enabled;
    if (!object || gone_)
        return;
    if (!enabled)
        Lifecycle::Hide(*this);
    else if (object->Active())
        Lifecycle::Show(*this);
}

// --- copies
// ------------------------------------------------------------------------------------------------------------

namespace {

using Copies = std::unordered_map<const Entity*, Entity*>;

} // namespace

Object& Lifecycle::CopyTree(const Object& source, Object* parent, Scene& scene) {
    Copies copies;
    std::vector<std::pair<Component*, Component*>> components;
    const auto copy = [&](const auto& self, const Object& from, Object* above) -> Object& {
        Object& to = NewObject(from.name_, above, scene);
        copies[&from] = &to;
        if (from.tag_ != to.tag_)
            to.SetTag(from.tag_);
        to.layer = from.layer;
        to.activeSelf_ = from.activeSelf_;
        to.transform.SetLocal(from.transform.LocalPosition(), from.transform.LocalRotation(),
                              from.transform.LocalScale());
        for (Component* c : from.components_) {
            // The new object is inactive, so Add runs no callbacks, and OnCreate later finds the
            // fields already copied.
            Component& twin = to.Add(*c->type_);
            twin.enabled_ = c->enabled_;
            copies[c] = &twin;
            components.emplace_back(c, &twin);
        }
        for (const Object* child : from.children_)
            self(self, *child, &to);
        return to;
    };
    Object& root = copy(copy, source, parent);
    // Waits until the whole tree exists, since a field may point to something copied later. A
    // reference from Hut to its own Lamp becomes one to the new Lamp; null and targets outside the
    // tree stay as they are.
    for (auto [from, to] : components)
        CopyFields(from->type_->record, from->type_->self(*from), to->type_->self(*to), [&](Entity* target) {
            auto found = copies.find(target);
            return found == copies.end() ? target : found->second;
        });
    return root;
}

} // namespace rt
