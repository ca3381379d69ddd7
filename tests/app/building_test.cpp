// Builds up the home base as it ships, by taps alone.
#include "app/in_place.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "building/mechanism.hpp"
#include "building/placement.hpp"
#include "building/rooms.hpp"
#include "characters/damage_info.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/ui_assistant.hpp"
#include "effects/map_marker.hpp"
#include "enemies/additional_controller_zombie_wave.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/building/ui_controller.hpp"
#include "hud/exit_game.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/item_collection_view.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "locations/container_object.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/storage/value_store.hpp"

#include <algorithm>
#include <map>

using namespace game;
using rt::Vec2;
using rt::Vec3;

namespace {

struct BuildingHome : InPlace {
    void SetUp() override {
        Device::TellStory(false);
        Start("Level01");
    }
    void KillAndReturn() {
        Kill();
        Start("Level01");
    }
    void Tap(Vec2 pixel) {
        InPlace::Tap(pixel);
        Play(0.4f);
    }
    void Press(const std::string& widget) {
        const rt::Object* found = rt::FindObjectAt(widget);
        ASSERT_TRUE(found && found->Active()) << widget;
        Tap(found->Get<rt::UiRect>()->OnScreen().Centre());
    }
    static Vec2 PlaceOf(const rt::Component& widget) {
        return widget.object->Get<rt::UiRect>()->OnScreen().Centre();
    }
    void TapOn(const rt::Object& thing) {
        Play(0.7f); // the camera comes to rest
        Tap(Vec2(rt::Camera::Main()->WorldToScreen(thing.transform.Position())));
    }
    void Choose(const char* blueprint) {
        Press(std::string("Building/Screen/Window/Choices/Content/") + blueprint);
    }
    void Build(int times = 1) {
        while (times--)
            Press("Building/Screen/Confirm/Yes");
    }
    void Select(const char* blueprint) {
        const rt::Object* standing = Standing(blueprint);
        ASSERT_TRUE(standing) << blueprint;
        TapOn(*standing);
        ASSERT_TRUE(Assistant().currentBuildingItemGameObject()) << blueprint;
    }
    static void Give(ItemName item, int amount) {
        for (int i = 0; i < amount; ++i)
            ASSERT_TRUE(InventoryManager::AddItem(item));
    }
    static BuildingAssistant& Assistant() { return *BuildingAssistant::Instance; }
    static int Has(ItemName item) { return int(InventoryManager::GetItemCount(item)); }
    static int Built(const std::string& blueprint) {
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
        return Has(ItemName::Resources_PineLogs) + 2 * Built("Building_Floor1") + 3 * Built("Building_Wall1");
    }
};

} // namespace

// Of clear things only the nearest is drawn.
TEST_F(BuildingHome, AFloorToBeBuiltIsSeenOverTheCells) {
    Give(ItemName::Resources_PineLogs, 4);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    ASSERT_TRUE(Assistant().preparedBuildingItemGO);
    const auto top = [](const rt::Object& of) {
        return of.GetInChildren<rt::Renderer>()->WorldBounds().max.y;
    };
    EXPECT_GT(top(*Assistant().preparedBuildingItemGO), top(*Assistant().gridCont) + 0.02f);
}

TEST_F(BuildingHome, WhatIsPaidAndWhatStandsAgreeWhateverTheFingersDo) {
    Give(ItemName::Resources_PineLogs, 50);
    Give(ItemName::Resources_PineBoard, 2);
    Give(ItemName::Resources_StoneBrick, 3);
    Press("Hud/Actions/Build");
    ASSERT_TRUE(Assistant().isBuildingMode);
    Choose("Building_Floor1");
    Build(3); // each beside the last
    Choose("Building_Wall1");
    Build(2);
    Press("Building/Screen/Confirm/No");
    EXPECT_FALSE(Assistant().preparedBuildingItemGO);
    EXPECT_EQ(Built("Building_Floor1"), 3);
    EXPECT_EQ(Built("Building_Wall1"), 2);
    EXPECT_EQ(AllLogs(), 50);

    Select("Building_Floor1");
    Press("Building/Screen/ManageBuilding/Improve/Go");
    EXPECT_EQ(Built("Building_Floor2"), 1);
    EXPECT_EQ(Built("Building_Floor1"), 2);
    EXPECT_EQ(Has(ItemName::Resources_StoneBrick), 0);
    Press("Building/Screen/ManageBuilding/Improve/Go"); // iron is missing
    EXPECT_EQ(Built("Building_Floor2"), 1);
    Select("Building_Wall1");
    Press("Building/Screen/ManageBuilding/Remove");
    EXPECT_EQ(Built("Building_Wall1"), 1);
    EXPECT_EQ(Has(ItemName::Resources_PineLogs), 38);

    KillAndReturn();
    EXPECT_EQ(Built("Building_Floor1") + Built("Building_Floor2"), 3);
    EXPECT_EQ(Built("Building_Wall1"), 1);
    EXPECT_EQ(Has(ItemName::Resources_PineLogs), 38);
    EXPECT_TRUE(Standing("Building_Wall1"));
}

TEST_F(BuildingHome, FurnitureIsInvitedOnlyWhereItCanStandAndWhatAFloorTakesIsTold) {
    const auto inviting = [] {
        return std::ranges::count_if(Assistant().gridCont->Children(), [](const rt::Object* cell) {
            return cell->Get<rt::Renderer>()->material == cell->Get<CellController>()->free;
        });
    };
    Give(ItemName::Furniture_CarpentryTable, 1);
    Press("Hud/Actions/Build");
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    const auto free = inviting();
    EXPECT_GT(free, 50);
    Press("Building/Screen/Window/Pages/Furniture");
    Choose("Furniture_CarpentryTable");
    EXPECT_EQ(inviting(), 0);
    EXPECT_EQ(hint.text, "Needs a floor. Not enough materials: Pine logs 2");
    Press("Building/Screen/Confirm/No");
    EXPECT_EQ(inviting(), free);
    Give(ItemName::Resources_PineLogs, 4);
    Press("Building/Screen/Window/Pages/Building");
    Choose("Building_Floor1");
    Build(2);
    Press("Building/Screen/Window/Pages/Furniture");
    Choose("Furniture_CarpentryTable");
    EXPECT_EQ(inviting(), 2);
    Build();
    EXPECT_EQ(Built("Furniture_CarpentryTable"), 1);
    EXPECT_EQ(inviting(), free) << "he places nothing any more";
}

