/*
 * Lets the card in the first cell of a collection decide whether a door opens. SetAccessCardID
 * names the card and the door and shows the window, repaints of the collection recolour the
 * button, and Accept takes the card and sends the door its message. What lies in the cell when the
 * window hides goes to the bag.
 */
#include "inventory/card_access_ui.hpp"

#include "inventory/info_box.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"

namespace game {

REGISTER_COMPONENT(CardAccessUI)

static const std::pair kWaits{rt::Colour(0.43f, 0.53f, 0.70f, 1), rt::Colour(0.28f, 0.36f, 0.51f, 1)};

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

void CardAccessUI::OnStart() {
    if (!open)
        return;
    // The button's own colours are saved before ColourButton first overwrites them with kWaits.
    // Until then ready_ is empty and ColourButton does nothing, even when SetAccessCardID calls
    // it.
    ready_ = {open->colour, open->lower};
    collection->OnRepaint.Add(*this, [this](std::uint32_t) { ColourButton(); });
    ColourButton();
}

bool CardAccessUI::Fits() const {
    const ItemPtr given = (*collection)[0];
    return given && given->ID() == accessCardID;
}

void CardAccessUI::ColourButton() {
    if (!ready_)
        return;
    const auto& [colour, lower] = Fits() ? *ready_ : kWaits;
    open->colour = colour;
    open->lower = lower;
}

void CardAccessUI::SetAccessCardID(ItemName item, rt::Object& forDoor) {
    accessCardID = item;
    door = forDoor;
    if (card) {
        card->sprite = ItemManager::database()[item].icon;
        card->object->SetActive(true);
    }
    ColourButton();
    window->Show();
}

void CardAccessUI::Accept() {
    const ItemPtr given = (*collection)[0];
    const bool fits = Fits();
    if (!fits)
        InventoryNoticeMessage("CardAccess_Popup/Title",
                               given ? "CardAccess_Popup/WrongCard" : "CardAccess_Popup/NoCard")
            .Show();
    // With a wrong card in the cell and the right one in the bag, only the notice appears.
    if (!fits && !InventoryManager::GetItemCount(accessCardID))
        Explain();
    if (!fits || !door)
        return;
    // The card goes before the message: the door closes this window as it opens, and the hidden
    // handler would put a card still in the cell back into the bag.
    collection->TakeFrom(0, 1);
    door->SendMessage("OpenDoor");
}

void CardAccessUI::Explain() {
    if (InfoBox* told = InfoBox::For(*object))
        told->HandleInfoBox2(NewItem(accessCardID));
}

} // namespace game
