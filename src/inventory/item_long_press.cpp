#include "inventory/item_long_press.hpp"

#include "inventory/info_box.hpp"
#include "items/item_database.hpp"

namespace game {

REGISTER_COMPONENT(ItemLongPress)

void ItemLongPress::OnLongPress(const rt::PointerEvent&) {
    longPressTriggered = true;
    if (InfoBox* card = InfoBox::For(*object))
        card->HandleInfoBox2(ItemManager::database().Create(item));
}

void ItemLongPress::Hide() {
    if (!std::exchange(longPressTriggered, false))
        return;
    if (InfoBox* card = InfoBox::For(*object))
        card->HandleInfoBox2(nullptr);
}

} // namespace game
