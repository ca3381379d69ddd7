#include "trade/stock.hpp"

#include "items/item_database.hpp"

namespace game {

void PutOnSale(ItemCollectionBase& shelf, const NumberPairs& stock) {
    ItemCollectionBase::Items items(kStockSlots);
    for (const auto& [slot, item] : stock)
        if (slot >= 0 && slot < static_cast<int>(kStockSlots))
            items[static_cast<std::size_t>(slot)] = ItemManager::database().Create(ItemName{item});
    shelf.SetItems(items);
}

} // namespace game
