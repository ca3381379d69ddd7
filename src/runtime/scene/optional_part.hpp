#pragma once

#include "runtime/scene/object.hpp"

namespace rt {

// A part that not every template has.
inline void Show(const Ref<Object>& part, bool shown) {
    if (part)
        part->SetActive(shown);
}

} // namespace rt
