// Pictures of sprites in the graphics card's memory, uploaded when first drawn.
#pragma once

#include "runtime/render/gl/texture.hpp"
#include "runtime/render/sprite.hpp"

#include <map>

namespace rt::gl {

class SpriteTextures {
public:
    const Texture& Get(const Sprite& sprite); // white when its file is gone
    const Texture& White();
    void NextFrame(); // large pictures that were not drawn for long give their room back

private:
    struct Entry {
        int revision = -1;
        unsigned drawnAt = 0;
        Texture texture;
    };
    std::map<const Sprite*, Entry> known_;
    Texture white_;
    unsigned frame_ = 0;
};

} // namespace rt::gl
