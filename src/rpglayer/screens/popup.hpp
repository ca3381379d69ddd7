#pragma once

#include "rpglayer/screens/style_manager.hpp"

namespace game::rpg {

// A message over everything, until it is closed.
class Popup : public rt::Component {
public:
    InterfaceSkin skin;
    rt::Asset<rt::Sprite> bg;
    std::string Text;
    bool Active = false;

    void ShowPopup(const std::string& text);
    void OnStart() override { skin = SkinOfScene(); }
    void OnGui() override;
    DESCRIBE(Popup, (rt::Component), bg)
};

} // namespace game::rpg
