#pragma once

#include "enemies/boss_fight/boss_fight.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "locations/traps/lazers.hpp"

namespace game {

class DoorObject;

// A mutant's room. Once its door opens, a barrier of lasers sweeps through it to its far end. The door locks
// behind the hero, and only the mutant's death opens it again and calls the barrier back.
class Mutant_Bunker01_Fight : public BossFight {
public:
    rt::Ref<rt::Object> LazersObject; // the barrier; shares an unturned parent with its two end points
    rt::Ref<LazerController> LazerControll;
    rt::Ref<rt::Object> LazerStartObject, LazerStopObject;
    rt::Ref<rt::Object> PlaneTop; // covers the room while nobody is in it

    void StartFight() override;
    void StartLazerMove();
    void DespawnBoss();
    EnemyCharacterController* Boss() const { return bossController.Get(); } // none: not there

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void OnPause(bool paused) override { suspend = paused; }
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(Mutant_Bunker01_Fight, (BossFight), LazersObject, LazerControll, LazerStartObject,
             LazerStopObject, PlaneTop, StartLazerMove, DespawnBoss)

private:
    rt::Routine Watch();
    rt::Routine Sweep(float toX);
    void SweepTo(const rt::Ref<rt::Object>& point);
    void CallLazersBack();
    void ResetRoom();
    void LayHisThingsBefore(const DoorObject& door) const; // those of a hero who fell in there
    void SetTrigger(bool on) const;
    bool IsInside(rt::Vec3 place) const;

    rt::Ref<rt::Object> bossInstance;
    rt::Ref<EnemyCharacterController> bossController;
    bool bossDead = false, suspend = false;
    rt::RoutineHandle watch_, sweep_;
};

// The mutant: whoever has stepped out of its reach when the blow lands takes nothing.
class BossCharacterController : public EnemyCharacterController {
public:
    void Hit() override;
    DESCRIBE(BossCharacterController, (EnemyCharacterController))
};

} // namespace game
