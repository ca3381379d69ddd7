/*
 * Finds out what a trader offers now and swaps the things he asks for against a box. Today takes
 * an errand from the Errand hook, and other offers from ShopsState, which it lets make a new one
 * when needed; Said only looks. Trade tests things and room before it changes anything, then
 * renews the trader and signals Done.
 */
#include "trade/deal.hpp"

#include "core/game_dates.hpp"
#include "core/item_names.hpp"
#include "core/saving.hpp"
#include "core/shops_state.hpp"
#include "core/time_left.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"

#include <algorithm>

namespace game {

ItemName Deal::Box() const {
    return ForErrand() ? ItemName::Resources_WeaponsBox2 : ItemName::Resources_WeaponsBox;
}

bool Deal::CanTrade() const {
    return offer && std::ranges::all_of(offer->requiredItems, [](const ItemAmountRow& asked) {
               return InventoryManager::GetItemCount(asked.item) >= asked.amount;
           });
}

bool Deal::Trade() const {
    if (!CanTrade())
        return false;
    const ItemPtr box = NewItem(Box());
    // The room is judged as if the asked things were already gone, since they make place for the
    // box.
    if (!InventoryManager::CanRemoveItemsThenAdd({{Box(), 1}}, offer->requiredItems)) {
        TellFull(*box);
        return false;
    }
    const PlayerPrefsExtend::OneCommit together;
    for (const ItemAmountRow& asked : offer->requiredItems)
        InventoryManager::RemoveItem(asked.item, asked.amount);
    InventoryManager::AddItem(box);
    if (ShopsState::Instance)
        ShopsState::Instance->GenerateTrader(trader); // the next one at once
    // `offer` still points at what was traded, though the trader may have his next one by now.
    Done(*this);
    PlayerPrefsExtend::Save();
    return true;
}

static const CraftingBlueprint* Find(BlueprintCategory category, int id) {
    const auto& all = InventoryManager::GetBlueprints(category);
    const auto found = std::ranges::find(all, id, &CraftingBlueprint::_ID);
    return found == all.end() ? nullptr : &*found;
}

Deal Deal::Today(const std::string& trader) {
    if (const Deal errand{trader}; errand.ForErrand())
        return {trader, Find(BlueprintCategory::Quest, Errand())};
    ShopsState* hub = ShopsState::Instance.Get();
    // A missing hub counts as state 0 and returns below, so it can be used without a test after
    // that.
    const int state = hub ? hub->GetTrader(trader) : 0;
    if (state <= 0)
        return {trader};
    // In a higher state an existing offer is kept, so asking again doesn't change it.
    if (state == 1 || hub->Offer(trader) == 0)
        hub->GenerateTrader(trader);
    return {trader, Find(BlueprintCategory::Trader, hub->Offer(trader))};
}

const CraftingBlueprint* Deal::Said(const std::string& trader) {
    ShopsState* hub = ShopsState::Instance.Get();
    constexpr int isThere = 2;
    return hub && hub->GetTrader(trader) == isThere ? Find(BlueprintCategory::Trader, hub->Offer(trader))
                                                    : nullptr;
}

int Deal::HoursUntilNext() {
    const ShopsState& hub = *ShopsState::Instance;
    return HoursBegun(std::int64_t{hub.traderDat} + hub.traderInterval + 1 - GameDates::CurrentDate());
}

int Deal::HoursLeft() {
    const ShopsState& hub = *ShopsState::Instance;
    // Counted in 64 bits, so that the sum can't overflow.
    const std::int64_t left = std::int64_t{hub.traderDat} + hub.traderDurability - GameDates::CurrentDate();
    // A visit that is over gives 0. The 59 forgive a begun minute: 3541 seconds count as one hour,
    // 3540 as none.
    return static_cast<int>((std::max<std::int64_t>(0, left) + 59) / 3600); // whole ones, to the minute
}

} // namespace game
