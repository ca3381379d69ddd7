// An object of a scene: a name, a place, components, children. The scene owns it; keep a Ref to it, not a
// pointer.
#pragma once

#include "runtime/scene/component.hpp"
#include "runtime/scene/transform.hpp"

#include <string>
#include <string_view>
#include <vector>

namespace rt {

class Scene;

class Object final : public Entity {
public:
    Transform transform{*this};
    int layer = 0; // 0 to 31, for rays and cameras

    const std::string& Name() const { return name_; }
    void SetName(std::string name);
    const std::string& Tag() const { return tag_; } // "Untagged" by default
    void SetTag(std::string tag);
    void SetLayerOfAll(int layer); // with all below it

    bool ActiveSelf() const { return activeSelf_; }
    bool Active() const { return active_; } // this and every object above it
    void SetActive(bool active);            // callbacks run before it returns
    bool Dying() const { return dying_; }   // destroyed, but still here until the frame ends
    Scene& InScene() const { return *scene_; }

    Object* Parent() const { return parent_; }
    const std::vector<Object*>& Children() const {
        return children_;
    } // in order; copy before changing the tree
    // Keeps the place in the world, or else takes the local values as they are under the new parent.
    void SetParent(Object* parent, bool keepWorldPlace = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index); // for widgets: later ones are drawn on top

    Object* FindPath(std::string_view path) const; // "Body/Hat", inactive ones too
    Object* FindBelow(std::string_view name);      // this one first, then depth-first

    template<class T> T& Add() { return static_cast<T&>(Add(TypeOf<T>())); }
    Component& Add(const ComponentType& type);
    const std::vector<Component*>& Components() const { return components_; }

    // T may be a component type, a base, or an interface that components implement.
    template<class T> T* Get() const;
    template<class T> T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    template<class T> std::vector<T*> GetAll() const;
    template<class T> T* GetInParents() const;                       // this object first
    template<class T> T* GetInChildren(bool inactive = false) const; // this object first, then depth-first
    template<class T> std::vector<T*> GetAllInChildren(bool inactive = false) const;

    // Calls the named method of every component that has one; says in the log when none has.
    void SendMessage(std::string_view method, const Argument& argument = {}, bool needsReceiver = true);

private:
    friend class World;
    friend class Lifecycle;
    friend class Transform;
    explicit Object(Scene& scene, std::string name);
    ~Object() override;

    std::string name_, tag_ = "Untagged";
    Scene* scene_;
    Object* parent_ = nullptr;
    std::vector<Object*> children_;
    std::vector<Component*> components_;
    bool activeSelf_ = true, active_ = false, dying_ = false;
    bool gone_ = false; // callbacks are over; only its memory is left
};

namespace detail {

// Whether components of a type are a T, answered by one dynamic_cast a type.
template<class T> T* As(Component& c) {
    if constexpr (std::is_same_v<T, Component>) {
        return &c;
    } else {
        static std::vector<signed char> known; // by type index: 0 not asked, 1 yes, -1 no
        const auto i = static_cast<std::size_t>(c.Type().index);
        if (i >= known.size())
            known.resize(i + 1);
        if (!known[i])
            known[i] = dynamic_cast<T*>(&c) ? 1 : -1;
        if (known[i] < 0)
            return nullptr;
        if constexpr (std::is_base_of_v<Component, T>)
            return static_cast<T*>(&c);
        else
            return dynamic_cast<T*>(&c);
    }
}

template<class T> bool Is(Component& c) {
    return As<T>(c) != nullptr;
}

} // namespace detail

template<class T> T* Object::Get() const {
    for (Component* c : components_)
        if (T* found = detail::As<T>(*c))
            return found;
    return nullptr;
}
template<class T> std::vector<T*> Object::GetAll() const {
    std::vector<T*> all;
    for (Component* c : components_)
        if (T* found = detail::As<T>(*c))
            all.push_back(found);
    return all;
}
template<class T> T* Object::GetInParents() const {
    for (const Object* o = this; o; o = o->parent_)
        if (T* found = o->Get<T>())
            return found;
    return nullptr;
}
template<class T> T* Object::GetInChildren(bool inactive) const {
    if (!inactive && !active_)
        return nullptr;
    if (T* found = Get<T>())
        return found;
    for (Object* child : children_)
        if (T* found = child->GetInChildren<T>(inactive))
            return found;
    return nullptr;
}
template<class T> std::vector<T*> Object::GetAllInChildren(bool inactive) const {
    if (!inactive && !active_)
        return {};
    std::vector<T*> all = GetAll<T>();
    for (Object* child : children_) {
        auto below = child->GetAllInChildren<T>(inactive);
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

template<class T> T* PickFrom(Object& object) {
    if constexpr (std::is_same_v<T, Object>)
        return &object;
    else
        return object.Get<T>();
}

} // namespace rt
