/*
 * Moves through its states in one direction: flight in, hovering, flight out, then its object is
 * destroyed. OnStart fixes both ends of the first flight, and Fly moves it between them by the
 * timer that all states share. The hero is paid for and revived between hovering and leaving.
 */
#include "hero/drone_controller.hpp"

#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "hero/player_main_character_controller.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(DroneController)

// The direction from the world's origin turns at an even rate, the distance from it changes evenly.
static Vec3 Slerp(Vec3 from, Vec3 to, float part) {
    const float a = glm::length(from), b = glm::length(to);
    if (a < 1e-4f || b < 1e-4f)
        return glm::mix(from, to, part);
    // Rounding can push the product just past 1, where acos gives no number. Equal or opposite
    // directions make the sine almost 0, and dividing by it would blow up, hence the straight
    // line.
    const float angle = std::acos(std::clamp(glm::dot(from / a, to / b), -1.f, 1.f)), sine = std::sin(angle);
    if (sine < 1e-4f)
        return glm::mix(from, to, part);
    // Halfway from (10, 0, 0) to (0, 0, 20) the direction is (0.71, 0, 0.71) and the length 15, so
    // about (10.6, 0, 10.6).
    const Vec3 direction =
        (std::sin((1 - part) * angle) * (from / a) + std::sin(part * angle) * (to / b)) / sine;
    return direction * glm::mix(a, b, part);
}

void DroneController::OnStart() {
    if (PlayerMainCharacterController::Instance)
        target = PlayerMainCharacterController::Instance->object;
    // The end isn't updated later. Without a target both ends are equal, and it waits out the
    // flight on the spot.
    _startPos = object->transform.Position();
    _endPos = target ? target->transform.Position() + offset : _startPos;
}

void DroneController::Enter(DroneState state) {
    // Without the reset, the 3 seconds of flight would already exceed the 1.2 of hovering.
    droneState = state;
    timer = 0;
}

// The call that returns false has put it exactly on the end. A duration of 0 goes straight there,
// without dividing by it.
bool DroneController::Fly(float seconds) {
    const bool flies = timer < seconds;
    object->transform.SetPosition(flies ? Slerp(_startPos, _endPos, timer / seconds) : _endPos);
    if (flies)
        timer += Time().delta;
    return flies;
}

// Paid only now: a game that ends while the drone is on its way has cost nothing.
static void WakeHim() {
    auto* hero = PlayerMainCharacterController::Instance.Get();
    if (!hero || !hero->IsDead())
        return; // he has gone home meanwhile
    const PlayerPrefsExtend::OneCommit together;
    if (PlayerState* hub = PlayerState::Instance.Get())
        hub->SaveReanimator(PlayerState::Reanimator() - 1);
    hero->Reanimate();
}

void DroneController::OnUpdate() {
    switch (droneState) {
    case DroneState::None:
        return;
    case DroneState::MoveToPlayer:
        if (!Fly(translationTime)) {
            if (effect)
                effect->SetActive(true);
            Enter(DroneState::Reanimation);
        }
        if (const Vec3 way =
                target ? target->transform.Position() + offset - object->transform.Position() : Vec3(0);
            glm::length(way) > 0.05f)
            object->transform.SetRotation(LookRotation(way));
        return;
    case DroneState::Reanimation:
        timer += Time().delta;
        if (timer <= reanimationTime)
            return;
        if (effect)
            effect->SetActive(false);
        _startPos = object->transform.Position();
        _endPos = _startPos + offsetOut;
        // The state changes before he wakes, so that whatever his waking sets off finds the drone
        // already leaving.
        Enter(DroneState::MoveFromPlayer);
        WakeHim();
        return;
    case DroneState::MoveFromPlayer:
        if (!Fly(translationOutTime))
            Destroy(object);
    }
}

} // namespace game