TEST_F(BuildingHome, WhoTakesEachProposedPlaceHasAClosedHutInTheYard) {
    const Vec3 begins = TheHero::object->transform.Position();
    const float fence = glm::length(rt::FindObject("Fence_18")->transform.Position()); // all round the origin
    for (const Vec3 aside : {Vec3(0), Vec3(-3, 0, 3), Vec3(4, 0, -3), Vec3(-8, 0, -5), Vec3(5, 0, 9)}) {
        SCOPED_TRACE(aside.x);
        Give(ItemName::Resources_PineLogs, 33);
        TheHero::object->Get<rt::NavAgent>()->Warp(begins + aside);
        Play(0.5f);
        Press("Hud/Actions/Build");
        Choose("Building_Floor1");
        Build(4);
        Choose("Building_Wall1");
        Build(7);
        Choose("Building_Door1");
        const Placement door(*Assistant().model(), *Assistant().currentBlueprint);
        EXPECT_FALSE(door.InDoorway(*Assistant().currentCell)) << "the last gap leaves a step free";
        Choose("Building_Wall1");
        Build();
        Press("Building/Screen/Question/Frame/Build");
        const Rooms rooms = CalculateRooms(*Assistant().model());
        int closed = 0;
        rooms.ForEach([&](const std::string&, const Walls& walls) { closed += walls.size() == 8; });
        EXPECT_EQ(closed, 1);
        Assistant().HideBuildingMode();
        Vec3 inside(0);
        for (const BuildingItemGameObject& part : Assistant().GetBuildedItemsGO()) {
            const Vec3 place = part.buildingItemGO->transform.Position();
            EXPECT_LT(glm::length(place), fence - 2);
            if (part.buildingItem->blueprintName == "Building_Floor1") {
                inside = place;
                continue;
            }
            part.buildingItemGO->SetActive(false); // where he may want the door
            Play(0.2f);
            EXPECT_EQ(rt::FindPath(inside, begins).status, rt::PathStatus::Complete)
                << part.buildingItem->Key();
            part.buildingItemGO->SetActive(true);
            Play(0.2f);
        }
        Assistant().model()->GetAllBuildingItems().clear();
        Assistant().ResetBuildingContainer();
    }
}

TEST_F(BuildingHome, ADoorForAStandingWallSaysWhatStandsThere) {
    Give(ItemName::Resources_PineLogs, 18);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build();
    Choose("Building_Wall1");
    Build(3);
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    EXPECT_EQ(hint.text, "The last gap: a door belongs here");
    Build();
    EXPECT_EQ(Built("Building_Wall1"), 3) << "it asks first";
    Press("Building/Screen/Question/Frame/Button");
    EXPECT_EQ(Built("Building_Wall1"), 3);
    EXPECT_TRUE(Assistant().preparedBuildingItemGO) << "he may still choose a door";
    Build();
    Press("Building/Screen/Question/Frame/Build");
    EXPECT_EQ(Built("Building_Wall1"), 4);
    EXPECT_FALSE(Assistant().currentBlueprint) << "the outline is closed";
    EXPECT_EQ(hint.text, "All outer sides are taken");
    Choose("Building_Door1");
    ASSERT_TRUE(Assistant().preparedBuildingItemGO);
    const auto& build = *rt::FindObjectAt("Building/Screen/Confirm/Yes")->Get<rt::Button>();
    EXPECT_FALSE(build.interactable);
    EXPECT_EQ(hint.text, "Wooden wall stands here: remove it first");
    Choose("Building_Window1");
    EXPECT_TRUE(Assistant().preparedBuildingItemGO);
    EXPECT_EQ(hint.text, "Wooden wall stands here: remove it first");
    Choose("Building_Wall1");
    EXPECT_EQ(hint.text, "All outer sides are taken");
    Select("Building_Wall1");
    Press("Building/Screen/ManageBuilding/Remove");
    Choose("Building_Door1"); // into the gap
    EXPECT_TRUE(build.interactable);
    Build();
    EXPECT_EQ(Built("Building_Door1"), 1);
    EXPECT_EQ(Built("Building_Wall1"), 3);
}

TEST_F(BuildingHome, WhoRunsOutOfLogsReadsWhatIsMissing) {
    Give(ItemName::Resources_PineLogs, 3);
    Press("Hud/Actions/Build");
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    Choose("Building_Floor1");
    Build();
    EXPECT_FALSE(Assistant().preparedBuildingItemGO);
    EXPECT_EQ(hint.text, "Built. Another one needs: Pine logs 2");
    Give(ItemName::Resources_PineLogs, 1);
    Choose("Building_Floor1");
    Choose("Building_Wall1");
    EXPECT_EQ(hint.text, "Not enough materials: Pine logs 3");
    EXPECT_FALSE(rt::FindObjectAt("Building/Screen/Confirm/Yes")) << "there is nothing to build";
    Give(ItemName::Resources_PineLogs, 3);
    Choose("Building_Wall1");
    Build();
    EXPECT_EQ(hint.text, "Built. Another one needs: Pine logs 3");
    Standing("Building_Floor1")->GetInChildren<BuildingController>(true)->SelectObject(); // below the wall
    EXPECT_FALSE(rt::FindObjectAt("Building/Screen/ManageBuilding/Remove"));
    EXPECT_EQ(hint.text, "Wooden wall stands here: remove it first");
}

TEST_F(BuildingHome, WhoLooksBeyondHisLandIsStillOfferedAPlace) {
    Give(ItemName::Resources_PineLogs, 2);
    Press("Hud/Actions/Build");
    for (const float aside : {35.f, -21.f}) { // as far as the camera can be dragged
        rt::Object& eye = *rt::Camera::Main()->object;
        const Vec3 from = eye.transform.Position();
        eye.transform.SetPosition({aside, from.y, from.z});
        Choose("Building_Floor1");
        EXPECT_TRUE(Assistant().preparedBuildingItemGO);
        Press("Building/Screen/Confirm/No");
    }
}

TEST_F(BuildingHome, FarFromHisFloorsHeBeginsAnotherHut) {
    BuildingModel& model = *Assistant().model();
    Cell outside; // of his land, where some early games put them
    model.AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint("Building_Floor1"), outside, 0});
    Give(ItemName::Resources_PineLogs, 8);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    const Cell first = *Assistant().currentCell;
    Build(4);
    const Placement rules(model, *InventoryManager::GetBuildingBlueprint("Building_Floor1"));
    for (const int row : {first.mapJ, first.mapJ - 1})
        for (const int column : {first.mapI, first.mapI + 1})
            EXPECT_TRUE(rules.IsFloorInCell(row, column)) << row << " " << column;
}

TEST_F(BuildingHome, NothingGrowsThroughWhatHeBuilds) {
    BuildingModel& model = *Assistant().model();
    Cell& cell = *model.grid.Find(4, 11);
    const auto plant = [&](const char* kind, float beyondTheEdge) { // its middle stands in the next cell
        const Vec3 edge(cell.PosX + model.grid.cellOffsetX + beyondTheEdge, 0, cell.PosZ);
        return &Instantiate(*rt::LoadTemplate(kind), Assistant().gridCont->transform.Position() + edge,
                            rt::FromYaw(0), rt::FindObjectAt("Forest"));
    };
    const rt::Object *bush = plant("Plants/Bush", 0.2f), *berries = plant("Plants/BerryBush", 0.2f),
                     *away = plant("Plants/Bush", 1.2f), *tree = plant("Trees/Pine", 0.5f);
    model.AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint("Building_Floor1"), cell, 0});
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    EXPECT_FALSE(bush->Active());
    EXPECT_FALSE(berries->Active());
    EXPECT_TRUE(away->Active());
    EXPECT_TRUE(tree->Active());
}

TEST_F(BuildingHome, WhoHadLogsForThreeFloorsIsShownTheCornerLater) {
    for (const int floors : {3, 1}) {
        Give(ItemName::Resources_PineLogs, 2 * floors);
        Press("Hud/Actions/Build");
        Choose("Building_Floor1");
        Build(floors);
        Assistant().HideBuildingMode();
        Play(1);
    }
    ASSERT_EQ(Built("Building_Floor1"), 4);
    const auto& all = Assistant().model()->GetAllBuildingItems();
    for (const auto index : {&BuildingItem::cellJ, &BuildingItem::cellI}) {
        const auto [least, most] = std::ranges::minmax(all, {}, index);
        EXPECT_EQ(most.*index - least.*index, 1) << "they lie in a square";
    }
}

