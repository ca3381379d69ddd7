#pragma once

#include "characters/ragdoll_loader.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
}

namespace game {

inline constexpr int kLayerLimp = 11;                              // the limbs of who has fallen
inline constexpr unsigned kGivesCover = ~rt::LayerBit(kLayerLimp); // however high the dead lie: they don't

// Lets the body of a dying character go limp and tumble.
class RagdollDie : public rt::Component {
public:
    static constexpr float minForce = -40, maxForce = 40;
    rt::Ref<rt::Animator> animator; // none: its own
    rt::Ref<RagdollLoader> loader;  // none: the one below it

    void EnableRagdoll(); // with a random shove
    void DisableRagdoll();
    void DeleteRagdollPhysic(); // it lies still from now on
    // Slower and slower; from nine tenths of it on as soon as it lies still, or after ten seconds.
    rt::Routine DeleteRagdollPhysic(float delay);
    void OnCreate() override;
    DESCRIBE(RagdollDie, (rt::Component), animator, loader, EnableRagdoll, DisableRagdoll,
             (rt::Routine(float))DeleteRagdollPhysic)

private:
    bool Moves() const;
};

} // namespace game
