/*
 * Finds the texture for a sprite, making it from an icon of a font or from a picture file when the
 * sprite's revision differs from the one last loaded. A sprite cut from a sheet leads to the
 * sheet's texture, so all parts of a sheet share one upload. Failures end in a shared white pixel.
 */
#include "runtime/render/gl/sprite_textures.hpp"

#include "runtime/interface/font.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace rt::gl {
namespace {

// An icon as the world shows it: white, as large as fits a square.
std::optional<Pixels> IconPicture(char32_t icon) {
    constexpr int side = 128;
    const Font& font = Font::Of(icon, false);
    Font::Box box = font.Bounds(icon, side, 0);
    const int larger = std::max(box.width, box.height);
    if (larger <= 0)
        return {};
    // Scales the larger side to 124 of the 128 pixels, leaving about two free at each edge: a
    // glyph measured as 100 is drawn at 128 * 124 / 100 = 158.72.
    const float pixels = static_cast<float>(side) * (side - 4) / static_cast<float>(larger);
    box = font.Bounds(icon, pixels, 0);
    box.width = std::min(box.width, side), box.height = std::min(box.height, side);
    std::vector<std::uint8_t> opacity(side * side);
    const int left = (side - box.width) / 2, top = (side - box.height) / 2;
    font.Draw(icon, pixels, 0, box, opacity.data() + top * side + left, side);
    Pixels picture{side, side, std::vector<std::uint8_t>(opacity.size() * 4, 255)};
    for (std::size_t i = 0; i < opacity.size(); ++i)
        picture.rgba[i * 4 + 3] = opacity[i];
    return picture;
}

} // namespace

const Texture& SpriteTextures::White() {
    if (!white_.Id())
        white_ = Texture(Pixels{1, 1, {255, 255, 255, 255}});
    return white_;
}

const Texture& SpriteTextures::Get(const Sprite& sprite) {
    if (sprite.sheet)
        return Get(*sprite.sheet);
    Entry& entry = known_[&sprite];
    if (entry.revision != sprite.revision) {
        // Noted before loading, so that a broken picture is tried and logged once per revision,
        // not at every draw.
        entry.revision = sprite.revision;
        if (const auto pixels = sprite.icon ? IconPicture(sprite.icon) : DecodePicture(SpriteFile(sprite))) {
            entry.texture = Texture(*pixels);
        } else {
            Log::Error("sprite {}: {}", sprite.name, PictureError());
            entry.texture = Texture();
        }
    }
    return entry.texture.Id() ? entry.texture : White();
}

} // namespace rt::gl
