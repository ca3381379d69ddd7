#include "inventory/card_access_ui.hpp"

#include "items/item_database.hpp"

namespace game {

REGISTER_COMPONENT(CardAccessUI)

void CardAccessUI::SetAccessCardID(ItemName item, rt::Object& forDoor) {
    accessCardID = static_cast<int>(item);
    door = forDoor;
    if (card) {
        card->sprite = ItemManager::database()[item].icon;
        card->object->SetActive(true);
    }
}

} // namespace game
