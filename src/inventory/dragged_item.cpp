/*
 * Carries a single picture of an item along with the finger. Take dresses it from a slot and pales
 * the slot's own picture, Follow moves it, and Release undoes both; Taken and Released let other
 * components react without a link to this one.
 */
#include "inventory/dragged_item.hpp"

#include "core/game.hpp"
#include "inventory/item_collection_slot_ui.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(DraggedItem)

void DraggedItem::OnCreate() {
    if (!Instance)
        Instance = this;
    Game::HidingInventoryWindows.Add(*this, [this] { Release(); }); // he is dying, say
}

void DraggedItem::Take(const ItemCollectionSlotUI& from, Vec2 pixel) {
    const ItemPtr item = from.item();
    source_ = from.icon;
    if (source_)
        source_->colour.a = 0.3f;
    icon->sprite = item->definition.icon;
    amount->SetText(item->currentStackSize > 1 ? std::to_string(item->currentStackSize) : "");
    icon->object->SetActive(true);
    Follow(pixel);
    Taken(item);
}

void DraggedItem::Follow(Vec2 pixel) {
    if (const auto place = object->Get<UiRect>()->ScreenToLocal(pixel))
        icon->object->Get<UiRect>()->SetLocalPosition(*place);
}

bool DraggedItem::Release() {
    // Read before the picture is switched off, since that switch is what tells whether something
    // was carried.
    const bool carried = icon->object->Active();
    if (source_)
        source_->colour.a = 1;
    source_ = nullptr;
    icon->object->SetActive(false);
    Released();
    return carried;
}

} // namespace game
