// Pictures of sprites in the graphics card's memory, uploaded when first drawn.
#pragma once

#include "runtime/render/gl/texture.hpp"
#include "runtime/render/sprite.hpp"
#include "runtime/scene/routine.hpp"

#include <map>

namespace rt::gl {

class SpriteTextures {
public:
    const Texture& Get(const Sprite& sprite); // white when its file is gone
    const Texture& White();
    void Forget(const Sprite& sprite) { known_.erase(&sprite); } // made anew when drawn again

private:
    struct Entry {
        int revision = -1;
        Texture texture;
    };
    std::map<const Sprite*, Entry> known_;
    Texture white_;
};

} // namespace rt::gl
