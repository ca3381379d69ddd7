#include "items/item_collection_base.hpp"

namespace game {

// A plain collection of a box or store: nothing is used inside it.
class ItemCollectionContainer : public ItemCollectionBase {
public:
    bool OverrideUseMethod(const InventoryItemBase&) override { return true; }
    DESCRIBE(ItemCollectionContainer, (ItemCollectionBase))
};
REGISTER_COMPONENT(ItemCollectionContainer)

} // namespace game
