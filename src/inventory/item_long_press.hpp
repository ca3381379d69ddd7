#pragma once

#include "core/item_name.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// On the card of a thing, for sale or in a recipe: explains it while a finger rests there.
class ItemLongPress : public rt::Component, public rt::PointerHandler {
public:
    ItemName item{};
    void OnLongPress(const rt::PointerEvent&) override;
    void OnPointerUp(const rt::PointerEvent&) override { Hide(); }
    void OnPointerLeave(const rt::PointerEvent&) override { Hide(); }
    DESCRIBE(ItemLongPress, (rt::Component), item)

private:
    void Hide();
    bool longPressTriggered = false;
};

} // namespace game