TEST_F(BuildingHome, WhoLaysTheElbowOfThreeFloorsLastIsShownTheMissingCorner) {
    Give(ItemName::Resources_PineLogs, 8);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    const Cell first = *Assistant().currentCell;
    for (const auto& [j, i] : {std::pair{0, 0}, {-1, 1}, {-1, 0}}) {
        Assistant().InitCell(*Assistant().model()->grid.Find(first.mapJ + j, first.mapI + i), false, false);
        Build();
    }
    EXPECT_TRUE(Assistant().currentCell->IsAt(first.mapJ, first.mapI + 1)) << Assistant().currentCell->Key();
}

TEST_F(BuildingHome, WhereTheLastFloorHasNoRoomBesideItTheNextOneTouchesAnother) {
    Give(ItemName::Resources_PineLogs, 8);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build();
    const Cell first = *Assistant().currentCell; // where the second would lie
    BuildingGrid& grid = Assistant().model()->grid;
    for (const auto& [j, i] : {std::pair{-1, 0}, {0, -1}, {0, 1}})
        grid.Find(first.mapJ + j, first.mapI + i)->isPlacedSomeResource = true;
    Build();
    const Cell next = *Assistant().currentCell;
    const auto& built = Assistant().model()->GetAllBuildingItems();
    EXPECT_TRUE(std::ranges::any_of(built, [&](const BuildingItem& floor) {
        return std::abs(floor.cellJ - next.mapJ) + std::abs(floor.cellI - next.mapI) == 1;
    }));
}

TEST_F(BuildingHome, FurnitureIsProposedWhereItBarsNoDoor) {
    Give(ItemName::Resources_PineLogs, 33);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build(4);
    Choose("Building_Door1");
    Build();
    const BuildingItem door = Assistant().model()->GetAllBuildingItems().back();
    Give(ItemName::Furniture_Box, 3);
    Assistant().HideBuildingMode();
    Press("Hud/Actions/Build");
    Press("Building/Screen/Window/Pages/Furniture");
    Choose("Furniture_Box");
    const Cell atTheDoor = door.CellItem(Assistant().model()->grid);
    Assistant().InitCell(atTheDoor, true, true);
    EXPECT_FALSE(Assistant().currentCell->IsAt(atTheDoor.mapJ, atTheDoor.mapI));
    Build(3);
    EXPECT_EQ(Built("Furniture_Box"), 3);
}

// The bench is the fourth piece that the story asks for.
TEST_F(BuildingHome, WhereFurnitureWouldBarTheWayNoneIsProposedAndWhoInsistsIsAskedOnce) {
    Give(ItemName::Resources_PineLogs, 33);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build(4);
    Choose("Building_Wall1");
    Build(7);
    Choose("Building_Door1");
    Build();
    ASSERT_EQ(Built("Building_Door1"), 1);
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    Give(ItemName::Furniture_Bonfire, 1);
    Give(ItemName::Furniture_Box, 2);
    Give(ItemName::Furniture_CarpentryTable, 1);
    Press("Building/Screen/Window/Pages/Furniture");
    Choose("Furniture_Bonfire");
    Build();
    Choose("Furniture_Box");
    Build(2);
    ASSERT_EQ(Built("Furniture_Box"), 2);
    Choose("Furniture_CarpentryTable");
    EXPECT_FALSE(Assistant().preparedBuildingItemGO);
    EXPECT_EQ(hint.text, "Anywhere here it would bar the way: lay another floor first");

    const Placement rules(*Assistant().model(), *Assistant().currentBlueprint);
    const auto& cells = Assistant().model()->grid.cells;
    const auto left =
        std::ranges::find_if(cells, [&](const Cell& cell) { return rules.IsBuildingPermitted(cell, true); });
    ASSERT_NE(left, cells.end());
    Assistant().InitCell(*left, false, false); // he taps it
    EXPECT_TRUE(hint.text.starts_with("Then nobody gets")) << hint.text;
    Build();
    EXPECT_EQ(Built("Furniture_CarpentryTable"), 0);
    Press("Building/Screen/Question/Frame/Build");
    EXPECT_EQ(Built("Furniture_CarpentryTable"), 1);

    Press("Building/Screen/Window/Close");
    std::string told;
    const int listens = News::Urgent.Add([&](const std::string& news) { told = news; });
    const rt::Object& box = *Standing("Furniture_Box");
    ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(box.transform.Position() + Vec3(4, 0, -4)));
    TapOn(box);
    Play(8);
    News::Urgent.Remove(listens);
    EXPECT_EQ(told, "I can't get there");
}

// In the house first, and there not behind the leaf of the open door.
TEST_F(BuildingHome, FurnitureIsProposedInTheHouse) {
    using enum Cell::Positions;
    BuildingModel& model = *Assistant().model();
    const auto build = [&](ItemName makes, int j, int i, Cell::Positions side) {
        Cell cell = *model.grid.Find(j, i);
        cell.position = side;
        model.AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(rt::EnumName(makes)), cell, 0});
    };
    constexpr int j = 8, i = 11;
    for (const int there : {0, 1}) {
        build(ItemName::Building_Floor1, j, i + there, Left);
        build(ItemName::Building_Floor1, j + 1, i + there, Left);
        build(ItemName::Building_Wall1, j, i + there, Bottom);
        build(ItemName::Building_Wall1, j + 1, i + there, Top);
        build(ItemName::Building_Wall1, j + there, i + 1, Right);
    }
    build(ItemName::Building_Door1, j, i, Left);
    build(ItemName::Building_Wall1, j + 1, i, Left);
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.5f);
    Give(ItemName::Furniture_Bonfire, 1);
    Give(ItemName::Furniture_Box, 3);
    Press("Hud/Actions/Build");
    Press("Building/Screen/Window/Pages/Furniture");
    const auto propose = [&](const char* what, int fromJ, int fromI) {
        Choose(what);
        Assistant().InitCell(*model.grid.Find(fromJ, fromI), true, true);
        return *Assistant().currentCell;
    };
    for (const auto& [fromJ, fromI] : {std::pair{j, i - 2}, {j + 1, i - 1}, {j - 2, i}, {j + 1, i}}) {
        const Cell fire = propose("Furniture_Bonfire", fromJ, fromI);
        EXPECT_TRUE(fire.mapI == i + 1 && (fire.mapJ == j || fire.mapJ == j + 1)) << fire.Key();
    }
    Build();
    for (int boxes = 0; boxes < 2; ++boxes) {
        const Cell box = propose("Furniture_Box", j, i - 2);
        EXPECT_TRUE(Placement(model, *InventoryManager::GetBuildingBlueprint("Building_Floor1"))
                        .IsFloorInCell(box.mapJ, box.mapI))
            << box.Key();
        Build();
    }
    const Cell outside = propose("Furniture_Box", j, i - 2); // the doorway alone is left
    EXPECT_FALSE(outside.IsAt(j, i)) << outside.Key();
}

