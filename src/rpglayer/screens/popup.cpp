/*
 * Shows a message over the whole screen while Active is set. ShowPopup sets it; OnGui then draws
 * cover, optional picture and message box, in that order, until the button clears it.
 */
#include "rpglayer/screens/popup.hpp"

#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "runtime/interface/panel.hpp"

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(Popup)

void Popup::ShowPopup(const std::string& text) {
    // A second call replaces the text of a popup that is still open; messages don't queue up.
    Text = text;
    Active = true;
}

void Popup::OnGui() {
    if (!Active)
        return;
    skin.Apply();
    Gui::SetDepth(-1); // above all others
    const Gui::Style cover{.back = {0, 0, 0, 0.45f}};
    Gui::Panel({-10, -10, Width() + 20, Height() + 20}, "", &cover); // nothing beneath can be pressed
    if (!bg.name.empty())
        Gui::Picture({0, 0, Width(), Height()}, bg);
    const Gui::Box box{Width() / 2 - 200, Height() / 2 - 150, 400, 300};
    Gui::Panel(box);
    Gui::BeginGroup(box);
    const Gui::Style text{.fontSize = 20, .text = {0, 0, 0, 1}};
    Gui::Label({20, 20, 360, 200}, Text, &text);
    if (Gui::Button({100, 230, 200, 50}, Caption("Close")))
        Active = false;
    Gui::EndGroup();
}

} // namespace game::rpg
