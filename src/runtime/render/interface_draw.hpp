// Where the interface meets the screen. The interface module owns the ImGui context, fonts and frame, with or
// without a window. It hands over what it built, once a frame, before the world's picture is drawn:
//
//   ImGui::Render();
//   DrawInterface(*ImGui::GetDrawData(), hidden);
//
// Lists are drawn in their order: widgets in the world first, then canvases, then immediate-mode screens.
// Positions are in pixels of the screen, from the upper left corner. The world isn't drawn in `hidden` (from
// the lower left corner): an opaque window lies there.
#pragma once

#include "runtime/interface/rect.hpp"
#include "runtime/render/sprite.hpp"

#include <imgui/imgui.h>

namespace rt {

// Does nothing without a window or off-screen picture. The font texture (`ImGui::GetIO().Fonts`, 8 bits of
// alpha a pixel: white letters) is uploaded here whenever its texture id is null. The interface sets that
// after it has drawn new letters into it, in about one frame of a hundred; the same GL texture can be filled
// again. A draw command whose texture is null means this one, too. Clip rectangles and lists over 65,536
// vertices work.
void DrawInterface(ImDrawData& data, const Area& hidden = {});

// What AddImage takes for a sprite with a picture; texture coordinates run from 0,0 at the upper left to 1,1.
// Needs no window: the picture is uploaded when first drawn. Null for icons.
ImTextureID TextureOf(const Sprite& sprite);

// Instead of a texture, for large parts of plain colour: a processor paints them twice as fast.
ImTextureID NoTexture();

} // namespace rt
