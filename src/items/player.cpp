/*
 * Makes the player's collections known to the inventory manager, lets worn items act on his stats
 * and tracks who the current player is. The listeners are connected in OnCreate, so that saved
 * items loaded later pass through them like any others. OnStart then ties the stats to the hub and
 * to the worn things.
 */
#include "items/player.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "items/stat_bridge.hpp"

namespace game {

REGISTER_COMPONENT(InventoryPlayer)
REGISTER_COMPONENT(Player)

namespace {

rt::Ref<Player> current;

// What lies in no bag, when it comes by a finger or from the store of an older game.
void UseUpAtOnce(ItemCollectionBase& collection, const InventoryPlayer& player) {
    collection.OnAddedItem.Add(player, [](const ItemList& items, std::uint32_t, bool) {
        for (const ItemPtr& item : items)
            if (InventoryManager::WorksAtOnce(*item))
                InventoryManager::PutToWork(item);
    });
}

} // namespace

void InventoryPlayer::OnCreate() {
    // Counts down from the number of collections: three get 3, 2 and 1. An empty reference is
    // skipped without using up a priority.
    int priority = static_cast<int>(inventoryCollections.size());
    for (const auto& collection : inventoryCollections)
        if (collection) {
            InventoryManager::AddInventoryCollection(*collection, priority--);
            UseUpAtOnce(*collection, *this);
        }
    if (skillbarCollection)
        UseUpAtOnce(*skillbarCollection, *this);
    if (!characterUI)
        return;
    InventoryManager::AddEquipCollection(*characterUI);
    // Wearing applies the item's stats with 1, taking off applies the same ones with -1. A thing
    // that adds 20 to a greatest value of 100 makes it 120, and 100 again once it is off.
    characterUI->OnAddedItem.Add(*this, [this](const ItemList& items, std::uint32_t, bool) {
        for (const ItemPtr& item : items)
            stats.SetAll(item->definition.stats, 1);
    });
    characterUI->OnRemovedItem.Add(*this,
                                   [this](const ItemPtr& item, ItemName, std::uint32_t, std::uint32_t) {
                                       stats.SetAll(item->definition.stats, -1);
                                   });
}

void InventoryPlayer::OnStart() {
    LetTheHubKeep(*this);
    LetWornThingsSet(*this);
}

// Takes back what OnCreate registered. The skillbar was only listened to, never registered here,
// so it has nothing to undo.
void InventoryPlayer::OnDestroy() {
    for (const auto& collection : inventoryCollections)
        if (collection)
            InventoryManager::RemoveInventoryCollection(*collection);
    if (characterUI)
        InventoryManager::RemoveEquipCollection(*characterUI);
}

// A second player doesn't displace the first; that takes a call of SetCurrentPlayer.
void Player::OnCreate() {
    if (!PlayerManager::currentPlayer())
        PlayerManager::SetCurrentPlayer(this);
}

Player* PlayerManager::currentPlayer() {
    return current.Get();
}

// The new player is in place before the signal goes out, so listeners that ask currentPlayer()
// already get him. It is raised even if he is the same as before.
void PlayerManager::SetCurrentPlayer(Player* player) {
    Player* former = current.Get();
    current = player;
    OnPlayerChanged(former, player);
}

InventoryPlayer* PlayerManager::currentInventory() {
    return current ? current->inventoryPlayer() : nullptr;
}

} // namespace game
