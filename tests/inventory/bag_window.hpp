// The bag as a player has it: the HUD, the window and a finger.
#pragma once

#include "core/device.hpp"
#include "core/item_names.hpp"
#include "inventory/inventory_window.hpp"
#include "runtime/input/input.hpp"
#include "runtime/render/screen.hpp"

#include <algorithm>
#include <optional>

namespace game {
class GameManager;
class ItemCollectionBase;
class Stat;
} // namespace game

// The device outlives a world, which sits in an optional so that it can be torn down and built
// again within one test.
class BagWindow : public testing::Test {
protected:
    using ItemName = game::ItemName;
    Device device;
    std::optional<rt::World> world;
    rt::Object* hud = nullptr;

    void SetUp() override { Start(); }
    // Input is static and outlives the world, so a touch left by one test would otherwise reach
    // the next.
    void TearDown() override {
        world.reset();
        rt::Input::Reset();
    }
    void Start();
    // The old world goes before the device restarts, and Start then builds a new one. Pointers and
    // items taken from the old world must be fetched again.
    void Restart() {
        world.reset();
        device.Restart();
        Start();
    }
    // Steps of 0.02 s, so Run(0.04f) gives two frames and Run(0) none.
    void Run(float seconds) {
        for (float t = 0; t < seconds; t += 0.02f)
            world->Frame(0.02f);
    }

    game::GameManager& hub();
    game::InventoryWindow& window() { return *game::InventoryWindow::Instance; }
    static game::ItemCollectionBase& collection(const char* name);
    game::ItemCollectionBase& bag() { return collection("Inventory"); }
    game::Stat& stat(const char* name);
    static game::ItemPtr Some(ItemName name, std::uint32_t amount = 1);
    void Give(ItemName name, std::uint32_t amount = 1);
    static std::uint32_t Count(ItemName name);

    // --- the finger
    static rt::Vec2 PlaceOf(const rt::Object& widget);
    // The path must exist, since the result is dereferenced unchecked.
    rt::Object& Widget(const char* path) { return *window().object->FindPath(path); }
    void Tap(const rt::Object& widget, int times = 1);
    void Tap(const char* path, int times = 1) { Tap(Widget(path), times); }
    void Drag(rt::Vec2 from, rt::Vec2 to);
    // Both places are worked out before the finger moves.
    void Drag(const char* from, const char* to) { Drag(PlaceOf(Widget(from)), PlaceOf(Widget(to))); }
    // On any screen and in any language.
    void NothingIsCutOff(const rt::Object& shown);
    void OpenBag() { Tap(*hud->FindPath("Actions/OpenBag")); }
};
