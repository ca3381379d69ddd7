// From the drawn world to the screen: image effects, glow of bright things, smooth edges, colours of the
// hour.
#pragma once

#include "runtime/interface/rect.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/gl/program.hpp"
#include "runtime/render/gl/texture.hpp"

#include <array>

namespace rt::gl {

class Finish {
public:
    Finish();
    void Resize(int width, int height, bool smooth);
    // A lens darkens the corners. Nothing is drawn in `hidden`.
    void Draw(const Texture& world, const Sky& sky, Vec2 screen, bool lens, const Area& hidden);

private:
    void Pass(Program& program, const Texture& from, const Target& to, float power);

    Program take_, spread_;
    std::map<bool, Program> finish_; // with smooth edges, and without
    bool smooth_ = true;
    std::array<Target, 3> glow_; // a quarter of the size, an eighth, a sixteenth
};

} // namespace rt::gl
