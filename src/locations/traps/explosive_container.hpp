#pragma once

#include "locations/container_object.hpp"

namespace game {

// Sits on a car that somebody has wired up: who searches it lights a fuse. The bar fills, a light warns for
// another moment, then the car blows up with all who stand in the marked range.
class ExplosiveContainer : public ContainerObject {
public:
    static inline rt::Signal<> Exploded;
    static constexpr float countdown = 1.5f; // seconds of warning
    int Damage = 80;
    float range = 3.5f;                                 // metres around it
    rt::Ref<rt::Object> BrokenCar;                      // template of the wreck
    rt::Ref<rt::Object> StartCar;                       // the whole car
    rt::Ref<rt::Object> Charge;                         // on its roof, until it blows up
    rt::Ref<rt::Object> ExplosiveRange, ExplosiveLight; // shown as a warning
    rt::Ref<rt::Object> ExplosiveParticle, Smoke;       // then these
    bool IsDestroyed = false;

    void ApplyIteraction() override;
    void BrakeInteraction() override; // the fuse burns on
    void StartCountdown();
    void LeaveWreck();                              // in place of the car, without a blast
    bool Offered() const override { return false; } // the charge is in sight: only who means it touches it

    void OnCreate() override;
    void OnDisable() override;
    DESCRIBE(ExplosiveContainer, (ContainerObject), Damage, range, BrokenCar, StartCar, Charge,
             ExplosiveRange, ExplosiveLight, ExplosiveParticle, Smoke, StartCountdown)

private:
    static constexpr float early = 0.75f; // seconds before the bar is full that the range is marked
    void Warn();
    rt::Routine Fuse();
    rt::Routine Countdown();
    void HurtAround() const;
    rt::RoutineHandle fuse_;
    bool barShown_ = false;
};

} // namespace game
