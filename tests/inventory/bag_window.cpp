#include "inventory/bag_window.hpp"

#include "core/game_manager.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/render/screen.hpp"

void BagWindow::Start() {
    rt::Input::Reset();
    rt::Screen::SetSize(1280, 720);
    game::InventoryItemBase::ForgetUses();
    world.emplace();
    rt::Instantiate(*rt::LoadTemplate("GameManager"));
    hud = &rt::Instantiate(*rt::LoadTemplate("Interface/Hud"));
    Run(0.1f);
}

game::GameManager& BagWindow::hub() {
    return *game::GameManager::Instance;
}

game::Stat& BagWindow::stat(const char* name) {
    return *game::PlayersStat(name);
}

game::ItemPtr BagWindow::Some(ItemName name, std::uint32_t amount) {
    return game::ItemManager::database().Create(name, amount);
}

void BagWindow::Give(ItemName name, std::uint32_t amount) {
    ASSERT_TRUE(game::InventoryManager::AddItem(Some(name, amount)));
}

std::uint32_t BagWindow::Count(ItemName name) {
    return game::InventoryManager::GetItemCount(name);
}
