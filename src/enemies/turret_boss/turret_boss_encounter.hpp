#pragma once

#include "enemies/turret_boss/turret_boss_character_controller.hpp"

namespace game {

class EnemyMovementController;

// The ground before the turret boss. Once the battle is unlocked, the hero's first step onto it shows how the
// turret rises, and begins the battle. Nobody strikes at him meanwhile.
class TurretBossEncounter : public rt::Component {
public:
    rt::Ref<TurretBossCharacterController> Boss; // none: the one of the scene
    rt::Ref<rt::Object> MainCamera, Canvas;      // the second is the HUD, hidden meanwhile

    bool Showing() const { return showing_; }

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(TurretBossEncounter, (rt::Component), Boss, MainCamera, Canvas)

private:
    rt::Routine Show();
    void ShowHud(bool shown);
    void HoldInfected();
    void GiveBack(); // camera, HUD and the infected

    bool StartBattle = false, BossDead = false;
    bool shown_ = false, showing_ = false;
    rt::RoutineHandle battleEncounter;
    rt::Vec3 from_{0}, to_{0};   // the camera's way
    float part_ = 0, speed_ = 0; // of that way; parts a second
    std::vector<rt::Ref<EnemyMovementController>> held_;
};

} // namespace game
