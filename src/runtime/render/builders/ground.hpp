// The lie of the land: flat in the middle, hills further out.
#pragma once

#include "runtime/render/mesh_recipe.hpp"

namespace rt {

struct Land {
    float flat = 10;      // metres around the middle
    float hills = 26;     // from here on they have their full height
    float height = 1.75f; // never below the flat part

    Land() = default;
    explicit Land(const Recipe& recipe);
    float Height(float x, float z) const;
};

} // namespace rt
