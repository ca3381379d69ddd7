// Numbers that all world shaders share in a frame; the layout is that of `Frame` in world_shaders.cpp.
#pragma once

#include "runtime/math/math.hpp"

namespace rt::gl {

struct FrameBlock {
    Mat4 view{1};                   // world to clip space
    Mat4 shadow{1};                 // world to the shadow picture, 0 to 1
    Vec4 eye{0};                    // w: seconds, for wind
    Vec4 sunDirection{0};           // toward the sun
    Vec4 sun{0}, sky{0}, ground{0}; // w of the sun: how dark its shadows are
    Vec4 fog{0};                    // w: mist
    Vec4 range{0};   // fog start, 1 / length of the fog, exposure, a pixel of the shadow picture
    Vec4 contact{0}; // corner x and z of the contact picture, 1 / its breadth, strength
};

} // namespace rt::gl
