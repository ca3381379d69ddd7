// How a field of one kind is read, written and copied. The work stands once for each kind, in .cpp files; a
// type only contributes this small table. JSON, XML, SQL and template copies all walk the same tables.
#pragma once

#include "runtime/math/math.hpp"
#include "runtime/scene/ref.hpp"

#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>

#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace rt {

class Object;
struct Record;

struct Kind {
    enum class Of {
        Bool,
        Int,
        Long,
        Float,
        Double,
        Text,
        Vector2,
        Vector3,
        Rotation,
        Colour,
        Enum,
        Reference,
        Asset,
        List,
        Array,
        Record
    };
    struct Name {
        const char* text;
        long long value;
    };
    // What a reference can hold, found on the object that a path names.
    using Pick = Entity* (*)(Object&);

    Of of{};
    const char* type = ""; // for messages: "whole number", "path of an object"
    bool isSigned = true;  // Int and Long
    // Enum
    std::string_view enumName;
    std::span<const Name> names;
    long long (*getEnum)(const void*) = nullptr;
    void (*setEnum)(void*, long long) = nullptr;
    // Reference
    Pick pick = nullptr;
    bool (*accepts)(Entity&) = nullptr;
    // List and Array (fixed length)
    const Kind* element = nullptr;
    std::size_t (*size)(const void*) = nullptr;
    void (*resize)(void*, std::size_t) = nullptr;
    void* (*at)(void*, std::size_t) = nullptr;
    // Record
    const Record* (*record)() = nullptr;
    // Asset: the field's text names a file of content
    std::string& (*assetName)(void*) = nullptr;
    bool (*assetExists)(const std::string&) = nullptr;
};

template<class T> const Kind& KindOf();
template<class T> const Record& RecordOf();
template<class T> T* PickFrom(Object& object); // defined in object.hpp

// Names of an enumeration made with BOOST_DESCRIBE_ENUM, in its order.
template<class E> std::span<const Kind::Name> DescribedNames() {
    using List = boost::describe::describe_enumerators<E>;
    static const auto names = [] {
        std::array<Kind::Name, boost::mp11::mp_size<List>::value> all{};
        std::size_t i = 0;
        boost::mp11::mp_for_each<List>([&](auto d) { all[i++] = {d.name, static_cast<long long>(d.value)}; });
        return all;
    }();
    return names;
}
// The names that texts and content use; an enumeration may specialise it.
template<class E> std::span<const Kind::Name> NamesOf() {
    return DescribedNames<E>();
}
const char* NameOfValue(std::span<const Kind::Name> names, long long value); // "" when unknown
std::optional<long long> ValueOfName(std::span<const Kind::Name> names, std::string_view name,
                                     bool ignoreCase);

template<class E> const char* EnumName(E value) {
    return NameOfValue(NamesOf<E>(), static_cast<long long>(value));
}
template<class E> std::optional<E> EnumFrom(std::string_view name, bool ignoreCase = false) {
    auto value = ValueOfName(NamesOf<E>(), name, ignoreCase);
    return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}

// A field that names content, e.g. Asset<MeshData>: stored as its path, loaded when first asked for.
template<class T> class Asset {
public:
    std::string name;

    Asset() = default;
    Asset(const char* path) : name(path) {}
    Asset(std::string path) : name(std::move(path)) {}
    // None when the name is empty or nothing stands there (said once in the log).
    const T* Get() const {
        if (loadedName_ != name) {
            loaded_ = name.empty() ? nullptr : LoadAsset(static_cast<T*>(nullptr), name);
            loadedName_ = name;
        }
        return loaded_;
    }
    const T* operator->() const { return Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Asset& other) const { return name == other.name; }

private:
    mutable const T* loaded_ = nullptr; // loaded content lives as long as the program
    mutable std::string loadedName_;
};
// A module that owns a sort of content declares, beside its type T:
//   const T* LoadAsset(T*, const std::string& name);   // cached; none when missing
//   bool AssetExists(T*, const std::string& name);