TEST_F(BuildingHome, FurnitureIsProposedWhereItShutsNothingOff) {
    using enum Cell::Positions;
    BuildingModel& model = *Assistant().model();
    const auto build = [&](ItemName makes, int j, int i, Cell::Positions side) {
        Cell cell = *model.grid.Find(j, i);
        cell.position = side;
        model.AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(rt::EnumName(makes)), cell, 0});
    };
    constexpr int j = 3, i = 10; // a narrow house: the door, a free floor with an alcove, a box at the end
    for (const int row : {j, j + 1, j + 2}) {
        build(ItemName::Building_Floor1, row, i, Left);
        build(ItemName::Building_Wall1, row, i, Left);
        if (row != j + 1)
            build(ItemName::Building_Wall1, row, i, Right);
    }
    build(ItemName::Building_Door1, j, i, Bottom);
    build(ItemName::Building_Wall1, j + 2, i, Top);
    build(ItemName::Building_Floor1, j + 1, i + 1, Left);
    for (const auto side : {Right, Top, Bottom})
        build(ItemName::Building_Wall1, j + 1, i + 1, side);
    build(ItemName::Furniture_Box, j + 2, i, Left);
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.5f);
    Give(ItemName::Furniture_Radio, 1);
    Press("Hud/Actions/Build");
    Press("Building/Screen/Window/Pages/Furniture");
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    const Cell before = *model.grid.Find(j + 1, i);
    Choose("Furniture_Radio");
    Assistant().InitCell(before, true, true);
    EXPECT_TRUE(Assistant().currentCell->IsAt(j + 1, i + 1)) << Assistant().currentCell->Key();
    EXPECT_EQ(hint.text, "");
    Assistant().InitCell(before, false, false); // he wants it there
    EXPECT_EQ(hint.text, "Then nobody gets to this: Small box");

    std::erase_if(model.GetAllBuildingItems(),
                  [](const BuildingItem& one) { return one.blueprintName == "Furniture_Box"; });
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.1f);
    Choose("Furniture_Radio");
    Assistant().InitCell(before, false, false); // he may stand at the free end himself
    EXPECT_EQ(hint.text, "Then nobody gets in or out here any more");

    Give(ItemName::Resources_PineLogs, 4);
    Press("Building/Screen/Window/Pages/Building");
    Cell across = before;
    across.position = Top;
    across.deltaZ = model.grid.cellOffsetZ;
    for (const auto& [what, told] :
         {std::pair{"Building_Wall1", "Then nobody gets in or out here any more"},
          {"Building_Door1", ""}}) { // the house has a door, the room behind it none
        Choose(what);
        Assistant().InitCell(across, false, false);
        EXPECT_EQ(hint.text, told) << what;
    }
}

TEST_F(BuildingHome, WhoBuildsSearchesNoLonger) {
    ContainerObject* searched = nullptr;
    for (ContainerObject* one : rt::FindAll<ContainerObject>())
        if (const auto* box = one->object->Get<BoxTrigger>();
            box && box->firstCheck && one->GetInteractionTime() > 1)
            searched = one;
    ASSERT_TRUE(searched);
    auto& hero = *TheHero::Get<HeroWork>();
    const auto places = hero.PlacesAt(*searched);
    ASSERT_FALSE(places.empty());
    ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(places[0]));
    Play(0.2f);
    hero.Use(*searched);
    Play(0.5f);
    ASSERT_TRUE(searched->Searching());
    Press("Hud/Actions/Build");
    Play(searched->GetInteractionTime() + 0.5f);
    EXPECT_TRUE(searched->object->Get<BoxTrigger>()->firstCheck) << "its window would lie over this one";
}

// Else the furniture takes the taps that are meant for the door.
TEST_F(BuildingHome, ADoorIsProposedWhereAStepStaysFree) {
    Give(ItemName::Resources_PineLogs, 16);
    Give(ItemName::Furniture_Bonfire, 1);
    Press("Hud/Actions/Build");
    Press("Building/Screen/Window/Pages/Building");
    Choose("Building_Floor1");
    Build(4);
    Press("Building/Screen/Window/Pages/Furniture");
    Choose("Furniture_Bonfire");
    Build();
    const BuildingItem fire = Assistant().model()->GetAllBuildingItems().back();
    const Cell atFire = fire.CellItem(Assistant().model()->grid);
    Press("Building/Screen/Window/Pages/Building");
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    Choose("Building_Door1");
    for (const auto side :
         {Cell::Positions::Left, Cell::Positions::Right, Cell::Positions::Top, Cell::Positions::Bottom}) {
        Cell near = atFire;
        near.position = side;
        Assistant().InitCell(near, true, true);
        const Cell proposed = *Assistant().currentCell, across = AcrossSide(proposed);
        EXPECT_FALSE(proposed.IsAt(atFire.mapJ, atFire.mapI) || across.IsAt(atFire.mapJ, atFire.mapI));
        EXPECT_EQ(hint.text, "");
        Assistant().InitCell(near, false, false); // he wants it there
        EXPECT_TRUE(hint.text.starts_with("Campfire is close")) << hint.text;
    }
}

TEST_F(BuildingHome, WhatHeReadBeforeHeBuiltIsGoneAfterwards) {
    const auto& banner = *rt::FindObjectAt("Hud/Message")->Get<rt::CanvasGroup>();
    for (const float shown : {1.f, 9.3f}) {
        News::Urgent("I can't get there");
        Play(shown);
        ASSERT_GT(banner.alpha, 0);
        Press("Hud/Actions/Build");
        Play(1);
        Assistant().HideBuildingMode();
        Play(0.1f);
        EXPECT_EQ(banner.alpha, 0);
    }
}

TEST_F(BuildingHome, FurnitureIsProposedWithItsFrontToThePlayer) {
    Give(ItemName::Furniture_Box, 1);
    Give(ItemName::Furniture_WaterCollector, 1);
    const auto looksAtHim = [](const rt::Object& thing) {
        return glm::dot(thing.transform.Forward(), rt::Camera::Main()->object->transform.Forward()) < -0.1f;
    };
    Press("Hud/Actions/Build");
    Press("Building/Screen/Window/Pages/Furniture");
    Choose("Furniture_Box");
    EXPECT_TRUE(looksAtHim(*Assistant().preparedBuildingItemGO));
    Press("Building/Screen/Confirm/Turn");
    EXPECT_FALSE(looksAtHim(*Assistant().preparedBuildingItemGO));
    Choose("Furniture_WaterCollector");
    EXPECT_TRUE(looksAtHim(*Assistant().preparedBuildingItemGO)) << "however he turned the last one";
    Press("Building/Screen/Confirm/Turn");
    Build();
    Select("Furniture_WaterCollector");
    Press("Building/Screen/ManageFurniture/Move");
    EXPECT_FALSE(looksAtHim(*Assistant().preparedBuildingItemGO)) << "what stood keeps its turn";
}

TEST_F(BuildingHome, ATapOnAHintOpensWhatItNames) {
    const Vec3 stands = TheHero::object->transform.Position();
    Hints::Ask(Hint::Building);
    Press("Hud/Hints/Building");
    EXPECT_TRUE(Assistant().isBuildingMode);
    Assistant().HideBuildingMode();
    Hints::Ask(Hint::Attack);
    Press("Hud/Hints/Attack");
    EXPECT_FALSE(rt::FindObjectAt("Hud/Hints/Attack")) << "he has read it";
    Play(0.5f);
    EXPECT_LT(glm::distance(TheHero::object->transform.Position(), stands), 0.1f);
}

