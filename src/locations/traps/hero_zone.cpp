/*
 * Keeps the hero for as long as a touch has set met_ since the last physics step; the first step
 * without one lets him go.
 */
#include "locations/traps/hero_zone.hpp"

#include "characters/base_character_controller.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

void HeroZone::OnPhysicsStep() {
    if (std::exchange(met_, false) || !hero_)
        return;
    // Cleared first, so Hero() is already none inside HeroLeft.
    hero_ = nullptr;
    HeroLeft();
}

void HeroZone::Meet(const Collider& other) {
    if (!Enabled() || other.object->Tag() != "Player")
        return;
    met_ = true;
    if (hero_)
        return;
    hero_ = other.object->Get<BaseCharacterController>();
    if (hero_)
        HeroCame();
}

} // namespace game
