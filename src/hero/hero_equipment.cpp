/*
 * Keeps the hero's fighting and moving numbers in step with the weapon he holds and the stats of
 * his inventory player. Changes arrive in two ways: FollowPlayer subscribes to the stats once,
 * while FollowEquipment compares the held weapon with the last one it saw and runs OnWeaponSwitch
 * when they differ. The switch ends a blow under way, reads speed, range and damage, settles the
 * weapon type and then replaces the model in his hand. ChangeDurabilityWeapon wears the weapon by
 * one step and turns to the skillbar for a spare when it breaks.
 */
#include "core/item_names.hpp"
#include "hero/hero_armour.hpp"
#include "hero/hero_tools.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/equippable_inventory_item.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/player.hpp"
#include "runtime/animation/animation.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

namespace {

// Without a player or without the stat this is 0, so a missing stat reads the same as one that
// stands at 0.
float Value(const char* stat) {
    InventoryPlayer* player = PlayerManager::currentInventory();
    const Stat* found = player ? player->stats.Get(stat) : nullptr;
    return found ? found->currentValue() : 0;
}

// What the weapon says, else what the player has by himself.
float Value(const InventoryItemBase* weapon, const char* stat) {
    const StatDecorator* own = weapon ? weapon->definition.FindStat(stat) : nullptr;
    return own ? own->floatValue() : Value(stat);
}

} // namespace

// Without a player the flag stays down, so a later call can still succeed. Once it has, further
// calls return at once and nothing is subscribed twice.
void PlayerMainCharacterController::FollowPlayer() {
    InventoryPlayer* player = PlayerManager::currentInventory();
    if (followsPlayer_ || !player)
        return;
    followsPlayer_ = true;
    using Handler = void (PlayerMainCharacterController::*)();
    const std::pair<const char*, Handler> handlers[]{
        {StatNames::Speed, &PlayerMainCharacterController::StatSpeedChanged},
        {StatNames::SpeedAccelerator, &PlayerMainCharacterController::StatSpeedChanged},
        {StatNames::DamageColdWeapons, &PlayerMainCharacterController::StatMeleeDamageChanged},
        {StatNames::ResistanceDamage, &PlayerMainCharacterController::StatResistanceChanged},
    };
    // The handler runs even if the stat is missing: it then reads 0 and sets the neutral value,
    // such as a melee factor of 1.
    for (const auto& [name, handler] : handlers) {
        if (Stat* stat = player->stats.Get(name))
            stat->OnValueChanged.Add(*this, [this, call = handler](Stat&) { (this->*call)(); });
        (this->*handler)();
    }
    using LastingHandler = void (PlayerMainCharacterController::*)(float);
    const std::pair<const char*, LastingHandler> lasting[]{
        {StatNames::HealthRegenerator, &PlayerMainCharacterController::StatHealthRegeneratorChanged},
        {StatNames::InvisibleGenom, &PlayerMainCharacterController::StatInvisibleGenomChanged}};
    // These handlers are given the value itself, so without the stat they are not run at all.
    for (const auto& [name, handler] : lasting)
        if (Stat* stat = player->stats.Get(name)) {
            stat->OnValueChanged.Add(
                *this, [this, call = handler](Stat& changed) { (this->*call)(changed.currentValue()); });
            (this->*handler)(stat->currentValue());
        }
    if (player->skillbarCollection)
        player->skillbarCollection->OnRepaint.Add(*this, [this](std::uint32_t) { PocketChange(); });
    if (Stat* health = player->stats.Get(StatNames::HP)) {
        health->OnValueChanged.Add(*this, [this](Stat& changed) { StatHPChanged(changed); });
        StatHPChanged(*health);
    }
    PocketChange();
}

void PlayerMainCharacterController::FollowEquipment() {
    const ItemPtr weapon = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    // The flag lets the first call through even with bare hands, when a null weapon would look
    // like no change.
    if (weaponRead_ && weapon == weapon_)
        return;
    weaponRead_ = true;
    weapon_ = weapon;
    OnWeaponSwitch();
}

// --- the weapon

