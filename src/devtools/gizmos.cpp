/*
 * Hangs a tinted ball without a shadow under its object, scaled by radius, if the shared flag is
 * already set when the object starts.
 */
#include "devtools/gizmos.hpp"

#include "runtime/render/render.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(GizmosRedSphere)

void GizmosRedSphere::OnStart() {
    if (!shown)
        return;
    Object& ball = Create("Mark", object);
    ball.transform.SetLocalScale(Vec3(radius));
    auto& look = ball.Add<MeshRenderer>();
    look.mesh = "mark";
    look.tint = color;
    look.shadows = false;
}

} // namespace game
