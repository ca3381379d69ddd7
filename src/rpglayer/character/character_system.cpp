/*
 * Runs a character's combos, his stagger after a hit and his animation, and turns wishes to move
 * into turning, motor speed and pose. Attack counts presses in attackStack and starts a step
 * through fightAnimation. OnUpdate follows that step in the state machine or in single clips, has
 * CharacterAttack strike at the hit time, and goes on to the next step near the end. While a hit
 * holds him, Attacking and Moving do nothing.
 */
#include "rpglayer/character/character_system.hpp"

#include "rpglayer/character/character_attack.hpp"
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/items/character_inventory.hpp"
#include "rpglayer/skills/character_skill.hpp"
#include "rpglayer/text_lists.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/format.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(CharacterSystem)

enum { Idle = 0, Run = 1, Striking = 2, Hit = 3, Dead = 5 }; // of the controller's "State"

void CharacterSystem::OnCreate() {
    characterStatus = object->Get<CharacterStatus>();
    characterAttack = object->Get<CharacterAttack>();
    characterInventory = object->Get<CharacterInventory>();
    characterSkill = object->Get<CharacterSkillManager>();
    motor = object->Get<CharacterMotor>();
    animator = object->Get<Animator>();
    clips = object->Get<ClipPlayer>();
}

void CharacterSystem::OnStart() {
    attacking = false;
    speedMoveMult = 1;
    if (!UseStateMachine && clips && clips->Has(PoseIdle))
        clips->CrossFade(PoseIdle, 0.2f);
    if (!DontDestroy)
        return;
    KeepAcrossScenes(*object);
    World::Current().sceneLoaded.Add(*this, [this](Scene&, LoadMode) { OnLevelFinishedLoading(); });
}

void CharacterSystem::OnLevelFinishedLoading() {
    if (!DontDestroy)
        Destroy(object);
}

// --- each frame

void CharacterSystem::OnUpdate() {
    constexpr double forgotten = 0.5; // seconds after a press
    const float dt = Time().delta;
    // After this long without a counted press, the next one is a first press again.
    if (Time().now - attackStackTimeTemp > forgotten)
        attackStack = 0;
    // Found out anew each frame: the progress below sets it while a blow plays, and Moving slows
    // him by it.
    attacking = false;
    if (ComboType >= 0 && static_cast<std::size_t>(ComboType) < ComboAttackLists.size()) {
        comboList = Parts(ComboAttackLists[static_cast<std::size_t>(ComboType)], ',');
        if (UseStateMachine)
            AnimatorProgress();
        else
            ClipProgress();
    }
    // From 0.01 seconds a frame upwards the weight is 1, so a multiplier set by Moving lasts until
    // the next update.
    speedMoveMult = glm::mix(speedMoveMult, 1.f, std::min(1.f, dt * 100));
    if (hited && (frozetime -= dt) <= 0) {
        hited = false;
        if (UseStateMachine)
            SetState(Idle);
        else if (clips && clips->Has(PoseIdle))
            clips->Play(PoseIdle);
    }
}

const AttackAnimation* CharacterSystem::CurrentAttack() const {
    if (attackStep < 0 || static_cast<std::size_t>(attackStep) >= comboList.size())
        return nullptr;
    // The step leads to the animation by way of the list: with "2,0,1", step 0 plays
    // AttackAnimations[2]. An entry that is no number or out of range yields null, and then there
    // is no blow.
    const auto index = ParseInt(comboList[static_cast<std::size_t>(attackStep)]);
    const bool known = index && *index >= 0 && static_cast<std::size_t>(*index) < AttackAnimations.size();
    return known ? &AttackAnimations[static_cast<std::size_t>(*index)] : nullptr;
}

void CharacterSystem::SetState(int state) {
    if (animator)
        animator->SetInt("State", state);
}

void CharacterSystem::AnimatorProgress() {
    if (!animator)
        return;
    // This replaces Striking, so a blow under way gets no further.
    if (IsDead)
        SetState(Dead);
    const AttackAnimation* attack = CurrentAttack();
    if (!attack || animator->GetInt("State") != Striking)
        return;
    animator->speed = SpeedAttack + speedAttack;
    // The state is asked for before the animator has got there; until then its time belongs to
    // another animation.
    if (!animator->StateTagIs("Attack"))
        return;
    attacking = true;
    const float time = animator->NormalisedTime();
    if (time >= attack->AttackTime)
        HitMoment();
    if (time <= 0.9f)
        return;
    animator->Play(animator->State());
    // Has to come before EndOfStep, which may set Striking for the next blow.
    SetState(Idle);
    EndOfStep();
}

