/*
 * Owns OpenGL textures and the framebuffers that draw into them. NewTexture leaves its texture
 * bound, and both Texture constructors rely on that to give it storage. Moves swap the handles, so
 * the old object is freed by whoever held the new one, and handle 0 means empty. A Target owns its
 * picture and, if asked, a depth buffer beside it.
 */
#include "runtime/render/gl/texture.hpp"

#include "runtime/text/log.hpp"

namespace rt::gl {
namespace {

GLuint NewTexture() {
    GLuint id = 0;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    // Without this, filtering at an edge would mix in the opposite edge.
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    return id;
}

} // namespace

Texture::Texture(int width, int height, Format format) : id_(NewTexture()), width_(width), height_(height) {
    switch (format) {
    case Format::Colour:
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
        break;
    case Format::Amount:
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, width, height);
        break;
    case Format::Letters:
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, width, height);
        // A sample reads as (1, 1, 1, red), so shaders can treat letters like any white picture
        // with opacity.
        for (const GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_ONE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
        break;
    case Format::Depth:
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, width, height);
        // OpenGL ES cannot filter plain depth: with linear filters the texture would count as
        // incomplete.
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, GL_NEAREST);
        break;
    case Format::Shadow:
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT16, width, height);
        // Sampling gives the result of the comparison, 1 where the reference is no deeper than the
        // stored depth. The linear filter set by NewTexture may stay for such textures.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
        break;
    }
}

Texture::Texture(const Pixels& pixels) : id_(NewTexture()), width_(pixels.width), height_(pixels.height) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels.rgba.data());
    glGenerateMipmap(GL_TEXTURE_2D);
    // Only now, since this filter needs the whole chain of smaller levels: 128 x 128 has eight,
    // down to 1 x 1.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}

Texture& Texture::operator=(Texture&& other) noexcept {
    // `other` takes the old texture and deletes it in its destructor. The move constructor comes
    // here with empty members, which leaves `other` empty.
    std::swap(id_, other.id_);
    std::swap(width_, other.width_);
    std::swap(height_, other.height_);
    return *this;
}

Texture::~Texture() {
    if (id_)
        glDeleteTextures(1, &id_);
}

// The unit stays active, so a texture made afterwards is bound to it in place of this one.
void Texture::Bind(int unit) const {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, id_);
}

Target::Target(int width, int height, Format format, bool withDepth) : picture_(width, height, format) {
    glGenFramebuffers(1, &id_);
    glBindFramebuffer(GL_FRAMEBUFFER, id_);
    const bool shadow = format == Format::Shadow;
    glFramebufferTexture2D(GL_FRAMEBUFFER, shadow ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                           picture_.Id(), 0);
    // There is no colour attachment, so drawing and reading of colour are turned off.
    if (shadow) {
        const GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
    }
    // For colour targets: on a shadow target this buffer would displace the picture from the depth
    // attachment.
    if (withDepth) {
        glGenRenderbuffers(1, &depth_);
        glBindRenderbuffer(GL_RENDERBUFFER, depth_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth_);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        Log::Error("the graphics driver refuses a {} x {} picture", width, height);
}

Target& Target::operator=(Target&& other) noexcept {
    picture_ = std::move(other.picture_);
    std::swap(id_, other.id_);
    std::swap(depth_, other.depth_);
    return *this;
}

Target::~Target() {
    if (id_)
        glDeleteFramebuffers(1, &id_);
    if (depth_)
        glDeleteRenderbuffers(1, &depth_);
}

void Target::Begin() const {
    glBindFramebuffer(GL_FRAMEBUFFER, id_);
    glViewport(0, 0, Width(), Height());
}

void Target::BeginAnew() const {
    // Must come first, as the invalidation acts on the bound framebuffer.
    Begin();
    const GLenum colour = GL_COLOR_ATTACHMENT0;
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &colour);
}

} // namespace rt::gl
