/*
 * Gives an armed survivor his health, clothes, weapon and loot, and carries out his blows and
 * shots. At the start GenerateEquip draws a row from each table, builds the items, adds up their
 * armour, arms and dresses him and puts the same items into his loot container. The rows stay in
 * drawn, which the saver stores and fills in again, so rows loaded before the start are used
 * instead of new ones. Hit and Shoot both end in StrikeHero, with the damage that Arm took from
 * the weapon.
 */
#include "enemies/survivors/zozezuri_character_controller.hpp"
#include "characters/hunted.hpp"
#include "core/the_hero.hpp"

#include "characters/armour.hpp"
#include "characters/damage_info.hpp"
#include "characters/worn_clothes.hpp"
#include "core/player_prefs_x.hpp"
#include "enemies/enemy_audio_controller.hpp"
#include "enemies/survivors/zozezuri_movement_controller.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/i_weapon.hpp"
#include "items/item_definition.hpp"
#include "items/item_storage.hpp"
#include "items/stat_definition.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/services/clock.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ZozezuriCharacterController)

ZozezuriMovementController& ZozezuriCharacterController::Mover() const {
    // Unchecked cast: movementController must be set, and must be a ZozezuriMovementController,
    // before anything here calls Mover.
    return static_cast<ZozezuriMovementController&>(*movementController);
}

void ZozezuriCharacterController::OnStart() {
    EnemyCharacterController::OnStart();
    GenerateEquip();
}

void ZozezuriCharacterController::SetStartHealth() {
    // The upper bound of Random::Int is left out, so a StartHealth of 100 gives 70 to 99. The
    // least + 1 keeps the range from being empty.
    const int least = static_cast<int>(0.7f * static_cast<float>(StartHealth));
    Health = Random::Int(least, std::max(least + 1, StartHealth));
}

int ZozezuriCharacterController::Reduction(int damage) const {
    // This is the part that armour holds back, not what gets through: if 0.8 of 20 passes, 16 hurt
    // him and 4 is returned.
    return damage - RoundHalfEven(PastArmour(Armor) * static_cast<float>(damage));
}

void ZozezuriCharacterController::Wounded(const DamageInfo& blow) {
    if (blow.source == "Player") // no trap of his: it doesn't tell where he is
        Mover().FindTrack();
    if (animator)
        animator->SetTrigger("HitTrigger");
}

// --- what he wears and holds

const ZozezuriEquip* ZozezuriCharacterController::Draw(const std::vector<ZozezuriEquip>& table,
                                                       int& row) const {
    // Each entry first rolls against its own Chance, then one of those that passed is picked
    // evenly. With chances of 100 and 50 the second passes half the time and then wins half the
    // time, so it comes out in 25 of 100 draws. The result is written to row, so a later call
    // gives the same entry.
    if (row == kNotDrawn) {
        std::vector<int> kept;
        for (int i = 0; i < static_cast<int>(table.size()); ++i)
            if (Random::Float(0, 100) <= table[static_cast<std::size_t>(i)].Chance)
                kept.push_back(i);
        row = kept.empty() ? kNothing
                           : kept[static_cast<std::size_t>(Random::Int(0, static_cast<int>(kept.size())))];
    }
    // A loaded row may lie outside the table; it then counts as nothing.
    const bool known = row >= 0 && row < static_cast<int>(table.size());
    return known ? &table[static_cast<std::size_t>(row)] : nullptr;
}

ItemPtr ZozezuriCharacterController::GetRandomItem(const std::vector<ZozezuriEquip>& table, int& row,
                                                   ItemName& id) {
    const ZozezuriEquip* chosen = table.empty() ? nullptr : Draw(table, row);
    id = chosen ? chosen->Prefab : kNoItem;
    ItemPtr item = id == kNoItem ? nullptr : NewItem(id);
    if (!item)
        return nullptr;
    // Durability is the percentage left: 60 of a maximum of 200 means a wear of 80, and a
    // DeltaDurability of 10 spreads that over 70 to 89.
    const float worn =
        (1 - static_cast<float>(chosen->Durability) / 100) * static_cast<float>(item->MaxDurability());
    const int spread = chosen->DeltaDurability;
    const int wear = RoundHalfEven(worn) + (spread > 0 ? Random::Int(-spread, spread) : 0);
    item->ChangeDurability(-std::clamp(wear, 0, item->MaxDurability() - 1)); // it still has some life left
    return item;
}

void ZozezuriCharacterController::GenerateEquip() {
    ItemList items;
    const auto take = [&](const std::vector<ZozezuriEquip>& table, int& row, ItemName& id) {
        const ItemPtr item = GetRandomItem(table, row, id);
        if (item)
            items.push_back(item);
        return item;
    };
    // The braces are evaluated from left to right, so the draws run head, body, legs, boots, and
    // the weapon comes after them.
    for (const ItemPtr& clothes :
         {take(HeadItems, drawn.head, HeadID), take(BodyItems, drawn.body, BodyID),
          take(LegsItems, drawn.legs, LegsID), take(BootsItems, drawn.boots, BootsID)})
        if (const StatDecorator* armour = clothes ? clothes->definition.FindStat(StatNames::Armour) : nullptr)
            Armor += armour->intValue();
    // The list items shares ownership, so the plain pointer stays valid during Arm. A table that
    // yields nothing passes null, which means bare hands; an empty table skips Arm altogether.
    if (!WeaponItems.empty())
        Arm(take(WeaponItems, drawn.weapon, WeaponID).get());
    Dress();
    auto* box = LootContainer ? LootContainer->Get<ItemContainer>() : nullptr;
    if (box && !items.empty())
        box->SetItems(std::move(items));
}

