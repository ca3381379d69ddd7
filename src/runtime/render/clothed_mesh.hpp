// "hero+worn/cap+worn/jeans": a body with clothes on, as one mesh, so that it is drawn at one go and falls,
// lies and loses limbs as a whole. A piece of clothing is a recipe with bones; its "body" tells what it
// changes of the body itself, by names under the body's "colours": {"body": {"jeans": "denim"}}.
#pragma once

#include "runtime/render/mesh.hpp"

namespace rt {

const MeshData* LoadClothed(const std::string& name);

} // namespace rt
