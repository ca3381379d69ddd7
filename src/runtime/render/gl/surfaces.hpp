// The shader programs of materials, made when first needed.
#pragma once

#include "runtime/render/gl/lamps.hpp"
#include "runtime/render/gl/program.hpp"
#include "runtime/render/gl/sprite_textures.hpp"
#include "runtime/render/material.hpp"

#include <memory>

namespace rt::gl {

struct SurfaceUse {
    bool skinned = false, clear = false;
    auto operator<=>(const SurfaceUse&) const = default;
};

class Surfaces {
public:
    explicit Surfaces(SpriteTextures& textures) : textures_(textures) {}
    void SetLamps(const Lamps& lamps); // those that light the camera's picture
    // The program, in use, with the material's values set. Null means the plain material.
    Program& Use(const Material* material, SurfaceUse use);

private:
    std::unique_ptr<Program> Make(const std::string& shader, SurfaceUse use);
    SpriteTextures& textures_;
    Lamps lamps_ = EachKindOfLamps().back(); // one program for every hour: making it stops the picture
    std::map<std::pair<std::string, SurfaceUse>, std::unique_ptr<Program>> programs_;
};

// Where the samplers of world shaders look.
enum TextureUnit { kShadowUnit, kContactUnit, kPictureUnit };

} // namespace rt::gl
