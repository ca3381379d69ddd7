#include "trade/deal.hpp"

#include "core/game_manager.hpp"
#include "core/player_prefs_extend.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_names.hpp"

#include <algorithm>

namespace game {

ItemName Deal::Box() const {
    return trader == "Quest" ? ItemName::Resources_WeaponsBox2 : ItemName::Resources_WeaponsBox;
}

bool Deal::CanTrade() const {
    return offer && std::ranges::all_of(offer->requiredItems, [](const ItemAmountRow& asked) {
               return InventoryManager::GetItemCount(asked.item) >= asked.amount;
           });
}

bool Deal::Trade() const {
    if (!CanTrade())
        return false;
    const ItemPtr box = ItemManager::database().Create(Box());
    if (!InventoryManager::CanRemoveItemsThenAdd({{Box(), 1}}, offer->requiredItems)) {
        TellFull(*box);
        return false;
    }
    const PlayerPrefsExtend::OneCommit together;
    for (const ItemAmountRow& asked : offer->requiredItems)
        InventoryManager::RemoveItem(asked.item, asked.amount);
    InventoryManager::AddItem(box);
    if (GameManager::Instance)
        GameManager::Instance->GenerateTrader(trader); // the next one at once
    Done(*this);
    GameManager::SavePlaceAndBag();
    return true;
}

Deal Deal::Today(const std::string& trader) {
    GameManager* hub = GameManager::Instance.Get();
    const int state = hub ? hub->GetTrader(trader) : 0;
    if (state <= 0)
        return {trader};
    if (state == 1 || hub->traderBlueprintID == 0)
        hub->GenerateTrader(trader);
    const auto& all = InventoryManager::GetBlueprints(BlueprintCategory::Trader);
    const auto found = std::ranges::find(all, hub->traderBlueprintID, &CraftingBlueprint::_ID);
    return {trader, found == all.end() ? nullptr : &*found};
}

int Deal::HoursUntilNext() {
    const GameManager* hub = GameManager::Instance.Get();
    const std::int64_t seconds =
        hub ? std::int64_t{hub->traderDat} + hub->traderInterval - GameManager::CurrentDate() : 0;
    return static_cast<int>(std::max<std::int64_t>(0, seconds) / 3600) + 1;
}

} // namespace game
