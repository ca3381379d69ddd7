/*
 * Gathers the marked windows that are open, afresh at each call, and closes either all of them or
 * those with the highest index.
 */
#include "hud/menu_exit.hpp"

#include "runtime/interface/panel.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(MenuExit)

static std::vector<MenuExit*> Open() {
    std::vector<MenuExit*> open = FindAll<MenuExit>();
    // Without a Panel there is no shown flag to ask, so such a window counts as open whenever it
    // is found.
    std::erase_if(open, [](const MenuExit* menu) {
        const auto* panel = menu->object->Get<Panel>();
        return panel && !panel->shown;
    });
    return open;
}

bool MenuExit::AnyOpen() {
    return !Open().empty();
}

void MenuExit::Close() {
    if (auto* panel = object->Get<Panel>())
        panel->Hide();
    else
        object->SetActive(false);
}

void MenuExit::CloseAll() {
    for (MenuExit* menu : Open())
        menu->Close();
}

bool MenuExit::CloseTopmost() {
    const std::vector<MenuExit*> open = Open();
    if (open.empty())
        return false;
    // Windows may share the highest index: of 1, 3 and 3, both threes close and the 1 stays.
    const int top = (*std::ranges::max_element(open, {}, &MenuExit::index))->index;
    for (MenuExit* menu : open)
        if (menu->index == top)
            menu->Close();
    return true;
}

} // namespace game
