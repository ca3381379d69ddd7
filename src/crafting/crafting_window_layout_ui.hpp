#pragma once

#include "crafting/crafting_layout_trigger.hpp"
#include "inventory/item_collection_view.hpp"
#include "inventory/slot_windows.hpp"

namespace rt {
class Panel;
}

namespace game {

// Base of the windows with a grid: stations, traders, mechanisms and vehicles. It shows what lies in the
// trigger it is used with, and owns nothing.
class CraftingWindowLayoutUI : public rt::Component, public SlotWindow {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<ItemCollectionView> grid, rewards;

    CraftingLayoutTrigger* Trigger() const { return trigger_.Get(); } // the one used last
    virtual void UseWithTrigger(CraftingLayoutTrigger& trigger);
    virtual void RepaintLayout() = 0; // after every change of what lies there

    bool isVisible() const override;
    ItemCollectionBase* cells() const override { return trigger_ ? &trigger_->Materials() : nullptr; }
    const CraftingCategory* currentCategory() const override {
        return trigger_ ? &trigger_->Category() : nullptr;
    }
    void OnLateUpdate() override;
    DESCRIBE(CraftingWindowLayoutUI, (rt::Component), window, grid, rewards)

private:
    rt::Ref<CraftingLayoutTrigger> trigger_;
    bool changed_ = false;
};

} // namespace game
