// Vectors, rotations and colours as named numbers, the way stored records write them.
#pragma once

#include "runtime/scene/kind.hpp"

#include <optional>

namespace rt {

struct NumberParts {
    std::string_view names; // one letter each
    float* values;
};

inline std::optional<NumberParts> PartsOf(const Kind& kind, void* value) {
    switch (kind.of) {
    case Kind::Of::Vector2:
        return NumberParts{"xy", &static_cast<Vec2*>(value)->x};
    case Kind::Of::Vector3:
        return NumberParts{"xyz", &static_cast<Vec3*>(value)->x};
    case Kind::Of::Rotation:
        return NumberParts{"xyzw", &static_cast<Quat*>(value)->x};
    case Kind::Of::Colour:
        return NumberParts{"rgba", &static_cast<Colour*>(value)->r};
    default:
        return {};
    }
}

} // namespace rt
