/*
 * Turns the moment a blow lands into its effects: a sweep through the colliders around him for
 * melee, one shot for other weapons. The set of struck objects and the two flags belong to a
 * single step of a combo, and StartDamage clears them before the next one. Until then a repeated
 * call neither strikes the same object twice nor fires again. A melee hit goes through Strike to
 * the other's DamageManager, while a missile takes its owner and damage along.
 */
#include "rpglayer/character/character_attack.hpp"

#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/enemies/ai_character_controller.hpp"
#include "rpglayer/enemies/missile_base.hpp"
#include "rpglayer/items/character_inventory.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(CharacterAttack)

void CharacterAttack::OnStart() {
    character = object->Get<CharacterSystem>();
}

void CharacterAttack::StartDamage() {
    listObjHitted.clear();
    Activated = deploy = false;
}

void CharacterAttack::DoAttack() {
    const auto* status = object->Get<CharacterStatus>();
    if (!status)
        return;
    if (status->PrimaryWeaponType == WeaponType::Melee)
        return DoDamage();
    // Without an AI controller there is no target, and the shot goes the way the character faces.
    const auto* leader = object->Get<AICharacterController>();
    DoRangeDamage(leader ? leader->ObjectTarget.Get() : nullptr);
}

void CharacterAttack::DoDamage() {
    const auto* status = object->Get<CharacterStatus>();
    if (!status)
        return;
    Activated = true;
    const Vec3 own = object->transform.Position(), ahead = object->transform.Forward();
    const Vec3 push = (ahead + kUp) * static_cast<float>(Force);
    for (const Collider* collider : OverlapSphere(own + Offset, status->PrimaryWeaponDistance)) {
        Object& struck = *collider->object;
        // An equal tag means the same side. An object with several colliders turns up several
        // times in the sweep, and its serial keeps it to one hit a step.
        if (&struck == object || struck.Tag() == object->Tag() || struck.Dying() ||
            listObjHitted.contains(struck.Serial()))
            continue;
        const Vec3 way = struck.transform.Position() - own;
        const float distance = glm::length(way);
        // At 0.5 the swing reaches 60 degrees to either side. Whoever stands on the very same spot
        // has no direction to measure and is hit.
        if (distance > 0.001f && glm::dot(way / distance, ahead) < MeleeDirection)
            continue;
        Strike(struck, push);
        AddObjHitted(struck);
    }
    if (!std::exchange(deploy, true))
        PlaySoundLaunch();
}

void CharacterAttack::Strike(Object& struck, Vec3 push) {
    if (auto* target = struck.Get<DamageManager>()) {
        PlayOneOf(SoundHit, object->transform.Position());
        // DoDamage has already made sure of the status.
        const auto most = static_cast<float>(object->Get<CharacterStatus>()->Damage);
        // Damage 10 draws between 5 and 10, drops the fraction and adds 1: at least 6, before
        // defence.
        target->ApplayDamage(static_cast<int>(Random::Float(most * 0.5f, most)) + 1, push, object);
        target->AddParticle(struck.transform.Position() + kUp);
    }
    if (auto* body = struck.Get<Body>())
        body->AddForce(push);
}

void CharacterAttack::DoRangeDamage(Object* target) {
    Activated = true;
    // One shot a step, however often this is called.
    if (std::exchange(deploy, true))
        return;
    auto* inventory = object->Get<CharacterInventory>();
    if (inventory && inventory->IsArmed)
        inventory->InventoryRangeOption();
    else
        launchProjectile(target);
    PlaySoundLaunch();
}

void CharacterAttack::launchProjectile(Object* target) {
    const auto* status = object->Get<CharacterStatus>();
    if (!status || !status->Projectile)
        return;
    Object& shot = Instantiate(*status->Projectile, object->transform.Position() + Offset,
                               LookRotation(object->transform.Forward()));
    if (auto* missile = shot.Get<MissileBase>()) {
        missile->Owner = object;
        missile->Damage = status->Damage;
        if (target)
            shot.transform.LookAt(target->transform.Position() + Offset); // level: its place is at its feet
    }
}

void CharacterAttack::PlaySoundLaunch() {
    if (const auto* status = object->Get<CharacterStatus>())
        PlayOneOf(status->SoundLaunch, object->transform.Position());
}

} // namespace game::rpg
