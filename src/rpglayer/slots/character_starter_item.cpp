/*
 * Fills the inventory with one of each StarterItem entry, at the start if Active or whenever
 * Setting is called; what was there before is removed.
 */
#include "rpglayer/slots/character_starter_item.hpp"

#include "rpglayer/items/character_inventory.hpp"

namespace game::rpg {

REGISTER_COMPONENT(CharacterStarterItem)

void CharacterStarterItem::OnStart() {
    if (Active)
        Setting();
}

void CharacterStarterItem::Setting() {
    auto* inventory = object->Get<CharacterInventory>();
    if (!inventory)
        return;
    inventory->RemoveAllItem();
    for (const int item : StarterItem)
        inventory->AddItem(item, 1);
}

} // namespace game::rpg
