#pragma once

#include "core/transport.hpp"
#include "crafting/crafting_window_layout_ui.hpp"

namespace rt {
class Button;
class LocalisedText;
class Text;
} // namespace rt

namespace game {

class TransportTrigger;

struct ItemCountRow {
    ItemName item{};
    float count = 0;
    DESCRIBE(ItemCountRow, (), item, count)
};

// The window of all vehicles: what the one in use carries, its tank, and the way to the map of the world.
class TransportUI : public CraftingWindowLayoutUI {
public:
    static inline rt::Ref<TransportUI> Instance;

    rt::Ref<rt::Text> title, fuelText;
    rt::Ref<rt::LocalisedText> fillUpText;
    rt::Ref<rt::Button> fillUpButton, pourOutButton, blueprintCraftButton; // the last one: travel
    rt::Ref<rt::Object> gasArrow;                                          // needle of the gauge
    std::vector<ItemCountRow> fuelItems, tareItems; // what a unit pours into the tank, and takes out of it

    bool BelongsToTank(const InventoryItemBase& item) const;
    void UseWithTrigger(CraftingLayoutTrigger& trigger) override;
    void RepaintLayout() override;
    void OnFillUpButtonClicked();
    void OnPourOutButtonClicked();
    void OnCraftButtonClicked();
    ItemCollectionBase* cellsFor(const InventoryItemBase& item) const override;

    void OnCreate() override;
    DESCRIBE(TransportUI, (CraftingWindowLayoutUI), title, fuelText, fillUpText, fillUpButton, pourOutButton,
             blueprintCraftButton, gasArrow, fuelItems, tareItems, OnFillUpButtonClicked,
             OnPourOutButtonClicked, OnCraftButtonClicked)

private:
    const TransportTrigger* Vehicle() const;
    static bool CanInventory(ItemName item); // tells him when there is no room
};

} // namespace game
