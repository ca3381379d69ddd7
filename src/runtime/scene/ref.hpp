// References that survive their target: a destroyed object or component reads as none everywhere.
#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <type_traits>

namespace rt {

// What a Ref can point at: scene objects and their components.
class Entity {
public:
    Entity(const Entity&) = delete;
    Entity& operator=(const Entity&) = delete;
    virtual ~Entity();

    // Creation order, from 1; lists of objects and components follow it.
    std::uint64_t Serial() const { return serial_; }

protected:
    Entity();
    // From here on every Ref to this entity reads as none.
    void Forget();

private:
    friend class RefBase;
    std::uint32_t slot_;
    std::uint64_t serial_;
};

// Thrown when a missing reference is used; the running callback ends, the frame goes on.
struct MissingReference : std::logic_error {
    using logic_error::logic_error;
};

class RefBase {
public:
    Entity* Target() const; // null once destroyed
    void Point(const Entity* target);
    bool operator==(const RefBase&) const = default;

protected:
    [[noreturn]] static void ThrowMissing(const char* type);

private:
    std::uint32_t slot_ = 0; // slot 0 never holds anything
    std::uint32_t generation_ = 0;
};

// The only way to keep an object or component beyond the running callback, statics included. T may be a
// component, Object, or an interface that components implement.
template<class T> class Ref : public RefBase {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) { Set(target); }
    Ref(T& target) { Set(&target); }
    template<class D>
    requires(std::is_convertible_v<D*, T*> && !std::is_same_v<D, T>) Ref(const Ref<D>& other)
        : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const {
        Entity* target = Target();
        if (!target)
            return nullptr;
        if constexpr (std::is_base_of_v<Entity, T>)
            return static_cast<T*>(target);
        else
            return dynamic_cast<T*>(target);
    }
    explicit operator bool() const { return Target() != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* target = Get();
        if (!target)
            ThrowMissing(typeid(T).name());
        return *target;
    }
    bool operator==(const Ref&) const = default;
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return !*this; }

private:
    void Set(T* target) {
        if constexpr (std::is_base_of_v<Entity, T>)
            Point(target);
        else
            Point(target ? dynamic_cast<const Entity*>(target) : nullptr);
    }
};

} // namespace rt
