#include "runtime/render/gl/sprite_textures.hpp"

#include "runtime/text/log.hpp"

namespace rt::gl {

const Texture& SpriteTextures::White() {
    if (!white_.Id())
        white_ = Texture(Pixels{1, 1, {255, 255, 255, 255}});
    return white_;
}

const Texture& SpriteTextures::Get(const Sprite& sprite) {
    if (sprite.icon)
        return White();
    if (sprite.sheet)
        return Get(*sprite.sheet);
    Entry& entry = known_[&sprite];
    if (entry.revision != sprite.revision) {
        entry.revision = sprite.revision;
        if (const auto pixels = DecodePicture(SpriteFile(sprite))) {
            entry.texture = Texture(*pixels);
        } else {
            Log::Error("sprite {}: {}", sprite.name, PictureError());
            entry.texture = Texture();
        }
    }
    return entry.texture.Id() ? entry.texture : White();
}

} // namespace rt::gl
