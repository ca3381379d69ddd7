/*
 * Moves the model's alpha a step each frame, toward thinned while the hero or his opponent is
 * hidden and toward 1 otherwise. Hides() works on the ground plane, with the shade that the box
 * casts away from the camera. IsThin() and Meets() go by the same alpha, so rays pass once it is
 * below 0.9.
 */
#include "locations/see_through.hpp"

#include "core/the_hero.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/render.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(SeeThrough)

void SeeThrough::OnUpdate() {
    auto* model = object->Get<MeshRenderer>();
    const float wanted = Hides(TheHero::object.Get()) || Hides(TheHero::opponent.Get()) ? thinned : 1;
    if (!model || model->tint.a == wanted)
        return;
    const float step = Time().delta * 4;
    // Lands exactly on the wanted value, which the equality test above relies on. From 1 to 0.3
    // takes 0.7 / 4, about 0.18 seconds.
    model->tint.a = std::clamp(wanted, model->tint.a - step, model->tint.a + step);
}

bool SeeThrough::IsThin() const {
    const auto* model = object->Get<MeshRenderer>();
    return model && model->tint.a < 0.9f;
}

std::optional<float> SeeThrough::Meets(Vec3 from, Vec3 direction) const {
    const auto* model = object->Get<MeshRenderer>();
    return model && !IsThin() ? model->Meets(from, direction) : std::nullopt;
}

bool SeeThrough::Hides(const Object* somebody) const {
    if (!somebody)
        return false;
    const Vec3 way = object->transform.Position() - somebody->transform.Position();
    const Vec3 half = size * object->transform.Scale().y * 0.5f;
    // At size 3, 5, 3 and scale 1 this drops whoever is more than 6 + 7.5 = 13.5 metres away,
    // measured along the axes.
    if (std::abs(way.x) + std::abs(way.z) > 2 * (half.x + half.z) + 3 * half.y)
        return false;
    const Camera* camera = Camera::Main();
    const Vec3 look = camera ? camera->object->transform.Forward() : Vec3(0);
    const float level = std::hypot(look.x, look.z);
    // Keeps the divisions below away from zero, when the camera looks straight down or nearly
    // level.
    if (level < 0.01f || look.y > -0.1f)
        return false;
    const Vec3 away(look.x / level, 0, look.z / level), across(away.z, 0, -away.x);
    const Vec3 right = object->transform.Right(), forward = object->transform.Forward();
    const auto reach = [&](Vec3 axis) {
        return std::abs(glm::dot(right, axis)) * half.x + std::abs(glm::dot(forward, axis)) * half.z;
    };
    const float before = -glm::dot(way, away); // it stands so much nearer to the camera than he does
    // A height of 5 under a look of 0.6 along and 0.8 down gives 3.75 metres of shade. If it
    // narrows, half that way leaves half the breadth.
    const float shade = 2 * half.y * level / -look.y;
    const float breadth = narrows ? 1 - std::max(before, 0.f) / shade : 1;
    const float deep = reach(away);
    // The lower bound lets somebody inside the box count as hidden.
    return before > -deep && before < shade + (narrows ? 0 : deep) &&
           std::abs(glm::dot(way, across)) < reach(across) * breadth + 0.2f;
}

} // namespace game
