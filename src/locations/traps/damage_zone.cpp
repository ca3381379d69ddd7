/*
 * Times the hits on a hero inside a damage zone and lets overlapping zones of one kind share a
 * single victim. Zones join the shared `around_` when he comes and leave it when he goes or they
 * are disabled; each physics step a due zone hits only if Worst finds no stronger rival.
 */
#include "locations/traps/damage_zone.hpp"

#include "characters/base_character_controller.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <limits>

namespace game {
using namespace rt;

void DamageZone::HeroCame() {
    // Makes the first hit due at once.
    next_ = Time().now;
    std::erase_if(around_, [](const auto& zone) { return !zone; });
    around_.emplace_back(this);
}

void DamageZone::HeroLeft() {
    std::erase(around_, Ref<DamageZone>(this));
}

void DamageZone::OnDisable() {
    HeroLeft();
    HeroZone::OnDisable();
}

void DamageZone::OnPhysicsStep() {
    HeroZone::OnPhysicsStep();
    BaseCharacterController* hero = Hero();
    if (!hero || Time().now < next_)
        return;
    if (hero->IsDead()) { // whoever is revived on the spot can walk out
        // No hit falls due again until HeroCame resets the time.
        next_ = std::numeric_limits<double>::max();
        return;
    }
    // Counted from the due time, not from now, so late steps don't add up: a hit due at 10.00 and
    // dealt at 10.02 is followed by one at 11.00. The time advances even if this zone's hit is
    // left out.
    next_ += Period();
    if (Working() && Worst())
        hero->TakeDamage({Damage, Hurts().type, std::string(Hurts().source)});
}

bool DamageZone::Worst() const {
    return std::ranges::none_of(around_, [this](const Ref<DamageZone>& other) {
        // Of zones with damage 6 and 10 only the 10 hits; between equals the lower serial wins, so
        // exactly one remains. Zones that aren't working don't count.
        return other && other.Get() != this && other->Hurts() == Hurts() && other->Working() &&
               (other->Damage > Damage || (other->Damage == Damage && other->Serial() < Serial()));
    });
}

} // namespace game
