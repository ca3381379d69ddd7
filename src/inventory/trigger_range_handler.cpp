#include "inventory/trigger_range_handler.hpp"

#include "hero/player_main_character_controller.hpp"
#include "inventory/trigger_base.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(TriggerRangeHandler)

void TriggerRangeHandler::OnUpdate() {
    TriggerBase* used = TriggerBase::Used();
    const auto* hero = PlayerMainCharacterController::Instance.Get();
    if (!used || used->object != object || !hero)
        return;
    const Vec3 way = hero->object->transform.Position() - object->transform.Position();
    if (glm::length(Vec2(way.x, way.z)) > useRange)
        used->UnUse();
}

} // namespace game
