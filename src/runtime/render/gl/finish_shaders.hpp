// Shaders that work on the finished picture of the world.
#pragma once

#include "runtime/interface/rect.hpp"

#include <string_view>

namespace rt::gl {

extern const std::string_view kScreenVertex; // one triangle over everything; `uv` runs from 0 to 1
extern const std::string_view kGlowFragment, kSpreadFragment, kFinishFragment, kSkyVertex, kSkyFragment;
void DrawScreen();
void DrawScreen(const std::vector<Area>& parts); // pixels from the lower left corner
void Scissor(const Area& part);

} // namespace rt::gl
