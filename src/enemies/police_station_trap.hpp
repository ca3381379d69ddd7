#pragma once

#include "enemies/spawn_controller.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"

namespace game {

class BaseMovementController;

// Bars across a doorway. Its clips slide them and say when the way is free.
class BarredDoor : public rt::Component {
public:
    rt::Ref<rt::Object> Way; // stands in the way while it is shut

    void Shut() { Way->SetActive(true); }
    void Free() { Way->SetActive(false); }
    DESCRIBE(BarredDoor, (rt::Component), Way, Shut, Free)
};

// Whoever steps in is shut up, and an alarm calls the infected together before the bars. When they open
// again, so does the armoury. Once a visit.
class PoliceStationTrap : public rt::Component {
public:
    std::vector<rt::Ref<rt::Object>> SpawnPoints; // each with a SpawnController
    std::vector<rt::Ref<rt::Object>> DestinationPoints;
    std::vector<rt::Ref<rt::Animator>> CellDoors;
    rt::Ref<rt::Object> ArmoryDoor;
    unsigned TrapWaitTime = 20; // seconds
    rt::Ref<rt::Object> SpawnBlueprintPosition, TrapLight;
    std::vector<rt::Ref<rt::Object>> Blueprints; // one of them lies in the armoury
    rt::Ref<rt::AudioSource> TrapSound;

    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(PoliceStationTrap, (rt::Component), SpawnPoints, DestinationPoints, CellDoors, ArmoryDoor,
             TrapWaitTime, SpawnBlueprintPosition, TrapLight, Blueprints, TrapSound)

private:
    void Alarm(bool on);
    void MoveEnemies();
    void Release();

    bool isTriggered = false;
    std::vector<rt::Ref<BaseMovementController>> enemyControllers;
};

} // namespace game
