/*
 * Chooses what to collect in the present place and brings it from the scene's objects into the
 * bag. Gather ranks all things by what they save him per second and gives the best to Take, which
 * walks there, fights if need be, and then empties a box through TakeFrom or works the object.
 * Gains go through Found, which lowers the counts in wanted, and these steer both the next ranking
 * and what MakeRoomFor throws out.
 */
#include "app/earning_player.hpp"
#include "core/player_state.hpp"
#include "enemies/loot_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/resource_node.hpp"

namespace game {

// The count may fall below zero and the entry stays: Gather passes over it then, but MakeRoomFor
// still keeps such items.
void EarningPlayer::Found(ItemName item, std::uint32_t count) {
    if (const auto need = wanted.find(item); need != wanted.end())
        need->second -= static_cast<int>(count);
}

// Throws out one stack at most, and none if the new item is worth no more than the poorest, so
// callers have to ask CanAddItem again. A stack of 10 at 2 coins, worth 20, gives way to one worth
// 30.
void EarningPlayer::MakeRoomFor(const InventoryItemBase& item) {
    const auto worth = [this](const InventoryItemBase& one) {
        return wanted.contains(one.ID()) // also when he has enough of it
                   ? 1e6f
                   : one.Coins() * static_cast<float>(one.currentStackSize);
    };
    if (InventoryManager::CanAddItem(item))
        return;
    ItemPtr poorest;
    for (const ItemPtr& one : InventoryManager::GetItemInventory())
        if (one && (!poorest || worth(*one) < worth(*poorest)))
            poorest = one;
    if (poorest && worth(*poorest) < worth(item))
        poorest->itemCollection->RemoveItem(poorest);
}

void EarningPlayer::TakeFrom(BoxTrigger& box) {
    ItemList left;
    // Walks over a copy of the list, and copies go into the bag, so the box keeps its own items
    // until SetItems leaves it what didn't fit.
    for (const ItemPtr& item : ItemList(box.items())) {
        if (!item)
            continue;
        MakeRoomFor(*item);
        if (InventoryManager::CanAddItem(*item) && InventoryManager::AddItem(item->Copy()))
            Found(item->ID(), item->currentStackSize);
        else
            left.push_back(item);
    }
    box.SetItems(left);
    box.Use(); // the story counts what he has looked into
    box.UnUse();
    box.firstCheck = false;
}

void EarningPlayer::SearchAll() {
    for (Thing& thing : ThingsHere())
        if (thing.object && thing.object->object->Get<BoxTrigger>())
            Take(thing);
}

void EarningPlayer::Take(Thing& thing) {
    WalkTo(thing.at);
    if (Lives(thing.creature))
        Fight(*thing.creature);
    // Asked for only after the walk and the fight, as the object may be gone by then; in that case
    // no time for the work is booked.
    InteractionObject* object = thing.object.Get();
    if (!object)
        return;
    Spend("gathering", thing.seconds);
    if (auto* box = object->object->Get<BoxTrigger>(); box && !dynamic_cast<ResourceNode*>(object))
        return TakeFrom(*box);
    // Only the first kind in holds is counted, and holds must not be empty here.
    const auto& [item, amount] = *thing.holds.begin();
    MakeRoomFor(*NewItem(item));
    // Taken after room was made, so that a stack thrown out doesn't spoil the difference that
    // Found gets.
    const std::uint32_t before = InventoryManager::GetItemCount(item);
    if (auto* node = dynamic_cast<ResourceNode*>(object)) {
        for (int blow = node->HitCount; blow > 0; --blow)
            Work(*node);
    } else {
        Work(*object);
    }
    Found(item, InventoryManager::GetItemCount(item) - before);
    // Applies only while he gathers for a level: at 41 he drops 20 and goes on with 21.
    if (enough != kNoLimit && InventoryManager::GetItemCount(item) > 40)
        InventoryManager::RemoveItem(item, 20); // more than he can carry away
}

void EarningPlayer::Gather() {
    std::vector<Thing> things = ThingsHere();
    bool found = false;
    while (!things.empty() && PlayerState::Instance->LVL < enough) {
        // Seconds saved per second spent: 4 pieces at a price of 30, of which he still needs 10,
        // gain 120, and over 20 seconds that is 6. Amounts beyond his need count for nothing.
        const auto worth = [this](const Thing& thing) {
            float gain = 0;
            for (const auto& [item, amount] : thing.holds)
                if (const auto need = wanted.find(item); need != wanted.end() && need->second > 0)
                    gain += std::min(amount, static_cast<float>(need->second)) * ways.Price(item);
            return gain / (thing.seconds + kDecides + glm::distance(at, thing.at) * kMetre);
        };
        // Ranked anew each round, since Take changes both where he stands and what is still
        // wanted.
        const auto best = std::ranges::max_element(things, {}, worth);
        constexpr float leastWorth = 0.25f; // once he has found something
        // Any gain is enough for the first thing. After that, one that gains 5 in 25 seconds, 0.2,
        // ends the gathering.
        if (worth(*best) <= 0 || (found && worth(*best) < leastWorth))
            break;
        found = true;
        Take(*best);
        things.erase(best);
    }
}

} // namespace game
