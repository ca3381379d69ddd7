// What the HUD hears from the hero.
#include "core/the_hero.hpp"
#include "enemies/loot_character_controller.hpp"
#include "hero/hero_armour.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/hero_work.hpp"
#include "hud/status.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"

namespace game {

// Called once from OnCreate. The hero's parts send signals and do not know the HUD; each listener
// here turns one signal into a call of the method that draws it.
void Status::FollowHero() {
    // An enemy that is not near is passed on as null, which hides the bar.
    HeroFight::EnemySeen.Add(
        *this, [this](const EnemySight& sight) { ShowEnemyTargetStat(sight.near ? sight.enemy : nullptr); });
    HeroWork::WorkSeen.Add(*this, [this](const rt::Asset<rt::Sprite>& icon) { SetInteractionIcon(icon); });
    HeroWeapon::WeaponChanged.Add(*this, [this] { ShowWeapon(); });
    // The signal carries no contents, so the item is read anew; an empty slot gives a count of 0,
    // and SetPocket clears the picture and the badge.
    HeroWeapon::PocketChanged.Add(*this, [this] {
        const ItemPtr item = InventoryManager::GetCurrentSkillbarItem();
        SetPocket(item, item ? item->currentStackSize : 0);
    });
    HeroArmour::GarmentChanged.Add(*this, [this](const HeroArmour::Garment& one) { ShowGarment(one); });
    LootCharacterController::Killed.Add(*this, [this](const LootCharacterController::Death& death) {
        // Marks the newest line still waiting, so that StatusFeed::Step lets it fly up over the
        // place of death. This needs the experience to be queued before the signal comes; if the
        // list is empty, nothing is marked.
        if (!EXPInfo.List.empty()) // what it has just brought
            EXPInfo.List.back().over = death.place + rt::kUp;
        if (death.infected && rt::Random::Int(0, 4) == 0) // a joke told at each kill is none
            AddZombyMessage(rt::Locale::TextOr("EventShowMessage/Message_GoToHell", ""));
    });
}

void Status::ShowWeapon() {
    const auto* held = TheHero::Get<HeroWeapon>();
    // Without a hero there is no sprite for empty hands, so the button keeps what it shows.
    if (!held)
        return;
    const ItemPtr weapon = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    // Bare hands get the hero's own sprite and no durability display.
    SetWeaponIcon(weapon ? weapon->definition.icon : held->NoWeaponSprite, weapon != nullptr);
    // The last argument says that there is no weapon, which tells the 0 for empty hands from a
    // weapon that is worn out.
    UpdateWeaponDurability(weapon ? weapon->DurabilityPercentage() : 0,
                           static_cast<WeaponType>(held->currentWeaponType), !weapon);
}

void Status::ShowGarment(const HeroArmour::Garment& garment) {
    // Only these four slots have a display here; the weapon goes through ShowWeapon, and other
    // slots are ignored.
    switch (garment.slot) {
    case EquipmentName::Head:
        return UpdateHeadDurability(garment.left, garment.none);
    case EquipmentName::Body:
        return UpdateBodyDurability(garment.left, garment.none);
    case EquipmentName::Legs:
        return UpdateLegsDurability(garment.left, garment.none);
    case EquipmentName::Boots:
        return UpdateBootsDurability(garment.left, garment.none);
    default:
        return;
    }
}

} // namespace game
