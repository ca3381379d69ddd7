/*
 * Steers a night guest frame by frame. While it is night and the hero lives, he attacks when he
 * sees the hero and has a way to him; otherwise he walks to a door, strolls between random points
 * near it and after some of them goes on to the next door. By morning, or once the hero has died,
 * he hurries to an exit and is destroyed. The list of doors is taken once at the start, and timers
 * keep fruitless searches from being repeated in each frame.
 */
#include "building/night_guest/additional_controller_night_guests.hpp"

#include "characters/hunted.hpp"
#include "enemies/special_attack_controller.hpp"
#include "locations/visitor.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(AdditionalControllerNightGuests)

void AdditionalControllerNightGuests::OnStart() {
    const Object* parent = object->Parent();
    // The control is looked for among the parents, so a guest must be created below it. Without it
    // he doesn't notice the morning.
    ngScript = parent ? parent->GetInParents<NightGuestsControl>() : nullptr;
    shouldReturnToStart = false;
    // The order matters: FindDoor picks from the list, and the patrol point is drawn around the
    // door it picked.
    doors = NightGuestsControl::FindDoorInBuildings();
    FindDoor();
    FindPointForPatrol();
}

void AdditionalControllerNightGuests::ChangeState(CharacterState newState) {
    // Compared before the base class changes State, so that a second change to Dead doesn't report
    // the death again.
    const bool dies = newState == CharacterState::Dead && State != CharacterState::Dead;
    EnemyMovementController::ChangeState(newState);
    if (dies)
        NightGuestsControl::GuestIsDead();
}

void AdditionalControllerNightGuests::OnUpdate() {
    if (State == CharacterState::Dead)
        return;
    if (animator && navAgent)
        animator->SetFloat("Speed", State == CharacterState::Moving ? glm::length(navAgent->Velocity()) : 0);
    const auto* hero = Hunted::Instance.Get();
    if (!hero || Visitor::IsArriving)
        return;
    const Vec3 here = object->transform.Position();
    // Also read by the character controller's Shoot to decide whether a shot reaches.
    distanceToPlayer = glm::distance(here, hero->object->transform.Position());
    destroyNG = destroyNG || hero->IsDead(); // he doesn't turn back for one who is revived
    if (!destroyNG && !(ngScript && ngScript->IsMorning())) {
        isHunting = true;
        return HauntPlayer();
    }
    ReturnToDeath();
    constexpr float arrived = 2, outOfSight = 20; // metres
    if (glm::distance(here, tmpPathToDestroy) < arrived || distanceToPlayer >= outOfSight)
        Destroy(object);
}

void AdditionalControllerNightGuests::ReturnToDeath() {
    // Zero stands for an exit not chosen yet, so the choice is made once. Without exits the goal
    // stays at the origin.
    if (tmpPathToDestroy == Vec3(0) && ngScript && !ngScript->destroyPoints.empty())
        tmpPathToDestroy = ngScript->destroyPoints.front()->transform.Position();
    StopHunting();
    CloseRangeAttack(false);
    constexpr float inAHurry = 2.5f; // metres a second
    MovingSpeed = inAHurry;
    if (navAgent)
        navAgent->speed = inAHurry;
    MoveTo(tmpPathToDestroy, 0.3f);
}

// --- the hero

void AdditionalControllerNightGuests::HauntPlayer() {
    untilShot_ -= Time().delta;
    untilSearch_ -= Time().delta;
    if (BlowHasEnded())
        ChangeState(CharacterState::Idle);
    // No orders to move are given during the clip; he just keeps turning to the hero.
    if (animator && animator->StateTagIs("Attack"))
        return FaceHero(); // he has raised his weapon: he stands until it is over
    if (SeesHero() && characterController->isPathToPlayerAvailable()) {
        TurnOnTheWay();
        if (distanceToPlayer > CloseAttackRange) {
            CloseRangeAttack(false);
            isPatroling = false;
            TurnSpeed = 10;
            // This branch leaves him at most CloseAttackRange away before any of the attacks below
            // is considered.
            MoveToPlayer(0.1f);
        } else if (untilShot_ <= 0 && distanceToPlayer > ShootRange / 2 && distanceToPlayer < ShootRange &&
                   WalkableLine(object->transform.Position(),
                                Hunted::Instance->object->transform.Position())) {
            // With a ShootRange of 7 this branch needs a distance above 3.5 and below 7, and a
            // walkable line. The wait is set before the attack and holds back this branch alone;
            // the next one doesn't ask for it.
            untilShot_ = shootCD;
            Attack();
        } else if (!WallBeforeHero(CloseAttackRange)) {
            Attack();
        } else { // round the wall
            CloseRangeAttack(false);
            MoveToPlayer(0.1f);
        }
        return;
    }
    CloseRangeAttack(false);
    if (doors.empty()) {
        isPatroling = false;
        TurnSpeed = 10;
        ChangeState(CharacterState::Idle);
    } else if (constexpr float atTheDoor = 5;
               !isPatroling && glm::distance(object->transform.Position(), tmpPathToDoor) > atTheDoor) {
        MoveToDoor(tmpPathToDoor);
    } else {
        // Reached within 5 metres of the door, or anywhere while he is already patrolling, so a
        // far patrol point doesn't send him back to the door.
        Patroling(patrolPoint);
    }
}

