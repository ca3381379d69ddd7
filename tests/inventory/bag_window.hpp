// The bag as a player has it: the HUD, the window and a finger.
#pragma once

#include "core/device.hpp"
#include "inventory/inventory_window.hpp"
#include "items/item_names.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <optional>

namespace game {
class GameManager;
class Stat;
} // namespace game

class BagWindow : public testing::Test {
protected:
    using ItemName = game::ItemName;
    Device device;
    std::optional<rt::World> world;
    rt::Object* hud = nullptr;

    void SetUp() override { Start(); }
    void TearDown() override {
        world.reset();
        rt::Input::Reset();
    }
    void Start();
    void Restart() {
        world.reset();
        device.Restart();
        Start();
    }
    void Run(float seconds) {
        for (float t = 0; t < seconds; t += 0.02f)
            world->Frame(0.02f);
    }

    game::GameManager& hub();
    game::InventoryWindow& window() { return *game::InventoryWindow::Instance; }
    game::ItemCollectionBase& collection(const char* name) {
        return *game::ItemCollectionBase::FindByName(name);
    }
    game::ItemCollectionBase& bag() { return collection("Inventory"); }
    game::Stat& stat(const char* name);
    static game::ItemPtr Some(ItemName name, std::uint32_t amount = 1);
    void Give(ItemName name, std::uint32_t amount = 1);
    static std::uint32_t Count(ItemName name);

    // --- the finger
    static rt::Vec2 PlaceOf(const rt::Object& widget) {
        return widget.Get<rt::UiRect>()->OnScreen().Centre();
    }
    rt::Object& Widget(const char* path) { return *window().object->FindPath(path); }
    void Tap(const rt::Object& widget, int times = 1) {
        const rt::Vec2 at = PlaceOf(widget);
        for (int i = 0; i < times; ++i) {
            rt::Input::FeedTouch(0, rt::Input::Phase::Began, at);
            Run(0.02f);
            rt::Input::FeedTouch(0, rt::Input::Phase::Ended, at);
            Run(0.02f);
        }
        Run(0.4f);
    }
    void Tap(const char* path, int times = 1) { Tap(Widget(path), times); }
    void Drag(const char* from, const char* to) {
        const rt::Vec2 begin = PlaceOf(Widget(from)), end = PlaceOf(Widget(to));
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, begin);
        Run(0.02f);
        for (int i = 1; i <= 4; ++i) {
            rt::Input::FeedTouch(0, rt::Input::Phase::Moved,
                                 begin + (end - begin) * (static_cast<float>(i) / 4.f));
            Run(0.02f);
        }
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, end);
        Run(0.02f);
    }
    // On any screen and in any language.
    void NothingIsCutOff(const rt::Object& window) {
        for (const char* language : {"en", "ru"})
            for (rt::Vec2 size :
                 {rt::Vec2(960, 540), rt::Vec2(1280, 720), rt::Vec2(2340, 1080), rt::Vec2(1024, 768)}) {
                rt::Locale::SetLanguage(language);
                rt::Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
                Run(0.04f);
                for (const rt::Text* text : window.GetAllInChildren<rt::Text>()) {
                    const rt::Vec2 room = text->object->Get<rt::UiRect>()->Size(),
                                   taken = text->LayoutIn(room)->size;
                    EXPECT_LE(taken.x, room.x + 0.5f) << language << size.x << text->text;
                    EXPECT_LE(taken.y, room.y + 5) << language << size.x << text->text;
                }
                for (const rt::Control* control : window.GetAllInChildren<rt::Control>()) {
                    const rt::Area area = control->object->Get<rt::UiRect>()->OnScreen();
                    EXPECT_TRUE(area.min.x >= 0 && area.min.y >= 0 && area.max.x <= size.x &&
                                area.max.y <= size.y)
                        << control->object->Name() << " leaves a screen of " << size.x;
                }
            }
        rt::Locale::SetLanguage("en");
    }
    void OpenBag() { Tap(*hud->FindPath("Actions/OpenBag")); }
};
