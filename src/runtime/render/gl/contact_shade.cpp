/*
 * Draws a square of the world around the focus from above, then blurs it across and along. Draw()
 * keeps the last picture until the focus reaches another step of the grid or the caller reports a
 * change. Place() tells shaders where that picture lies, so it belongs to the latest Draw().
 */
#include "runtime/render/gl/contact_shade.hpp"

#include "runtime/render/gl/finish_shaders.hpp"

#include <glm/gtc/matrix_transform.hpp>

namespace rt::gl {
namespace {

constexpr int kPixels = 384;
constexpr float kReach = 28, kStep = 4; // metres

// The weights add up to 1: 0.2 in the middle and 0.148, 0.116, 0.084 and 0.052 on either side.
// Only `power` brightens.
constexpr std::string_view kBlur = R"(
in vec2 uv; out vec4 amount; uniform sampler2D from; uniform vec2 along; uniform float power;
void main() {
    amount = texture(from, uv) * .2;
    for (float i = 1.; i < 4.5; i++)
        amount += (texture(from, uv + along * i * 1.5) + texture(from, uv - along * i * 1.5)) * (.18 - .032 * i);
    amount = min(amount * power, 1.); // thin walls count too
})";

} // namespace

ContactShade::ContactShade()
    : raw_(kPixels, kPixels, Format::Amount), half_(kPixels, kPixels, Format::Amount),
      blur_("contact blur", "", kScreenVertex, kBlur) {}

Vec4 ContactShade::Place() const {
    return {centre_ - kReach, 0.5f / kReach, 0.65f};
}

void ContactShade::Draw(WorldPainter& painter, RenderList& list, Vec3 focus, bool settledChanged) {
    // Moves in whole steps: a focus at x = 5 gives 4, and so does one at 3. The first call draws
    // because centre_ starts far away.
    const Vec2 centre = glm::round(Vec2(focus.x, focus.z) / kStep) * kStep;
    if (centre == centre_ && !settledChanged)
        return;
    centre_ = centre;
    // Seen from above with x to the right and z up: u and v then run with x and z.
    const Mat4 turn(Vec4(1, 0, 0, 0), Vec4(0, 0, 1, 0), Vec4(0, 1, 0, 0), Vec4(0, 0, 0, 1));
    const Mat4 view = glm::orthoLH_NO(-kReach, kReach, -kReach, kReach, -50.0f, 50.0f) * turn *
                      glm::translate(Mat4(1), -Vec3(centre.x, 0, centre.y));
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // Where things overlap the largest amount stays instead of a sum. The equation is global state
    // and has to be set back for later blending.
    glBlendEquation(GL_MAX);
    raw_.Begin();
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    painter.DrawContact(list, view);
    glBlendEquation(GL_FUNC_ADD);
    glDisable(GL_BLEND);

    blur_.Use();
    // First from raw_ to half_, then back, so a pass never reads the target it draws into and the
    // result ends in raw_, which Picture() returns.
    for (const bool across : {true, false}) {
        const Target& from = across ? raw_ : half_;
        (across ? half_ : raw_).Begin();
        from.Picture().Bind(0);
        blur_.Set("along", (across ? Vec2(1, 0) : Vec2(0, 1)) / float(kPixels));
        blur_.Set("power", 1.6f);
        DrawScreen();
    }
}

} // namespace rt::gl
