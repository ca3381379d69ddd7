// Flat things in the world: particles, sprites, lines.
#pragma once

#include "runtime/render/gl/program.hpp"
#include "runtime/render/gl/sprite_textures.hpp"
#include "runtime/render/particle_effect.hpp"
#include "runtime/render/render_list.hpp"

namespace rt::gl {

class FlatPainter {
public:
    explicit FlatPainter(SpriteTextures& textures);
    ~FlatPainter();
    void DrawSprites(const RenderList& list, const Camera& camera, const Mat4& view);
    void DrawPuffs(const std::vector<Puff>& puffs, const Camera& camera, const Mat4& view, bool glowing);

private:
    struct Corner {
        Vec3 place;
        Vec2 picture;
        Vec4 colour;
    };
    void AddSprite(const SpriteRenderer& sprite, const Quat& towardCamera);
    void AddLine(const LineRenderer& line, Vec3 eye);
    void Flush(const Texture& texture);

    SpriteTextures& textures_;
    Program puff_, corner_;
    GLuint oneSize_ = 0; // reads one copy of a picture instead of mixing two: a third of the map's cost
    GLuint puffArray_ = 0, puffBuffer_ = 0, cornerArray_ = 0, cornerBuffer_ = 0;
    std::vector<Corner> corners_; // triangles
};

} // namespace rt::gl
