#include "hud/status.hpp"

#include "core/game_manager.hpp"
#include "inventory/inventory_main.hpp"
#include "inventory/inventory_window.hpp"
#include "inventory/notice_window.hpp"
#include "runtime/scene/content.hpp"

#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(Status)

namespace {

void Show(Status::Bar& bar, float value) {
    if (bar.fill)
        bar.fill->filled = value / 100;
    const int whole = static_cast<int>(std::ceil(value)); // 0 only when there is none left
    if (bar.value && std::exchange(bar.shown, whole) != whole)
        bar.value->SetText(std::to_string(whole));
}

} // namespace

void Status::OnCreate() {
    Instance = this;
    if (!InventoryMain::Instance) // a place that was opened without the main menu
        Instantiate(*LoadTemplate("Interface/Inventory"));
}

void Status::OnUpdate() {
    if (GameManager* hub = GameManager::Instance.Get()) {
        Show(health, hub->HP);
        Show(food, hub->hunger);
        Show(water, hub->water);
        if (level)
            level->SetText(std::to_string(hub->LVL));
        if (energy)
            energy->SetText(std::to_string(hub->EnergyInt()) + "/100");
    }
}

void Status::AddQuestMessage(const std::string& text) {
    if (NoticeWindow::Instance)
        NoticeWindow::Instance->Add(text);
}

void Status::OpenBag() {
    if (InventoryWindow::Instance && InventoryWindow::Instance->window)
        InventoryWindow::Instance->window->Show();
}

} // namespace game
