/*
 * Makes a copy of one randomly drawn item two units above the object, pushes it if it has a body,
 * and has it destroyed after lifeTime.
 */
#include "rpglayer/enemies/drop_item.hpp"

#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"

namespace game::rpg {
using namespace rt;

void DropItem(const std::vector<Ref<Object>>& items, const Object& from, float lifeTime) {
    if (items.empty())
        return;
    const auto& item = items[static_cast<std::size_t>(Random::Int(0, static_cast<int>(items.size())))];
    if (!item)
        return;
    const Transform& place = from.transform;
    Object& dropped = Instantiate(*item, place.Position() + kUp * 2.f, place.Rotation());
    if (auto* body = dropped.Get<Body>()) {
        // Up and backward in equal parts, away from where the object faces.
        const Vec3 toss = (kUp - place.Forward()) * 100.f;
        body->AddForce(toss);
        body->AddTorque(toss);
    }
    Destroy(&dropped, lifeTime);
}

} // namespace game::rpg
