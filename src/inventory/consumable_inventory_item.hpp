#pragma once

#include "items/inventory_item_base.hpp"

namespace game {

// What the player eats, drinks or applies: food, medicine, boosters, scrolls that teach a recipe.
class ConsumableInventoryItem : public InventoryItemBase {
public:
    using InventoryItemBase::InventoryItemBase;

    static inline rt::Signal<const InventoryItemBase&> Consumed; // one of it has done its work

    int Use() override;
    void NotifyItemUsed(std::uint32_t amount, bool alsoNotifyCollection) override;

private:
    bool Refuses() const; // and says why
    void StartBoosters() const;
};

} // namespace game
