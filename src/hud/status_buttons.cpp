/*
 * Turns presses of the HUD's buttons into orders for the hero, and shows on those buttons what he
 * holds. An order goes to HeroOrders, if there is a hero, and most presses are also reported
 * through Presses. The pocket button works on the inventory itself and then raises
 * HeroWeapon::PocketChanged, whose listener comes back to SetPocket with the new contents. The
 * setters below are called from such signals and do nothing for widgets that are not set.
 */
#include "core/presses.hpp"
#include "core/the_hero.hpp"
#include "hero/hero_orders.hpp"
#include "hero/hero_weapon.hpp"
#include "hud/status.hpp"
#include "inventory/equippable_inventory_item.hpp"
#include "inventory/promised.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

namespace {

// Null while there is no hero, so each caller has to check it.
HeroOrders* Hero() {
    return TheHero::Get<HeroOrders>();
}

// The last slot that is meant for such things first of all.
int SlotFor(const CharacterUI& character, const InventoryItemBase& item) {
    int found = -1;
    for (std::uint32_t i = 0; i < character.equippableSlots.size(); ++i) {
        // Only the first type of a slot counts. With slots whose first types are Weapon, Head and
        // Weapon, a weapon gets index 2, since a later match replaces an earlier one.
        const auto& types = character.equippableSlots[i].equipmentTypes;
        if (!types.empty() && item.definition.equipmentType &&
            types[0] == item.definition.equipmentType->name)
            found = static_cast<int>(i);
    }
    // Still -1 if no slot fits or the item has no equipment type.
    return found;
}

} // namespace

// --- orders for the hero

void Status::OnAttackButtonDown() {
    if (HeroOrders* hero = Hero())
        hero->Attack(true, true);
    // Reported even when there is no hero to attack, unlike Interact and Auto, which return before
    // their report.
    Presses::Made(Press::Attack);
}
void Status::OnAttackButtonUp() {
    if (HeroOrders* hero = Hero())
        hero->StopAttack();
}

void Status::OnInteractionButtonDown() {
    HeroOrders* hero = Hero();
    if (!hero)
        return;
    hero->Interact();
    Presses::Made(Press::Interact);
}
void Status::OnInteractionButtonUp() {
    if (HeroOrders* hero = Hero())
        hero->StopInteract();
}

void Status::OnAuto() {
    HeroOrders* hero = Hero();
    if (!hero)
        return;
    hero->Auto();
    Presses::Made(Press::Auto);
}

void Status::OnSneak() {
    if (HeroOrders* hero = Hero())
        hero->Sneak();
    Presses::Made(Press::Sneak);
}

void Status::OnPocketUse() {
    Presses::Made(Press::Pocket);
    const HeroOrders* hero = Hero();
    const InventoryPlayer* player = PlayerManager::currentInventory();
    const ItemPtr item = InventoryManager::GetCurrentSkillbarItem();
    // A dead hero uses nothing, and this ends the method before the message about an empty slot.
    if (!player || (hero && hero->IsDead()))
        return;
    if (!item)
        return AddQuestMessage(Locale::TextOr("HUD/PocketEmpty", "There is nothing in the first quick slot"));
    // Only equippable things get a slot; for all others -1 leads to Use below.
    const int slot = player->characterUI && dynamic_cast<EquippableInventoryItem*>(item.get())
                         ? SlotFor(*player->characterUI, *item)
                         : -1;
    // Things that add slots are used and not swapped, even when a slot fits them.
    if (slot < 0 || item->definition.extendBySlots > 0) {
        if (Promised::MayBeUsed(*item))
            item->Use();
    } else {
        // Exchanges the first quick slot with the slot of the outfit, so what he wore before comes
        // back into the pocket.
        player->skillbarCollection->SwapOrMerge(0, *player->characterUI, static_cast<std::uint32_t>(slot));
    }
    // Raised on both ways, as either may have changed what lies in the pocket.
    HeroWeapon::PocketChanged();
}

// --- what the buttons show

void Status::SetWeaponIcon(const Asset<Sprite>& icon, bool durability) {
    if (!AttackIcon)
        return;
    if (DurabilityGO)
        DurabilityGO->SetActive(durability);
    AttackIcon->sprite = icon;
    // Without an icon the picture turns fully transparent but stays enabled.
    AttackIcon->colour = Colour(1, 1, 1, icon.name.empty() ? 0 : 1);
}

void Status::SetInteractionIcon(const Asset<Sprite>& icon) {
    if (!InteractIcon)
        return;
    // A real icon switches the picture on; an empty one brings the usual sprite and leaves the
    // switch as it is.
    if (!icon.name.empty())
        InteractIcon->SetEnabled(true);
    InteractIcon->sprite = icon.name.empty() ? iconInteractDefault : icon;
}

void Status::SetPocket(const ItemPtr& item, std::uint32_t count) {
    // A single thing needs no number, so the badge shows from two upwards.
    const bool several = item && count > 1;
    if (PocketIcon) {
        PocketIcon->SetEnabled(item && !item->definition.icon.name.empty());
        if (item)
            PocketIcon->sprite = item->definition.icon;
    }
    if (PocketCount) {
        PocketCount->SetText(several ? std::to_string(count) : "");
        // The number lies on its badge, so the parent is switched and the picture goes with it.
        PocketCount->object->Parent()->SetActive(several);
    }
}

} // namespace game
