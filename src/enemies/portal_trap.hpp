#pragma once

#include "core/item_name.hpp"
#include "enemies/spawn_controller.hpp"

namespace game {

class LootCharacterController;

// Once its generator runs, it lets out creatures that hunt the hero: the next when the last has left or is
// dead.
class PortalTrap : public rt::Component {
public:
    rt::Ref<game::SpawnController> SpawnController;
    int SpawnCount = 0;
    rt::Ref<rt::Object> Player; // whom they hunt
    int AccesCard = 0;          // an item
    rt::Ref<rt::Object> PortalEffect;
    bool isSpawn = false, spawnFree = true, firstSpawn = true;
    rt::Ref<rt::Object> spawnedMonster; // the last one

    void EnableTrap();
    static void AddCard(LootCharacterController& enemy, ItemName item); // to what it leaves when it dies

    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(PortalTrap, (rt::Component), SpawnController, SpawnCount, Player, AccesCard, PortalEffect,
             EnableTrap)

private:
    rt::Routine Release();
    bool IsFree() const;
};

} // namespace game
