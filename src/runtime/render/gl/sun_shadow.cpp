/*
 * Draws the sun's depth picture in two layers: settled things into `kept_`, only when they or the
 * view change, then a copy of that with the moving things on top into `shown_`. Sun direction and
 * centre are both held back in steps, because the exact comparison of views decides whether the
 * kept layer still serves.
 */
#include "runtime/render/gl/sun_shadow.hpp"

#include <glm/gtc/matrix_transform.hpp>

#include <cmath>

namespace rt::gl {
namespace {

constexpr float kStep = 2;      // the centre moves in such steps: between them the kept part stays
constexpr float kTurn = 0.004f; // radians that the sun goes before its shadows do
constexpr float kDepth = 1.8f;  // of the reach

} // namespace

SunShadow::SunShadow(int pixels)
    : kept_(pixels, pixels, Format::Shadow), shown_(pixels, pixels, Format::Shadow) {}

void SunShadow::Draw(WorldPainter& painter, RenderList& list, Vec3 focus, float reach, Vec3 towardSun,
                     bool settledChanged) {
    if (glm::distance(sun_, towardSun) > kTurn)
        sun_ = towardSun;
    // Looking along the up vector gives no valid matrix, so a sun near the zenith takes another
    // one.
    const Mat4 turn = glm::lookAtLH(sun_, Vec3(0), std::abs(sun_.y) > 0.99f ? kForward : kUp);
    const float pixel = 2 * reach * Pixel();
    // A whole number of pixels near kStep: reach 50 at 1024 pixels gives pixels of 0.0977, and 20
    // of them make a step of 1.95.
    const float step = std::round(kStep / pixel) * pixel;
    const Vec3 centre = glm::round(Vec3(turn * Vec4(focus, 1)) / step) * step;
    const Mat4 view = glm::orthoLH_NO(-reach, reach, -reach, reach, -kDepth * reach, kDepth * reach) *
                      glm::translate(Mat4(1), -centre) * turn;

    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.1f, 2);
    if (settledChanged || view != view_) {
        view_ = view;
        matrix_ = glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f)) * view;
        kept_.Begin();
        glClear(GL_DEPTH_BUFFER_BIT);
        painter.DrawShadows(list, view, ShadowOf::Settled);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, kept_.Id());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, shown_.Id());
    const int size = kept_.Width();
    glBlitFramebuffer(0, 0, size, size, 0, 0, size, size, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    // Binds `shown_` for reading too and sets the viewport, which is still unset when the kept
    // layer was not redrawn.
    shown_.Begin();
    painter.DrawShadows(list, view, ShadowOf::Moving);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

} // namespace rt::gl
