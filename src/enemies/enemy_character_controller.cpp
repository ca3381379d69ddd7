/*
 * Takes the wounds of an infected and deals out its blows. A wound passes through TakeDamage:
 * armour reduces it, Lose subtracts it, cutting damage is summed up for the limbs, and then either
 * Die or Wounded follows. A blow starts in the animation, whose clip calls Hit or HitD, and both
 * end in Strike. Strike keeps the totals that Report later sends out as the result of the fight.
 * The mover shares the state: it learns here that it was hurt, and its State tells whether
 * standing clips may change.
 */
#include "enemies/enemy_character_controller.hpp"

#include "characters/damage_info.hpp"
#include "characters/dismember_enemy_controller.hpp"
#include "characters/hunted.hpp"
#include "characters/recoil.hpp"
#include "core/item_names.hpp"
#include "core/the_hero.hpp"
#include "effects/floating_text_controller.hpp"
#include "enemies/enemy_audio_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_settings.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/scene/content.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(EnemyCharacterController)

void EnemyCharacterController::OnCreate() {
    LootCharacterController::OnCreate();
    movementController = object->Get<EnemyMovementController>();
    enemyAudioController = object->Get<EnemyAudioController>();
    dismemberController = object->Get<DismemberEnemyController>();
}

BaseMovementController* EnemyCharacterController::MovementController() {
    return movementController.Get();
}

// Blood comes from the node "BloodPoint" of the model, or else from the chest.
static Particles* AddBlood(Object& enemy) {
    // Blood is optional: without the template bloodEffect stays empty, and TakeDamage tests for
    // that.
    if (!TemplateExists("Blood"))
        return nullptr;
    Object* point = enemy.FindBelow("BloodPoint");
    Object& blood = Instantiate(*LoadTemplate("Blood"), point ? point : &enemy);
    blood.transform.SetLocalPosition(point ? Vec3(0) : kUp * 1.2f);
    return blood.Get<Particles>();
}

void EnemyCharacterController::OnStart() {
    BaseCharacterController::OnStart();
    bloodEffect = AddBlood(*object);
    // TakenDamageFromHit is the measure of lost limbs, so the same call as in TakeDamage restores
    // them.
    if (dismemberController) // what it lost on an earlier visit
        dismemberController->DismemberParts(TakenDamageFromHit, StartHealth);
    if (animator) {
        if (animator->Has("AttackSpeedMultiplayer"))
            animator->SetFloat("AttackSpeedMultiplayer", HitAttackSpeed);
        // The upper bound is left out, so a count of 3 gives 1, 2 or 3. With a single pattern the
        // controller keeps its own value.
        if (MovingPatternsCount > 1)
            animator->SetInt("MovingPattern", Random::Int(1, MovingPatternsCount + 1));
    }
    StartRoutine(CalculateDistanceToPlayer());
    // The sum may leave the range 0 to 95; Reduction clamps it at each blow.
    if (LocationSettings::Instance)
        Armor += LocationSettings::Instance->EnemyArmorChange;
}

// --- wounds

int EnemyCharacterController::Reduction(int damage) const {
    // Gives the part that is kept off, not what gets through. Halves go to the even number: armour
    // 25 against 10 damage keeps off 2.5, rounded to 2, so 8 are dealt. At armour 95 a blow of 8
    // loses 7.6, rounded to 8, and does nothing.
    return RoundHalfEven(static_cast<float>(std::clamp(Armor, 0, 95)) / 100.f * static_cast<float>(damage));
}

// Thrusts and punches take no limbs off, nor do bare hands.
static bool CanWeaponDismembering() {
    const ItemPtr weapon = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    const auto is = [&](ItemName item) { return weapon->ID() == item; };
    return weapon && !is(ItemName::Weapons_BrassKnuckles) && !is(ItemName::Weapons_Spear);
}

// Returns the health taken after armour, or 0 for one already dead.
int EnemyCharacterController::TakeDamage(const DamageInfo& damageInfo) {
    if (IsDead())
        return 0;
    if (bloodEffect)
        bloodEffect->Emit(24);
    Recoil::Show(*object, damageInfo.attacker);
    // Overwritten by each blow, so the last one decides who earns the experience. It must be set
    // before Die, which reads it.
    struckByHero = damageInfo.attacker && damageInfo.attacker == TheHero::object.Get();
    const int dealt = damageInfo.damage - Reduction(damageInfo.damage);
    Lose(dealt);
    // Only damage that can cut is added up, and after armour. The sum grows over many blows, so
    // limbs may come off by a later, lighter one.
    if (damageInfo.type == DamageType::Hit && CanWeaponDismembering()) {
        TakenDamageFromHit += dealt;
        if (dismemberController)
            dismemberController->DismemberParts(TakenDamageFromHit, StartHealth);
    }
    // Die comes before the dismembering that belongs to death, and a dying enemy gives no cry of
    // pain.
    if (Health <= 0) {
        Die();
        if (dismemberController)
            dismemberController->DismemberPartsActiveOnDie();
    } else if (enemyAudioController) {
        enemyAudioController->PlayTakeDamage();
        Wounded(damageInfo);
    }
    FloatingTextController::CreateFloatingText(
        std::to_string(-dealt), bloodEffect ? bloodEffect->object->transform : object->transform);
    return dealt;
}

// HasTakenDamage makes the mover notice the hero from beyond its range and even when he is
// invisible.
void EnemyCharacterController::Wounded(const DamageInfo&) {
    movementController->HasTakenDamage = true;
}

// --- blows. The mover begins them only in reach.

bool EnemyCharacterController::CanStrike() const {
    const auto* hero = Hunted::Instance.Get();
    return hero && !hero->IsDead() && !IsDead();
}

// The clip calls this some time after the blow began, so whether both still live is asked again
// here.
void EnemyCharacterController::Strike(int damage) {
    if (!CanStrike())
        return;
    Hunted& hero = *Hunted::Instance;
    if (enemyAudioController)
        enemyAudioController->PlayAtack();
    TotalDealtDamage += damage;
    // The hero's own return value is what got past his armour. Both totals are complete before a
    // defeat is reported.
    TotalDealtPassedDamage += hero.TakeDamage({damage, DamageType::Hit, Name(), object});
    if (hero.IsDead())
        Report("Defeat");
}

// Changes the standing clip only while mover and animator agree that it stands. During a
// transition the trigger could otherwise fire into a blow or a step that has just begun.
void EnemyCharacterController::IdleCompleted() {
    if (movementController->State != CharacterState::Idle || !IsAnimatorContains("Idle") ||
        animator->InTransition())
        return;
    animator->SetInt("Idle", Random::Int(1, IdlesCount + 1));
    animator->SetTrigger("IdleChangeTrigger");
}

} // namespace game
