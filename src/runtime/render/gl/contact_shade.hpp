// Where things stand close above the ground, seen from above and blurred: little light of the sky comes
// there.
#pragma once

#include "runtime/render/gl/texture.hpp"
#include "runtime/render/gl/world_painter.hpp"

namespace rt::gl {

class ContactShade {
public:
    ContactShade();
    void Draw(WorldPainter& painter, RenderList& list, Vec3 focus, bool settledChanged);
    Vec4 Place() const; // corner x and z, 1 / breadth, strength
    const Texture& Picture() const { return raw_.Picture(); }

private:
    Target raw_, half_;
    Program blur_;
    Vec2 centre_{1e9f};
};

} // namespace rt::gl
