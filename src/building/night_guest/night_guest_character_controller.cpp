#include "building/night_guest/night_guest_character_controller.hpp"

#include "building/night_guest/additional_controller_night_guests.hpp"
#include "hero/held_weapon.hpp"
#include "hero/i_weapon.hpp"
#include "hero/player_movement_controller.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"
#include "runtime/animation/animation.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(NightGuestCharacterController)

void NightGuestCharacterController::OnStart() {
    EnemyCharacterController::OnStart();
    const ItemPtr held = weapon == kNoItem ? nullptr : NewItem(weapon);
    if (!held)
        return;
    const StatDecorator* type = held->definition.FindStat(StatNames::WeaponType);
    const auto grip = PlayerMovementController::ParseWeaponType(type ? type->value : "");
    weaponGO_ = HoldWeapon(*object, *held, grip.Shoots(), {});
    if (animator) {
        animator->SetInt(BaseMovementController::iWeaponAnimatorName, grip.FirstType);
        animator->SetInt(BaseMovementController::iWeaponRightAnimatorName, grip.SecondType);
    }
}

// Whoever got behind something while the gun was raised is safe.
void NightGuestCharacterController::Shoot() {
    const auto* mover = object->Get<AdditionalControllerNightGuests>();
    if (!CanStrike() || !mover)
        return;
    FireAtHero(*object, weaponGO_.Get());
    if (mover->distanceToPlayer <= mover->ShootRange && !mover->WallBeforeHero(mover->ShootRange))
        Strike(HitDamage);
}

// A way through shut doors doesn't exist until one opens: no need to look for it in each frame.
float NightGuestCharacterController::Refresh() {
    constexpr float often = 0.5f; // seconds
    const float wait = EnemyCharacterController::Refresh();
    return isPathToPlayerAvailable() ? wait : std::max(wait, often);
}

} // namespace game
