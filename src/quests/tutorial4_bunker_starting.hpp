#pragma once

#include "runtime/scene/ref.hpp"

namespace game {

enum class CharacterState;

// The first steps in the start bunker. None is made yet, so callers ask first whether there is one.
class Tutorial4BunkerStarting {
public:
    static inline rt::Ref<Tutorial4BunkerStarting> Instance;
    virtual ~Tutorial4BunkerStarting() = default;

    virtual void ClickOnItem(int item) = 0; // chosen in the bag
    virtual void ClickOnUse() = 0;
    virtual void TakeMedecine() = 0;
    virtual void EnemyDied() = 0;

    virtual void DistanceToEnemy(float dist, CharacterState mobState) = 0; // of the one he would attack

    virtual void AttackButtonPressed() = 0; // on the HUD, like the others below
    virtual void InteractButtonPressed() = 0;
    virtual void SneakButtonPressed() = 0;
    virtual void BagButtonPressed() = 0;
};

} // namespace game
