// A small picture of a mesh for the interface, drawn without a graphics card and so the same on every
// machine.
#pragma once

#include "runtime/render/mesh.hpp"
#include "runtime/render/picture_file.hpp"

namespace rt {

// Square, clear around the thing and its dark rim. Seen a little from above and its right; long things lie
// aslant, their broad side in view.
Pixels Portrait(const MeshData& mesh, int pixels);
// A person, standing upright and facing the eye; without a rim.
Pixels PortraitOfBody(const MeshData& mesh, int pixels);

} // namespace rt
