/*
 * Leads a character frame by frame: OnUpdate() turns him to PositionTarget, lets Chase() or
 * Search() choose a new goal, and then has Walk() of the derived class move him there. Chase()
 * runs while there is an ObjectTarget, Search() looks for one and wanders meanwhile. Both share
 * aiState and aiTime, the mood and its countdown.
 */
#include "rpglayer/enemies/ai_character_controller.hpp"

#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/skills/character_skill.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"

#include <algorithm>
#include <limits>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(AICharacterController)
REGISTER_COMPONENT(AINavAgentCharacterController)

// Marks a character that leads himself.
class AIInstance : public Component {
public:
    DESCRIBE(AIInstance, (Component))
};
REGISTER_COMPONENT(AIInstance)

void AIController::OnStart() {
    character = object->Get<CharacterSystem>();
    positionTemp = PositionTarget = object->transform.Position();
    if (character && !TargetTag.empty())
        character->TargetTag = TargetTag;
}

void AIController::OnUpdate() {
    if (!character || Time().scale <= 0)
        return;
    SpendPoint();
    // Read anew in each frame, since CharacterInventory changes this distance with the weapon
    // worn.
    if (const auto* status = object->Get<CharacterStatus>())
        DistanceAttack = status->PrimaryWeaponDistance;
    const float distance = glm::distance(object->transform.Position(), PositionTarget);
    Turn();
    if (ObjectTarget)
        Chase(distance);
    else
        Search();
    Walk();
}

void AIController::SpendPoint() {
    auto* status = object->Get<CharacterStatus>();
    if (!status || status->StatusPoint <= 0)
        return;
    ++(Random::Int(0, 2) == 1 ? status->AGI : status->STR);
    --status->StatusPoint;
}

void AIController::Turn() {
    Vec3 way = PositionTarget - object->transform.Position();
    // Height is left out so that he stays upright when the goal lies above or below him.
    way.y = 0;
    if (glm::length(way) < 0.01f)
        return;
    const float part = std::min(1.f, TurnSpeed * static_cast<float>(Time().now));
    object->transform.SetRotation(glm::slerp(object->transform.Rotation(), LookRotation(way), part));
}

void AIController::Chase(float distance) {
    PositionTarget = ObjectTarget->transform.Position();
    ChangeMood(100);
    if (distance <= DistanceAttack) {
        // He strikes in mood 0 only, unless BrutalMode is set; in another mood he keeps his goal
        // and waits for ChangeMood() to draw again.
        if (aiState != 0 && !BrutalMode)
            return;
        character->Attack();
        auto* skills = Random::Int(0, 100) > 80 ? object->Get<CharacterSkillBase>() : nullptr;
        if (skills)
            skills->DeployWithAttacking();
    } else if (distance <= DistanceMoveTo) {
        Turn();
    } else {
        // The next frame searches again. In another mood than 0 PositionTarget stays where the
        // target was last seen, so he still goes there.
        ObjectTarget = nullptr;
        if (aiState == 0)
            Patrol(500);
    }
}

void AIController::Search() {
    float best = std::numeric_limits<float>::max();
    for (const std::string& tag : character->TargetTag)
        for (Object* other : FindTagged(tag)) {
            const float distance = glm::distance(other->transform.Position(), object->transform.Position());
            // Skips himself and whoever is farther than the best so far. The larger of the two
            // distances counts, so a reach of 8 notices somebody at 7 even if DistanceMoveTo is 5.
            if (other == object || distance > best ||
                (distance > std::max(DistanceMoveTo, DistanceAttack) && !RushMode))
                continue;
            ObjectTarget = other;
            best = distance;
        }
    // Without a target mood 0 has nobody to strike, so it means a new place to wander to.
    if (aiState == 0)
        Patrol(200);
    ChangeMood(200);
}

void AIController::ChangeMood(int longest) {
    // Counts calls: an aiTime of 10 lets ten calls pass, and the eleventh draws a new mood.
    if (aiTime-- > 0)
        return;
    aiState = Random::Int(0, 4);
    aiTime = Random::Int(10, longest);
}

void AIController::Patrol(int longest) {
    aiState = 1;
    aiTime = Random::Int(10, longest);
    const float x = Random::Float(-PatrolRange, PatrolRange), z = Random::Float(-PatrolRange, PatrolRange);
    // Measured from the start and not from where he stands, so that repeated walks do not carry
    // him farther and farther away.
    PositionTarget = positionTemp + Vec3(x, 0, z);
}

void AICharacterController::Walk() {
    if (glm::distance(object->transform.Position(), PositionTarget) <= DistanceAttack) {
        if (character->motor)
            character->motor->Stop();
        character->AnimationMove(0); // else he goes on running on the spot
        return;
    }
    const float speed = character->motor ? glm::length(character->motor->Velocity()) : 0;
    character->MoveToPosition(PositionTarget, 1, speed);
}

void AINavAgentCharacterController::OnStart() {
    AIController::OnStart();
    agent = object->GetInChildren<NavAgent>();
}

void AINavAgentCharacterController::Walk() {
    if (!agent)
        return;
    // Compared with the goal last handed to the agent, so small steps add up: a goal moving 0.3
    // metres a frame in one direction is sent again at the fourth step, at 1.2.
    if (glm::distance(PositionTarget, positionTargetTemp) > targetChangeTolerance) {
        positionTargetTemp = PositionTarget;
        agent->SetDestination(PositionTarget);
    }
    const float speed = character->motor ? glm::length(character->motor->Velocity()) : 0;
    // The agent only gives a direction here; added to his own position it becomes a point ahead,
    // towards which the character moves himself.
    character->MoveToPosition(object->transform.Position() + agent->DesiredVelocity(), 1, speed);
}

} // namespace game::rpg
