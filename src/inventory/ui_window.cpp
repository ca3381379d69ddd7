/*
 * Ties a window's sounds, pages, actions and signals to the events of its Panel. Show, Hide and
 * Toggle only drive the panel; the handlers added in OnCreate do the rest, so they run as well
 * when other code opens or closes it. The static searches go through the windows of the scene and
 * return the first match, or null.
 */
#include "inventory/ui_window.hpp"

#include "core/game.hpp"
#include "core/player_death.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/panel.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(UIWindow)
REGISTER_COMPONENT(UIWindowPage)

void UIWindowPage::Show() {
    // A page outside any window changes nothing.
    auto* window = object->GetInParents<UIWindow>();
    if (!window)
        return;
    for (const UIWindowPage* page : window->object->GetAllInChildren<UIWindowPage>(true))
        page->object->SetActive(page == this);
    window->currentPage = *this;
}

UIWindowPage* UIWindow::defaultPage() const {
    const auto pages = object->GetAllInChildren<UIWindowPage>(true);
    const auto chosen = std::ranges::find_if(pages, &UIWindowPage::isDefaultPage);
    // The first page marked as default wins, else the first of all; null only when there are no
    // pages.
    return chosen != pages.end() ? *chosen : pages.empty() ? nullptr : pages.front();
}

rt::Panel& UIWindow::Panel() const {
    // Adds the panel at first need, so callers never have to test for it.
    return object->GetOrAdd<rt::Panel>();
}

void UIWindow::Show() {
    Panel().Show();
}

void UIWindow::Hide() {
    Panel().Hide();
}

void UIWindow::Toggle() {
    Panel().Flip();
}

void UIWindow::OnCreate() {
    Panel().shownEvent.Add(*this, [this] {
        // Leaves before the sound, the page and OnShow, so listeners never hear that this window
        // opened.
        if (itemWindow != ItemWindow::None && kDie.Get())
            return Hide(); // his things lie in his body already
        AudioManager::AudioPlayOneShot(showAudioClip);
        if (UIWindowPage* page = defaultPage())
            page->Show();
        onShowActions.Invoke();
        OnShow();
    });
    Panel().hiddenEvent.Add(*this, [this] {
        AudioManager::AudioPlayOneShot(hideAudioClip);
        onHideActions.Invoke();
        OnHide();
        Closed();
    });
    // Windows without an ItemWindow kind stay open here.
    Game::HidingInventoryWindows.Add(*this, [this] {
        if (itemWindow != ItemWindow::None)
            Hide();
    });
}

bool UIWindow::isVisible() const {
    // A panel marked as shown doesn't count while its object is inactive.
    return Panel().shown && object->Active();
}

UIWindow* UIWindow::FindByName(std::string_view windowName) {
    const auto all = rt::FindAll<UIWindow>(true);
    const auto found = std::ranges::find(all, windowName, &UIWindow::windowName);
    return found == all.end() ? nullptr : *found;
}

UIWindow* UIWindow::Find(ItemWindow window) {
    const auto all = rt::FindAll<UIWindow>(true);
    const auto found = std::ranges::find(all, window, &UIWindow::itemWindow);
    return found == all.end() ? nullptr : *found;
}

bool UIWindow::PlayerInputBlocked() {
    return std::ranges::any_of(rt::FindAll<UIWindow>(), [](const UIWindow* window) {
        return window->blockPlayerInput && window->isVisible();
    });
}

} // namespace game
