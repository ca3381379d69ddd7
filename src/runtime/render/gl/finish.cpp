/*
 * Gathers the shining parts of the world's picture, spreads them over ever smaller targets, adds
 * those up again and lays the sum over the picture on its way to the screen. Resize() has to come
 * before Draw(), as it alone makes the glow targets and chooses the smooth variant. Draw() leaves
 * depth test, culling and blending off.
 */
#include "runtime/render/gl/finish.hpp"

#include "runtime/render/gl/finish_shaders.hpp"

#include <algorithm>

namespace rt::gl {
namespace {

constexpr float kNear = 0.35f, kFar = 0.75f; // strength of the narrow glow, and of the wide one under it

Vec2 PixelOf(const Texture& texture) {
    return 1.0f / Vec2(texture.Width(), texture.Height());
}

} // namespace

Finish::Finish()
    : take_("glow", "", kScreenVertex, kGlowFragment),
      spread_("glow spread", "", kScreenVertex, kSpreadFragment) {}

void Finish::Resize(int width, int height, bool smooth) {
    smooth_ = smooth;
    // 1920 pixels across become 480, 240 and 120; a tiny window still gets one pixel.
    for (int i = 0; i < 3; ++i)
        glow_[std::size_t(i)] =
            Target(std::max(width >> (i + 2), 1), std::max(height >> (i + 2), 1), Format::Colour);
}

void Finish::Pass(Program& program, const Texture& from, const Target& to, float power) {
    to.Begin();
    program.Use();
    from.Bind(0);
    program.Set("pixel", PixelOf(from));
    program.Set("power", power);
    DrawScreen();
}

void Finish::Draw(const Texture& world, const Sky& sky, Vec2 screen, bool lens, const Area& hidden) {
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    for (const Target& glow : glow_)
        glow.BeginAnew();
    Pass(take_, world, glow_[0], 1);
    Pass(spread_, glow_[0].Picture(), glow_[1], 1);
    Pass(spread_, glow_[1].Picture(), glow_[2], 1);
    // The way down overwrites; the way up adds to what each target holds. The widest glow thus
    // arrives with 0.75 * 0.35, about 0.26 of its strength.
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE);
    Pass(spread_, glow_[2].Picture(), glow_[1], kFar);
    Pass(spread_, glow_[1].Picture(), glow_[0], kNear);
    glDisable(GL_BLEND);

    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, int(screen.x), int(screen.y));
    // Each variant is built when it is first needed and then kept.
    Program& finish =
        finish_
            .try_emplace(smooth_, "finish", smooth_ ? "#define SMOOTH\n" : "", kScreenVertex, kFinishFragment)
            .first->second;
    finish.Use();
    finish.Set("glow", 1);
    glow_[0].Picture().Bind(1);
    world.Bind(0);
    finish.Set("pixel", PixelOf(world));
    finish.Set("saturation", sky.saturation);
    finish.Set("corners", lens ? 0.75f : 0.f);
    finish.Set("shade", Vec3(sky.shade.r, sky.shade.g, sky.shade.b));
    DrawScreen(Area{Vec2(0), screen}.Without(hidden));
}

} // namespace rt::gl
