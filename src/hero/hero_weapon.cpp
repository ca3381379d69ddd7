/*
 * Keeps the hero's fighting values and the model in his hand in step with the weapon he wears.
 * FollowEquipment compares the worn item with the one last read and, on a change, has
 * OnWeaponSwitch break off the attack, read the new values, swap the model and send WeaponChanged.
 * Hits wear the weapon through ChangeDurabilityWeapon, which fetches a spare from the quick slots
 * when it breaks. The signals are static, so listeners need no hero at hand to subscribe.
 */
#include "hero/hero_weapon.hpp"

#include "core/item_names.hpp"
#include "hero/hero_armour.hpp"
#include "hero/hero_tools.hpp"
#include "hero/i_weapon.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/wear_down.hpp"
#include "inventory/equippable_inventory_item.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "items/stat_bridge.hpp"
#include "items/stat_definition.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(HeroWeapon)

// What the weapon says, else what the player has by himself.
static float Value(const InventoryItemBase& weapon, const char* stat) {
    if (const StatDecorator* own = weapon.definition.FindStat(stat))
        return own->floatValue();
    const Stat* his = PlayersStat(stat);
    return his ? his->currentValue() : 0;
}

static bool IsWeapon(const ItemPtr& item) {
    // The type may be missing on things that cannot be worn, so it is tested before its name is
    // compared.
    return item->definition.equipmentType &&
           item->definition.equipmentType->name == rt::EnumName(EquipmentName::Weapon);
}

// The first in his quick slots: food and medicine come to lie there by themselves, before it too.
static ItemPtr ReadyWeapon() {
    const ItemList ready = InventoryManager::GetSkillbarItems();
    const auto found = std::ranges::find_if(ready, IsWeapon);
    return found == ready.end() ? nullptr : *found;
}

void HeroWeapon::OnStart() {
    World::Current().sceneLoaded.Add(*this, [this](Scene&, LoadMode) {
        weaponRead_ = false; // the new HUD has to be told all again
    });
}

void HeroWeapon::FollowEquipment() {
    const ItemPtr weapon = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    // weaponRead_ tells "not read yet" from "bare hands", both of which have a null weapon.
    // Without it, a hero who starts unarmed would never get the values for bare hands.
    if (weaponRead_ && weapon == weapon_)
        return;
    weaponRead_ = true;
    weapon_ = weapon;
    OnWeaponSwitch();
}

void HeroWeapon::OnWeaponSwitch() {
    auto& movement = *object->Get<PlayerMovementController>();
    auto& animator = *object->Get<Animator>();
    // An attack begun with the old weapon is broken off before the new one is read: lowered, its
    // hit counted as done and its triggers cleared, so that it does not land with the new weapon's
    // values.
    Raise(false);
    if (movement.State == CharacterState::Attacking) {
        movement.hitPerformed = true;
        animator.SetBool("Attacking", false);
    }
    PlayerMovementController::ResetAttackTriggers(animator);

    const ItemPtr weapon = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    const StatDecorator* type = weapon ? weapon->definition.FindStat(StatNames::WeaponType) : nullptr;
    // Without a weapon or a type, an empty text is parsed, so grip is set in every case.
    const auto grip = PlayerMovementController::ParseWeaponType(type ? type->value : "");
    currentWeaponID = weapon ? weapon->ID() : kNoItem;
    if (weapon) {
        currentAttackSpeed = Value(*weapon, StatNames::AttackSpeed);
        currentWeaponRange = Value(*weapon, StatNames::AttackRange);
        // The cast cuts off the fraction: 12.8 becomes 12.
        currentWeaponDamage = static_cast<int>(Value(*weapon, StatNames::Attack));
    } else { // bare hands
        currentAttackSpeed = 1.2f;
        currentWeaponDamage = 9;
        currentWeaponRange = 1.25f;
    }
    animator.SetFloat("AttackSpeed", currentAttackSpeed);
    movement.SetWeapon(grip.FirstType, grip.SecondType, movement.State != CharacterState::Interacting);
    // Brass knuckles are no model in the hand, but a weapon all the same.
    const bool knuckles = weapon && weapon->ID() == ItemName::Weapons_BrassKnuckles;
    const bool inHand = grip.FirstType >= 0;
    // Shooting is asked first, since a gun is held in the hand too. Brass knuckles become Melee
    // through the second test even when their grip gives no hand model.
    currentWeaponType = grip.Shoots()        ? WeaponType::Range
                        : inHand || knuckles ? WeaponType::Melee
                                             : WeaponType::Unarmed;
    // Must follow the line that sets currentWeaponType, because TakeInHand reads it to tell
    // HoldWeapon whether this is a ranged weapon.
    TakeInHand(inHand ? weapon.get() : nullptr);
    // Last, so that listeners find type, values and model all belonging to the new weapon.
    WeaponChanged();
}

