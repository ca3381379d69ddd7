#pragma once

#include "enemies/enemy_movement_controller.hpp"
#include "hero/player_movement_controller.hpp"

namespace game {

class ZozezuriCharacterController;

// How an armed survivor fights: he comes for the hero as soon as a way leads to him, unseen or not, stops
// where his weapon reaches and strikes or shoots as the hero would. Behind something solid he can't be hit,
// and after a while is sought there. When the hero is dead he goes back; one who was revived he has to notice
// as the infected do.
class ZozezuriMovementController : public EnemyMovementController {
public:
    PlayerMovementController::DoubleIntType currentWeaponType;
    bool attacking = false; // a blow or shot is under way: he stands; the end of its clip has to tell
    bool aimed = false;     // the gun is up: its clip goes on firing by itself
    bool lostHim = false;   // since the hero's death: he has to be noticed anew

    bool MoveTo(rt::Vec3 moveToPosition, float stoppingDistance) override;
    void ChangeState(CharacterState newState) override;
    bool MoveToPlayer(float stoppingDistance) override;
    bool SeesHero() const override { return true; }
    void HauntPlayer() override;
    virtual void PerformAttack();
    bool HeroInReach(float more = 0) const; // of the weapon, with nothing between

    void FindTrack(); // of the hero who was revived, or has just come

    void AttackCompleted(); // called by clips, like those below
    void Aim();
    void Aimed() { Aim(); }
    void Relax();

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(ZozezuriMovementController, (EnemyMovementController), AttackCompleted, Aim, Aimed, Relax)

protected:
    rt::Ref<ZozezuriCharacterController> zozezuriController;
    virtual void HeroLost(); // in each frame from his death on, until he is noticed anew

private:
    void ShowSpeed();
    float hidden_ = 0; // seconds for which the hero has been in range and behind something
};

} // namespace game