TEST_F(BuildingHome, ABoxKeepsWhatLiesInItOnAllItsWays) {
    Give(ItemName::Furniture_Box, 1);
    const auto box = [] { return Standing("Furniture_Box")->Get<BoxTrigger>(); };
    const auto held = [&] {
        return std::ranges::count_if(box()->items(), [](const ItemPtr& item) { return item != nullptr; });
    };
    const auto open = [&] {
        Press("Hud/Actions/Build");
        Press("Building/Screen/Window/Pages/Furniture");
    };
    open();
    Choose("Furniture_Box");
    Build();
    ASSERT_TRUE(Standing("Furniture_Box"));
    EXPECT_EQ(Has(ItemName::Furniture_Box), 0);
    Press("Building/Screen/Window/Close");
    box()->AddItem(ItemName::Food_Water);
    Device::Save();

    open();
    Select("Furniture_Box");
    EXPECT_EQ(rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>()->text, "")
        << "it stands where it may";
    Press("Building/Screen/ManageFurniture/Take"); // not while something lies in it
    EXPECT_EQ(Built("Furniture_Box"), 1);
    Press("Building/Screen/ManageFurniture/Move");
    Press("Building/Screen/Confirm/No");
    EXPECT_EQ(Built("Furniture_Box"), 1);
    Select("Furniture_Box");
    Press("Building/Screen/ManageFurniture/Move");
    EXPECT_EQ(Built("Furniture_Box"), 0);

    KillAndReturn(); // in the middle of it
    ASSERT_TRUE(Standing("Furniture_Box"));
    EXPECT_EQ(held(), 1);
    open();
    Select("Furniture_Box");
    const Vec3 from = Standing("Furniture_Box")->transform.Position();
    Vec3 way(100, 0, 0); // to the nearest free cell
    for (const Cell& cell : Assistant().model()->grid.cells) {
        const Vec3 there =
            Assistant().buildingsCont->transform.Position() + Vec3(cell.PosX, 0, cell.PosZ) - from;
        if (!cell.isPlacedSomeResource && glm::length(there) > 1 && glm::length(there) < glm::length(way))
            way = there;
    }
    Press("Building/Screen/ManageFurniture/Move");
    Play(0.5f);
    Tap(Vec2(rt::Camera::Main()->WorldToScreen(from + way)));
    Build();
    ASSERT_EQ(Built("Furniture_Box"), 1);
    EXPECT_LT(glm::distance(Standing("Furniture_Box")->transform.Position(), from + way), 0.01f);
    EXPECT_EQ(held(), 1);
    auto& mark = *Standing("Furniture_Box")->Get<MapMarker>();
    const Vec2 marked = mark.MarkerImage()->object->Get<rt::UiRect>()->position;
    mark.show(); // where it stands now
    EXPECT_EQ(mark.MarkerImage()->object->Get<rt::UiRect>()->position, marked);

    Press("Building/Screen/Window/Close");
    box()->SetItems({});
    open();
    Select("Furniture_Box");
    Press("Building/Screen/ManageFurniture/Take");
    EXPECT_EQ(Built("Furniture_Box"), 0);
    EXPECT_EQ(Has(ItemName::Furniture_Box), 1);
}

TEST_F(BuildingHome, AClosedRingOfWallsKeepsAllOutUntilOneBreaks) {
    BuildingModel& model = *Assistant().model();
    using enum Cell::Positions;
    const auto build = [&](ItemName makes, Cell::Positions side) {
        Cell cell = *model.grid.Find(4, 11);
        cell.position = side;
        model.AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(rt::EnumName(makes)), cell, 0});
    };
    build(ItemName::Building_Floor1, Left);
    for (const Cell::Positions side : {Left, Right, Top, Bottom})
        build(ItemName::Building_Wall1, side);
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.5f);
    const Vec3 inside = Standing("Building_Floor1")->transform.Position(), outside = inside + Vec3(0, 0, -4);
    EXPECT_NE(rt::FindPath(outside, inside).status, rt::PathStatus::Complete);
    Assistant().BringDamageBuilding(model.GetAllBuildingItems().back(), 1000);
    Play(2);
    EXPECT_EQ(rt::FindPath(outside, inside).status, rt::PathStatus::Complete);
}

TEST_F(BuildingHome, WhatWasBeingMovedStandsAgainHoweverTheMoveEnds) {
    Give(ItemName::Furniture_Box, 2);
    Give(ItemName::Resources_PineLogs, 10);
    const auto open = [&] {
        Press("Hud/Actions/Build");
        Press("Building/Screen/Window/Pages/Furniture");
    };
    open();
    Choose("Furniture_Box");
    Build();
    Press("Building/Screen/Window/Close");
    Standing("Furniture_Box")->Get<BoxTrigger>()->AddItem(ItemName::Food_Water);
    Device::Save();
    const Vec3 place = Standing("Furniture_Box")->transform.Position();

    const std::function<void()> ends[] = {
        [&] { // another piece, which isn't placed either
            Choose("Furniture_Box");
            EXPECT_EQ(Assistant().currentBuildingMode, BuildingAssistant::BuildingModes::Create);
            Press("Building/Screen/Window/Close");
        },
        [&] {
            Assistant().SetCurrentBuildingItem(*InventoryManager::GetBuildingBlueprint("Building_Floor1"),
                                               true, BuildingAssistant::BuildingModes::Create);
            Press("Building/Screen/Window/Close");
        },
        [&] { Press("Building/Screen/Window/Pages/Building"); },
        [&] { // the raiders have been here
            Assistant().ResetBuildingContainer();
            Assistant().DrawBuildedItems();
        },
        [&] {
            rt::LoadScene("Level02");
            Play(0.2f);
            EXPECT_EQ(BuildingModel::Instance->GetCollectionItemsCount(), 1);
            rt::LoadScene("Level01");
            Play(0.5f);
        },
    };
    for (std::size_t i = 0; i < std::size(ends); ++i) {
        SCOPED_TRACE(i);
        open();
        Select("Furniture_Box");
        Press("Building/Screen/ManageFurniture/Move");
        ASSERT_EQ(Built("Furniture_Box"), 0);
        ends[i]();
        ASSERT_EQ(Built("Furniture_Box"), 1);
        ASSERT_TRUE(Standing("Furniture_Box"));
        EXPECT_TRUE(Standing("Furniture_Box")->Active());
        EXPECT_EQ(Standing("Furniture_Box")->transform.Position(), place);
        EXPECT_TRUE(Standing("Furniture_Box")->Get<BoxTrigger>()->items()[0]);
        Assistant().HideBuildingMode();
        Play(0.7f);
    }
}

TEST_F(BuildingHome, WhoGivesUpAMoveLooksAtThePieceAgain) {
    Give(ItemName::Furniture_Box, 1);
    Press("Hud/Actions/Build");
    Press("Building/Screen/Window/Pages/Furniture");
    Choose("Furniture_Box");
    Build();
    const Cell stood = Assistant().model()->GetAllBuildingItems().back().CellItem(Assistant().model()->grid);
    for (const char* giveUp : {"Building/Screen/Confirm/No", "Building/Screen/Window/Pages/Building"}) {
        Press("Building/Screen/Window/Pages/Furniture");
        Select("Furniture_Box");
        Press("Building/Screen/ManageFurniture/Move");
        Assistant().InitCell(*Assistant().model()->grid.Find(stood.mapJ - 5, stood.mapI + 4), false, false);
        Play(0.5f);
        Press(giveUp);
        Play(0.5f);
        const Vec3 seen = rt::Camera::Main()->WorldToScreen(Standing("Furniture_Box")->transform.Position());
        EXPECT_NEAR(seen.x, 0.5f * static_cast<float>(rt::Screen::Width()), 150) << giveUp;
        EXPECT_NEAR(seen.y, 0.5f * static_cast<float>(rt::Screen::Height()), 150) << giveUp;
    }
}

