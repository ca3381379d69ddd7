#include "trade/barter.hpp"

#include "core/saving.hpp"
#include "core/shops_state.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/room_plan.hpp"

#include <algorithm>
#include <numeric>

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
    return offered <= 0 ? 0 : price <= 0 ? 1 : std::min(1.f, offered / price);
}

std::vector<std::uint32_t> Payment(const ItemList& offer, float price) {
    std::vector<std::size_t> dearestFirst(offer.size());
    std::iota(dearestFirst.begin(), dearestFirst.end(), 0);
    std::ranges::stable_sort(dearestFirst, std::greater{}, [&](std::size_t i) { return WorthOf(*offer[i]); });

    std::vector<std::uint32_t> units(offer.size());
    float tooMuch = std::max(0.f, WorthOf(offer) - price);
    for (const std::size_t i : dearestFirst) {
        const std::uint32_t all = offer[i]->currentStackSize;
        const float each = WorthOf(*offer[i]);
        const auto kept =
            each > 0 ? static_cast<std::uint32_t>(std::min(static_cast<float>(all), tooMuch / each)) : all;
        units[i] = all - kept;
        tooMuch -= static_cast<float>(kept) * each;
    }
    return units;
}

static bool HaveRoom(const ItemList& offer, const std::vector<std::uint32_t>& paid, const ItemList& taken) {
    RoomPlan plan = PlanOfLoot();
    for (std::size_t i = 0; i < offer.size(); ++i)
        plan.TakeFrom(*offer[i], paid[i]);
    return std::ranges::all_of(taken,
                               [&](const ItemPtr& item) { return plan.Add(*item, item->currentStackSize); });
}

bool Exchange(const ItemList& offer, const ItemList& taken) {
    const float price = WorthOf(taken);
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
    for (const ItemPtr& item : taken) {
        const ItemName id = item->ID();
        if (InventoryManager::AddItem(item) && ShopsState::Instance)
            ShopsState::Instance->RemoveItemScavengerShop(id);
    }
    PlayerPrefsExtend::Save();
    return true;
}

} // namespace game::Barter
