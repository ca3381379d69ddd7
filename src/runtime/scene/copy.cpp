/*
 * Copies described values by walking the tables of their types. CopyFields goes through a record's
 * fields and CopyValue handles each by its kind, each calling the other for nested records; the
 * same remap goes all the way down.
 */
#include "runtime/scene/copy.hpp"

#include <cstdint>

namespace rt {

namespace {

// The cast is unchecked: the kind must be that of the real type at both ends.
template<class T> void Assign(void* from, void* to) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

} // namespace

void CopyValue(const Kind& kind, void* from, void* to, const Remap& remap) {
    switch (kind.of) {
    case Kind::Of::Bool:
        return Assign<bool>(from, to);
    // Unsigned fields of the same size come here too; their bits are kept.
    case Kind::Of::Int:
        return Assign<std::int32_t>(from, to);
    case Kind::Of::Long:
        return Assign<std::int64_t>(from, to);
    case Kind::Of::Float:
        return Assign<float>(from, to);
    case Kind::Of::Double:
        return Assign<double>(from, to);
    case Kind::Of::Text:
        return Assign<std::string>(from, to);
    case Kind::Of::Vector2:
        return Assign<Vec2>(from, to);
    case Kind::Of::Vector3:
        return Assign<Vec3>(from, to);
    case Kind::Of::Rotation:
        return Assign<Quat>(from, to);
    case Kind::Of::Colour:
        return Assign<Colour>(from, to);
    case Kind::Of::Enum:
        return kind.setEnum(to, kind.getEnum(from));
    case Kind::Of::Asset:
        // Only the name is copied; the copy looks up its content when first asked.
        kind.assetName(to) = kind.assetName(from);
        return;
    case Kind::Of::Record:
        return CopyFields(*kind.record(), from, to, remap);
    case Kind::Of::Reference: {
        Entity* target = static_cast<RefBase*>(from)->Target();
        // remap is never called with null: an empty reference, or one whose target is gone,
        // becomes empty.
        static_cast<RefBase*>(to)->Point(target ? remap(target) : nullptr);
        return;
    }
    case Kind::Of::List:
    case Kind::Of::Array: {
        std::size_t count = kind.size(from);
        // Sizing comes first, so that every element has an address to copy into. An Array has no
        // resize, its length being part of its type.
        if (kind.resize)
            kind.resize(to, count);
        for (std::size_t i = 0; i < count; ++i)
            CopyValue(*kind.element, kind.at(from, i), kind.at(to, i), remap);
        return;
    }
    }
}

void CopyFields(const Record& record, void* from, void* to, const Remap& remap) {
    for (const Field& field : record.fields)
        CopyValue(field.kind(), field.at(from), field.at(to), remap);
}

} // namespace rt
