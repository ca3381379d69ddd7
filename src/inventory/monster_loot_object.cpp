/*
 * Keeps loot switched off while it hangs below an object tagged "Enemy", until EnableLoot switches
 * it on together with its map marker.
 */
#include "inventory/monster_loot_object.hpp"

#include "effects/map_marker.hpp"
#include "items/item_storage.hpp"
#include "runtime/interface/graphic.hpp"

namespace game {

REGISTER_COMPONENT(MonsterLootObject)

void MonsterLootObject::OnStart() {
    if (!object->Parent() || object->Parent()->Tag() != "Enemy")
        return; // of one who has been dead since the last visit
    if (auto* marker = object->Get<MapMarker>())
        marker->hide();
    object->SetActive(false);
}

void MonsterLootObject::EnableLoot() {
    // Without a container there is nothing to take, so the object and its marker stay hidden.
    if (!object->Get<ItemContainer>())
        return;
    object->SetActive(true);
    if (auto* marker = object->Get<MapMarker>())
        marker->show();
}

void MonsterLootObject::OnDisable() {
    if (auto* marker = object->Get<MapMarker>())
        marker->hide();
}

} // namespace game