void ZozezuriCharacterController::Dress() {
    // Also called by the saver for the dead, whose appearance and pieces are already filled in, so
    // nothing is drawn for them.
    if (drawn.appearance == kNotDrawn && !ZozezuriVariant.empty())
        drawn.appearance = Random::Int(0, static_cast<int>(ZozezuriVariant.size()));
    // A negative appearance becomes a huge number here and fails the bound check below, so no body
    // is set.
    const auto body = static_cast<std::size_t>(drawn.appearance);
    auto* clothes = object->Get<WornClothes>();
    if (!clothes)
        return;
    if (body < ZozezuriVariant.size())
        clothes->SetBody(ZozezuriVariant[body].name);
    std::vector<ItemName> worn{HeadID, BodyID, LegsID, BootsID};
    std::erase(worn, kNoItem);
    clothes->Wear(std::move(worn));
}

void ZozezuriCharacterController::Arm(const InventoryItemBase* weapon) {
    // Reads through weapon without a check, so it may be called only in the branch where there is
    // one.
    const auto stat = [&](const char* name) {
        const StatDecorator* found = weapon->definition.FindStat(name);
        return found ? found->floatValue() : 0;
    };
    if (weapon) {
        const StatDecorator* type = weapon->definition.FindStat(StatNames::WeaponType);
        Mover().currentWeaponType = PlayerMovementController::ParseWeaponType(type ? type->value : "");
        currentWeaponRange = stat(StatNames::AttackRange);
        currentWeaponDamage = static_cast<int>(stat(StatNames::Attack));
        // A weapon's speed of 1.2 becomes 0.8, the same as that of bare hands.
        currentAttackSpeed = stat(StatNames::AttackSpeed) / 1.5f;
        const auto* his = TheHero::Get<HeroWeapon>();
        // With a negative FirstType no model is put into his hand, though range, damage and speed
        // still count.
        if (Mover().currentWeaponType.FirstType >= 0)
            weaponGO = HoldWeapon(*object, *weapon, Mover().currentWeaponType.Shoots(),
                                  his ? his->WeaponModels : std::vector<WeaponModel>{});
    } else { // bare hands
        currentWeaponRange = 1;
        currentWeaponDamage = 9;
        currentAttackSpeed = 0.8f;
    }
    if (!animator)
        return;
    animator->SetFloat("AttackSpeed", currentAttackSpeed);
    animator->SetInt(BaseMovementController::iWeaponAnimatorName, Mover().currentWeaponType.FirstType);
    animator->SetInt(BaseMovementController::iWeaponRightAnimatorName, Mover().currentWeaponType.SecondType);
}

// --- blows and shots

float ZozezuriCharacterController::ShotRange() const {
    const auto* mover = object->Get<ZozezuriMovementController>();
    // For anyone whose weapon doesn't shoot the answer is 0, however far he reaches.
    return mover && mover->currentWeaponType.Shoots() ? currentWeaponRange : 0;
}

void ZozezuriCharacterController::StrikeHero(bool shot) {
    const auto* hero = Hunted::Instance.Get();
    if (!CanStrike())
        return;
    Strike(currentWeaponDamage);
    // Checked after the strike, so it sees whether this blow killed the hero; a deadly shot stores
    // no time.
    if (!shot && hero->IsDead())
        PlayerPrefsX::SetLong(PlayerKilledBot, TrustedClock::UtcNow().ToBinary());
}

void ZozezuriCharacterController::Hit() {
    StrikeHero(false);
    const auto* hero = Hunted::Instance.Get();
    // Judged after the blow, so the one that kills the hero also ends the attack, as does his
    // getting out of reach.
    if (animator && (!hero || hero->IsDead() || !Mover().HeroInReach(0.25f)))
        animator->SetBool("Attacking", false);
    if (auto* weapon = weaponGO ? weaponGO->Get<IWeapon>() : nullptr)
        weapon->OnHit(true);
}

// Whoever got behind something while the gun was raised is safe.
void ZozezuriCharacterController::Shoot() {
    const auto* hero = Hunted::Instance.Get();
    if (!hero || hero->IsDead())
        return;
    // The gun fires before the reach is tested, so a miss is still seen and heard.
    FireAtHero(*object, weaponGO.Get());
    if (Mover().HeroInReach(0.25f))
        StrikeHero(true);
}

void ZozezuriCharacterController::Aim() {
    if (enemyAudioController)
        enemyAudioController->PlayRun(); // a shout before the first shot
    if (auto* weapon = weaponGO ? weaponGO->Get<IWeapon>() : nullptr)
        weapon->OnAim();
}
void ZozezuriCharacterController::Relax() {
    if (auto* weapon = weaponGO ? weaponGO->Get<IWeapon>() : nullptr)
        weapon->OnRelax();
}

void ZozezuriCharacterController::IdleCompleted() {
    // An idle clip may end while he is already doing something else or blending into it; a new
    // trigger would then disturb that.
    if (Mover().State != CharacterState::Idle || !animator || animator->InTransition())
        return;
    // Picks 0 to 4, and sets it before the trigger so that the change already finds the new
    // number.
    animator->SetInt("Idle", Random::Int(0, 5));
    animator->SetTrigger("IdleChangeTrigger");
}

} // namespace game
