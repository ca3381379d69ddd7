#include "inventory/card_access_ui.hpp"

#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"

namespace game {

REGISTER_COMPONENT(CardAccessUI)

ItemCollectionBase* CardAccessUI::cells() const {
    return collection.Get();
}

bool CardAccessUI::isVisible() const {
    return window && window->shown;
}

void CardAccessUI::OnCreate() {
    if (!Instance)
        Instance = this;
    SlotWindows::cardAccess = this;
    window->hiddenEvent.Add(*this, [this] { // what still lies here is the player's
        if (const ItemPtr left = (*collection)[0])
            InventoryManager::AddItem(left);
    });
}

void CardAccessUI::SetAccessCardID(ItemName item, rt::Object& forDoor) {
    accessCardID = item;
    door = forDoor;
    if (card) {
        card->sprite = ItemManager::database()[item].icon;
        card->object->SetActive(true);
    }
    window->Show();
}

void CardAccessUI::Accept() {
    const ItemPtr given = (*collection)[0];
    const bool fits = given && given->ID() == accessCardID;
    if (!fits)
        InventoryNoticeMessage("CardAccess_Popup/Title",
                               given ? "CardAccess_Popup/WrongCard" : "CardAccess_Popup/NoCard")
            .Show();
    if (!fits || !door)
        return;
    collection->TakeFrom(0, 1);
    door->SendMessage("OpenDoor");
    window->Hide();
}

} // namespace game
