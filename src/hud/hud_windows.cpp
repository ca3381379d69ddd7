#include "hud/hud_windows.hpp"

#include "core/game_manager.hpp"
#include "core/presses.hpp"
#include "core/stored_value.hpp"
#include "inventory/inventory_window.hpp"
#include "inventory/ui_window.hpp"
#include "quests/quest.hpp"

namespace game {
using namespace rt;

constexpr StoredValue<int> kMailsCount{"MailsCount"};

void HudWindows::Bag() {
    if (InventoryWindow::Instance && InventoryWindow::Instance->window)
        InventoryWindow::Instance->window->Show();
    Presses::Made(Press::Bag);
}

bool HudWindows::Crafting() {
    const Object* window = FindObject("CraftingStandardWindow");
    auto* crafting = window ? window->Get<UIWindow>() : nullptr;
    if (crafting)
        crafting->Toggle();
    return crafting;
}

void HudWindows::ShowCounters(const Ref<Text>& mails, const Ref<Text>& tasks) {
    if (mails)
        GameManager::UpdateCounter(kMailsCount.Get(), *mails);
    if (tasks)
        GameManager::UpdateCounter(
            Quest::Instance ? Quest::Instance->NumberQuests() + Quest::Instance->NumberTasks() : 0, *tasks);
}

} // namespace game
