// What lies in a box from the beginning.
#pragma once

#include "inventory/item_init.hpp"
#include "runtime/scene/component.hpp"

namespace game {

class BoxTrigger;

// Fixed contents on the first visit of a place.
class BoxInit : public rt::Component {
public:
    std::vector<ItemInit> itemsArray;
    void OnStart() override;
    void Fill() const;
    DESCRIBE(BoxInit, (rt::Component), itemsArray)
};

// On every visit.
class BoxInitReplace : public BoxInit {
public:
    void OnStart() override { Fill(); }
    DESCRIBE(BoxInitReplace, (BoxInit))
};

// Adds at every visit what is missing.
class ChestRestock : public rt::Component {
public:
    std::vector<ItemName> Items;
    std::vector<ItemName> NeedAddItems(const BoxTrigger& box) const;
    void OnStart() override;
    DESCRIBE(ChestRestock, (rt::Component), Items)
};

} // namespace game
