/*
 * Shows a fresh item of the set kind in the info box on a long press.
 */
#include "inventory/item_long_press.hpp"

#include "inventory/info_box.hpp"

namespace game {

REGISTER_COMPONENT(ItemLongPress)

void ItemLongPress::OnLongPress(const rt::PointerEvent&) {
    longPressTriggered = true;
    if (InfoBox* card = InfoBox::For(*object))
        card->HandleInfoBox2(NewItem(item));
}

void ItemLongPress::Hide() {
    // Reading clears the flag, so lifting and then leaving empties the box once.
    if (!std::exchange(longPressTriggered, false))
        return;
    if (InfoBox* card = InfoBox::For(*object))
        card->HandleInfoBox2(nullptr);
}

} // namespace game
