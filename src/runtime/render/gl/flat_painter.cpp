/*
 * Draws what has no volume: puffs as instanced squares turned to the camera, sprites and lines as
 * triangles built anew for each call. Sprites and lines are collected in corners_, which Flush()
 * uploads, draws and empties, so whatever shares a texture can go in one draw. `view` has to be
 * the camera's whole matrix with its projection, as it goes straight to gl_Position. The draw
 * methods set how to blend but not that blending is on; the caller sees to that.
 */
#include "runtime/render/gl/flat_painter.hpp"

#include "runtime/render/frustum.hpp"
#include "runtime/render/gl/world_painter.hpp"

#include <algorithm>
#include <cstddef>

namespace rt::gl {
namespace {

// Vertices 0 to 3 become the corners (-1, -1), (1, -1), (-1, 1) and (1, 1), in the order of a
// triangle strip. The fourth number of the place is half the breadth.
constexpr std::string_view kPuffVertex = R"(
layout(location = 0) in vec4 iPlace; layout(location = 1) in vec4 iColour;
uniform mat4 view; uniform vec3 right, up; out vec2 at; flat out vec4 colour;
void main() {
    at = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2. - 1.;
    colour = iColour;
    gl_Position = view * vec4(iPlace.xyz + (right * at.x + up * at.y) * iPlace.w, 1.);
})";
// Strength falls from 1 in the middle to 0 at the rim. For smoke, an alpha above 1 makes a solid
// core: with 4, `a` is held at 0.25, so the result is 1 out to about 0.7 of the radius and fades
// beyond. The colour is not multiplied by its alpha here, so it has to come that way.
constexpr std::string_view kPuffFragment = R"(
in vec2 at; flat in vec4 colour; out vec4 picture_; uniform float shine;
void main() {
    float a = clamp(1. - dot(at, at), 0., 1.);
    a *= a;
    if (shine == 0.)
        a = min(a, 1. / max(colour.a, .001)); // opaque up to a firm edge
    picture_ = vec4(colour.rgb * a, shine > 0. ? shine * a * max(colour.r, max(colour.g, colour.b)) : colour.a * a);
})";
constexpr std::string_view kCornerVertex = R"(
layout(location = 0) in vec3 aPlace; layout(location = 1) in vec2 aPicture; layout(location = 2) in vec4 aColour;
uniform mat4 view; out vec2 uv; out vec4 colour;
void main() { uv = aPicture; colour = aColour; gl_Position = view * vec4(aPlace, 1.); })";
constexpr std::string_view kCornerFragment = R"(
in vec2 uv; in vec4 colour; out vec4 picture_; uniform sampler2D from;
void main() { picture_ = colour * texture(from, uv); })";

// Describes one attribute of the vertex array and buffer bound at the time, so both must be bound
// first. A divisor of 1 moves on once per instance, 0 once per vertex.
void Field(GLuint place, int numbers, std::size_t stride, std::size_t offset, GLuint divisor = 0) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, numbers, GL_FLOAT, GL_FALSE, GLsizei(stride),
                          reinterpret_cast<const void*>(offset));
    glVertexAttribDivisor(place, divisor);
}

bool Seen(const Component& component, const Camera& camera) {
    // The shift comes before the &: a component on layer 3 is seen if bit 3, worth 8, is set in
    // the camera's layers.
    return camera.layers >> component.object->layer & 1;
}

} // namespace

