/*
 * Places a panel, lets it be dragged by its header and wraps its contents in a group. A press on
 * the header turns dragging on or off, and Update moves the panel while it is on. Begin and End
 * must be called in pairs.
 */
#include "rpglayer/screens/frame.hpp"

#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/player_character_ui.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/panel.hpp"

namespace game::rpg {
using namespace rt;

void Frame::Inz(Vec2 position, PlayerCharacterUI* ui) {
    Position = position;
    PlayerUI = ui;
}

void Frame::Place(Vec2 position) {
    Position = position;
    OnDrag = false;
}

static Vec2 FromPointer() { // the pointer counts from below
    const Vec2 pointer = Input::Pointer();
    return {pointer.x, -pointer.y};
}

void Frame::OnDraging() {
    // Keeps the grip: a panel at x 100 taken at pointer 130 stores -30, so pointer 180 puts it at
    // 150.
    if (!OnDrag)
        tempPosition = Position - FromPointer();
    OnDrag = !OnDrag;
}

void Frame::Update() {
    if (OnDrag)
        Position = tempPosition + FromPointer();
}

void Frame::Begin(Vec2 size, bool box) const {
    Gui::BeginGroup({Position.x, Position.y, size.x, size.y});
    if (box)
        Gui::Panel({0, 0, size.x, size.y});
}

void Frame::End(float width, const std::string& header) {
    Gui::EndGroup();
    if (Gui::Button({Position.x - 5, Position.y - 2, width, 40}, header))
        OnDraging();
}

bool Frame::CloseButton(float x, float y) const {
    return Gui::Button({x, y, 100, 40}, Caption("Close"));
}

} // namespace game::rpg
