/*
 * Weighs things against things and carries out the swap. Payment decides how many units of each
 * offered stack go, HaveRoom tries that out on a plan of the bag, and Exchange changes the
 * collections only after both. The numbers Payment returns stand in the order of the offer, so the
 * list must stay as it is in between.
 */
#include "trade/barter.hpp"

#include "core/saving.hpp"
#include "core/shops_state.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/room_plan.hpp"

#include <algorithm>
#include <cmath>

namespace game::Barter {

float WorthOf(const InventoryItemBase& item) {
    return item.Coins() * item.DurabilityPercentage();
}

float WorthOf(const ItemList& items) {
    float worth = 0;
    for (const ItemPtr& item : items)
        worth += WorthOf(*item) * static_cast<float>(item->currentStackSize);
    return worth;
}

float Coverage(float offered, float price) {
    // The offer is tested first: nothing offered for nothing is 0, not 1.
    return offered <= 0 ? 0 : price <= 0 ? 1 : std::min(1.f, offered / price);
}

std::vector<std::uint32_t> Payment(const ItemList& offer, float price) {
    std::vector<std::uint32_t> units;
    float open = price;
    for (const ItemPtr& item : offer) {
        const float each = WorthOf(*item);
        const float needed = each > 0 ? std::ceil(std::max(0.f, open) / each) : 0;
        units.push_back(
            static_cast<std::uint32_t>(std::min(static_cast<float>(item->currentStackSize), needed)));
        open -= static_cast<float>(units.back()) * each;
    }
    // For a price of 10, four units worth 1 and then one worth 9 leave -3 open. Three of the cheap
    // ones go back, and 1 + 9 pays exactly.
    for (std::size_t i = 0; i < offer.size(); ++i) // the last one may be worth more than was open
        if (const float each = WorthOf(*offer[i]); units[i] > 0 && open < 0) {
            const auto back = std::min(units[i], static_cast<std::uint32_t>(-open / each));
            units[i] -= back;
            open += static_cast<float>(back) * each;
        }
    return units;
}

static bool HaveRoom(const ItemList& offer, const std::vector<std::uint32_t>& paid, const ItemList& taken) {
    RoomPlan plan = PlanOfLoot();
    // What is paid leaves the plan first, as its slots may be just the room that the goods need.
    for (std::size_t i = 0; i < offer.size(); ++i)
        plan.TakeFrom(*offer[i], paid[i]);
    return std::ranges::all_of(taken,
                               [&](const ItemPtr& item) { return plan.Add(*item, item->currentStackSize); });
}

bool Exchange(const ItemList& offer, const ItemList& taken) {
    const float price = WorthOf(taken);
    // Refuses an empty choice too, so `taken` has a front for the notice below.
    if (price <= 0 || WorthOf(offer) < price)
        return false;
    const std::vector<std::uint32_t> paid = Payment(offer, price);
    if (!HaveRoom(offer, paid, taken)) {
        TellFull(*taken.front());
        return false;
    }
    const PlayerPrefsExtend::OneCommit together;
    for (std::size_t i = 0; i < offer.size(); ++i)
        if (offer[i]->itemCollection)
            offer[i]->itemCollection->TakeFrom(offer[i]->index, paid[i]);
    // After the payment has left, in the order that HaveRoom tried out.
    InventoryManager::AddItems(taken);
    if (ShopsState::Instance)
        for (const ItemPtr& item : taken)
            ShopsState::Instance->RemoveItemScavengerShop(item->ID());
    PlayerPrefsExtend::Save();
    return true;
}

} // namespace game::Barter
