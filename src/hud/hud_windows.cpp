/*
 * Opens the HUD's windows and fills the badges on its buttons. It keeps no state: windows,
 * managers and labels are looked up or passed in at each call, and one that is absent is passed
 * over.
 */
#include "hud/hud_windows.hpp"

#include "core/game_manager.hpp"
#include "core/presses.hpp"
#include "inventory/inventory_window.hpp"
#include "inventory/ui_window.hpp"
#include "items/mails.hpp"
#include "quests/errands/quest.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"

namespace game {
using namespace rt;

void HudWindows::Bag() {
    if (InventoryWindow::Instance && InventoryWindow::Instance->window)
        InventoryWindow::Instance->window->Show();
    // Told even when no window could be opened, since it reports the press and not the result.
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
        GameManager::UpdateCounter(Mails::Count(), *mails);
    // Quests and tasks share one number; without a Quest instance it is 0.
    if (tasks)
        GameManager::UpdateCounter(
            Quest::Instance ? Quest::Instance->NumberQuests() + Quest::Instance->NumberTasks() : 0, *tasks);
}

void HudWindows::ShowBlueprints(const Ref<Object>& badge) {
    Text* number = badge ? badge->GetInChildren<Text>(true) : nullptr;
    if (!number || !GameManager::Instance)
        return;
    const int count = GameManager::Instance->GetCountBlueprintsNotLearning();
    // Any count but 0 shows the badge; the number is written in both cases, so no old one is left
    // in it.
    badge->SetActive(count != 0);
    number->SetText(std::to_string(count));
}

} // namespace game