FlatPainter::FlatPainter(SpriteTextures& textures)
    : textures_(textures), puff_("particles", "", kPuffVertex, kPuffFragment),
      corner_("sprites", "", kCornerVertex, kCornerFragment) {
    glGenVertexArrays(1, &puffArray_);
    glGenBuffers(1, &puffBuffer_);
    // The array remembers its buffer and layout, so drawing only has to bind it and refill the
    // buffer.
    glBindVertexArray(puffArray_);
    glBindBuffer(GL_ARRAY_BUFFER, puffBuffer_);
    Field(0, 4, sizeof(Puff), offsetof(Puff, place), 1); // and the size
    Field(1, 4, sizeof(Puff), offsetof(Puff, colour), 1);
    glGenVertexArrays(1, &cornerArray_);
    glGenBuffers(1, &cornerBuffer_);
    glBindVertexArray(cornerArray_);
    glBindBuffer(GL_ARRAY_BUFFER, cornerBuffer_);
    Field(0, 3, sizeof(Corner), offsetof(Corner, place));
    Field(1, 2, sizeof(Corner), offsetof(Corner, picture));
    Field(2, 4, sizeof(Corner), offsetof(Corner, colour));
    // While bound, a sampler overrules the texture's own filter and wrapping. Clamping keeps the
    // opposite edge of a picture from showing at its rim.
    glGenSamplers(1, &oneSize_);
    glSamplerParameteri(oneSize_, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glSamplerParameteri(oneSize_, wrap, GL_CLAMP_TO_EDGE);
}

// Needs the GL context to be still current.
FlatPainter::~FlatPainter() {
    glDeleteVertexArrays(1, &puffArray_);
    glDeleteVertexArrays(1, &cornerArray_);
    glDeleteBuffers(1, &puffBuffer_);
    glDeleteBuffers(1, &cornerBuffer_);
    glDeleteSamplers(1, &oneSize_);
}

void FlatPainter::DrawPuffs(const std::vector<Puff>& puffs, const Camera& camera, const Mat4& view,
                            bool glowing) {
    if (puffs.empty())
        return;
    puff_.Use();
    puff_.Set("view", view);
    puff_.Set("right", camera.object->transform.Right());
    puff_.Set("up", camera.object->transform.Up());
    puff_.Set("shine", glowing ? 0.6f : 0.0f);
    // Alpha is how much the picture shines: light adds to it, smoke covers it.
    glBlendFunc(GL_ONE, glowing ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
    // Smoke hides the shine behind it but adds none: an alpha of 0.25 leaves three quarters of
    // what the picture's alpha held.
    if (!glowing)
        glBlendFuncSeparate(GL_ONE, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
    glBindVertexArray(puffArray_);
    glBindBuffer(GL_ARRAY_BUFFER, puffBuffer_);
    // Fresh storage each time, so the driver need not wait for a draw that still reads the old
    // one.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(puffs.size() * sizeof(Puff)), puffs.data(), GL_STREAM_DRAW);
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, GLsizei(puffs.size()));
}

void FlatPainter::AddSprite(const SpriteRenderer& sprite, const Quat& towardCamera) {
    Vec2 lowerLeft(0, 1), upperRight(1, 0); // pictures begin at their top
    if (const Sprite* picture = sprite.sprite.Get()) {
        lowerLeft = {picture->from.x, picture->to.y};
        upperRight = {picture->to.x, picture->from.y};
    }
    const Transform& place = sprite.object->transform;
    const Vec2 half = sprite.size * 0.5f;
    const auto corner = [&](float x, float y) {
        const Vec3 local(x * half.x, y * half.y, 0);
        // A sprite that faces the camera takes the camera's turn in place of its own but keeps its
        // position and scale.
        const Vec3 world = sprite.facesCamera ? place.Position() + towardCamera * (local * place.Scale())
                                              : place.ToWorld(local);
        // Maps -1 to 1 onto 0 to 1: corner (-1, -1) gets lowerLeft, (1, 1) gets upperRight.
        return Corner{world, glm::mix(lowerLeft, upperRight, Vec2(x, y) * 0.5f + 0.5f), TintOf(sprite)};
    };
    const Corner a = corner(-1, -1), b = corner(-1, 1), c = corner(1, 1), d = corner(1, -1);
    corners_.insert(corners_.end(), {a, b, c, a, c, d});
}

void FlatPainter::AddLine(const LineRenderer& line, Vec3 eye) {
    const Vec4 colour = TintOf(line);
    const auto& points = line.points;
    const auto edge = [&](std::size_t i) { // across the line and the view
        // The direction runs from the point before to the point after; at either end the point
        // itself stands in for the missing neighbour. Pieces that meet share this edge, so no gap
        // opens at a bend.
        const Vec3 along = points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0];
        const Vec3 across = glm::cross(along, eye - points[i]);
        const float length = glm::length(across);
        // Seen end on, or with points that coincide, the cross product is 0 and the line gets no
        // width instead of a division by 0.
        return length > 1e-6f ? across * (line.width * 0.5f / length) : Vec3(0);
    };
    // Written as i + 1 because size() - 1 would wrap around for an empty line. Fewer than two
    // points draw nothing.
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec3 from = edge(i), to = edge(i + 1);
        const Corner a{points[i] - from, {0, 0}, colour}, b{points[i] + from, {0, 1}, colour},
            c{points[i + 1] + to, {1, 1}, colour}, d{points[i + 1] - to, {1, 0}, colour};
        corners_.insert(corners_.end(), {a, b, c, a, c, d});
    }
}

void FlatPainter::Flush(const Texture& texture) {
    if (corners_.empty())
        return;
    texture.Bind(0);
    glBindVertexArray(cornerArray_);
    glBindBuffer(GL_ARRAY_BUFFER, cornerBuffer_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners_.size() * sizeof(Corner)), corners_.data(),
                 GL_STREAM_DRAW);
    glDrawArrays(GL_TRIANGLES, 0, GLsizei(corners_.size()));
    // Without this the next Flush() would draw the same corners again, with another texture.
    corners_.clear();
}

void FlatPainter::DrawSprites(const RenderList& list, const Camera& camera, const Mat4& view) {
    if (list.sprites.empty() && list.lines.empty())
        return;
    const Vec3 eye = camera.object->transform.Position();
    corner_.Use();
    corner_.Set("view", view);
    glBindSampler(0, oneSize_);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
    // Planes in world space, since `view` leads from the world to the clip space.
    const Frustum frustum(view);
    std::vector<const SpriteRenderer*> sorted;
    std::ranges::copy_if(list.sprites, std::back_inserter(sorted), [&](auto* sprite) {
        const Transform& place = sprite->object->transform;
        // Half the diagonal of the scaled sprite reaches its corners however it is turned.
        return Seen(*sprite, camera) &&
               frustum.Sees(place.Position(), glm::length(sprite->size * Vec2(place.Scale())) * 0.5f);
    });
    // Farthest first, because each sprite blends over what is already there. Sprites at equal
    // distance keep the order of the list, so they do not flicker.
    std::ranges::stable_sort(sorted, std::greater(),
                             [eye](auto* s) { return glm::distance(s->object->transform.Position(), eye); });
    for (const SpriteRenderer* sprite : sorted) {
        AddSprite(*sprite, camera.object->transform.Rotation());
        const Sprite* picture = sprite->sprite.Get();
        if (sprite->overAll)
            glDisable(GL_DEPTH_TEST);
        // One draw per sprite: textures and depth test may differ from one to the next, and the
        // sorted order must hold.
        Flush(picture ? textures_.Get(*picture) : textures_.White());
        glEnable(GL_DEPTH_TEST);
    }
    for (const LineRenderer* line : list.lines)
        if (Seen(*line, camera))
            AddLine(*line, eye);
    // All lines share the white texture and go in one draw, after the sprites.
    Flush(textures_.White());
    // A sampler left bound would also govern whatever texture is bound to unit 0 next.
    glBindSampler(0, 0);
}

} // namespace rt::gl
