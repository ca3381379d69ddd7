#pragma once

#include "inventory/slot_windows.hpp"
#include "runtime/math/math.hpp"
#include "runtime/scene/object.hpp"

#include <optional>
#include <utility>

namespace rt {
class Image;
class Panel;
} // namespace rt

namespace game {

class ItemCollectionBase;

// A locked door asks for a card: the player lays one into the only cell, and it opens if that is the right
// one. The card stays in the door.
class CardAccessUI : public rt::Component, public SlotWindow {
public:
    static inline rt::Ref<CardAccessUI> Instance;
    rt::Ref<rt::Panel> window;
    rt::Ref<ItemCollectionBase> collection;
    rt::Ref<rt::Image> card; // the one that is asked for
    rt::Ref<rt::Image> open; // the button: in its own colour once that card lies in the cell
    ItemName accessCardID = kNoItem;
    rt::Ref<rt::Object> door; // gets "OpenDoor", and closes this as it opens

    void SetAccessCardID(ItemName item, rt::Object& forDoor); // and opens
    void Accept();
    void Explain(); // the card: what it is, and where one lies

    bool isVisible() const override;
    ItemCollectionBase* cells() const override;

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(CardAccessUI, (rt::Component), window, collection, card, open, Accept, Explain)

private:
    bool Fits() const;
    void ColourButton();
    std::optional<std::pair<rt::Colour, rt::Colour>> ready_; // above and below
};

} // namespace game
