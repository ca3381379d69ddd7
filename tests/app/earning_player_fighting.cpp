/*
 * Reckons walks, fights and healing in seconds, health and worn gear, and then makes the world
 * match. WalkTo moves him and hands whoever would notice him to Fight, while Clear seeks creatures
 * out and goes through WalkTo as well. Fight chooses gear from the store at home, books its time
 * with Spend, lowers the hero's health, calls Heal, kills the creature and passes its box to
 * TakeFrom. The store, the wear in worn and the health in PlayerState carry over from one fight to
 * the next.
 */
#include "app/earning_player.hpp"
#include "characters/armour.hpp"
#include "characters/damage_info.hpp"
#include "core/player_state.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"

#include <cmath>

namespace game {

// The way is a straight line, and kDecides is added even when he already stands there. His
// position changes before the fights, so a later walk starts from the new spot.
void EarningPlayer::WalkTo(rt::Vec3 to) {
    Spend("gathering", glm::distance(at, to) * kMetre + kDecides);
    at = to;
    for (const Creature& one : Living())
        if (const auto* mind = one->object->Get<EnemyMovementController>();
            mind && glm::distance(one->object->transform.Position(), to) < mind->SearchRange)
            Fight(*one);
}

// Whoever hunts him is fought even when satisfied() already says yes, and satisfied() is asked
// again before each of the others. An empty kind means every EnemyCharacterController, otherwise
// the name key has to match.
void EarningPlayer::Clear(const std::string& kind, const std::function<bool()>& satisfied) {
    const auto isAfterHim = [](const LootCharacterController& one) {
        const auto* legs = one.object->Get<BaseMovementController>();
        return legs && legs->isHunting;
    };
    for (const Creature& one : Living())
        if (Lives(one) &&
            (isAfterHim(*one) ||
             (!satisfied() && (kind.empty() ? dynamic_cast<EnemyCharacterController*>(one.Get()) != nullptr
                                            : one->LocalizationNameKey == kind)))) {
            WalkTo(one->object->transform.Position());
            // WalkTo may have fought this one already, since it ends right beside it.
            if (Lives(one))
                Fight(*one);
        }
}

// Wear is counted for a kind of gear, not for a single piece. With a durability of 100, 95 blows
// and then 10 more use up one piece, and the count starts again at 0: the 5 left over are dropped.
void EarningPlayer::Wear(ItemName gear, float blows) {
    if ((worn[gear] += blows) < static_cast<float>(NewItem(gear)->MaxDurability()))
        return;
    --store[gear];
    worn[gear] = 0;
}

void EarningPlayer::Fight(LootCharacterController& enemy) {
    // Bare hands: a weapon has to beat 9 * 1.4 = 12.6 in attack times speed to be taken.
    float attack = 9, speed = 1.4f, range = 1;
    ItemName weapon = kNoItem;
    std::map<const EquipmentType*, std::pair<float, ItemName>> clothes;
    for (const auto& [item, count] : store) {
        const ItemDefinition& held = ItemManager::database()[item];
        const auto value = [&](const char* name) {
            const StatDecorator* stat = held.FindStat(name);
            return stat ? stat->floatValue() : 0;
        };
        // Entries stay in the store when their count falls to zero, so being listed doesn't mean
        // that he has one.
        if (count <= 0)
            continue;
        if (value(StatNames::Attack) * value(StatNames::AttackSpeed) > attack * speed) {
            attack = value(StatNames::Attack);
            speed = value(StatNames::AttackSpeed);
            range = value(StatNames::AttackRange);
            weapon = item;
        }
        // Keeps the best armour for each equipment type. Things without armour land here too, with
        // 0, and are passed over when the armour is summed.
        auto& best = clothes[held.equipmentType];
        best = std::max(best, {value(StatNames::Armour), item});
    }
    // Blows are whole: 100 health against an attack of 9 takes 12, and at speed 1.4 that makes 0.7
    // + 12 / 1.4, about 9.3 seconds.
    const float blows = std::ceil(static_cast<float>(enemy.StartHealth) / attack);
    float seconds = 0.7f + blows / speed;
    const auto* infected = dynamic_cast<const EnemyCharacterController*>(&enemy);
    const int damage = infected ? infected->HitDamage : 0;
    // This is health lost, not left: one hit for every 1.6 seconds, so 8 seconds against a damage
    // of 10 cost 50.
    float health = seconds / 1.6f * static_cast<float>(damage);
    if (damage >= 16)
        health *= 2;
    if (!infected)
        seconds += 10; // game runs away
    if (range > 2)
        health /= 2;
    float armour = 0;
    // The number of hits, taken before armour lowers the loss, because clothes wear by blows: 50
    // lost to a damage of 10 are 5 hits. A creature that does no damage would otherwise divide by
    // zero.
    const float struck = damage > 0 ? health / static_cast<float>(damage) : 0;
    for (const auto& [part, worth] : clothes)
        if (worth.first > 0) {
            armour += worth.first;
            Wear(worth.second, struck);
        }
    health *= PastArmour(static_cast<int>(armour));
    if (weapon != kNoItem)
        Wear(weapon, blows);
    // Judged after armour: a loss of 90 in 10 seconds becomes 30 in 20.
    if (health > 80) {
        health /= 3;
        seconds *= 2;
    }
    Spend("fights", seconds + 2);
    // At least 1 health stays, so a reckoned fight never kills him, and Heal has something to
    // start from.
    PlayerState::Instance->SaveHP(std::max(PlayerState::Instance->HP - health, 1.f), false);
    Heal();
    enemy.TakeDamage({10000, DamageType::Hit, "Player", PlayerMainCharacterController::Instance->object});
    if (!enemy.IsDead())
        enemy.Die();
    if (auto* box = enemy.LootContainer ? enemy.LootContainer->Get<BoxTrigger>() : nullptr) {
        Spend("gathering", 1.5 + kSearch);
        TakeFrom(*box);
    }
}

// The whole count comes either from the bag or from the store, never from both: with 1 in the bag
// and 2 at home, asking for 3 fails and takes nothing.
bool EarningPlayer::Use(ItemName item, std::uint32_t count) {
    if (InventoryManager::GetItemCount(item) >= count)
        return InventoryManager::RemoveItem(item, count) > 0;
    int& held = store[item];
    if (held < static_cast<int>(count))
        return false;
    held -= static_cast<int>(count);
    return true;
}

// Goes on until he has 40 health. Each round adds at least 25, with or without a remedy, so from 1
// two bandages lead over 26 to 51.
void EarningPlayer::Heal() {
    constexpr float hurt = 40, bandage = 25;
    const std::pair<ItemName, float> remedies[]{
        {ItemName::Heal_Bandage, bandage}, {ItemName::Heal_FirstAid, 60}, {ItemName::Heal_Health, 100}};
    while (PlayerState::Instance->HP < hurt) {
        float healed = 0;
        // The weakest remedy comes first, and healed lets just one be used in a round. Three
        // pieces of cloth stand in for a missing bandage, and so go before the first aid.
        for (const auto& [remedy, health] : remedies)
            if (healed == 0 && (Use(remedy, 1) || (remedy == ItemName::Heal_Bandage &&
                                                   Use(ItemName::Resources_PieceofCloth, 3)))) {
                Spend("healing", 4);
                healed = health;
            }
        if (healed == 0) { // he has to look for one more
            // Without any remedy he pays the price of finding a bandage, at most 60 seconds, and
            // is healed as if he had it.
            Spend("healing", std::min(ways.Price(ItemName::Heal_Bandage), 60.f));
            healed = bandage;
        }
        PlayerState::Instance->SaveHP(PlayerState::Instance->HP + healed, false);
    }
}

} // namespace game
