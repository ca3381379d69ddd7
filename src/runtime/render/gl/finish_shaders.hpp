// Shaders that work on the finished picture of the world.
#pragma once

#include <string_view>

namespace rt::gl {

extern const std::string_view kScreenVertex; // one triangle over everything; `uv` runs from 0 to 1
extern const std::string_view kGlowFragment, kSpreadFragment, kFinishFragment, kSkyVertex, kSkyFragment;
void DrawScreen();

} // namespace rt::gl
