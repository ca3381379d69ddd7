#pragma once

#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
}

namespace game {

class BaseCharacterController;

// An attack that an enemy has besides its close one. Its mover asks the attacks of its list in their order
// and starts the first that is ready. The attack sets isPerforming when it starts, clears it at its end and
// calls SpecialCompleted; without that call its enemy never strikes again.
class SpecialAttackController : public rt::Component {
public:
    float SkillCooldown = 5;      // seconds from the end of one use to the next
    float SkillCooldownTimer = 0; // seconds since the last end; the first use waits too
    bool isPerforming = false;
    rt::Signal<> OnSpecialAttackCompleted;

    virtual bool CanPerformAttack() { return false; } // at once
    virtual void PerformAttack() {}
    virtual void CancelAttack() {}   // its enemy dies
    virtual void SpecialCompleted(); // called by the clip

    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(SpecialAttackController, (rt::Component), SkillCooldown, SpecialCompleted)

protected:
    rt::Ref<BaseCharacterController> characterController;
    rt::Ref<rt::Animator> animator;
};

} // namespace game
