/*
 * Draws ImGui's lists straight onto the screen's framebuffer. For each list, Draw uploads corners
 * and indices into two buffers that are used over and over, then goes through the commands in
 * order: it cuts to the command's rectangle, picks program and texture by the command's id, and
 * points the vertex fields at its first corner. The order of commands is the order of layers,
 * since there is no depth test.
 */
#include "runtime/render/gl/interface_painter.hpp"

#include "runtime/render/interface_draw.hpp"

#include <cstddef>

namespace rt::gl {
namespace {

// Places count from the top left, so `scale` brings them to 0 to 2, and y is turned over for clip
// space. On a display 800 wide, x = 600 gives 1.5 and then 0.5.
constexpr std::string_view kVertex = R"(
layout(location = 0) in vec2 aPlace; layout(location = 1) in vec2 aPicture; layout(location = 2) in vec4 aColour;
uniform vec2 scale, corner; out vec2 uv; out vec4 colour;
void main() {
    uv = aPicture; colour = aColour;
    vec2 p = (aPlace - corner) * scale;
    gl_Position = vec4(p.x - 1., 1. - p.y, 0., 1.);
})";
// Leaning to the larger copies of a picture keeps small ones sharp.
constexpr std::string_view kFragment = R"(
in vec2 uv; in vec4 colour; out vec4 seen; uniform sampler2D from;
#ifdef PLAIN
void main() { seen = colour; }
#else
void main() { seen = colour * texture(from, uv, -.7); }
#endif
)";

// With a buffer bound, OpenGL takes these pointers as byte offsets into it.
const void* At(std::size_t offset) {
    return reinterpret_cast<const void*>(offset);
}

// Corners of a command begin at `first`: so 16-bit indices reach lists of any length.
void PointAt(unsigned first) {
    // The fields take the array buffer bound at this moment, so `corners_` must be bound before.
    // Colours are four bytes that reach the shader as 0 to 1.
    const std::size_t start = first * sizeof(ImDrawVert);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(ImDrawVert),
                          At(start + offsetof(ImDrawVert, pos)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(ImDrawVert), At(start + offsetof(ImDrawVert, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(ImDrawVert),
                          At(start + offsetof(ImDrawVert, col)));
}

} // namespace

InterfacePainter::InterfacePainter(SpriteTextures& textures, Letters& letters)
    : textures_(textures), letters_(letters), program_("interface", "", kVertex, kFragment),
      plain_("interface plates", "#define PLAIN\n", kVertex, kFragment) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &corners_);
    glGenBuffers(1, &indices_);
    glBindVertexArray(array_);
    // The vertex array remembers its index buffer, so binding `array_` is enough later. It doesn't
    // remember the array buffer, which Draw has to bind itself.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    for (GLuint i = 0; i < 3; ++i)
        glEnableVertexAttribArray(i);
}

InterfacePainter::~InterfacePainter() {
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &corners_);
    glDeleteBuffers(1, &indices_);
}

// Ids are pointers: the mark for no texture takes the plain program, null or the letters take the
// font picture, and any other id is read as a Sprite, which must still be alive when the lists are
// drawn.
void InterfacePainter::UsePicture(void* id) {
    if (id == NoTexture())
        return plain_.Use();
    program_.Use();
    if (!id || id == &letters_)
        letters_.Picture().Bind(0);
    else
        textures_.Get(*static_cast<const Sprite*>(id)).Bind(0);
}

int InterfacePainter::Draw(const ImDrawData& data, int width, int height) {
    // Called for what it does, not for its result: new letters are uploaded before the first
    // command needs them.
    letters_.Picture();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, width, height);
    glEnable(GL_BLEND);
    // Alpha has a factor of its own so that it adds up as cover: 0.5 over 0.5 gives 0.75, where
    // GL_SRC_ALPHA would give 0.5.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_SCISSOR_TEST);
    // Uniforms belong to one program and are set on the one in use, so both need their own turn.
    for (Program* program : {&program_, &plain_}) {
        program->Use();
        program->Set("scale", Vec2(2 / data.DisplaySize.x, 2 / data.DisplaySize.y));
        program->Set("corner", Vec2(data.DisplayPos.x, data.DisplayPos.y));
    }
    // Pixels for each unit of the interface: 2 when a display 800 wide is shown on 1600 pixels.
    const Vec2 pixels(float(width) / data.DisplaySize.x, float(height) / data.DisplaySize.y);
    int calls = 0;
    for (int i = 0; i < data.CmdListsCount; ++i) {
        const ImDrawList& list = *data.CmdLists[i];
        glBindVertexArray(array_);
        glBindBuffer(GL_ARRAY_BUFFER, corners_);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.VtxBuffer.size_in_bytes()), list.VtxBuffer.Data,
                     GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(list.IdxBuffer.size_in_bytes()), list.IdxBuffer.Data,
                     GL_STREAM_DRAW);
        for (const ImDrawCmd& command : list.CmdBuffer) {
            // The reset request is a special value and not a function, so it must not be called.
            if (command.UserCallback) {
                if (command.UserCallback != ImDrawCallback_ResetRenderState)
                    command.UserCallback(&list, &command);
                continue;
            }
            const Vec2 from = (Vec2(command.ClipRect.x, command.ClipRect.y) -
                               Vec2(data.DisplayPos.x, data.DisplayPos.y)) *
                              pixels,
                       to = (Vec2(command.ClipRect.z, command.ClipRect.w) -
                             Vec2(data.DisplayPos.x, data.DisplayPos.y)) *
                            pixels;
            // A rectangle turned inside out would give glScissor a negative size, which is an
            // error that leaves the old rectangle in force.
            if (to.x <= from.x || to.y <= from.y || !command.ElemCount)
                continue;
            // The scissor counts from the bottom: at a height of 600, a rectangle from y 100 to
            // 250 starts at 350 and is 150 high.
            glScissor(int(from.x), int(float(height) - to.y), int(to.x - from.x), int(to.y - from.y));
            UsePicture(command.GetTexID());
            PointAt(command.VtxOffset);
            glDrawElements(GL_TRIANGLES, GLsizei(command.ElemCount),
                           sizeof(ImDrawIdx) == 2 ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT,
                           At(command.IdxOffset * sizeof(ImDrawIdx)));
            ++calls;
        }
    }
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_BLEND); // the world writes its glow into alpha
    return calls;
}

} // namespace rt::gl
