#pragma once

#include "runtime/scene/world.hpp"

namespace rt {
class NavAgent;
}

namespace game::rpg {

class CharacterSystem;

// What both kinds of leaders do: wander around their place, chase what carries one of their tags, strike it.
class AIController : public rt::Component {
public:
    std::vector<std::string> TargetTag; // none: those of the character
    rt::Ref<rt::Object> ObjectTarget;   // who is chased
    rt::Vec3 PositionTarget{0};         // where he turns and goes to
    rt::Ref<CharacterSystem> character;
    float DistanceAttack = 2; // the character's reach
    float DistanceMoveTo = 5; // metres, within which somebody is noticed and kept
    float TurnSpeed = 10;
    bool BrutalMode = false; // strikes whatever his mood
    bool RushMode = false;   // notices at any distance
    float PatrolRange = 10;

    rt::Vec3 positionTemp{0}; // where he started
    int aiTime = 0;           // frames until his mood may change
    int aiState = 0;          // 0: ready to strike; others wander

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(AIController, (rt::Component), TargetTag, DistanceMoveTo, TurnSpeed, BrutalMode, RushMode,
             PatrolRange)

protected:
    virtual void Walk() = 0;

private:
    void SpendPoint();
    void Turn();
    void Chase(float distance);
    void Search();
    void ChangeMood(int longest);
    void Patrol(int longest);
};

// Goes straight there.
class AICharacterController : public AIController {
public:
    DESCRIBE(AICharacterController, (AIController))

private:
    void Walk() override;
};

// Finds his way around things.
class AINavAgentCharacterController : public AIController {
public:
    float targetChangeTolerance = 1; // metres that the goal may move before a new way is sought
    rt::Vec3 positionTargetTemp{0};
    rt::Ref<rt::NavAgent> agent;

    void OnStart() override;
    DESCRIBE(AINavAgentCharacterController, (AIController), targetChangeTolerance)

private:
    void Walk() override;
};

} // namespace game::rpg
