/*
 * Three things a cast can leave in the scene. One strikes what lies within a radius as it starts,
 * one waits for a touch and puts another object in its place, one moves ahead and drops objects at
 * intervals. The last two hand their Owner down to what they make, so that a later blow still
 * names the caster.
 */
#include "rpglayer/character/damage_manager.hpp"
#include "rpglayer/control/shake_camera.hpp"
#include "rpglayer/skills/skill_base.hpp"
#include "runtime/physics/physics.hpp"

namespace game::rpg {
using namespace rt;

// A blow to all around it.
class DamageSkill : public SkillBase {
public:
    int Force = 0;
    float Radius = 1;

    void OnStart() override {
        const Vec3 place = object->transform.Position();
        for (Collider* collider : OverlapSphere(place, Radius)) {
            Object& other = *collider->object;
            // Damage needs a fitting tag and a target that isn't dying, but the push below goes to
            // any body in the radius, whatever its tag.
            if (auto* target = Hurts(other) && !other.Dying() ? other.Get<DamageManager>() : nullptr)
                target->ApplayDamage(Damage, Vec3(0), Owner.Get());
            if (auto* body = other.Get<Body>())
                body->AddExplosion(static_cast<float>(Force), place, Radius, 3);
        }
    }
    DESCRIBE(DamageSkill, (SkillBase), Force, Radius)
};
REGISTER_COMPONENT(DamageSkill)

// Bursts at the first of those whom it hurts; flies through all others.
class DamageHitActive : public SkillBase {
public:
    Ref<Object> explosiveObject;

    void OnTriggerEnter(Collider& other) override {
        // Two touches may come before the object is gone; the test for Dying keeps it from
        // bursting twice.
        if (object->Dying() || !Hurts(*other.object))
            return;
        if (explosiveObject) {
            Object& burst =
                Instantiate(*explosiveObject, object->transform.Position(), object->transform.Rotation());
            // The burst keeps its own Damage; only the owner goes over.
            if (auto* own = burst.Get<SkillBase>())
                own->Owner = Owner;
        }
        Destroy(object);
    }
    DESCRIBE(DamageHitActive, (SkillBase), explosiveObject)
};
REGISTER_COMPONENT(DamageHitActive)

// Runs ahead and leaves blows behind.
class ShockWaveSkill : public SkillBase {
public:
    Ref<Object> Skill;
    float Speed = 5, Spawnrate = 0.2f, LifeTime = 1; // metres a second, seconds

    void OnStart() override {
        Destroy(object, LifeTime);
        ShakeCamera::Shake(0.2f, 0.7f);
    }
    void OnUpdate() override {
        Transform& place = object->transform;
        place.SetPosition(place.Position() + place.Forward() * Speed * Time().delta);
        // timeTemp begins at 0, so the first blow falls as soon as the game time is beyond
        // Spawnrate. At most one is left per update, however long the frame.
        if (!Skill || Time().now <= timeTemp + static_cast<double>(Spawnrate))
            return;
        timeTemp = Time().now;
        Object& left = Instantiate(*Skill, place.Position(), FromYaw(0));
        if (auto* own = left.Get<SkillBase>()) {
            own->Owner = Owner;
            own->Damage = Damage;
        }
    }
    DESCRIBE(ShockWaveSkill, (SkillBase), Skill, Speed, Spawnrate, LifeTime)

private:
    double timeTemp = 0;
};
REGISTER_COMPONENT(ShockWaveSkill)

} // namespace game::rpg
