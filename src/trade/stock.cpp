/*
 * Builds a list of eight slots for the shelf: those that no pair names go there empty, and a pair
 * outside 0 to 7 is skipped.
 */
#include "trade/stock.hpp"

#include "items/item_collection_base.hpp"

namespace game {

void PutOnSale(ItemCollectionBase& shelf, const NumberPairs& stock) {
    ItemList items(kStockSlots);
    for (const auto& [slot, item] : stock)
        if (slot >= 0 && slot < static_cast<int>(kStockSlots))
            items[static_cast<std::size_t>(slot)] = NewItem(ItemName{item});
    shelf.SetItems(items);
}

} // namespace game
