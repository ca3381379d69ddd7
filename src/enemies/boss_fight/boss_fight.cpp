/*
 * Starts the fight when the door on this component's own object reports that it has opened.
 */
#include "enemies/boss_fight/boss_fight.hpp"

#include "locations/doors/door_object.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(BossFight)

void BossFight::OnCreate() {
    DoorObject::Opened.Add(*this, [this](DoorObject& door) {
        if (door.object == object)
            StartFight();
    });
}

} // namespace game
