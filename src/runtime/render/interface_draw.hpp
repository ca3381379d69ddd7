// Where the interface meets the screen. The interface module owns the ImGui context, fonts and frame, with or without a
// window. It hands over what it built, once a frame, after the world's picture:
//
//   ImGui::Render();
//   DrawInterface(*ImGui::GetDrawData());
//
// Lists are drawn in their order: widgets in the world first, then canvases, then immediate-mode screens. Positions are in
// pixels of the screen, from the upper left corner.
#pragma once

#include "runtime/render/sprite.hpp"

#include <imgui/imgui.h>

namespace rt {

// Does nothing without a window or off-screen picture. The font texture is uploaded here whenever it was built anew: build
// it before the frame and leave its texture id alone. Clip rectangles and lists over 65,536 vertices work.
void DrawInterface(ImDrawData& data);

// What AddImage takes for a sprite with a picture; texture coordinates run from 0,0 at the upper left to 1,1. Needs no
// window: the picture is uploaded when first drawn. Null for icons.
ImTextureID TextureOf(const Sprite& sprite);

} // namespace rt