TEST_F(BuildingHome, WhatTheHordeBreaksIsClearedByHandAndBuiltAnew) {
    Give(ItemName::Resources_PineLogs, 12);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build();
    Choose("Building_Wall1");
    Build();
    Press("Building/Screen/Window/Close");
    Play(1);
    const Vec3 place = Standing("Building_Wall1")->transform.Position();
    const auto byHand = [&](Vec3 thing) {
        ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(thing + Vec3(-0.7f, 0, -0.7f)));
        Play(0.2f);
        Press("Hud/Actions/Use");
        Play(6);
    };
    const auto strike = [](const char* blueprint) { // as the horde does: by what its arms touch
        for (rt::Object* part : rt::FindTagged("Destructible"))
            if (const auto* built = part->GetInParents<BuildingController>();
                built && built->buildingItem && built->buildingItem->blueprintName == blueprint)
                return AdditionalControllerZombieWave::HitOnWall(*part, 1000);
        return false;
    };
    ASSERT_TRUE(strike("Building_Wall1"));
    Play(3);
    EXPECT_EQ(Built("Building_Wall1"), 1) << "its ruins keep the place";
    byHand(place);
    EXPECT_EQ(Built("Building_Wall1"), 0);
    Press("Hud/Actions/Build");
    Choose("Building_Wall1");
    Build();
    EXPECT_EQ(Built("Building_Wall1"), 1);
    EXPECT_FALSE(Assistant().model()->GetAllBuildingItems().back().IsBroken());
    Press("Building/Screen/Window/Close");
    Play(1);

    // What lies in a broken box is not lost either.
    Give(ItemName::Furniture_Box, 1);
    const rt::Object& badge = *rt::FindObjectAt("Hud/Actions/Build/Count");
    EXPECT_TRUE(badge.Active()) << "it waits to be placed";
    Press("Hud/Actions/Build");
    Press("Building/Screen/Window/Pages/Furniture");
    Choose("Furniture_Box");
    Build();
    Press("Building/Screen/Window/Close");
    Play(1);
    EXPECT_FALSE(badge.Active());
    auto& box = *Standing("Furniture_Box")->Get<BoxTrigger>();
    box.AddItem(ItemName::Food_Water);
    ASSERT_TRUE(strike("Furniture_Box"));
    Play(3);
    byHand(box.object->transform.Position());
    EXPECT_EQ(TriggerBase::Used(), &box);
    box.SetItems({});
    box.UnUse();
    Play(1);
    byHand(box.object->transform.Position());
    EXPECT_EQ(Built("Furniture_Box"), 0);
}

TEST_F(BuildingHome, FromFarOffHeSeesHisHouseWhenHeBuilds) {
    BuildingModel& model = *Assistant().model();
    model.AddItemToCollection(
        {"", *InventoryManager::GetBuildingBlueprint("Building_Floor1"), *model.grid.Find(5, 11), 0});
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    const Vec3 house = Standing("Building_Floor1")->transform.Position();
    const auto far = rt::NearestWalkable(house + Vec3(0, 0, -24), 8);
    ASSERT_TRUE(far && TheHero::object->Get<rt::NavAgent>()->Warp(*far));
    Play(0.5f);
    rt::FindFirst<UIController>()->EnterBuildingMode();
    Play(1.5f);
    const Vec3 seen = rt::Camera::Main()->WorldToScreen(house);
    EXPECT_NEAR(seen.x, 0.5f * static_cast<float>(rt::Screen::Width()), 200);
    EXPECT_NEAR(seen.y, 0.5f * static_cast<float>(rt::Screen::Height()), 200);
}

TEST_F(BuildingHome, ARugTakesTheHeroUnlessHeBuilds) {
    const Vec3 first(2, 0, 0), second(-2, 0, 0);
    const auto lay = [this](Vec3 place) {
        rt::Object& rug = rt::Create("Another rug");
        rug.transform.SetPosition(place);
        rug.Add(*rt::ComponentType::Find("CarpetHeroRelocate"));
        Play(0.1f);
    };
    lay(first);
    EXPECT_LT(glm::distance(TheHero::object->transform.Position(), first), 0.5f);
    rt::FindFirst<UIController>()->EnterBuildingMode();
    lay(second);
    EXPECT_LT(glm::distance(TheHero::object->transform.Position(), first), 0.5f);
}

TEST_F(BuildingHome, ATapOnTheFloorInsideLeadsThroughTheDoor) {
    BuildingModel& model = *Assistant().model();
    using enum Cell::Positions;
    const auto build = [&](ItemName makes, int j, int i, Cell::Positions side) {
        Cell cell = *model.grid.Find(j, i);
        cell.position = side;
        model.AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(rt::EnumName(makes)), cell, 0});
    };
    for (const int row : {4, 5}) {
        build(ItemName::Building_Floor1, row, 11, Left);
        build(ItemName::Building_Wall1, row, 11, Left);
        build(ItemName::Building_Wall1, row, 11, Right);
    }
    build(ItemName::Building_Wall1, 5, 11, Top);
    build(ItemName::Building_Door1, 4, 11, Bottom);
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    rt::Object& hero = *TheHero::object;
    const Vec3 door = Standing("Building_Door1")->transform.Position(), inside = door + Vec3(0, 0, 3);
    for (rt::Object* plant : rt::FindTagged("Resource")) // nobody builds over it, and he would gather it
        if (glm::distance(plant->transform.Position(), inside) < 6)
            plant->SetActive(false);
    ASSERT_TRUE(hero.Get<rt::NavAgent>()->Warp(door + Vec3(1.5f, 0, -2.5f)));
    Play(1);
    Tap(Vec2(rt::Camera::Main()->WorldToScreen(inside)));
    Play(6);
    EXPECT_LT(glm::distance(hero.transform.Position(), inside), 0.8f);
    ASSERT_TRUE(hero.Get<rt::NavAgent>()->Warp(door + Vec3(0, 0, 1.5f)));
    Play(1);
    Tap(Vec2(rt::Camera::Main()->WorldToScreen(door + Vec3(0, 0, -1.7f))));
    Play(6);
    EXPECT_LT(hero.transform.Position().z, door.z) << "and out again";
}

TEST_F(BuildingHome, ARadioIsPutTogetherPartByPartAndTheRestComesBack) {
    BuildingModel& model = *Assistant().model();
    Cell cell = *model.grid.Find(4, 11);
    for (const ItemName made : {ItemName::Building_Floor1, ItemName::Furniture_Radio})
        model.AddItemToCollection(
            {"Radio 7", *InventoryManager::GetBuildingBlueprint(rt::EnumName(made)), cell, 0});
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.1f);
    auto* machine = Standing("Furniture_Radio")->Get<MechanismTrigger>();
    ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(machine->object->transform.Position() +
                                                           Vec3(0, 0, -1.2f)));
    ASSERT_TRUE(machine->Use());
    MechanismUI& window = *MechanismUI::Instance;
    window.OnCraftButtonClicked(); // nothing is there yet
    EXPECT_EQ(Built("Furniture_Radio"), 1);
    EXPECT_NE(window.missingParts->text.find("Batteries\u00a02"), std::string::npos);
    for (const CurrentBlueprintItems& part : std::vector(window.currentBlueprintItems()))
        machine->Materials().SetItem(part.cell, NewItem(part.ID, part.amount + 1));
    Play(0.5f);
    const CurrentBlueprintItems first = window.currentBlueprintItems()[0];
    const Vec2 lies = PlaceOf(*window.grid->Slots()[0]);
    const auto carried = window.object->FindPath("Frame/Bag")->Get<ItemCollectionView>()->Slots();
    for (const bool drags : {false, true}) { // out it comes again
        if (drags) {
            rt::Input::FeedTouch(0, rt::Input::Phase::Began, lies);
            Play(0.1f);
            rt::Input::FeedTouch(0, rt::Input::Phase::Moved, PlaceOf(*carried[1]));
            Play(0.1f);
            rt::Input::FeedTouch(0, rt::Input::Phase::Ended, PlaceOf(*carried[1]));
            Play(0.5f);
        } else {
            Tap(lies);
        }
        EXPECT_FALSE(machine->Materials()[0]) << drags;
        EXPECT_EQ(Has(first.ID), int(first.amount + 1));
        for (const auto& slot : carried)
            if (slot->item())
                Tap(PlaceOf(*slot));
        EXPECT_EQ(machine->Materials().GetItemCount(first.ID), first.amount);
    }
    EXPECT_TRUE(window.missingParts->text.empty());
    Press("Inventory(Clone)/Mechanism/Frame/Assemble");
    EXPECT_EQ(Built("Furniture_Radio"), 0);
    EXPECT_EQ(Built("FurnitureCompleted_RadioCompleted"), 1);
    EXPECT_TRUE(Standing("FurnitureCompleted_RadioCompleted"));
    EXPECT_EQ(Has(ItemName::Resources_Batteries), 1);
}

