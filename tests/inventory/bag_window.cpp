/*
 * Sets up a world with the game manager and the HUD for the inventory tests and plays the player's
 * finger in it. Touches are aimed at the centre of a widget on the screen, and each phase is
 * followed by a short Run so that the interface can react to it. Items are added and counted
 * through the InventoryManager, while collections are found by name for direct checks. Start has
 * to come first, since the other helpers rely on what it creates.
 */
#include "inventory/bag_window.hpp"

#include "core/game_manager.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/stat_bridge.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"

void BagWindow::Start() {
    // Input, screen size and item uses live outside the world, so what an earlier test left there
    // is cleared before the new world is built.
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

game::ItemCollectionBase& BagWindow::collection(const char* name) {
    return *game::ItemCollectionBase::FindByName(name);
}

game::Stat& BagWindow::stat(const char* name) {
    return *game::PlayersStat(name);
}

game::ItemPtr BagWindow::Some(ItemName name, std::uint32_t amount) {
    return game::NewItem(name, amount);
}

void BagWindow::Give(ItemName name, std::uint32_t amount) {
    // A failed ASSERT leaves only this helper; the test that called it goes on.
    ASSERT_TRUE(game::InventoryManager::AddItem(Some(name, amount)));
}

std::uint32_t BagWindow::Count(ItemName name) {
    return game::InventoryManager::GetItemCount(name);
}

rt::Vec2 BagWindow::PlaceOf(const rt::Object& widget) {
    return widget.Get<rt::UiRect>()->OnScreen().Centre();
}

void BagWindow::Tap(const rt::Object& widget, int times) {
    // Read once, so repeated taps hit the same spot even if the first one moves the widget.
    const rt::Vec2 at = PlaceOf(widget);
    for (int i = 0; i < times; ++i) {
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, at);
        Run(0.02f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, at);
        Run(0.02f);
    }
    // Separates this series from the next, so two calls don't add up to a double tap.
    Run(0.4f);
}

void BagWindow::Drag(rt::Vec2 begin, rt::Vec2 end) {
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, begin);
    Run(0.02f);
    // Moves in quarters: a way of 200 pixels is reported at 50, 100, 150 and 200.
    for (int i = 1; i <= 4; ++i) {
        rt::Input::FeedTouch(0, rt::Input::Phase::Moved,
                             begin + (end - begin) * (static_cast<float>(i) / 4.f));
        Run(0.02f);
    }
    rt::Input::FeedTouch(0, rt::Input::Phase::Ended, end);
    Run(0.02f);
}

void BagWindow::NothingIsCutOff(const rt::Object& shown) {
    for (const char* language : {"en", "ru"})
        for (rt::Vec2 size :
             {rt::Vec2(960, 540), rt::Vec2(1280, 720), rt::Vec2(2340, 1080), rt::Vec2(1024, 768)}) {
            rt::Locale::SetLanguage(language);
            rt::Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
            Run(0.04f);
            for (const rt::Text* text : shown.GetAllInChildren<rt::Text>()) {
                const rt::Vec2 room = text->object->Get<rt::UiRect>()->Size(),
                               taken = text->LayoutIn(room)->size;
                EXPECT_LE(taken.x, room.x + 0.5f) << language << size.x << text->text;
                EXPECT_LE(taken.y, room.y + 5) << language << size.x << text->text;
            }
            for (const rt::Control* control : shown.GetAllInChildren<rt::Control>()) {
                const rt::Area area = control->object->Get<rt::UiRect>()->OnScreen();
                EXPECT_TRUE(area.min.x >= 0 && area.min.y >= 0 && area.max.x <= size.x &&
                            area.max.y <= size.y)
                    << control->object->Name() << " leaves a screen of " << size.x;
            }
        }
    // Language and size are shared, so they are put back.
    rt::Locale::SetLanguage("en");
    rt::Screen::SetSize(1280, 720);
}
