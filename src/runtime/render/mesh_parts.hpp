// Recipes written by hand: a list of shapes, see docs of each in content/meshes.
#pragma once

#include "runtime/render/mesh_builder.hpp"
#include "runtime/render/mesh_recipe.hpp"

namespace rt {

// Adds one part, with its repeats and mirror image.
void BuildPart(MeshBuilder& to, const Recipe& part);

} // namespace rt