TEST_F(BuildingHome, TheRadioIsImprovedAndNeighboursAnswer) {
    BuildingModel& model = *Assistant().model();
    const Cell cell = *model.grid.Find(4, 11);
    for (const ItemName made : {ItemName::Building_Floor1, ItemName::FurnitureCompleted_RadioCompleted})
        model.AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint(rt::EnumName(made)), cell, 0});
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    std::string heard;
    const int listens = News::Urgent.Add([&](const std::string& news) { heard += news; });
    Press("Hud/Actions/Build");
    Press("Building/Screen/Window/Pages/Furniture");
    Select("FurnitureCompleted_RadioCompleted");
    const std::string costs = "Building/Screen/ManageFurniture/Improve/Costs";
    const rt::Area screen{{0, 0}, {rt::Screen::Width(), rt::Screen::Height()}};
    ASSERT_EQ(rt::FindObjectAt(costs)->Children().size(), 3u);
    for (const rt::Object* cost : rt::FindObjectAt(costs)->Children())
        EXPECT_TRUE(screen.Contains(cost->Get<rt::UiRect>()->OnScreen())) << cost->Name();
    Press("Building/Screen/ManageFurniture/Improve/Go");
    EXPECT_EQ(Built("FurnitureCompleted_ImprovedRadio"), 0) << "he has nothing for it";
    Give(ItemName::Resources_WifiModule, 1);
    Give(ItemName::Resources_ParabolicAntenna, 1);
    Give(ItemName::Resources_Electronics, 4);
    Give(ItemName::Furniture_Radio, 1);
    Press("Building/Screen/ManageFurniture/Improve/Go");
    EXPECT_EQ(Built("FurnitureCompleted_ImprovedRadio"), 1);
    EXPECT_EQ(Built("FurnitureCompleted_RadioCompleted"), 0);
    EXPECT_EQ(Has(ItemName::Resources_Electronics), 0);
    EXPECT_NE(heard.find("Two neighbours have answered"), std::string::npos) << heard;
    EXPECT_EQ(GetCountBuildedBlueprint(model, *InventoryManager::GetBuildingBlueprint("Furniture_Radio")), 1);
    heard.clear();
    Quit();
    Start("Level01");
    EXPECT_TRUE(Standing("FurnitureCompleted_ImprovedRadio"));
    EXPECT_EQ(heard, "") << "he has heard it before";
    News::Urgent.Remove(listens);
}

TEST_F(BuildingHome, TheBackKeyLeadsOneStepOutEachTime) {
    const auto back = [&] {
        rt::Input::FeedKey("Escape", true);
        Play(0.05f);
        rt::Input::FeedKey("Escape", false);
        Play(0.3f);
    };
    rt::Panel& question = *rt::FindFirst<ExitGame>()->Exit_popup->Get<rt::Panel>();
    Press("Hud/Actions/Build");
    back();
    EXPECT_FALSE(Assistant().isBuildingMode);
    EXPECT_FALSE(question.shown);
    back();
    EXPECT_TRUE(question.shown);
    back();
    EXPECT_FALSE(question.shown);
    EXPECT_FALSE(world->Quitting());
}

TEST_F(BuildingHome, ADoubleTapOnRemoveTearsDownOnePiece) {
    BuildingModel& model = *Assistant().model();
    for (const Cell& cell : model.grid.cells)
        if (!cell.isPlacedSomeResource)
            model.AddItemToCollection(
                {"", *InventoryManager::GetBuildingBlueprint("Building_Floor1"), cell, 0});
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Press("Hud/Actions/Build");
    const auto behind = [](Vec2 pixel) {
        const auto ray = rt::Camera::Main()->ScreenRay(pixel);
        const auto hit = rt::CastRay(ray.from, ray.direction, 100, rt::LayerBit(kLayerDefault));
        return hit ? hit->collider->object->GetInParents<BuildingController>() : nullptr;
    };
    Vec2 remove(0);
    for (float x = 300; x < 1000; x += 150) {
        Play(1);
        Tap({x, 400});
        Play(1);
        remove = PlaceOf(*rt::FindObjectAt("Building/Screen/ManageBuilding/Remove")->Get<rt::Button>());
        if (behind(remove)) // else a log lies there
            break;
    }
    ASSERT_TRUE(behind(remove));
    const int before = Built("Building_Floor1");
    for (int tap = 0; tap < 3; ++tap) {
        InPlace::Tap(remove);
        Play(0.05f);
    }
    EXPECT_EQ(Built("Building_Floor1"), before - 1);
    EXPECT_FALSE(Assistant().currentBuildingItemGameObject()) << "what lies behind the button isn't chosen";
}

TEST_F(BuildingHome, ADoubleTapOnImproveImprovesByOneLevel) {
    Assistant().ResetBuildingData();
    Assistant().model()->AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint("Building_Floor1"),
                                              *Assistant().model()->grid.Find(5, 11), 0});
    Assistant().DrawBuildedItems();
    for (const char* level : {"Building_Floor2", "Building_Floor3"})
        for (const ItemAmountRow& needed : InventoryManager::GetBuildingBlueprint(level)->requiredItems)
            Give(needed.item, int(needed.amount));
    Press("Hud/Actions/Build");
    Standing("Building_Floor1")->GetInChildren<BuildingController>(true)->SelectObject();
    Play(0.5f);
    const auto& improve = *rt::FindObjectAt("Building/Screen/ManageBuilding/Improve/Go")->Get<rt::Button>();
    for (int tap = 0; tap < 2; ++tap)
        InPlace::Tap(PlaceOf(improve));
    EXPECT_EQ(Built("Building_Floor2"), 1) << "he would have paid for the next one unseen";
    Play(0.5f);
    Tap(PlaceOf(improve));
    EXPECT_EQ(Built("Building_Floor3"), 1);
}

TEST_F(BuildingHome, WhoStarvesGoesOnBuildingUntilSomebodyHurtsHim) {
    PlayerState::Instance->SaveHunger(0, true);
    Press("Hud/Actions/Build");
    const float health = PlayerState::Instance->HP;
    Play(45);
    EXPECT_LT(PlayerState::Instance->HP, health);
    EXPECT_TRUE(Assistant().isBuildingMode);
    PlayerMainCharacterController::Instance->TakeDamage({1, DamageType::Hit, "Infected"});
    EXPECT_FALSE(Assistant().isBuildingMode);
}