void PlayerMainCharacterController::OnWeaponSwitch() {
    PlayerMovementController& movement = Movement();
    attackPrepare_ = false;
    animator->SetBool("AttackPrepare", false);
    // A blow begun with the old weapon is marked as struck and its animation ended before the new
    // numbers apply.
    if (movement.State == CharacterState::Attacking) {
        movement.hitPerformed = true;
        animator->SetBool("Attacking", false);
    }
    ResetAttackTriggers();

    const ItemPtr weapon = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    const StatDecorator* type = weapon ? weapon->definition.FindStat(StatNames::WeaponType) : nullptr;
    currentWeaponAnimation = PlayerMovementController::ParseWeaponType(type ? type->value : "");
    const int first = currentWeaponAnimation.FirstType;
    currentWeaponID = weapon ? weapon->ID() : kNoItem;
    if (weapon) {
        // A stat that the weapon lacks falls back to the player's own. Damage loses its fraction:
        // 12.7 becomes 12.
        currentAttackSpeed = Value(weapon.get(), StatNames::AttackSpeed);
        currentWeaponRange = Value(weapon.get(), StatNames::AttackRange);
        currentWeaponDamage = static_cast<int>(Value(weapon.get(), StatNames::Attack));
    } else { // bare hands
        currentAttackSpeed = 1.2f;
        currentWeaponDamage = 9;
        currentWeaponRange = 1.25f;
    }
    animator->SetFloat("AttackSpeed", currentAttackSpeed);
    movement.SetWeapon(first, currentWeaponAnimation.SecondType,
                       movement.State != CharacterState::Interacting);
    // Brass knuckles are no model in the hand, but a weapon all the same.
    const bool knuckles = weapon && weapon->ID() == ItemName::Weapons_BrassKnuckles;
    // Must be settled before TakeInHand, which hands it on to HoldWeapon. Shooting is asked first,
    // so a weapon that shoots is never taken for melee.
    currentWeaponType = currentWeaponAnimation.Shoots() ? WeaponType::Range
                        : first >= 0 || knuckles        ? WeaponType::Melee
                                                        : WeaponType::Unarmed;
    TakeInHand(first >= 0 ? weapon.get() : nullptr);
    WeaponChanged();
}

void PlayerMainCharacterController::TakeInHand(const InventoryItemBase* weapon) {
    // The old model goes in any case, so a null weapon simply empties the hand.
    Destroy(currentWeaponGO.Get());
    currentWeaponGO = nullptr;
    if (weapon)
        currentWeaponGO = HoldWeapon(*object, *weapon, currentWeaponType == WeaponType::Range, WeaponModels);
    if (!currentWeaponGO)
        return;
    currentWeaponGO->SetActive(!Tools().Shown());
    if (IsInvisibleGenomActive)
        ShowVisibility();
}

void PlayerMainCharacterController::ChangeDurabilityWeapon() {
    const ItemPtr weapon = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    if (!weapon)
        return;
    // Durability is read as wear that grows towards the maximum: with a maximum of 50, 49 makes
    // this the last step and 48 does not. It has to be worked out before ChangeDurability alters
    // the item.
    const bool lastStep = weapon->definition.FindStat(StatNames::Durability) &&
                          weapon->durability + 1 >= weapon->MaxDurability();
    weapon->ChangeDurability(-1);
    if (lastStep) {
        OnActiveWeaponBreak();
        ReplaceFromPocket();
    }
    WeaponChanged();
    // Asked again, because after a break the hand may hold the spare or nothing.
    const ItemPtr held = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    if (held)
        HeroArmour::GearWore({EquipmentName::Weapon, held->DurabilityPercentage(), "Player"});
}

void PlayerMainCharacterController::ReplaceFromPocket() {
    InventoryPlayer* player = PlayerManager::currentInventory();
    // The spare need not be a weapon: its own equipment type decides which slot it goes to.
    const ItemPtr spare = InventoryManager::GetCurrentSkillbarItem();
    if (!player || !player->characterUI || !spare || !spare->definition.equipmentType)
        return;
    const auto& slots = player->characterUI->equippableSlots;
    // Runs from the last slot to the first and compares just the first type of each. The index is
    // lowered inside the test, so slot 0 is still visited and an empty list ends at once.
    for (std::size_t i = slots.size(); i-- > 0;)
        if (!slots[i].equipmentTypes.empty() &&
            slots[i].equipmentTypes.front() == spare->definition.equipmentType->name) {
            player->skillbarCollection->SwapOrMerge(0, *player->characterUI, static_cast<std::uint32_t>(i));
            return;
        }
}

// --- what else changes him

void PlayerMainCharacterController::StatSpeedChanged() {
    // Speed is a percentage, and 1 or less counts as normal: 120 gives 1.2, and with the
    // accelerator on 1.5. UpdateSpeed comes last because it follows the new multiplier.
    const float speed = Value(StatNames::Speed);
    accelerationBoosterMultiplayer = Value(StatNames::SpeedAccelerator) > 0.5f ? 0.3f : 0;
    Movement().MovingSpeedMultiplayer = (speed > 1 ? speed / 100 : 1) + accelerationBoosterMultiplayer;
    Movement().UpdateSpeed();
}
void PlayerMainCharacterController::StatMeleeDamageChanged() {
    meleeDamageMultiplayer = 1 + Value(StatNames::DamageColdWeapons) / 100;
}
// A percentage turned into a share: 20 gives 0.2, and TakeDamage then lets 8 of 10 points through,
// even for damage that passes armour.
void PlayerMainCharacterController::StatResistanceChanged() {
    extraResistance = Value(StatNames::ResistanceDamage) / 100;
}

} // namespace game
