#pragma once

#include "core/item_name.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class Object;
}

namespace game {

class BaseCharacterController;
enum class DamageType;

// Whom he would strike at.
struct EnemySight {
    BaseCharacterController* enemy; // none: nobody
    bool near;                      // so that the player should know it
};

// The hero's fight: whom he is after, his way there, and his blows.
class HeroFight : public rt::Component {
public:
    static inline rt::Signal<const EnemySight&> EnemySeen; // each frame, and after each blow of his

    std::vector<std::string> EnemyTag{"Enemy"};
    float targetSearchRange = 7.5f; // metres
    rt::Ref<rt::Object> enemyTarget;
    rt::Ref<BaseCharacterController> enemyTargetCharacterController;

    // What the button asks of him.
    enum class State {
        Rests,
        Coming,       // to the enemy, to strike for as long as the button is held
        ComingForOne, // the button was let go on the way: one blow
        Striking,     // the button is held: blow after blow
        Waiting,      // the button is still held after a kill, and nobody else is after him
    };
    bool AttackFlag() const { return state_ != State::Rests && state_ != State::Waiting; }
    bool IsMovingToAttack() const { return state_ == State::Coming || state_ == State::ComingForOne; }
    bool OnlyStrikesBack() const { return strikesBack_; } // his latest blow was no wish of the player

    void Attack(bool attackFlag, bool disableAuto); // the enemy in reach, else goes there, else the air
    // Whoever else is nearer, until it is dead or the player wants something else; false: it is too far off.
    bool StrikeAt(BaseCharacterController& enemy);
    void StopAttack();        // the button is up
    void StopMovingToEnemy(); // the player wants something else
    void Follow();            // each frame: the enemy that he is on his way to, or has waited for
    void StrikeBack();        // one blow at whoever has struck him, unless he has something else to do
    void StopAll();           // he dies, or is somewhere else
    void GoOn();              // the button is still held: at the enemy, or after it
    void WaitForNext();       // the same, with no enemy left: once he has killed one he stands still

    bool IsSteeredAway() const;
    bool EnemyInReach() const; // from where he stands, with nothing between
    void FindEnemy();
    void DropEnemy();

    // --- called by clips
    void Hit();
    void Shoot();

    void OnCreate() override;
    DESCRIBE(HeroFight, (rt::Component), EnemyTag, Hit, Shoot)

private:
    bool EnemyLives() const;
    bool IsHidden(const BaseCharacterController& enemy) const; // by a wall or a shut door
    bool InReach(const BaseCharacterController& enemy, float leaning = 0) const;
    rt::Vec3 BesideBeams() const;
    bool SeesSomebody() const;
    bool GoesOnAgainst(BaseCharacterController& enemy) const;
    bool IsNear(const BaseCharacterController& enemy) const; // and can be walked to or hit from here
    bool IsFree() const;
    void Arrive();
    void Begin(bool attackFlag, bool disableAuto);
    void Strike(rt::Object* target);
    void StrikeAtEnemy(DamageType type, int damage);

    State state_ = State::Rests;
    bool hasKilled_ = false; // since the button was pressed
    bool strikesBack_ = false;
    double pressedUntil_ = 0; // so long a press out of reach still counts once no key steers him any more
    rt::Vec3 chaseGoal_{0};
    rt::Ref<BaseCharacterController> meant_; // by the player, rather than the nearest
    ItemName toldOfReach_ = kNoItem;         // the weapon that he has wasted shots with
};

} // namespace game
