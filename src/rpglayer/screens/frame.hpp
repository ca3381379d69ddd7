#pragma once

#include "runtime/interface/screens.hpp"

namespace game::rpg {

class PlayerCharacterUI;

// A panel of the player's screen. Its header takes it along with the pointer, until pressed again.
class Frame {
public:
    rt::Vec2 Position{0},
        tempPosition{0}; // its upper left corner; what is added to the pointer while dragged
    bool Show = false, OnDrag = false;
    rt::Ref<PlayerCharacterUI> PlayerUI; // none: a trader's

    virtual ~Frame() = default;
    virtual void Inz(rt::Vec2 position, PlayerCharacterUI* ui);
    void Place(rt::Vec2 position); // anew, also while it is dragged
    void OnDraging();
    void Update(); // each frame, by whoever owns it

protected:
    // Around everything that is in it.
    void Begin(rt::Vec2 size, bool box = true) const;
    void End(float width, const std::string& header);
    bool CloseButton(float x, float y) const;
};

} // namespace game::rpg
