#pragma once

#include "hero/i_weapon.hpp"
#include "runtime/audio/audio.hpp"

namespace game {

// Sounds, sparks and poses of a weapon in a hand.
class WeaponController : public rt::Component, public IWeapon {
public:
    rt::Ref<rt::AudioSource> audioSource; // made when missing
    rt::Asset<rt::Sound> HitSoundResources, HitSoundAtEnemyResources, FallingSleeveResources,
        SweepSoundResources;
    float timeBeginFadeHitSound = 100; // milliseconds before the next hit may cut the sound off
    float HitSoundVolume = 0.5f, SweepSoundVolume = 0.5f;
    std::string playOnScene = "bunker_01_floor1"; // where shells are heard falling
    rt::Ref<rt::Object> HitEffectGO, WeaponTransform;
    rt::Vec3 RelaxPosition{0}, RelaxRotation{0}, AimPosition{0}, AimRotation{0}; // local; degrees

    void OnHit(bool enemyWasAttacked) override;
    void OnSweep() override;
    void OnAim() override { ChangePose(AimPosition, AimRotation); }
    void OnRelax() override { ChangePose(RelaxPosition, RelaxRotation); }

    void OnStart() override;
    DESCRIBE(WeaponController, (rt::Component), audioSource, HitSoundResources, HitSoundAtEnemyResources,
             FallingSleeveResources, SweepSoundResources, timeBeginFadeHitSound, HitSoundVolume,
             SweepSoundVolume, playOnScene, HitEffectGO, WeaponTransform, RelaxPosition, RelaxRotation,
             AimPosition, AimRotation, OnHit, OnSweep)

private:
    void ChangePose(rt::Vec3 position, rt::Vec3 euler);
    rt::Routine ChangePosition(rt::Vec3 position, rt::Vec3 euler, float seconds);
    rt::Routine PreloadAudioClips();
    void PlayOnce(const rt::Asset<rt::Sound>& sound, float volume);

    double hitAt_ = 0; // real time, seconds
    rt::RoutineHandle changePositionRoutine_;
};

} // namespace game
