#include "items/full_bag.hpp"

#include "items/inventory_manager.hpp"
#include "runtime/text/locale.hpp"

namespace game {

void TellFull(const InventoryItemBase& item) {
    InventoryManager::langDatabase().collectionFull.Show(
        {item.nameLocalize(), item.description(),
         rt::Locale::TextOr("Inventory_Popup/IsFull_Inventories", "Inventories is full")});
}

} // namespace game
