#pragma once

#include "runtime/interface/screens.hpp"

namespace game::rpg {

// The look of a screen.
struct InterfaceSkin {
    float fontSize = 0;                                // 0: not set, the plain look stays
    rt::Colour text, back{0.22f, 0.27f, 0.32f, 0.95f}; // both black and white letters must be readable on it
    void Apply() const;
    DESCRIBE(InterfaceSkin, (), fontSize, text, back)
};

class StyleManager : public rt::Component {
public:
    std::vector<InterfaceSkin> Skins;
    const InterfaceSkin* GetSkin(int i) const; // none beyond the last
    DESCRIBE(StyleManager, (rt::Component), Skins)
};

InterfaceSkin SkinOfScene(); // its first one

} // namespace game::rpg