namespace detail {

template<class T> constexpr std::string_view TypeName() {
    std::string_view text = __PRETTY_FUNCTION__; // "... [with T = game::Stack; ...]"
    text.remove_prefix(text.find("T = ") + 4);
    text = text.substr(0, text.find_first_of(";]"));
    if (auto colon = text.rfind(':'); colon != text.npos && text.find('<') == text.npos)
        text.remove_prefix(colon + 1);
    return text;
}

template<class T> struct IsVector : std::false_type {};
template<class T> struct IsVector<std::vector<T>> : std::true_type {};
template<class T> struct IsArray : std::false_type {};
template<class T, std::size_t N> struct IsArray<std::array<T, N>> : std::true_type {};
template<class T> struct RefTarget {};
template<class T> struct RefTarget<Ref<T>> { using type = T; };
template<class T> struct AssetOf {};
template<class T> struct AssetOf<Asset<T>> { using type = T; };

template<class T> Kind MakeKind() {
    Kind k;
    if constexpr (std::is_same_v<T, bool>) {
        k.of = Kind::Of::Bool, k.type = "true or false";
    } else if constexpr (std::is_enum_v<T>) {
        k.of = Kind::Of::Enum, k.type = "name of a value";
        k.enumName = TypeName<T>(), k.names = NamesOf<T>();
        k.getEnum = [](const void* p) { return static_cast<long long>(*static_cast<const T*>(p)); };
        k.setEnum = [](void* p, long long v) { *static_cast<T*>(p) = static_cast<T>(v); };
    } else if constexpr (std::is_integral_v<T> && sizeof(T) == 4) {
        k.of = Kind::Of::Int, k.type = "whole number", k.isSigned = std::is_signed_v<T>;
    } else if constexpr (std::is_integral_v<T> && sizeof(T) == 8) {
        k.of = Kind::Of::Long, k.type = "whole number", k.isSigned = std::is_signed_v<T>;
    } else if constexpr (std::is_same_v<T, float>) {
        k.of = Kind::Of::Float, k.type = "number";
    } else if constexpr (std::is_same_v<T, double>) {
        k.of = Kind::Of::Double, k.type = "number";
    } else if constexpr (std::is_same_v<T, std::string>) {
        k.of = Kind::Of::Text, k.type = "text";
    } else if constexpr (std::is_same_v<T, Vec2>) {
        k.of = Kind::Of::Vector2, k.type = "[x, y]";
    } else if constexpr (std::is_same_v<T, Vec3>) {
        k.of = Kind::Of::Vector3, k.type = "[x, y, z]";
    } else if constexpr (std::is_same_v<T, Quat>) {
        k.of = Kind::Of::Rotation, k.type = "[x, y, z] in degrees";
    } else if constexpr (std::is_same_v<T, Colour>) {
        k.of = Kind::Of::Colour, k.type = "colour \"#RRGGBB\"";
    } else if constexpr (requires { typename RefTarget<T>::type; }) {
        using Target = typename RefTarget<T>::type;
        k.of = Kind::Of::Reference, k.type = "path of an object";
        k.pick = [](Object& o) -> Entity* {
            auto* found = PickFrom<Target>(o);
            if constexpr (std::is_base_of_v<Entity, Target>)
                return found;
            else
                return dynamic_cast<Entity*>(found);
        };
        k.accepts = [](Entity& e) { return dynamic_cast<Target*>(&e) != nullptr; };
    } else if constexpr (requires { typename AssetOf<T>::type; }) {
        using Target = typename AssetOf<T>::type;
        k.of = Kind::Of::Asset, k.type = "name of content";
        k.assetName = [](void* p) -> std::string& { return static_cast<T*>(p)->name; };
        k.assetExists = [](const std::string& name) {
            return AssetExists(static_cast<Target*>(nullptr), name);
        };
    } else if constexpr (IsVector<T>::value || IsArray<T>::value) {
        using Element = typename T::value_type;
        static_assert(!std::is_same_v<Element, bool>,
                      "use vector<int>: vector<bool> has no addressable elements");
        k.of = IsVector<T>::value ? Kind::Of::List : Kind::Of::Array, k.type = "list";
        k.element = &KindOf<Element>();
        k.size = [](const void* p) { return static_cast<const T*>(p)->size(); };
        if constexpr (IsVector<T>::value)
            k.resize = [](void* p, std::size_t n) { static_cast<T*>(p)->resize(n); };
        k.at = [](void* p, std::size_t i) -> void* { return &(*static_cast<T*>(p))[i]; };
    } else {
        k.of = Kind::Of::Record, k.type = "record";
        k.record = [] { return &RecordOf<T>(); };
    }
    return k;
}

} // namespace detail

template<class T> const Kind& KindOf() {
    static const Kind kind = detail::MakeKind<T>();
    return kind;
}

} // namespace rt
