#pragma once

namespace game {

// A weapon's model in a hand.
class IWeapon {
public:
    virtual ~IWeapon() = default;
    virtual void OnHit(bool enemyWasAttacked) = 0;
    virtual void OnSweep() = 0;
    virtual void OnAim() = 0;
    virtual void OnRelax() = 0;
};

} // namespace game
