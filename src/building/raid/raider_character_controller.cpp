/*
 * Gives a raider two things to hold and keeps him on his feet. ShowWrecking swaps the gun for the
 * wrecking weapon and back, at the wish of RaiderMovementController; Hit then asks that controller
 * which wall he touches and damages it through BuildingAssistant. Losing health ends in a refill
 * instead of death.
 */
#include "building/raid/raider_character_controller.hpp"

#include "building/building_assistant.hpp"
#include "building/raid/raider_movement_controller.hpp"
#include "effects/floating_text_controller.hpp"
#include "hero/held_weapon.hpp"
#include "hero/i_weapon.hpp"
#include "runtime/animation/animation.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RaiderCharacterController)

void RaiderCharacterController::OnStart() {
    ZozezuriCharacterController::OnStart();
    if (const ItemPtr tool = NewItem(wreckingWeapon))
        wreckingWeaponGO = HoldWeapon(*object, *tool, false, {});
    ShowWrecking(false);
    constexpr float closer = 0.6f; // he wants to see whom he hits
    currentWeaponRange *= closer;
}

void RaiderCharacterController::ShowWrecking(bool wrecks) {
    if (wreckingWeaponGO)
        wreckingWeaponGO->SetActive(wrecks);
    if (weaponGO)
        weaponGO->SetActive(!wrecks);
}

// At 50 or below he gets 50 back at once: 100 less 60 is 40, which becomes 90, while 51 is left as
// it is.
void RaiderCharacterController::Lose(int health) {
    constexpr int low = 50, refill = 50;
    Health -= health;
    if (Health > low)
        return;
    Health += refill;
    FloatingTextController::CreateFloatingText("+" + std::to_string(refill), object->transform);
}

// A way through walls doesn't exist until one falls: no need to look for it in each frame.
float RaiderCharacterController::Refresh() {
    constexpr float often = 0.5f; // seconds
    // The base class still does the refresh; without a path its wait is stretched to at least half
    // a second, and a longer one stays.
    const float wait = ZozezuriCharacterController::Refresh();
    return isPathToPlayerAvailable() ? wait : std::max(wait, often);
}

void RaiderCharacterController::Hit() {
    auto* mover = object->Get<RaiderMovementController>();
    const BuildingController* wall = mover ? mover->Touched() : nullptr;
    if (!wall || !BuildingAssistant::Instance)
        return;
    BuildingAssistant::Instance->BringDamageBuilding(*wall->buildingItem, wreckingDamage);
    if (auto* tool = wreckingWeaponGO ? wreckingWeaponGO->Get<IWeapon>() : nullptr)
        tool->OnHit(true);
    mover->Touched(); // forgets one that fell
}

} // namespace game