void HeroWeapon::StatMeleeDamageChanged() {
    const Stat* stat = PlayersStat(StatNames::DamageColdWeapons);
    // A percentage on top of 1: 25 gives 1.25, a missing stat leaves 1.
    meleeDamageMultiplayer = 1 + (stat ? stat->currentValue() : 0) / 100;
}

// --- in his hand

void HeroWeapon::TakeInHand(const InventoryItemBase* weapon) {
    // The old model goes even when nothing replaces it, and the reference is cleared at once so
    // that nobody reaches for it.
    Destroy(currentWeaponGO.Get());
    currentWeaponGO = nullptr;
    if (weapon)
        currentWeaponGO = HoldWeapon(*object, *weapon, currentWeaponType == WeaponType::Range, WeaponModels);
    // A weapon switched while a tool is in his hand stays hidden; otherwise both would be seen
    // together.
    Show(!object->Get<HeroTools>()->Shown());
}

void HeroWeapon::Show(bool shown) {
    if (currentWeaponGO)
        currentWeaponGO->SetActive(shown);
}

IWeapon* HeroWeapon::Held() const {
    // Null with bare hands, and also when the model has no IWeapon, so each caller tests it first.
    return currentWeaponGO ? currentWeaponGO->Get<IWeapon>() : nullptr;
}

void HeroWeapon::OnHit(bool enemyWasAttacked) const {
    if (Held())
        Held()->OnHit(enemyWasAttacked);
}

void HeroWeapon::Raise(bool raised) {
    attackPrepare = raised;
    if (auto* animator = object->Get<Animator>())
        animator->SetBool("AttackPrepare", raised);
}
void HeroWeapon::Aim() {
    if (Held())
        Held()->OnAim();
    Raise(true);
}
void HeroWeapon::Relax() {
    if (Held())
        Held()->OnRelax();
    Raise(false);
}

// --- wear

void HeroWeapon::ChangeDurabilityWeapon() {
    const ItemPtr weapon = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    if (!weapon)
        return;
    // Worked out before the wear, while the item is sure to be there. Durability counts upwards:
    // with a maximum of 50, the hit at 49 is the last, as 49 + 1 reaches 50. A weapon without that
    // stat does not break here.
    const bool lastStep = weapon->definition.FindStat(StatNames::Durability) &&
                          weapon->durability + 1 >= weapon->MaxDurability();
    WearDown(*weapon, 1);
    if (lastStep) {
        // The break is announced before a spare moves in, so listeners hear of it while the slot
        // has not been refilled from here.
        OnActiveWeaponBreak();
        ReplaceFromPocket();
    }
    WeaponChanged();
    // Asked anew, because the worn weapon may now be the spare or none at all; the wear reported
    // is that of what he holds now.
    const ItemPtr held = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    if (held)
        HeroArmour::GearWore({EquipmentName::Weapon, held->DurabilityPercentage(), "Player"});
}

// What lies ready in a quick slot, else the plainest thing for blows in his bag: the good ones and the guns
// are his to choose.
bool HeroWeapon::TakeAnother() {
    const auto shoots = [](const ItemPtr& item) {
        const StatDecorator* type = item->definition.FindStat(StatNames::WeaponType);
        return type && PlayerMovementController::ParseWeaponType(type->value).Shoots();
    };
    // A ready weapon settles the matter: if using it fails, the answer is false and the bag is not
    // searched.
    if (const ItemPtr ready = ReadyWeapon())
        return ready->Use() > 0;
    ItemList carried = InventoryManager::GetItemInventory();
    std::erase_if(carried, [&](const ItemPtr& item) { return !IsWeapon(item) || shoots(item); });
    // With prices of 40, 15 and 15 the first of the two at 15 is taken. An empty list gives the
    // end, which must be tested before it is dereferenced.
    const auto plainest = std::ranges::min_element(carried, {}, &InventoryItemBase::Coins);
    return plainest != carried.end() && (*plainest)->Use() > 0;
}

void HeroWeapon::ReplaceFromPocket() {
    InventoryPlayer* player = PlayerManager::currentInventory();
    // ReadyWeapon passes only items with an equipment type, so the type's name can be read below
    // without another test.
    const ItemPtr spare = ReadyWeapon();
    if (!player || !player->characterUI || !spare)
        return;
    const auto& slots = player->characterUI->equippableSlots;
    // Runs from the last slot to the first and stops at the first match, so of several slots for
    // weapons the last one is filled. Only the first type listed for a slot is compared.
    for (std::size_t i = slots.size(); i-- > 0;)
        if (!slots[i].equipmentTypes.empty() &&
            slots[i].equipmentTypes.front() == spare->definition.equipmentType->name) {
            player->skillbarCollection->SwapOrMerge(spare->index, *player->characterUI,
                                                    static_cast<std::uint32_t>(i));
            return;
        }
}

} // namespace game
