#pragma once

#include "characters/hunter.hpp"
#include "runtime/navigation/path.hpp"
#include "runtime/scene/component.hpp"

#include <limits>

namespace rt {
class Animator;
class NavAgent;
class NavObstacle;
} // namespace rt

namespace game {

struct DamageInfo;
class BaseMovementController;
class ResourceController;

// Base of the hero and of all that can be hurt or killed.
class BaseCharacterController : public rt::Component {
public:
    static constexpr float kUnreachable = std::numeric_limits<float>::max();

    rt::Vec3 StartPosition{0}; // zero: where it stands; a saver may set another place
    rt::Signal<> OnDeath;      // the dying one still stands in the location's list
    static inline rt::Signal<BaseCharacterController&> Started; // one more is there
    bool startUpdateHealth = true;                              // begins with full health
    int StartHealth = 100;                                      // full health
    int Health = 0;                                             //
    int currHP = 0;                                             // health last shown to the player
    int TotalDealtDamage = 0;                                   // to the hero, before his armour
    int TotalDealtPassedDamage = 0;                             // and what got through
    int TakenDamageFromHit = 0;                                 // by blows
    float DistanceToPlayer = kUnreachable;                      // metres of way to the hero
    Hunter hunter;                                              // whoever can be after the hero counts here

    virtual std::string Name() const;
    virtual void SetName(const std::string& name);
    virtual BaseMovementController* MovementController();
    virtual int TakeDamage(const DamageInfo& damageInfo); // what got through
    virtual bool IsDead() const;
    virtual void Die() { OnDeathEvent(); }
    virtual void SetStartHealth() {}
    virtual void Shoot() {} // clips call these at the moment of the shot or blow
    virtual void Hit() {}
    virtual bool isPathToPlayerAvailable() const { return pathToPlayer_.status == rt::PathStatus::Complete; }
    // Keep DistanceToPlayer fresh until the character is dead, for one that walks and one that never does.
    virtual rt::Routine CalculateDistanceToPlayer();
    virtual rt::Routine StationaryCalculateDistanceToPlayer();

    void OnDeathEvent() { OnDeath(); }
    void SetHealth(int value); // before the start it replaces full health
    ResourceController* GetResourceController();
    const rt::Path& PathToPlayer() const { return pathToPlayer_; }
    static float GetPathLengths(const rt::Path& path) { return path.Length(); } // kUnreachable: no way
    bool IsAnimatorContains(std::string_view parameter) const;

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(BaseCharacterController, (rt::Component), StartPosition, startUpdateHealth, StartHealth, Die,
             Shoot, Hit)

protected:
    void StopDead(); // its mover knows from now on that it is dead
    rt::Ref<rt::NavAgent> navAgent;
    rt::Ref<rt::NavObstacle> navObstacle;
    rt::Ref<rt::Animator> animator;

    // The way to the hero.
    virtual float Refresh(); // seconds until the next time; 0: the next frame
    bool TakeFirstWay();
    void FollowFresh(rt::Vec3 goal); // finds the way anew when the last one no longer serves
    float Follow(rt::Path path);
    rt::Path WayTo(rt::Vec3 goal) const;
    rt::Path scouted_; // found in one round, made known in the next
    float wayLength_ = 0;

private:
    float RefreshStationary();
    rt::Ref<ResourceController> resourceController_;
    rt::Ref<BaseMovementController> movementController_;
    rt::Path pathToPlayer_;
    bool firstWayTaken_ = false;
};

} // namespace game