void AdditionalControllerNightGuests::Attack() {
    ChangeState(CharacterState::Attacking);
    FaceHero();
    CloseRangeAttack(true);
}

// --- the doors

void AdditionalControllerNightGuests::FindDoor() {
    // Tries each door at most once, beginning after the last one tried: of three doors, 2 is
    // followed by 0. If none is usable, the former goal and the count of rounds stay. With no
    // doors the loop doesn't run, and the remainder by zero isn't reached.
    for (std::size_t tried = 0; tried < doors.size(); ++tried) {
        const Ref<Object> door = doors[doorIndex];
        doorIndex = (doorIndex + 1) % doors.size();
        if (!door || !NearestWalkable(door->transform.Position(), 1))
            continue;
        tmpPathToDoor = door->transform.Position();
        rounds_ = 0;
        return;
    }
}

void AdditionalControllerNightGuests::FindPointForPatrol() {
    if (doors.empty() || untilSearch_ > 0)
        return;
    constexpr int draws = 500;
    constexpr float around = 8, nearest = 2, farthest = 10, middle = 5; // metres
    for (int draw = 0; draw < draws; ++draw) {
        const Vec3 candidate(tmpPathToDoor.x + Random::Float(-around, around), 0,
                             tmpPathToDoor.z + Random::Float(-around, around));
        // The square reaches about 11.3 metres at its corners, so the upper limit of 10 cuts them
        // off. Points close to the origin are refused as well.
        const float way = glm::distance(candidate, tmpPathToDoor);
        if (way < nearest || way > farthest || glm::length(candidate) <= middle ||
            !NearestWalkable(candidate, 0.5f))
            continue;
        patrolPoint = candidate;
        return;
    }
    // All draws failed: the old point stays, and the next search waits a second instead of drawing
    // 500 times in each frame.
    untilSearch_ = 1;
    ChangeState(CharacterState::Idle);
}

void AdditionalControllerNightGuests::MoveToDoor(Vec3 door) {
    const auto ground = NearestWalkable(door, 1);
    if (!ground)
        return;
    const Path way = FindPath(object->transform.Position(), *ground); // it may lie behind the shut door
    // He goes to the last corner of the way, as far as it leads. If even that fails he takes the
    // next door, at most once a second.
    if ((way.corners.empty() || !MoveTo(way.corners.back(), 0.3f)) && untilSearch_ <= 0) {
        untilSearch_ = 1;
        FindDoor();
    }
}

void AdditionalControllerNightGuests::Patroling(Vec3 point) {
    constexpr float seen = 3.5f; // metres
    constexpr int enough = 4;    // points, then he tries the next door
    TurnSpeed = 4;
    const auto ground = NearestWalkable(point, 0.5f);
    // MoveTo stands in the condition because it has to be called in each frame. The point counts
    // as seen within 3.5 metres, or when it can't be walked to.
    if (const bool walks = ground && MoveTo(*ground, 1);
        walks && !(isPatroling && glm::distance(object->transform.Position(), point) < seen)) {
        isPatroling = true;
        return;
    }
    isPatroling = true;
    // The fifth point is one too many: 5 > 4. FindDoor comes before the new draw so that the point
    // lies near the new door, and clearing isPatroling makes HauntPlayer walk there first.
    if (++rounds_ > enough) {
        FindDoor();
        isPatroling = false;
    }
    FindPointForPatrol();
}

} // namespace game
