/*
 * Passes the use of a card door on to the card window; the door itself opens when something calls
 * OpenDoor, as the emergency exit does for the player.
 */
#include "locations/doors/card_access_object.hpp"

#include "inventory/card_access_ui.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

namespace game {

REGISTER_COMPONENT(CardAccessObject)
REGISTER_COMPONENT(BunkerCardAccessDoor)
REGISTER_COMPONENT(EmergencyExit)

void CardAccessObject::OnCreate() {
    DoorObject::OnCreate();
    interactionType = InteractionType::Interacting;
}

// Replaces the base behaviour whole: no repair is asked for and no delayed opening is set.
void CardAccessObject::ApplyIteraction() {
    if (CardAccessUI::Instance)
        CardAccessUI::Instance->SetAccessCardID(AccessCard, *object);
}

void CardAccessObject::OpenDoor() {
    DoorObject::OpenDoor();
    // The one window serves several doors, so it closes only when it is asking for this one.
    if (const auto* reader = CardAccessUI::Instance.Get(); reader && reader->door.Get() == object)
        rt::CloseByItself(*reader->window); // by its card or by itself: it takes no more
}

void EmergencyExit::OnTriggerEnter(rt::Collider& other) {
    if (other.object->Tag() == "Player" && cardAccessObject)
        cardAccessObject->OpenDoor();
}

} // namespace game
