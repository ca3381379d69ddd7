// The home base as it ships, built up by taps alone.
#pragma once

#include "app/in_place.hpp"
#include "building/building_assistant.hpp"
#include "core/item_names.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/render/camera.hpp"

#include <algorithm>

namespace game {

// Drives the building screen of the home base through the same taps a player makes, and reads the
// result from the building model and the bag. Press() and TapOn() turn a widget or a standing
// piece into a pixel for Tap(), and the named steps are chains of these. Give() and PutUp() skip
// the taps to prepare a scene. The building screen must be open before Choose(), Build() or
// BuildWalls().
struct BuildingHome : InPlace {
    void SetUp() override {
        Device::TellStory(false);
        Start("Level01");
    }
    void KillAndReturn() {
        Kill();
        Start("Level01");
    }
    // Hides the base Tap(), so that every tap made through this fixture is followed by 0.4 seconds
    // for the game to respond.
    void Tap(rt::Vec2 pixel) {
        InPlace::Tap(pixel);
        Play(0.4f);
    }
    void Press(const std::string& widget) {
        const rt::Object* found = rt::FindObjectAt(widget);
        // A failed assertion leaves only this function; the caller carries on with its next tap.
        ASSERT_TRUE(found && found->Active()) << widget;
        Tap(found->Get<rt::UiRect>()->OnScreen().Centre());
    }
    static rt::Vec2 PlaceOf(const rt::Component& widget) {
        return widget.object->Get<rt::UiRect>()->OnScreen().Centre();
    }
    void TapOn(const rt::Object& thing) {
        Play(0.7f); // the camera comes to rest
        Tap(rt::Vec2(rt::Camera::Main()->WorldToScreen(thing.transform.Position())));
    }
    void Choose(const char* blueprint) {
        Press(std::string("Building/Screen/Window/Choices/Content/") + blueprint);
    }
    void OpenFurniture() {
        Press("Hud/Actions/Build");
        Press("Building/Screen/Window/Pages/Furniture");
    }
    void Build(int times = 1) {
        // Needs a count of zero or more: zero presses nothing, while a negative one would not stop
        // at zero.
        while (times--)
            Press("Building/Screen/Confirm/Yes");
    }
    // Of a hut with four floors; the door for its last gap is chosen.
    void BuildWalls() {
        // Four floors in a square have eight outer sides: seven get walls, and the door is only
        // chosen, so one more Build() closes the hut. By the weights in AllLogs() this takes 4 * 2
        // + 7 * 3 = 29 logs.
        Choose("Building_Floor1");
        Build(4);
        Choose("Building_Wall1");
        Build(7);
        Choose("Building_Door1");
    }
    void Select(const char* blueprint) {
        const rt::Object* standing = Standing(blueprint);
        ASSERT_TRUE(standing) << blueprint;
        TapOn(*standing);
        ASSERT_TRUE(Assistant().currentBuildingItemGameObject()) << blueprint;
    }
    static void Give(ItemName item, int amount) {
        // Added one by one, so a bag that fills up stops it midway and keeps what already went in.
        for (int i = 0; i < amount; ++i)
            ASSERT_TRUE(InventoryManager::AddItem(item));
    }
    // As if he had built it there; DrawBuildedItems() shows it.
    static void PutUp(ItemName part, int row, int column, Cell::Positions side) {
        BuildingModel& model = *Assistant().model();
        // A copy, so setting the side leaves the grid's own cell alone; row and column must lie on
        // the grid, as the result is dereferenced.
        Cell cell = *model.grid.Find(row, column);
        cell.position = side;
        model.AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint(rt::EnumName(part)), cell, 0});
    }
    static BuildingAssistant& Assistant() { return *BuildingAssistant::Instance; }
    static int Has(ItemName item) { return int(InventoryManager::GetItemCount(item)); }
    static int Built(const std::string& blueprint) {
        // Counts in the model, whereas Standing() searches the objects on show; after PutUp() the
        // two agree only once the pieces are drawn.
        return int(std::ranges::count(Assistant().model()->GetAllBuildingItems(), blueprint,
                                      &BuildingItem::blueprintName));
    }
    static rt::Object* Standing(const std::string& blueprint) {
        for (const BuildingItemGameObject& built : Assistant().GetBuildedItemsGO())
            if (built.buildingItem->blueprintName == blueprint)
                return built.buildingItemGO.Get();
        return nullptr;
    }
    // Each log is in the bag or in what stands.
    static int AllLogs() {
        // Building moves logs from one term to another and leaves the sum alone: 10 in the bag,
        // one floor and two walls make 10 + 2 + 6 = 18. Other pieces are not counted.
        return Has(ItemName::Resources_PineLogs) + 2 * Built("Building_Floor1") + 3 * Built("Building_Wall1");
    }
};

} // namespace game
