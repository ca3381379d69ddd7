/*
 * Carries a blow from the interaction to its reward: room for loot is asked for first, then come
 * experience and chips, then a sound and a shake or, at the last blow, UsedUp() of the subclass.
 * AddLoot() is there for subclasses to call.
 */
#include "locations/resource_node.hpp"

#include "core/player_state.hpp"
#include "items/gained.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "locations/blow_effects.hpp"
#include "runtime/animation/animation.hpp"

namespace game {
using namespace rt;

void ResourceNode::OnCreate() {
    sound = object->Get<AudioSource>();
    if (sound)
        sound->group = "sound";
}

bool ResourceNode::CheckInventory() {
    return AskForRoom(LootItem, 1, [this] {
        const ItemPtr loot = NewItem(LootItem);
        return loot && InventoryManager::CanAddItemLight(*loot);
    });
}

void ResourceNode::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (HitCount > 0 && CheckInventory())
        Hit();
}

void ResourceNode::Hit() {
    if (PlayerState::Instance)
        PlayerState::Instance->AddExperience(Exp);
    ThrowChips(ParticleObject, object->transform, ParticleDuration);
    // With one blow left the count falls to 0 and UsedUp() runs instead of the shake;
    // ApplyIteraction() lets no blow through after that.
    if (--HitCount > 0) {
        PlayHere(SoundHit, object->transform);
        Shake(*object, ClipHit);
    } else {
        UsedUp();
    }
}

void ResourceNode::AddLoot() {
    std::uint32_t count = 0;
    // Each question is about the whole amount, since nothing is added yet: with LootCount 5 and
    // room for 3 it asks for 1, 2, 3 and 4, and stops at 3.
    while (count < LootCount && InventoryManager::CanAddItem(ItemAmountRow{LootItem, count + 1}))
        ++count;
    for (std::uint32_t i = 0; i < count; ++i)
        InventoryManager::AddItem(LootItem);
    if (ItemManager::database().Find(LootItem))
        TellGained(LootItem, count);
    Harvested(*this);
}

void ResourceNode::PlaySound(std::string clip) {
    if (sound)
        sound->PlayOnce(clip);
}

} // namespace game
