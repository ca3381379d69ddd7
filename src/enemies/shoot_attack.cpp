/*
 * Shoots at the hero after a moment of aiming. CanPerformAttack chooses the moment, PerformAttack
 * shows the aim and starts Shoot, which waits, tests the range again and deals the damage.
 * CancelAttack may break in during the wait.
 */
#include "enemies/shoot_attack.hpp"

#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_audio_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ShootAttack)

bool ShootAttack::HeroInRange(float nearest) const {
    const auto* hero = TheHero::object ? TheHero::object->Get<BaseCharacterController>() : nullptr;
    const auto* mover = object->Get<EnemyMovementController>();
    if (!hero || hero->IsDead() || !mover)
        return false;
    const float way = glm::distance(object->transform.Position(), hero->object->transform.Position());
    // Both ends count. With a range of 5 an attack begins from 2.5 to 5 metres, and a wall between
    // them rules it out.
    return way >= nearest && way <= ShootRange && !mover->WallBeforeHero(ShootRange);
}

bool ShootAttack::CanPerformAttack() {
    return SkillCooldownTimer > SkillCooldown && HeroInRange(ShootRange / 2);
}

void ShootAttack::PerformAttack() {
    isPerforming = true;
    if (AimVisualizer)
        AimVisualizer->SetActive(true);
    // The handle is kept so that CancelAttack can stop the routine before it fires.
    shot_ = StartRoutine(Shoot());
}

Routine ShootAttack::Shoot() {
    co_await Seconds{AimTime};
    if (AimVisualizer)
        AimVisualizer->SetActive(false);
    if (ShootEffect)
        ShootEffect->Play();
    if (auto* voice = object->Get<EnemyAudioController>())
        voice->PlayAtack();
    // Tested anew because the hero has had AimTime to move. The near limit is 0 now, so running up
    // to the shooter is no escape; effect and voice come even when he is missed.
    if (HeroInRange(0))
        TheHero::object->Get<BaseCharacterController>()->TakeDamage(
            {ShootDamage, DamageType::Shoot, characterController->Name(), object});
    isPerforming = false;
    SpecialCompleted();
}

void ShootAttack::CancelAttack() {
    isPerforming = false;
    // Without this the stopped attack would still fire when its wait ends.
    shot_.Stop();
    if (AimVisualizer)
        AimVisualizer->SetActive(false);
}

} // namespace game
