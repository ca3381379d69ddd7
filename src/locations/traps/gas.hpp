#pragma once

#include "locations/traps/damage_zone.hpp"
#include "runtime/render/particles.hpp"

namespace game {

class DoorObject;

// Smoke that bites; armour helps.
class SmokeDamage : public DamageZone {
public:
    void OnCreate() override;
    DESCRIBE(SmokeDamage, (DamageZone))

protected:
    Kind Hurts() const override { return {DamageType::Hit, "Smoke"}; }
};

// Lets smoke out from time to time, while the hero is near.
class SmokeEmissionTrigger : public HeroZone {
public:
    bool isShow = false;

    DESCRIBE(SmokeEmissionTrigger, (HeroZone))

protected:
    void HeroCame() override;

private:
    rt::Routine Cycle();
    rt::RoutineHandle cycle_;
};

// Gas that only a mask keeps off. Beside a SmokeEmissionTrigger it hurts while that one smokes.
class SmokeHarm : public SmokeDamage {
public:
    float damageTimePeriod = 1; // seconds between two hits
    bool isShowMessage = false; // tells him who comes in what to do, while its generator stands still

    DESCRIBE(SmokeHarm, (SmokeDamage), damageTimePeriod, isShowMessage)

protected:
    Kind Hurts() const override { return {DamageType::ToxicGas, "ToxicGas"}; }
    float Period() const override { return damageTimePeriod; }
    bool Working() const override;
    void HeroCame() override;

private:
    void ShowMessage() const;
};

// Pipes that smoke one after another, in the order of the list, while the hero is near.
class SmokePipeEffect : public HeroZone {
public:
    std::vector<rt::Ref<rt::Particles>> smokeList; // each with a volume and a SmokeHarm on its object

    void OnStart() override { Switch(-1); }
    DESCRIBE(SmokePipeEffect, (HeroZone), smokeList)

protected:
    void HeroCame() override;
    void HeroLeft() override;

private:
    rt::Routine Cycle();
    void Switch(int pipe); // to this one; -1: to none
    rt::RoutineHandle cycle_;
};

// Lets smoke out of a room at whoever comes to its door while that is open. It doesn't end by itself.
class SmokeTrigger : public HeroZone {
public:
    std::vector<rt::Ref<rt::Particles>> smokeList; // each may have a volume that hurts
    rt::Ref<DoorObject> door;                      // none: always

    void ShowSmoke() { Switch(true); }
    void StopSmoke() { Switch(false); }
    DESCRIBE(SmokeTrigger, (HeroZone), smokeList, door, ShowSmoke, StopSmoke)

protected:
    void HeroCame() override;

private:
    void Switch(bool on) const;
};

} // namespace game
