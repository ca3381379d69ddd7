/*
 * Drives a missile along its forward direction, through its body if it has one, and ends the
 * flight at the first solid thing of another tag than its owner's.
 */
#include "rpglayer/enemies/missile_base.hpp"

#include "rpglayer/character/damage_manager.hpp"
#include "runtime/physics/physics.hpp"

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(MissileBase)

void MissileBase::OnUpdate() {
    const Vec3 velocity = object->transform.Forward() * Speed;
    if (auto* body = object->Get<Body>())
        body->SetVelocity(velocity);
    else
        object->transform.SetPosition(object->transform.Position() + velocity * Time().delta);
}

void MissileBase::OnTriggerEnter(Collider& other) {
    // A missile that is already dying strikes nobody else.
    if (object->Dying() || !Owner || other.trigger || other.object->Tag() == Owner->Tag())
        return;
    if (ExplosiveObject)
        Destroy(&Instantiate(*ExplosiveObject, object->transform.Position(), object->transform.Rotation()),
                2);
    if (auto* target = other.object->Get<DamageManager>())
        target->ApplayDamage(Damage, Vec3(0), Owner.Get());
    // Reached without a DamageManager too, so a plain obstacle also stops it.
    Destroy(object);
}

} // namespace game::rpg