void CharacterSystem::ClipProgress() {
    const AttackAnimation* attack = clipBlow && clips ? CurrentAttack() : nullptr;
    if (!attack)
        return;
    const std::string& name = attack->Motion.name.empty() ? attack->AttackName : attack->Motion.name;
    // Another clip has taken over, and the blow's clock stands still meanwhile.
    if (clips->Current() != name)
        return;
    clips->SetSpeed(name, speedAttack + SpeedAttack);
    attacking = true;
    // The clock runs at the clip's speed: at 1.5, a frame of 0.02 seconds adds 0.03. AttackTime is
    // therefore in seconds of the clip here, but a share of the whole length with the state
    // machine.
    clipTime += Time().delta * (speedAttack + SpeedAttack);
    if (clipTime >= attack->AttackTime)
        HitMoment();
    if (clipTime < clips->Length(name) * 0.9f)
        return;
    // Cleared before EndOfStep, or fightAnimation would take the old blow for a running one and
    // not start the next.
    clipBlow = false;
    clips->Stop();
    EndOfStep();
}

void CharacterSystem::HitMoment() {
    // Reached in each frame after the hit time; the flag lets the first one through.
    if (!std::exchange(diddamaged, true) && characterAttack)
        characterAttack->DoAttack();
}

void CharacterSystem::EndOfStep() {
    diddamaged = attacking = false;
    // After the first of three steps, a count of 2 starts the second at once. With a count of 1
    // the step waits at the second for another press. Past the last step the combo begins again at
    // 0.
    ++attackStep;
    if (attackStack >= 2)
        fightAnimation();
    else if (static_cast<std::size_t>(attackStep) >= comboList.size())
        resetCombo();
    if (characterAttack)
        characterAttack->StartDamage();
}

// --- blows

void CharacterSystem::FaceTarget() {
    if (motor && glm::length(motor->Velocity()) > 0.1f)
        return; // he strikes where he goes
    // Begins as the weapon's reach and shrinks with each nearer target, so the nearest one wins;
    // without a status nobody is in reach.
    float best = characterStatus ? characterStatus->PrimaryWeaponDistance : 0;
    Vec3 towards(0);
    for (const std::string& tag : TargetTag)
        for (const Object* other : FindTagged(tag)) {
            Vec3 way = other->transform.Position() - object->transform.Position();
            // Levelled, so that he turns without tilting and height doesn't count as distance.
            way.y = 0;
            const float distance = glm::length(way);
            if (other == object || distance > best || distance < 0.01f)
                continue;
            best = distance;
            towards = way;
        }
    if (towards != Vec3(0))
        object->transform.SetRotation(LookRotation(towards));
}

void CharacterSystem::Attack() {
    Attacking(object->transform.Position(), object->transform.Rotation());
}

// A second press, neither too fast nor too late, makes the next blow follow this one.
void CharacterSystem::Attacking(Vec3 position, Quat rotation) {
    if (hited)
        return;
    const double since = Time().now - attackStackTimeTemp;
    // Presses within 0.2 seconds of the last counted one don't raise the count, so hammering the
    // button doesn't chain blows.
    if (attackStack <= 0) {
        attackStack = 1;
        attackStackTimeTemp = Time().now;
    } else if (since > 0.2 && since < 1) {
        ++attackStack;
        attackStackTimeTemp = Time().now;
    }
    UpdateTransform(position, rotation);
    fightAnimation();
}

void CharacterSystem::fightAnimation() {
    // The list is filled by OnUpdate; before that an attack has nothing to play.
    if (comboList.empty())
        return;
    if (static_cast<std::size_t>(attackStep) >= comboList.size())
        resetCombo();
    const AttackAnimation* attack = CurrentAttack();
    if (!attack || !characterAttack)
        return;
    const bool running = UseStateMachine ? animator && animator->GetInt("State") == Striking : clipBlow;
    // EndOfStep never ran for that blow. With the flag left set, the new one would play without
    // striking.
    if (!running && diddamaged) { // the last blow was broken off by a hit
        diddamaged = false;
        characterAttack->StartDamage();
    }
    if (UseStateMachine) {
        SetState(Striking);
        if (animator && animator->Has("Step"))
            animator->SetInt("Step", static_cast<int>(attack - AttackAnimations.data()));
        return;
    }
    const std::string& name = attack->Motion.name.empty() ? attack->AttackName : attack->Motion.name;
    // A press during a blow doesn't start its clip over.
    if (clipBlow || !clips || !clips->Has(name))
        return;
    clips->Play(name);
    clipBlow = true;
    clipTime = 0;
}

void CharacterSystem::resetCombo() {
    attackStep = attackStack = 0;
    attacking = false;
}

