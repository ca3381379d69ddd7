// What boosters and clothes make of him.
#include "hero/hero_armour.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "items/character_ui.hpp"
#include "items/item_collection_base.hpp"
#include "items/player.hpp"
#include "items/stat_bridge.hpp"
#include "items/stat_definition.hpp"

namespace game {
using namespace rt;

// A stat that is missing, or a player not there yet, reads as 0, which the switches tested against
// 0.5 take as off.
static float Value(const char* name) {
    const Stat* stat = PlayersStat(name);
    return stat ? stat->currentValue() : 0;
}

void PlayerMainCharacterController::FollowPlayer() {
    InventoryPlayer* player = PlayerManager::currentInventory();
    // May be called again and again: without an inventory it does nothing and can be tried later,
    // and once it has succeeded the flag keeps every handler from being added twice.
    if (followsPlayer_ || !player)
        return;
    followsPlayer_ = true;
    // Each reaction also runs once at once, even where the stat is missing, so the hero starts
    // with values worked out and not only after the first change. The reaction is captured by
    // value because the handler outlives this call.
    const auto follow = [&](const char* name, auto react) {
        if (Stat* stat = player->stats.Get(name))
            stat->OnValueChanged.Add(*this, [react](Stat&) { react(); });
        react();
    };
    follow(StatNames::Speed, [this] { StatSpeedChanged(); });
    follow(StatNames::SpeedAccelerator, [this] { StatSpeedChanged(); });
    follow(StatNames::DamageColdWeapons, [this] { Weapon().StatMeleeDamageChanged(); });
    follow(StatNames::ResistanceDamage, [this] { StatResistanceChanged(); });
    follow(StatNames::HealthRegenerator,
           [this] { StatHealthRegeneratorChanged(Value(StatNames::HealthRegenerator)); });
    follow(StatNames::InvisibleGenom,
           [this] { StatInvisibleGenomChanged(Value(StatNames::InvisibleGenom)); });
    if (player->skillbarCollection)
        player->skillbarCollection->OnRepaint.Add(*this, [](std::uint32_t) { HeroWeapon::PocketChanged(); });
    if (player->characterUI)
        player->characterUI->OnRepaint.Add(*this, [this](std::uint32_t) { // mended, say
            HeroWeapon::WeaponChanged();
            Armour().UpdateArmorUI();
        });
    // Health has no fallback to 0: without the stat nothing is called, since its handler needs the
    // stat itself.
    if (Stat* health = player->stats.Get(StatNames::HP)) {
        health->OnValueChanged.Add(*this, [this](Stat& changed) { StatHPChanged(changed); });
        StatHPChanged(*health);
    }
    // Sent once by hand, so that listeners learn what is in the quick slots before the first
    // repaint.
    HeroWeapon::PocketChanged();
}

void PlayerMainCharacterController::StatSpeedChanged() {
    const float speed = Value(StatNames::Speed);
    // The booster adds a flat 0.3 after the division: speed 120 gives 1.2, with the accelerator
    // 1.5. A speed of 1 or less, such as the 0 of a missing stat, counts as a factor of 1 and does
    // not freeze him.
    accelerationBoosterMultiplayer = Value(StatNames::SpeedAccelerator) > 0.5f ? 0.3f : 0;
    Movement().MovingSpeedMultiplayer = (speed > 1 ? speed / 100 : 1) + accelerationBoosterMultiplayer;
    Movement().UpdateSpeed();
}
void PlayerMainCharacterController::StatResistanceChanged() {
    // Percent to fraction: 25 becomes 0.25.
    extraResistance = Value(StatNames::ResistanceDamage) / 100;
}

} // namespace game
