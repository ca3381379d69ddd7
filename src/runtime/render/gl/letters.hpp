// The font picture that the interface module bakes, in the graphics card's memory.
#pragma once

#include "runtime/render/gl/texture.hpp"

namespace rt::gl {

class Letters {
public:
    const Texture& Picture(); // uploaded anew when letters were added; empty without an interface

private:
    Texture texture_;
};

} // namespace rt::gl
