#pragma once

#include "characters/base_movement_controller.hpp"

#include <limits>

namespace game {

class BaseCharacterController;
class SpecialAttackController;
class EnemyAudioController;

// Decides what an enemy does: it notices the hero, chases him, strikes, and walks home when he is dead. Once
// it hunts or was hurt it follows him however far he runs and however softly he treads. Spawners set
// isHunting to make it hunt at once.
class EnemyMovementController : public BaseMovementController {
public:
    float SearchRange = 8; // notices the hero from there, metres of way
    float CloseAttackRange = 1.25f;
    float searchMultiplayer = 1; // of SearchRange
    int AttacksCount = 1;        // close attacks that it knows, 3 at most
    std::vector<rt::Ref<SpecialAttackController>> SpecialAttacksList;
    bool HasTakenDamage = false;     // was hurt: sees also an invisible hero, until he has died
    float distanceToPlayer = 0;      // straight, metres
    bool shouldReturnToStart = true; // else whoever leads it on says where it goes

    bool MoveTo(rt::Vec3 moveToPosition, float stoppingDistance) override;
    void ChangeState(CharacterState newState) override;
    virtual void Die() { ChangeState(CharacterState::Dead); }
    virtual bool MoveToPlayer(float stoppingDistance); // false: no way leads to him
    virtual void HauntPlayer();                        // one frame of it

    float SightRange() const override { return SearchRange * searchMultiplayer; }
    virtual bool SeesHero() const; // not an invisible one, unless he has hurt it
    void HeroSpotted();
    bool WallBeforeHero(float range) const; // at the height of a chest
    void CloseRangeAttack(bool value);      // strikes until told to stop
    bool isSpecialAttackAvailable() const;
    void SpecialAttack();
    void SpecialAttackCompleted();
    void AttackCompleted(); // called by the clip

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    DESCRIBE(EnemyMovementController, (BaseMovementController), SearchRange, CloseAttackRange,
             searchMultiplayer, AttacksCount, SpecialAttacksList, shouldReturnToStart, AttackCompleted)

protected:
    bool BlowHasEnded() const; // its clip is over, so the state may end
    void TurnOnTheWay();
    void FaceHero();
    void StopHunting();
    void LoseTrack(); // the hero is dead: should he be revived, nobody knows where he is
    bool Notices();
    bool SetOffToPlayer(float stoppingDistance, bool partOfTheWay = false);
    rt::Ref<BaseCharacterController> characterController;
    rt::Ref<EnemyAudioController> enemyAudioController;

private:
    bool Decide(); // true: he is chased or struck at
    SpecialAttackController* ReadyAttack() const;
    void GoHome();

    rt::Vec3 newRotation{0}; // where it turns; zero: nowhere yet
    bool _playerIsSneaking = false, _visible = false;
    bool performingSpecialAttack = false, canSwitchAttack = false;
    float barred_ = std::numeric_limits<float>::infinity(); // seconds without a way to him
    bool toldNoWay_ = false;                                // in the log
    int completedListener_ = 0;
    rt::Ref<SpecialAttackController> runningAttack_;
};

// For who never moves: only keeps the state.
class StationaryMovementController : public BaseMovementController {
public:
    void ChangeState(CharacterState newState) override { State = newState; }
    void OnUpdate() override {}
    DESCRIBE(StationaryMovementController, (BaseMovementController))
};

} // namespace game
