#pragma once

#include "runtime/scene/component.hpp"

namespace rt {
class Animator;
class NavAgent;
class NavObstacle;
class Object;
struct Path;
} // namespace rt

namespace game {

enum class CharacterState { Idle, Moving, Sneaking, Interacting, Attacking, Arriving, Dead };
BOOST_DESCRIBE_ENUM(CharacterState, Idle, Moving, Sneaking, Interacting, Attacking, Arriving, Dead)

// Walks a character along a path, or whither it is steered. What its states mean is up to the derived type.
class BaseMovementController : public rt::Component {
public:
    CharacterState State = CharacterState::Idle;
    float MovingSpeed = 3.6f; // metres a second
    rt::Ref<rt::Object> Target;
    float MovingSpeedMultiplayer = 1;
    float TurnSpeed = 10;
    bool isHunting = false;            // is after the hero
    rt::Signal<> OnDestinationReached; // listeners stay after an arrival; Stop drops them

    // Parameters that the animators of all characters share.
    static constexpr const char* bIsDeadAnimatorName = "IsDead";
    static constexpr const char* bMovingAnimatorName = "Moving";
    static constexpr const char* tWeaponSwitchAnimatorName = "InstantSwitchTrigger";
    static constexpr const char* iWeaponAnimatorName = "Weapon";
    static constexpr const char* iWeaponRightAnimatorName = "RightWeapon";
    static constexpr const char* fVelocityZAnimatorName = "Velocity Z";
    static constexpr const char* MovingSpeedMultiplayerName = "MovingSpeedMultiplayer";

    // False when there is no complete way, and when it already stands within the stopping distance; then
    // nothing is reached either.
    virtual bool MoveTo(rt::Vec3 moveToPosition, float stoppingDistance);
    virtual void Stop(); // the walk and its listeners; keeps the state
    virtual void ChangeState(CharacterState newState) { (void)newState; }
    virtual float SightRange() const { return 0; } // it notices the hero from there, metres

    void Move(rt::Vec3 movementVector); // steers until the vector is zero
    const rt::Vec3& movementVector() const { return movementVector_; }
    void SetMovementVector(rt::Vec3 vector);               // also turns toward it
    const rt::Vec3& Velocity() const { return velocity_; } // while steered

    // Called by clips.
    void AttackSwitch();
    void Attack() {}
    void TakeDamage(float) {}

    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(BaseMovementController, (rt::Component), MovingSpeed, MovingSpeedMultiplayer, TurnSpeed,
             isHunting, AttackSwitch)

protected:
    virtual rt::Path WayTo(rt::Vec3 goal) const;
    void TurnToward(rt::Vec3 direction, float rate); // rate: part of the way a second; level
    void TakeAgent();                                // the agent walks, so the obstacle has to go
    void WalkAlong(const rt::Path& path, rt::Vec3 goal, float stoppingDistance); // keeps the state
    const rt::Vec3& moveToPosition() const { return moveToPosition_; }           // zero: goes nowhere

    rt::Ref<rt::NavAgent> navAgent;
    rt::Ref<rt::NavObstacle> navObstacle;
    rt::Ref<rt::Animator> animator;

private:
    rt::Routine CheckRemainingDistance();
    bool StepAlongPath();
    void StepOn(float length);

    rt::Vec3 movementVector_{0}, velocity_{0};
    rt::Vec3 moveToPosition_{0}, prevPosition_{0}; // zero: none
    std::vector<rt::Vec3> around_;                 // corners of the way past what it was steered against
    rt::Vec3 aroundFor_{0};                        // when it was steered in this direction
    double lookAgain_ = 0;                         // for such a way, not sooner
    rt::RoutineHandle remainingDistanceRoutine_;
    float stoppingDistance_ = 0;
};

} // namespace game
