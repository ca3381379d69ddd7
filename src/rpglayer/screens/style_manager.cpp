/*
 * Hands out the look of the interface: SkinOfScene copies the scene's first skin, or a default one
 * if there is none, and Apply makes a skin the current Gui style.
 */
#include "rpglayer/screens/style_manager.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(StyleManager)

void InterfaceSkin::Apply() const {
    // A skin without a font size counts as unset and leaves the current style in force.
    if (fontSize <= 0)
        return;
    const Gui::Style style{.fontSize = fontSize, .text = text, .back = back};
    Gui::SetStyle(&style);
}

const InterfaceSkin* StyleManager::GetSkin(int i) const {
    // Negative numbers give the first skin; those past the end give null.
    const auto index = static_cast<std::size_t>(std::max(i, 0));
    return index < Skins.size() ? &Skins[index] : nullptr;
}

InterfaceSkin SkinOfScene() {
    const auto* styles = FindFirst<StyleManager>();
    const InterfaceSkin* first = styles ? styles->GetSkin(0) : nullptr;
    return first ? *first : InterfaceSkin{};
}

} // namespace game::rpg
