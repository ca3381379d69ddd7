/*
 * Each update measures the way from hero to object on the ground, leaving out height, and ends the
 * use only if the used trigger sits on this object.
 */
#include "inventory/trigger_range_handler.hpp"

#include "core/the_hero.hpp"
#include "inventory/trigger_base.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(TriggerRangeHandler)

void TriggerRangeHandler::OnUpdate() {
    TriggerBase* used = TriggerBase::Used();
    const Object* hero = TheHero::object.Get();
    if (!used || used->object != object || !hero)
        return;
    const Vec3 way = hero->transform.Position() - object->transform.Position();
    if (glm::length(Vec2(way.x, way.z)) > useRange)
        used->UnUse();
}

} // namespace game
