// Textures, and pictures that are drawn into.
#pragma once

#include "runtime/render/picture_file.hpp"

#include <GLES3/gl3.h>

#include <utility>

namespace rt::gl {

// 8-bit RGBA; 24-bit depth; 16-bit depth that is compared; one 8-bit channel, read as red, or as the opacity
// of white.
enum class Format { Colour, Depth, Shadow, Amount, Letters };

class Texture {
public:
    Texture() = default;
    Texture(int width, int height, Format format);
    explicit Texture(const Pixels& pixels); // with smaller copies for distance
    Texture(Texture&& other) noexcept { *this = std::move(other); }
    Texture& operator=(Texture&& other) noexcept;
    ~Texture();

    GLuint Id() const { return id_; }
    int Width() const { return width_; }
    int Height() const { return height_; }
    void Bind(int unit) const;

private:
    GLuint id_ = 0;
    int width_ = 0, height_ = 0;
};

// Drawn into after Begin(). A shadow target has only depth.
class Target {
public:
    Target() = default;
    Target(int width, int height, Format format, bool withDepth = false);
    Target(Target&& other) noexcept { *this = std::move(other); }
    Target& operator=(Target&& other) noexcept;
    ~Target();

    void Begin() const;     // sets the viewport too
    void BeginAnew() const; // all of it will be drawn over: what it held need not be read back
    GLuint Id() const { return id_; }
    const Texture& Picture() const { return picture_; }
    int Width() const { return picture_.Width(); }
    int Height() const { return picture_.Height(); }

private:
    Texture picture_;
    GLuint id_ = 0, depth_ = 0;
};

} // namespace rt::gl
