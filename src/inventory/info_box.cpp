/*
 * Shows an item's card next to the pointer and hides it at the next touch, on Escape or when a
 * window closes. HandleInfoBox turns items of ignored collections into none and passes on to
 * HandleInfoBox2, which fills the card, has PlaceBeside position it and then shows the panel.
 */
#include "inventory/info_box.hpp"

#include "inventory/item_collection_slot_ui.hpp"
#include "inventory/ui_window.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(InfoBox)

void InfoBox::OnCreate() {
    if (!Instance)
        Instance = this;
    UIWindow::Closed.Add(*this, [this] { window->Hide(); }); // what it explains is gone from the screen
}

// Falls back to the shared Instance if the object lies under no canvas or its canvas has no box.
InfoBox* InfoBox::For(const Object& asked) {
    const auto* screen = asked.GetInParents<Canvas>();
    InfoBox* own = screen ? screen->object->GetInChildren<InfoBox>() : nullptr;
    return own ? own : Instance.Get();
}

void InfoBox::HandleInfoBox(const ItemPtr& item) {
    const bool ignored =
        item && std::ranges::find(collectionsToIgnore, item->itemCollection) != collectionsToIgnore.end();
    HandleInfoBox2(ignored ? nullptr : item);
}

void InfoBox::HandleInfoBox2(const ItemPtr& item) {
    if (!item)
        return window->Hide();
    card->Repaint(item);
    PlaceBeside(Input::Pointer(), *card->object->Parent()->Get<UiRect>());
    window->Show();
}

void InfoBox::HandleInfoBox(const ItemPtr& item, const UiRect& within) {
    HandleInfoBox(item);
    // Replaces the position just found within the card's parent.
    PlaceBeside(Input::Pointer(), within);
}

void InfoBox::OnUpdate() {
    if (window->shown &&
        (Input::PointerDown() || Input::KeyDown("Escape"))) // not every window tells that it closes
        window->Hide();
}

// On the side of the finger that has more room, and wholly inside; clear of his health at the upper edge.
void InfoBox::PlaceBeside(Vec2 pixel, const UiRect& within) {
    auto* frame = card->object->Get<UiRect>();
    const auto* parent = card->object->Parent()->Get<UiRect>();
    const auto place = parent->ScreenToLocal(pixel),
               middle = parent->ScreenToLocal(within.OnScreen().Centre());
    if (!place || !middle)
        return;
    // How far the card's centre may stray from the middle: in a width of 800 a card of 300 leaves
    // 500, half of that is 250, less the margin of 8 gives 242 to either side.
    const Vec2 room = (within.Size() - frame->Size()) / 2.f - Vec2(8, 22);
    const float side = place->x > middle->x ? -1.f : 1.f;
    const Vec2 centre = *place + Vec2(side * (frame->Size().x / 2 + 40), 0);
    frame->SetLocalPosition(glm::clamp(centre, *middle - room, *middle + room));
}

} // namespace game
