/*
 * Declares doors whose use asks for a card, and a volume that opens such a door by calling its
 * OpenDoor directly, past the card window.
 */
#pragma once

#include "core/item_names.hpp"
#include "locations/doors/door_object.hpp"

namespace game {

// Asks for an access card.
class CardAccessObject : public DoorObject {
public:
    ItemName AccessCard = ItemName::CardAccess_SkiptoASector;

    void ApplyIteraction() override;
    void OpenDoor() override;
    void OnCreate() override;
    DESCRIBE(CardAccessObject, (DoorObject), AccessCard)
};

// Behaves just as its base; it is only a component type of its own.
class BunkerCardAccessDoor : public CardAccessObject {
public:
    DESCRIBE(BunkerCardAccessDoor, (CardAccessObject))
};

// From inside it opens without a card.
class EmergencyExit : public rt::Component {
public:
    rt::Ref<CardAccessObject> cardAccessObject;

    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(EmergencyExit, (rt::Component), cardAccessObject)
};

} // namespace game
