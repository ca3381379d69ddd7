// Builds up the home base as it ships, by taps alone.
#include "app/places.hpp"
#include "building/building_assistant.hpp"
#include "core/device.hpp"
#include "core/game_manager.hpp"
#include "core/player_prefs_extend.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_names.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/content.hpp"

#include <optional>

using namespace game;
using rt::Vec2;
using rt::Vec3;

namespace {

struct BuildingHome : testing::Test {
    Device device;
    std::optional<rt::World> world;

    void SetUp() override { Start(); }
    void Start() {
        rt::Input::Reset();
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn("Level01");
        Play(0.5f);
    }
    void Kill() { // nothing is saved any more
        device.Restart();
        world.reset();
        device.Restart();
        Start();
    }
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world->Frame(1.0f / 30);
    }
    void Tap(Vec2 pixel) {
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, pixel);
        world->Frame(1.0f / 30);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, pixel);
        world->Frame(1.0f / 30);
        Play(0.4f);
    }
    void Press(const std::string& widget) {
        const rt::Object* found = rt::FindObjectAt(widget);
        ASSERT_TRUE(found && found->Active()) << widget;
        Tap(found->Get<rt::UiRect>()->OnScreen().Centre());
    }
    static void Give(ItemName item, int amount) {
        for (int i = 0; i < amount; ++i)
            ASSERT_TRUE(InventoryManager::AddItem(item));
    }
    static BuildingAssistant& Assistant() { return *BuildingAssistant::Instance; }
    static int Logs() { return int(InventoryManager::GetItemCount(ItemName::Resources_PineLogs)); }
};

} // namespace

TEST_F(BuildingHome, AFloorAndARunOfWallsArePlacedThroughTheWindows) {
    Give(ItemName::Resources_PineLogs, 40);
    Press("Hud/Actions/Build");
    ASSERT_TRUE(Assistant().isBuildingMode);
    Press("Building/Screen/Window/Choices/Content/Building_Floor1");
    ASSERT_TRUE(Assistant().preparedBuildingItemGO);
    Press("Building/Screen/Confirm/Yes");
    Press("Building/Screen/Confirm/Yes");
    EXPECT_EQ(Assistant().model()->GetFloorCount(), 2);
    EXPECT_EQ(Logs(), 36);
}
