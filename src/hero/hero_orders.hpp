#pragma once

namespace game {

// What the player's buttons ask of the hero. A component beside his controller implements it.
class HeroOrders {
public:
    virtual ~HeroOrders() = default;

    virtual void Attack(bool attackFlag, bool disableAuto) = 0;
    virtual void StopAttack() = 0;
    virtual void Interact() = 0;
    virtual void StopInteract() = 0;
    virtual void Auto() = 0;  // on and off
    virtual void Sneak() = 0; // on and off
    virtual bool IsDead() const = 0;
};

} // namespace game
