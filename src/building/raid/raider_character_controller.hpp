#pragma once

#include "enemies/survivors/zozezuri_character_controller.hpp"

namespace game {

// One of the armed raiders who come to the hero's home. Nothing kills them: they go when he is dead.
class RaiderCharacterController : public ZozezuriCharacterController {
public:
    static constexpr float wreckingDamage = 50; // durability that a swing takes
    ItemName wreckingWeapon = kNoItem;          // what he hacks through walls with

    void ActivateWreckingWeapon() { ShowWrecking(true); } // in place of his gun
    void DeactivateWreckingWeapon() { ShowWrecking(false); }

    void Die() override {}
    void SetStartHealth() override { Health = StartHealth; }
    void Hit() override; // with the wrecking weapon
    void OnStart() override;
    DESCRIBE(RaiderCharacterController, (ZozezuriCharacterController), wreckingWeapon)

protected:
    void Lose(int health) override;
    float Refresh() override;

private:
    void ShowWrecking(bool wrecks);
    rt::Ref<rt::Object> wreckingWeaponGO;
};

} // namespace game