TEST_F(BuildingHome, AWallTellsWhatABetterOneNeedsOnlyWhereItIsMissing) {
    BuildingModel& model = *Assistant().model();
    Press("Hud/Actions/Build");
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    const Cell& cell = *model.grid.Find(5, 11);
    for (const auto& [floor, told] :
         {std::pair{"Building_Floor1", "Needs a stone floor"}, {"Building_Floor2", ""}}) {
        Assistant().ResetBuildingData();
        for (const char* part : {floor, "Building_Wall1"})
            model.AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint(part), cell, 0});
        Assistant().DrawBuildedItems();
        Standing("Building_Wall1")->GetInChildren<BuildingController>(true)->SelectObject();
        EXPECT_EQ(hint.text, told) << floor;
    }
}

TEST_F(BuildingHome, AWallRemovedAsTheHordeStrikesItTakesNoBlow) {
    Give(ItemName::Resources_PineLogs, 5);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build();
    Choose("Building_Wall1");
    Build();
    Select("Building_Wall1");
    const rt::Object& wall = *Standing("Building_Wall1");
    rt::Object* part = nullptr;
    for (rt::Object* one : rt::FindTagged("Destructible"))
        if (one->GetInParents<BuildingController>() == wall.GetInChildren<BuildingController>(true))
            part = one;
    ASSERT_TRUE(part);
    Assistant().RemoveCurrentBuildingItemGameObject();
    EXPECT_FALSE(part->GetInParents<BuildingController>()->buildingItem) << "that one is gone already";
    EXPECT_FALSE(AdditionalControllerZombieWave::HitOnWall(*part, 1000));
}

TEST_F(BuildingHome, ASecondTapOnCancelRemovesNothing) {
    const auto area = [](const char* button) {
        return rt::FindObjectAt(std::string("Building/Screen/") + button)->Get<rt::UiRect>()->OnScreen();
    };
    Give(ItemName::Resources_PineLogs, 4);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build();
    const rt::Area cancel = area("Confirm/No"), build = area("Confirm/Yes");
    Press("Building/Screen/Confirm/No");
    Select("Building_Floor1");
    const rt::Area remove = area("ManageBuilding/Remove");
    EXPECT_TRUE(remove.max.x < cancel.min.x || remove.min.x > cancel.max.x);
    EXPECT_TRUE(remove.max.x < build.min.x || remove.min.x > build.max.x);
}

TEST_F(BuildingHome, AllThatCanBeBuiltIsDrawn) {
    BuildingModel& model = *Assistant().model();
    for (const auto* blueprints :
         {&InventoryManager::GetBuildingBlueprints(), &InventoryManager::GetFurnitureBlueprints(),
          &InventoryManager::GetMechanismBlueprints()})
        for (const CraftingBlueprint& blueprint : *blueprints)
            model.AddItemToCollection({"", blueprint, model.grid.cells.back(), 0});
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.1f);
    for (const BuildingItem& item : model.GetAllBuildingItems())
        EXPECT_TRUE(Standing(item.blueprintName)) << item.blueprintName;
}

// Fingers that press whatever there is, and a kill in between.
TEST_F(BuildingHome, HoweverOftenTheGameIsKilledNoFurnitureIsLostOrTwice) {
    rt::Random::Seed(static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed()) + 9);
    const auto pick = [](const auto& all) -> decltype(auto) {
        return all[static_cast<std::size_t>(rt::Random::Int(0, int(std::size(all))))];
    };
    const auto owned = [] { // furniture that stands or is carried, and what lies in it
        std::map<std::string, int> all;
        const auto count = [&all](const auto& items) {
            for (const ItemPtr& item : items)
                if (item)
                    all[item->name()] += int(item->currentStackSize);
        };
        count(InventoryManager::GetItemInventory());
        for (const BuildingItemGameObject& built : Assistant().GetBuildedItemsGO()) {
            ++all[ItemManager::database()[built.buildingItem->BuildingInventoryItem()->resultItems[0].item]
                      .name];
            if (const auto* box = built.buildingItemGO->Get<ItemContainer>())
                count(box->items());
            if (auto* station = built.buildingItemGO->Get<ItemStation>())
                count(station->craftingItemsCollection()->GetItems());
        }
        EXPECT_EQ(Assistant().GetBuildedItemsGO().size(), Assistant().model()->GetAllBuildingItems().size());
        return all;
    };
    const auto act = [&] {
        BuildingAssistant& base = Assistant();
        if (!base.isBuildingMode) {
            UIAssistant::OpenBuildingWnd(false, int(BuildingAssistant::Types::Furniture));
            return;
        }
        const int kind = rt::Random::Int(0, 10);
        if (kind < 3 && !base.currentBlueprint && !base.GetBuildedItemsGO().empty())
            pick(base.GetBuildedItemsGO())
                .buildingItemGO->GetInChildren<BuildingController>()
                ->SelectObject();
        else if (kind < 3 && base.currentBlueprint)
            base.InitCell(pick(base.model()->grid.cells), false, false);
        else if (kind < 4)
            Device::Save();
        else if (kind < 7 && base.currentBuildingItemGameObject())
            base.MoveCurrentBuildingItemGameObject();
        else {
            std::vector<rt::Control*> shown =
                rt::FindObjectAt("Building/Screen")->GetAllInChildren<rt::Control>();
            std::erase_if(shown, [](const rt::Control* one) { return !one->ActiveAndEnabled(); });
            pick(shown)->OnClick({});
        }
    };

    Give(ItemName::Furniture_Box, 4);
    Give(ItemName::Furniture_Bonfire, 1);
    UIAssistant::OpenBuildingWnd(false, int(BuildingAssistant::Types::Furniture));
    for (const char* what : {"Furniture_Box", "Furniture_Box", "Furniture_Bonfire"}) {
        Assistant().SetCurrentBuildingItem(*InventoryManager::GetBuildingBlueprint(what), true,
                                           BuildingAssistant::BuildingModes::Create);
        Assistant().PlaceBuildingItem();
        ASSERT_TRUE(Standing(what));
    }
    Assistant().HideBuildingMode();
    Standing("Furniture_Box")->Get<ItemContainer>()->SetItems({NewItem(ItemName::Food_Water, 5)});
    Standing("Furniture_Bonfire")
        ->Get<ItemStation>()
        ->craftingItemsCollection()
        ->AddItem(NewItem(ItemName::Resources_Rope, 3));
    Device::Save();
    const auto all = owned();
    ASSERT_EQ(all.at(ItemManager::database()[ItemName::Food_Water].name), 5);
    for (int kill = 0; kill < 12; ++kill) {
        for (int acts = rt::Random::Int(1, 25); acts > 0; --acts) {
            act();
            Play(rt::Random::Int(0, 3) ? 0.03f : 0.3f);
        }
        if (kill % 2 && !Assistant().GetBuildedItemsGO().empty()) { // in the middle of a move
            Assistant().HideBuildingMode();
            UIAssistant::OpenBuildingWnd(false, int(BuildingAssistant::Types::Furniture));
            pick(Assistant().GetBuildedItemsGO())
                .buildingItemGO->GetInChildren<BuildingController>()
                ->SelectObject();
            Assistant().MoveCurrentBuildingItemGameObject();
            ASSERT_EQ(Assistant().currentBuildingMode, BuildingAssistant::BuildingModes::Update);
            if (kill % 4 == 1)
                Device::Save();
        }
        KillAndReturn();
        ASSERT_EQ(owned(), all) << "after kill " << kill;
    }
}
