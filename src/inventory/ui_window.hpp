#pragma once

#include "inventory/item_window.hpp"
#include "runtime/scene/binding.hpp"
#include "sound/audio_manager.hpp"

namespace rt {
class Panel;
}

namespace game {

// One of several contents of a window, of which it shows one.
class UIWindowPage : public rt::Component {
public:
    bool isDefaultPage = false; // comes up whenever the window opens; without any, the first one does

    void Show();
    DESCRIBE(UIWindowPage, (rt::Component), isDefaultPage, Show)
};

// A window of the game on a Panel of its object: it has a name, sounds, and may keep the hero still. Whoever
// opens or closes the panel, the window follows.
class UIWindow : public rt::Component {
public:
    static inline rt::Signal<> Closed; // one of them
    std::string windowName;
    ItemWindow itemWindow = ItemWindow::None;
    bool blockPlayerInput = false; // the hero takes no orders while it is open
    AudioClipInfo showAudioClip, hideAudioClip;
    rt::Action onShowActions, onHideActions; // from the scene file
    rt::Signal<> OnShow, OnHide;
    rt::Ref<UIWindowPage> currentPage;

    void Show(); // nothing, also no event, when it is open already
    void Hide();
    void Toggle();
    bool isVisible() const;
    UIWindowPage* defaultPage() const;

    static UIWindow* FindByName(std::string_view windowName);
    static UIWindow* Find(ItemWindow window); // none: this place has no such window
    static bool PlayerInputBlocked();         // by any open window

    void OnCreate() override;
    DESCRIBE(UIWindow, (rt::Component), windowName, itemWindow, blockPlayerInput, showAudioClip,
             hideAudioClip, onShowActions, onHideActions, Show, Hide, Toggle)

private:
    rt::Panel& Panel() const;
};

} // namespace game
