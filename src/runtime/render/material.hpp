// What the surface of things is made of: content/materials/NAME.json with the fields of this record.
#pragma once

#include "runtime/render/sprite.hpp"
#include "runtime/scene/describe.hpp"

namespace rt {

struct MaterialParameter {
    std::string name;
    std::vector<float> value; // 1 to 4 numbers
    DESCRIBE(MaterialParameter, (), name, value)
};

struct Material {
    // "": lit by sun, sky and lamps. "plain": its own colour, unlit. Any other name is
    // content/shaders/NAME.surface:
    //   void Surface(inout vec3 colour, inout float glow, vec3 place, vec3 normal, float time) { ... }
    // which works on lit things and may declare uniforms that `parameters` sets.
    std::string shader;
    Colour tint;           // alpha below 1: transparent
    float glow = 0;        // added to what the mesh glows by itself
    float sway = 0;        // metres that the top moves in the wind
    Asset<Sprite> texture; // uniform `picture` of the surface
    std::vector<MaterialParameter> parameters;
    DESCRIBE(Material, (), shader, tint, glow, sway, texture, parameters)
};

} // namespace rt
