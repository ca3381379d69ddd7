#pragma once

#include "items/item_name.hpp"
#include "runtime/interface/widgets.hpp"

namespace game {

// Shows which card a locked door asks for.
class CardAccessUI : public rt::Component {
public:
    rt::Ref<rt::Image> card;
    int accessCardID = -1;
    rt::Ref<rt::Object> door; // that the card is for

    void SetAccessCardID(ItemName item, rt::Object& forDoor);
    DESCRIBE(CardAccessUI, (rt::Component), card)
};

} // namespace game
