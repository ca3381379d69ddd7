// Who plays, with what he wears and carries.
#pragma once

#include "items/stats_collection.hpp"
#include "runtime/scene/object.hpp"

namespace game {

class CharacterUI;
class ItemCollectionBase;

// The collections that the player's own things lie in. Worn items change his stats while they are worn.
class InventoryPlayer : public rt::Component {
public:
    static constexpr int order = -60; // before saved items are loaded
    rt::Ref<CharacterUI> characterUI;
    std::vector<rt::Ref<ItemCollectionBase>> inventoryCollections; // highest priority first
    rt::Ref<ItemCollectionBase> skillbarCollection;
    StatsCollection stats;

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;
    DESCRIBE(InventoryPlayer, (rt::Component), characterUI, inventoryCollections, skillbarCollection)
};

class Player : public rt::Component {
public:
    static constexpr int order = -50;
    InventoryPlayer* inventoryPlayer() { return object->Get<InventoryPlayer>(); }
    void OnCreate() override; // becomes the current player when there is none
    DESCRIBE(Player, (rt::Component))
};

namespace PlayerManager {
inline rt::Signal<Player*, Player*> OnPlayerChanged; // the former one and the new one, each may be none
Player* currentPlayer();
void SetCurrentPlayer(Player* player);
InventoryPlayer* currentInventory(); // of the current player, if any
} // namespace PlayerManager

} // namespace game