void CharacterSystem::GotHit(float time) {
    if (IsHero)
        return;
    if (UseStateMachine)
        SetState(Hit);
    else if (clips && clips->Has(PoseHit))
        clips->Play(PoseHit);
    clipBlow = false;
    // The time is in frames: 1 holds him for about as long as the current frame lasts.
    frozetime = Time().delta * time;
    hited = true;
}

// --- steps

void CharacterSystem::UpdateTransform(Vec3 position, Quat rotation) {
    object->transform.SetPosition(position);
    object->transform.SetRotation(rotation);
}

void CharacterSystem::TurnTowards(Vec3 direction) {
    const Quat wanted = LookRotation(direction);
    // With a TurnSpeed of 10, a frame of 0.02 seconds covers a fifth of the angle that is left;
    // the limit of 1 prevents turning too far on slow frames.
    object->transform.SetRotation(
        glm::slerp(object->transform.Rotation(), wanted, std::min(1.f, Time().delta * TurnSpeed)));
}

void CharacterSystem::Moving(Vec3 dir, float mult) {
    if (hited)
        return;
    speedMoveMult = attacking ? SpeedMultWhileAttack * mult : mult;
    SetMoveDirection(dir);
}

void CharacterSystem::SetMoveDirection(Vec3 dir) {
    Vec3 way = dir * speedMoveMult;
    if (glm::length(way) > 0.1f)
        TurnTowards(way);
    // For a way of length 1 the factor is 10 straight ahead, 5 sideways and 0 backwards.
    way *= Speed * (glm::dot(object->transform.Forward(), way) + 1) * 5; // slow until he faces it
    moveDirectionTemp = way;
    if (!motor)
        return;
    motor->Move(way);
    Push();
    AnimationMove(glm::length(motor->Velocity()) * 0.1f);
}

void CharacterSystem::MoveToPosition(Vec3 position, float speedMult, float magnitude) {
    Vec3 way = position - object->transform.Position();
    way.y = 0;
    if (const float left = glm::length(way); left > 0.1f) {
        // What is left serves as the cap, so a slow frame doesn't carry him past the place.
        if (motor)
            motor->Move(way / left * Speed * speedMoveMult * 10.f * speedMult, left);
        TurnTowards(way);
        Push();
    } else if (motor) {
        motor->Stop();
    }
    magnitudeTemp = magnitude;
    AnimationMove(magnitude * 0.1f);
}

void CharacterSystem::MoveToPositionRotation(Vec3 position, Quat newRotation, float speedMult,
                                             float magnitude) {
    const Vec3 way = position - object->transform.Position();
    const float left = glm::length(way);
    if (motor && left > 0.1f)
        motor->Move(way / left * Speed * speedMoveMult * 10.f * speedMult, left);
    else if (motor)
        motor->Stop();
    magnitudeTemp = magnitude;
    UpdateTransform(position, newRotation);
    AnimationMove(magnitude * 0.1f);
}

void CharacterSystem::AnimationMove(float magnitude) {
    const bool runs = magnitude > MoveMagnitude;
    // The legs speed up from a magnitude of 0.5: 0.8 gives a pace of 1.6, while anything below
    // stays at 1.
    const float pace = std::max(2 * magnitude, 1.f);
    if (UseStateMachine) {
        // A blow keeps its pose and speed while he moves.
        if (!animator || animator->GetInt("State") == Striking)
            return;
        SetState(runs ? Run : Idle);
        if (runs) {
            attacking = false;
            animator->speed = pace;
        }
        return;
    }
    const std::string& pose = runs ? PoseRun : PoseIdle;
    if (clipBlow || !clips || !clips->Has(pose))
        return;
    if (runs)
        clips->SetSpeed(pose, pace);
    // Fading anew in each frame would hold the pose at its beginning.
    if (clips->Current() != pose || !clips->Playing())
        clips->CrossFade(pose, 0.2f);
}

// Loose things in his way are shoved along.
void CharacterSystem::Push() const {
    if (motor->Velocity() == Vec3(0))
        return;
    const Vec3 ahead = object->transform.Forward();
    // The sphere's lowest point is 0.2 above his feet, which leaves out the floor he stands on.
    for (const Collider* touched :
         OverlapSphere(object->transform.Position() + ahead * 0.3f + kUp * 0.6f, 0.4f)) {
        Body* body = touched->trigger ? nullptr : touched->object->GetInParents<Body>();
        // The velocity is replaced, not added to, so contact over many frames doesn't build it up.
        if (body && !body->kinematic && body->object != object)
            body->SetVelocity(ahead * pushPower);
    }
}

} // namespace game::rpg
