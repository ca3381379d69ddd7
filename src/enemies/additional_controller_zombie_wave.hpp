#pragma once

#include "core/hook.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// Leads one of the daily horde across the base: it strikes at whatever built thing it touches, turns on the
// hero when he is near, also when walls stand between, and goes when it has reached the other side.
class AdditionalControllerZombieWave : public EnemyMovementController {
public:
    // Damages what the player has built, which ones above know; false: that can't be hurt.
    static inline Hook<bool(rt::Object& part, float damage)> HitOnWall;
    static constexpr float wallDamage = 7, wallBlowEvery = 1.5f; // durability; seconds

    bool isPlayer = false; // it touches the hero

    bool triggered() const { return !touched_.empty(); } // by something built
    void MovingZombies(rt::Vec3 target);
    void DestroyEnemies();

    void ChangeState(CharacterState newState) override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(AdditionalControllerZombieWave, (EnemyMovementController), isPlayer)

private:
    void CollideWithWall();
    void WalkStraight(rt::Vec3 goal, rt::Vec3 way); // there, through what is built between
    bool GoesRound(rt::Vec3 goal);

    rt::Vec3 _curentPos{0}; // where it goes; zero: nowhere
    rt::Vec3 heading_{0};   // once the target is known to be walkable
    float tmpSpeed = 1;     // metres a second
    std::vector<rt::Ref<rt::Object>> touched_;
    float untilBlow_ = 0;

    rt::Vec3 aside_{0};    // for a moment, where the way round is blocked too
    rt::Vec3 lookedAt_{0}; // where it was when it last looked whether it gets on
    float untilLook_ = 1.5f, untilStraight_ = 0, detour_ = 2; // seconds
};

} // namespace game
