#include "inventory/ui_window.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(UIWindow)

void UIWindow::OnCreate() {
    Panel().shownEvent.Add(*this, [this] {
        AudioManager::AudioPlayOneShot(showAudioClip);
        onShowActions.Invoke();
        OnShow();
    });
    Panel().hiddenEvent.Add(*this, [this] {
        AudioManager::AudioPlayOneShot(hideAudioClip);
        onHideActions.Invoke();
        OnHide();
    });
}

bool UIWindow::isVisible() const {
    return Panel().shown && object->Active();
}

UIWindow* UIWindow::FindByName(std::string_view windowName) {
    for (UIWindow* window : rt::FindAll<UIWindow>(true))
        if (window->windowName == windowName)
            return window;
    return nullptr;
}

bool UIWindow::PlayerInputBlocked() {
    return std::ranges::any_of(rt::FindAll<UIWindow>(), [](const UIWindow* window) {
        return window->blockPlayerInput && window->isVisible();
    });
}

} // namespace game
