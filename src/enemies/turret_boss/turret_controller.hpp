#pragma once

#include "characters/damage_info.hpp"
#include "enemies/turret.hpp"
#include "locations/i_mechanism.hpp"

namespace game {

// An automatic turret that shoots the hero while he is near and nothing stands between them. Its bullets find
// him. It is whole again at the next visit.
class TurretController : public Turret, public IMechanism {
public:
    static inline rt::Signal<const std::string&> Destroyed; // its LocalizationNameKey

    rt::Ref<rt::Object> TurretBullet; // template
    float BulletSpeed = 10;           // flights a second
    float TargetingDistance = 10;     // metres
    std::string LocalizationNameKey = "Turret";

    std::string Name() const override;
    bool IsDead() const override { return isDestroed; }
    int TakeDamage(const DamageInfo& damageInfo) override;
    void Die() override;

    std::string UniqueName() const override { return ""; }
    void Restore(bool, bool) override {}

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(TurretController, (Turret), TurretBullet, BulletSpeed, TargetingDistance, LocalizationNameKey)

private:
    rt::Routine Fire();
    bool SeesHero() const;
    bool isDestroed = false, isShooting = false;
};

} // namespace game
