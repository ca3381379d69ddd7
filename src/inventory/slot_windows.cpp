/*
 * Gives windows that name no reward of their own the weapons box.
 */
#include "inventory/slot_windows.hpp"

#include "core/item_names.hpp"
#include "items/inventory_item_base.hpp"

namespace game {

ItemName SlotWindow::reward() const {
    return ItemName::Resources_WeaponsBox;
}

} // namespace game
