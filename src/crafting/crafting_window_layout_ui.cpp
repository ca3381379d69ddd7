/*
 * Ties the window to the trigger it is used with: a change in either of the trigger's collections
 * only sets a flag, and the late update turns that flag into a single repaint while the window is
 * shown.
 */
#include "crafting/crafting_window_layout_ui.hpp"

#include "items/item_collection_base.hpp"
#include "runtime/interface/panel.hpp"

namespace game {

bool CraftingWindowLayoutUI::isVisible() const {
    return window && window->shown;
}

void CraftingWindowLayoutUI::UseWithTrigger(CraftingLayoutTrigger& trigger) {
    // Else the trigger used before would go on marking this window as changed.
    if (trigger_)
        for (ItemCollectionBase* left : {&trigger_->Materials(), &trigger_->Results()})
            left->OnRepaint.RemoveAll(*this);
    trigger_ = trigger;
    for (ItemCollectionBase* shown : {&trigger.Materials(), &trigger.Results()})
        shown->OnRepaint.Add(*this, [this](std::uint32_t) { changed_ = true; });
    grid->Show(trigger.Materials());
    rewards->Show(trigger.Results());
    changed_ = true;
}

// Once a frame: a drag changes several slots.
void CraftingWindowLayoutUI::OnLateUpdate() {
    if (isVisible() && trigger_ && std::exchange(changed_, false))
        RepaintLayout();
}

} // namespace game
