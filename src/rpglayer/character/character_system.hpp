#pragma once

#include "rpglayer/character/character_motor.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
struct Clip;
class ClipPlayer;
} // namespace rt

namespace game::rpg {

class CharacterStatus;
class CharacterAttack;
class CharacterInventory;
class CharacterSkillManager;

struct AttackAnimation {
    rt::Asset<rt::Clip> Motion; // for a clip player; without one, the clip named AttackName
    std::string AttackName;
    float AttackTime = 0.4f; // when it hits: part of the state's length, or seconds for a clip player
    DESCRIBE(AttackAnimation, (), Motion, AttackName, AttackTime)
};

// The body of a fighter. Whoever leads him asks here for steps and blows; this turns, walks and animates him,
// chains his blows and says when each one lands.
//
// With UseStateMachine the controller has the whole number "State" (0 idle, 1 run, 2 attack, 3 hit, 5 dead)
// and tags the states of blows "Attack"; when it also has "Step", that is the blow's place in
// AttackAnimations.
class CharacterSystem : public rt::Component {
public:
    float MoveMagnitude = 0.05f; // of speed, above which he runs
    float Speed = 1, SpeedMultWhileAttack = 0.5f;
    float SpeedAttack = 0.5f; // at which blows are played
    float speedAttack = 0;    // on top of it, from his status
    float TurnSpeed = 10;
    std::vector<std::string> TargetTag{"Enemy"};
    std::vector<AttackAnimation> AttackAnimations;
    std::vector<std::string> ComboAttackLists;                       // "0,1,2": places in AttackAnimations
    int ComboType = 0;                                               // which of them is his
    std::string PoseHit = "Hit", PoseIdle = "Idle", PoseRun = "Run"; // for a clip player
    bool IsHero = false;                                             // never staggers
    bool UseStateMachine = false;
    bool DontDestroy = true; // comes along into the next scene
    float pushPower = 2;     // metres a second, for what he walks into

    bool diddamaged = false, attacking = false, hited = false, IsDead = false;
    int attackStep = 0, attackStack = 0;
    double attackStackTimeTemp = 0;
    std::vector<std::string> comboList;
    float speedMoveMult = 0, frozetime = 0, magnitudeTemp = 0;

    rt::Ref<CharacterStatus> characterStatus;
    rt::Ref<CharacterAttack> characterAttack;
    rt::Ref<CharacterInventory> characterInventory;
    rt::Ref<CharacterSkillManager> characterSkill;
    rt::Ref<CharacterMotor> motor;

    void FaceTarget(); // the nearest within reach, unless he walks
    void Attack();
    void Attacking(rt::Vec3 position, rt::Quat rotation);
    void Moving(rt::Vec3 dir, float mult); // one frame's worth, as are all of these
    void MoveToPosition(rt::Vec3 position, float speedMult, float magnitude);
    void MoveToPositionRotation(rt::Vec3 position, rt::Quat newRotation, float speedMult, float magnitude);
    void UpdateTransform(rt::Vec3 position, rt::Quat rotation);
    void AnimationMove(float magnitude);
    void fightAnimation();
    void resetCombo();
    void GotHit(float time); // in frames
    void Jump() {}           // nobody jumps here
    void OnLevelFinishedLoading();

    const rt::Vec3& moveDirection() const { return moveDirectionTemp; }
    void SetMoveDirection(rt::Vec3 dir);

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(CharacterSystem, (rt::Component), MoveMagnitude, Speed, SpeedMultWhileAttack, SpeedAttack,
             TurnSpeed, TargetTag, AttackAnimations, ComboAttackLists, ComboType, PoseHit, PoseIdle, PoseRun,
             IsHero, UseStateMachine, DontDestroy, pushPower)

private:
    const AttackAnimation* CurrentAttack() const; // none: the chain is at its end, or wrong
    void AnimatorProgress();
    void ClipProgress();
    void HitMoment();
    void EndOfStep();
    void SetState(int state);
    void TurnTowards(rt::Vec3 direction);
    void Push() const;

    rt::Vec3 moveDirectionTemp{0};
    rt::Ref<rt::Animator> animator;
    rt::Ref<rt::ClipPlayer> clips;
    bool clipBlow = false; // a blow of the clip player has begun and not ended
    float clipTime = 0;    // seconds into it
};

} // namespace game::rpg
