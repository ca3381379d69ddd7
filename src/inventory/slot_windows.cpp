#include "inventory/slot_windows.hpp"

#include "items/item_names.hpp"

namespace game {

ItemName SlotWindow::reward() const {
    return ItemName::Resources_WeaponsBox;
}

} // namespace game
