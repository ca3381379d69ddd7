// The font picture that the interface module bakes, in the graphics card's memory.
#pragma once

#include "runtime/render/gl/texture.hpp"

#include "runtime/math/math.hpp"

namespace rt::gl {

struct PictureArea { // texture coordinates
    Vec2 lowerLeft, upperRight;
};

class Letters {
public:
    const Texture& Picture(); // uploaded anew when letters were added; empty without an interface
    PictureArea Find(char32_t letter) const;

private:
    Texture texture_;
};

} // namespace rt::gl
