/*
 * Keeps ImGui's font atlas as a texture of one channel, uploading it only when the atlas doesn't
 * carry this object's address as its id.
 */
#include "runtime/render/gl/letters.hpp"

#include <imgui/imgui.h>

namespace rt::gl {

const Texture& Letters::Picture() {
    if (!ImGui::GetCurrentContext())
        return texture_;
    ImFontAtlas& fonts = *ImGui::GetIO().Fonts;
    if (texture_.Id() && fonts.TexID == this) // null after new letters were drawn into it
        return texture_;
    int width = 0, height = 0;
    unsigned char* opacity = nullptr;
    fonts.GetTexDataAsAlpha8(&opacity, &width, &height);
    if (texture_.Width() != width || texture_.Height() != height)
        texture_ = Texture(width, height, Format::Letters);
    texture_.Bind(0);
    // Rows are packed without gaps; at the usual alignment of 4, a width that 4 doesn't divide
    // would come out slanted.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_RED, GL_UNSIGNED_BYTE, opacity);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    fonts.SetTexID(this);
    return texture_;
}

} // namespace rt::gl
