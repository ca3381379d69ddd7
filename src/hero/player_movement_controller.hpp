#pragma once

#include "characters/base_movement_controller.hpp"

#include <span>
#include <string>

namespace rt {
class Animator;
class Object;
} // namespace rt

namespace game {

enum class InteractionType;

// The hero's legs and arms: the stick, sneaking, and which clip plays for a blow or a piece of work.
class PlayerMovementController : public BaseMovementController {
public:
    // How the weapon is held: 5 with both hands, 6 a pistol, 7 with one hand, 8 a rifle; -1 bare hands.
    struct DoubleIntType {
        int FirstType = -1, SecondType = 0;
        bool Shoots() const { return FirstType == 6 || FirstType == 8; }
        auto operator<=>(const DoubleIntType&) const = default;
    };
    static inline rt::Ref<PlayerMovementController> Instance;
    static inline rt::Signal<> Steered; // each frame in which the player does it himself
    static inline rt::Signal<> Stirred; // he leaves where he stood, strikes, sneaks or falls

    // "5-3" is held as 5, 3; "6" as 6, 0; "" and "0" are bare hands.
    static DoubleIntType ParseWeaponType(const std::string& text);

    float SneakingSpeed = 0.5f; // metres a second
    bool isSneaking = false;
    DoubleIntType currentWeaponType;
    bool hitPerformed = false; // the blow or work has had its effect: the state may end
    bool aimed = false;

    // Triggers of the blows with such a weapon; none when it has no entry: then it is the first one.
    static std::span<const char* const> AvailableAttackAnimations(DoubleIntType weapon);
    static void ResetAttackTriggers(rt::Animator& animator); // those of all weapons

    bool MoveTo(rt::Vec3 moveToPosition, float stoppingDistance) override;
    void ChangeState(CharacterState newState) override;

    bool IsDead() const { return State == CharacterState::Dead; }
    bool IsBusy() const { return State == CharacterState::Attacking || State == CharacterState::Interacting; }
    bool IsFree() const { return State == CharacterState::Idle || State == CharacterState::Moving; }
    void SetDead(bool dead) { ChangeState(dead ? CharacterState::Dead : CharacterState::Idle); }
    void SetIdle() { ChangeState(CharacterState::Idle); }
    void Sneak(); // on and off
    void UpdateSpeed();
    // With `force` the new pose is taken at once, and a held attack button strikes with the new weapon.
    void SetWeapon(int firstType, int secondType, bool force);
    void Attack(rt::Object* target, bool ignoreState);
    // With `shouldLock` the state lasts until the clip has ended and the button is up; else only the button
    // counts.
    void Interact(rt::Object* target, const char* trigger, bool shouldLock, rt::Object* lookAt);
    void Interact(rt::Vec3 point, InteractionType type);

    rt::Vec3 SteeredTo() const { return steeredTo_; } // 0: not; also in the middle of a blow
    void EndStroke();  // frees him once a blow or work has had its effect and its button is up
    void PauseAtHit(); // a moment's halt gives a blow its weight

    void AttackCompleted(); // clips call these
    void Aimed() { aimed = true; }
    void Unaimed() { aimed = false; }

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(PlayerMovementController, (BaseMovementController), SneakingSpeed, AttackCompleted, Aimed,
             Unaimed)

protected:
    rt::Path WayTo(rt::Vec3 goal) const override;

private:
    void UserControls();
    void Steer(rt::Vec2 stick);
    void ShowSpeed();
    void StrikeAtRandom();
    float TopSpeed() const;
    float AgentSpeed() const;

    rt::Vec3 steeredTo_{0};
    float navAgentVelocity_ = 0;  // top speed now
    float animatorZVelocity_ = 0; // how far the stick is pushed, 0 to 1
    float tmpVelocity_ = 0;       // part of the top speed, smoothed
    float targetVelocity_ = 0;    // and where it tends to
    bool isInteractionEnded_ = false;
    bool shouldInstaSwitch_ = true; // back to the weapon's pose when the work ends
    rt::Ref<rt::Object> lookAtTarget_, interactionTarget_, interactionLookAt_;
};

} // namespace game
