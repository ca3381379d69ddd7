// Builds floors, walls and doors at home as it ships, by taps alone.
#include "app/building_home.hpp"
#include "app/in_place.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "building/placement.hpp"
#include "building/rooms.hpp"
#include "characters/damage_info.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/the_hero.hpp"
#include "enemies/additional_controller_zombie_wave.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/hero_work.hpp"
#include "hud/building/ui_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/dropped_item.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/value_store.hpp"

#include <algorithm>

using namespace game;
using rt::Vec2;
using rt::Vec3;

// Of clear things only the nearest is drawn.
TEST_F(BuildingHome, AFloorToBeBuiltIsSeenOverTheCells) {
    Give(ItemName::Resources_PineLogs, 4);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    ASSERT_TRUE(Assistant().preparedBuildingItemGO);
    // Takes the height from the drawn bounds and not from the transform, since two meshes at the
    // same origin can end at different heights.
    const auto top = [](const rt::Object& of) {
        return of.GetInChildren<rt::Renderer>()->WorldBounds().max.y;
    };
    EXPECT_GT(top(*Assistant().preparedBuildingItemGO), top(*Assistant().gridCont) + 0.02f);
}

// Follows one sum of logs through building, cancelling, improving, removing and a return. Three
// floors at 2 logs and two walls at 3 take 12 of the 50, so 38 stay in the bag to the end.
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
    // Building one piece prepares the next, so by now a third wall is on offer. Cancelling has to
    // take that preview away and leave the counts and the logs as they were.
    Press("Building/Screen/Confirm/No");
    EXPECT_FALSE(Assistant().preparedBuildingItemGO);
    EXPECT_EQ(Built("Building_Floor1"), 3);
    EXPECT_EQ(Built("Building_Wall1"), 2);
    // The 38 logs carried and the 12 that went into floors and walls come to 50 again: a preview
    // costs nothing.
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
    // Tearing a wall down gives nothing back: the figure is still 50 - 12 = 38, and not 41.
    EXPECT_EQ(Has(ItemName::Resources_PineLogs), 38);

    // The same figures have to come back after the return. Floors are added over both levels, 2 +
    // 1, since one of them was improved.
    KillAndReturn();
    EXPECT_EQ(Built("Building_Floor1") + Built("Building_Floor2"), 3);
    EXPECT_EQ(Built("Building_Wall1"), 1);
    EXPECT_EQ(Has(ItemName::Resources_PineLogs), 38);
    EXPECT_TRUE(Standing("Building_Wall1"));
}

// From five starting points, builds a hut on the offered places alone, then takes away one wall at
// a time to see that a door there would lead into the yard. The rounds share the yard, so each has
// to leave it empty.
TEST_F(BuildingHome, WhoTakesEachProposedPlaceHasAClosedHutInTheYard) {
    // Taken once before the rounds, so every offset counts from the same spot and every path below
    // has the same goal, wherever the hero was moved to.
    const Vec3 begins = TheHero::object->transform.Position();
    // The distance of one post from the origin serves as the radius of the fence. With a post at
    // 20, no part of the hut may lie at 18 or beyond.
    const float fence = glm::length(rt::FindObject("Fence_18")->transform.Position()); // all round the origin
    for (const Vec3 aside : {Vec3(0), Vec3(-3, 0, 3), Vec3(4, 0, -3), Vec3(-8, 0, -5), Vec3(5, 0, 9)}) {
        SCOPED_TRACE(aside.x);
        Give(ItemName::Resources_PineLogs, 33);
        TheHero::object->Get<rt::NavAgent>()->Warp(begins + aside);
        Play(0.5f);
        Press("Hud/Actions/Build");
        BuildWalls();
        const Placement door(*Assistant().model(), *Assistant().currentBlueprint);
        EXPECT_FALSE(door.InDoorway(*Assistant().currentCell)) << "the last gap leaves a step free";
        Choose("Building_Wall1");
        Build();
        // The last wall would close the ring without a door, so building it raises a question
        // first. This button is the answer that builds it after all.
        Press("Building/Screen/Question/Frame/Build");
        const Rooms rooms = CalculateRooms(*Assistant().model());
        int closed = 0;
        // The comparison adds 1 for a room with eight walls and 0 for others. Eight is the outline
        // of four floors laid two by two, which with their walls cost 4 x 2 + 8 x 3 = 32 of the 33
        // logs.
        rooms.ForEach([&](const std::string&, const Walls& walls) { closed += walls.size() == 8; });
        EXPECT_EQ(closed, 1);
        Assistant().HideBuildingMode();
        Vec3 inside(0);
        for (const BuildingItemGameObject& part : Assistant().GetBuildedItemsGO()) {
            const Vec3 place = part.buildingItemGO->transform.Position();
            EXPECT_LT(glm::length(place), fence - 2);
            // Any floor will do as the inside, and the last one seen is kept. The floors have to
            // come before the walls in this list, or the paths below would start from the origin.
            if (part.buildingItem->blueprintName == "Building_Floor1") {
                inside = place;
                continue;
            }
            part.buildingItemGO->SetActive(false); // where he may want the door
            // The pause lets navigation follow the missing wall before a path is looked for. The
            // one after the wall is back keeps this gap from counting for the next wall.
            Play(0.2f);
            EXPECT_EQ(rt::FindPath(inside, begins).status, rt::PathStatus::Complete)
                << part.buildingItem->Key();
            part.buildingItemGO->SetActive(true);
            Play(0.2f);
        }
        // Both have to go, the items in the model and what was drawn of them. Otherwise the next
        // round would count two closed rooms and find the old hut in its way.
        Assistant().model()->GetAllBuildingItems().clear();
        Assistant().ResetBuildingContainer();
    }
}

TEST_F(BuildingHome, ADoorForAStandingWallSaysWhatStandsThere) {
    // One floor and four walls cost 2 + 4 x 3 = 14 of the 18 logs. The 4 left must be enough for a
    // door, as a piece that can't be paid for gets no preview.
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
    // The answer that builds nothing. The preview has to stay, because the next Build asks about
    // the same gap again.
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
    // The preview still shows which side is meant, but it can't be confirmed while a wall holds
    // that side. The same button is read again below, once the wall is removed.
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

// The offer must not depend on the camera being over his land. The 2 logs are enough for both
// rounds, since each preview is cancelled and not paid for.
TEST_F(BuildingHome, WhoLooksBeyondHisLandIsStillOfferedAPlace) {
    Give(ItemName::Resources_PineLogs, 2);
    Press("Hud/Actions/Build");
    for (const float aside : {35.f, -21.f}) { // as far as the camera can be dragged
        rt::Object& eye = *rt::Camera::Main()->object;
        const Vec3 from = eye.transform.Position();
        // Only x is replaced, and by a fixed value, so the second round isn't shifted by the
        // first.
        eye.transform.SetPosition({aside, from.y, from.z});
        Choose("Building_Floor1");
        EXPECT_TRUE(Assistant().preparedBuildingItemGO);
        Press("Building/Screen/Confirm/No");
    }
}

// A floor outside the grid must not upset the order of the new ones: 8 logs pay for four, and
// these have to form a square of two by two.
TEST_F(BuildingHome, FarFromHisFloorsHeBeginsAnotherHut) {
    BuildingModel& model = *Assistant().model();
    Cell outside; // of his land, where some early games put them
    model.AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint("Building_Floor1"), outside, 0});
    Give(ItemName::Resources_PineLogs, 8);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    // A copy, as each Build moves the current cell on to the next place.
    const Cell first = *Assistant().currentCell;
    Build(4);
    const Placement rules(model, *InventoryManager::GetBuildingBlueprint("Building_Floor1"));
    // From a first floor at row 5, column 11 these are rows 5 and 4 with columns 11 and 12: the
    // square grows towards lower rows and higher columns.
    for (const int row : {first.mapJ, first.mapJ - 1})
        for (const int column : {first.mapI, first.mapI + 1})
            EXPECT_TRUE(rules.IsFloorInCell(row, column)) << row << " " << column;
}

// Kind and distance decide together. The low plants 0.2 over the edge vanish, the bush at 1.2 is
// far enough to stay, and the pine stays though it is only 0.5 away.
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

// The washing hangs between two posts, and the old bicycle only lies there.
TEST_F(BuildingHome, NothingIsBuiltThroughWhatStandsInTheYard) {
    OpenFurniture();
    BuildingGrid& grid = Assistant().model()->grid;
    const Vec3 corner = Assistant().gridCont->transform.Position();
    // Turns a place in the world into its cell by counting whole cells from the corner: 2.5 widths
    // along x give column 2. The cast cuts towards zero, so the place has to lie within the grid,
    // where Find has a cell to give.
    const auto cellAt = [&](Vec3 place) -> Cell& {
        return *grid.Find(int((place.z - corner.z) / grid.cellHeight),
                          int((place.x - corner.x) / grid.cellWidth));
    };
    const rt::Object& washing = *rt::FindObjectAt("Yard/Laundry");
    // The offsets are turned with the washing, so the five points run along its own line, 3.2
    // units from end to end. The cells between the posts have to be taken as well as those under
    // them.
    for (const float aside : {-1.6f, -0.8f, 0.f, 0.8f, 1.6f})
        EXPECT_TRUE(cellAt(washing.transform.Position() + washing.transform.Rotation() * Vec3(aside, 0, 0))
                        .isPlacedSomeResource)
            << aside;

    const rt::Object& bicycle = *rt::FindObject("BicycleWreck");
    const Cell& under = cellAt(bicycle.transform.Position());
    PutUp(ItemName::Building_Floor1, under.mapJ, under.mapI, Cell::Positions::Left);
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    // Either will do: the cell is closed to building, or the bicycle gives way to the floor. Only
    // a free cell with the bicycle still in sight would be wrong.
    EXPECT_TRUE(under.isPlacedSomeResource || !bicycle.Active());
}

// The mode is left between the third floor and the fourth. The place of the last one therefore has
// to follow from what stands there, not from steps taken in the same visit.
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
    // Runs once for the rows and once for the columns. Floors in rows 4 and 5 give 5 - 4 = 1, and
    // the columns must do the same; four in a line would give 3 and 0.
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
        // With both flags false the outline stays in the very cell it is given, so the order of
        // the floors is set here and not by the offers.
        Assistant().InitCell(*Assistant().model()->grid.Find(first.mapJ + j, first.mapI + i), false, false);
        Build();
    }
    // The three lie at (0, 0), (-1, 1) and (-1, 0) from the first, which leaves (0, 1) to complete
    // the square. They took 6 of the 8 logs, so a fourth place is still offered.
    EXPECT_TRUE(Assistant().currentCell->IsAt(first.mapJ, first.mapI + 1)) << Assistant().currentCell->Key();
}

TEST_F(BuildingHome, WhereTheLastFloorHasNoRoomBesideItTheNextOneTouchesAnother) {
    Give(ItemName::Resources_PineLogs, 8);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build();
    const Cell first = *Assistant().currentCell; // where the second would lie
    BuildingGrid& grid = Assistant().model()->grid;
    // Shuts three sides of the cell before the second floor is laid in it, so the search can't
    // simply go on from the newest floor.
    for (const auto& [j, i] : {std::pair{-1, 0}, {0, -1}, {0, 1}})
        grid.Find(first.mapJ + j, first.mapI + i)->isPlacedSomeResource = true;
    Build();
    const Cell next = *Assistant().currentCell;
    const auto& built = Assistant().model()->GetAllBuildingItems();
    // Steps along rows plus steps along columns: 1 means a shared side, as with (5, 11) and (5,
    // 12), while 2 could be a mere touch at the corner.
    EXPECT_TRUE(std::ranges::any_of(built, [&](const BuildingItem& floor) {
        return std::abs(floor.cellJ - next.mapJ) + std::abs(floor.cellI - next.mapI) == 1;
    }));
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
        // A side lies between two cells and can be named from either. A door on the fire's own
        // edge might be given as a side of the next cell, so the cell across is compared too.
        const Cell proposed = *Assistant().currentCell, across = AcrossSide(proposed);
        EXPECT_FALSE(proposed.IsAt(atFire.mapJ, atFire.mapI) || across.IsAt(atFire.mapJ, atFire.mapI));
        EXPECT_EQ(hint.text, "");
        Assistant().InitCell(near, false, false); // he wants it there
        EXPECT_TRUE(hint.text.starts_with("Campfire is close")) << hint.text;
    }
}

TEST_F(BuildingHome, AClosedRingOfWallsKeepsAllOutUntilOneBreaks) {
    BuildingModel& model = *Assistant().model();
    using enum Cell::Positions;
    const auto build = [&](ItemName makes, Cell::Positions side) {
        // A copy, so that the side is set for this piece alone and the cell in the grid keeps its
        // own.
        Cell cell = *model.grid.Find(4, 11);
        cell.position = side;
        model.AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(rt::EnumName(makes)), cell, 0});
    };
    build(ItemName::Building_Floor1, Left);
    // Bottom comes last and is therefore the wall that back() hands to the blow below. It faces
    // lower z, where the outside point lies.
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

// Breaks a wall, clears its ruins and builds it again, then breaks a box with water in it, which
// has to be emptied before it can be cleared. Floor and two walls take 2 + 3 + 3 = 8 of the 12
// logs.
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
    // Sets the hero about one unit from the thing, 0.7 along both axes, and presses Use. The six
    // seconds leave him time to finish the work.
    const auto byHand = [&](Vec3 thing) {
        ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(thing + Vec3(-0.7f, 0, -0.7f)));
        Play(0.2f);
        Press("Hud/Actions/Use");
        Play(6);
    };
    // Strikes the first part whose building has this blueprint and hands back the answer to the
    // blow. The item is checked as well, for a controller can outlive it. False also stands for
    // finding no such part.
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
    // With water still in it the broken box opens, so the press that cleared the wall away makes
    // the box the trigger in use instead.
    EXPECT_EQ(TriggerBase::Used(), &box);
    // Only once it is emptied and closed does the next press clear it away, which is why the hero
    // goes to it twice.
    box.SetItems({});
    box.UnUse();
    Play(1);
    byHand(box.object->transform.Position());
    EXPECT_EQ(Built("Furniture_Box"), 0);
}

TEST_F(BuildingHome, WhoWantsABrokenWallBackReadsThatItsRuinsComeFirst) {
    Give(ItemName::Resources_PineLogs, 60);
    Press("Hud/Actions/Build");
    BuildWalls();
    Build();
    Press("Building/Screen/Window/Close");
    for (rt::Object* part : rt::FindTagged("Destructible"))
        if (const auto* built = part->GetInParents<BuildingController>();
            built && built->buildingItem && built->buildingItem->blueprintName == "Building_Wall1") {
            ASSERT_TRUE(AdditionalControllerZombieWave::HitOnWall(*part, 1000));
            break;
        }
    Play(3);
    Press("Hud/Actions/Build");
    // A ruin holds its side against a door as well as against a wall, so both are tried and
    // neither may be permitted.
    for (const char* piece : {"Building_Wall1", "Building_Door1"}) {
        Choose(piece);
        EXPECT_EQ(rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>()->text,
                  "Something broken lies there: clear it away by hand first");
        EXPECT_FALSE(Assistant().isPreparedPermitted) << "it would cut the room in two";
    }
}

// A hut of two by two cells, split between rows 2 and 3, as Top is the side towards the next row.
// The wall to break stands there in column 11 with a box on either side, and the door in column 12
// is the way past.
TEST_F(BuildingHome, WhatIsLeftOfAWallBesideADoorIsClearedAwayBetweenTheBoxes) {
    using enum Cell::Positions;
    for (int row : {2, 3}) {
        for (int column : {11, 12})
            PutUp(ItemName::Building_Floor1, row, column, Bottom);
        PutUp(ItemName::Building_Wall1, row, 11, Left);
    }
    PutUp(ItemName::Building_Wall2, 2, 11, Top);
    PutUp(ItemName::Building_Door1, 2, 12, Top);
    PutUp(ItemName::Furniture_Box, 2, 11, Bottom);
    PutUp(ItemName::Furniture_MiddleBox, 3, 11, Bottom);
    Assistant().DrawBuildedItems();
    // Turns empty once the object is destroyed, which the last check relies on; a plain pointer
    // couldn't tell.
    const rt::Ref<rt::Object> wall = Standing("Building_Wall2");
    const Vec3 place = wall->transform.Position();
    ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(place + Vec3(3.5f, 0, -2)));
    for (rt::Object* part : rt::FindTagged("Destructible"))
        if (part->Parent() == wall.Get()) {
            ASSERT_TRUE(AdditionalControllerZombieWave::HitOnWall(*part, 1000));
            break;
        }
    Play(3);
    Tap(Vec2(rt::Camera::Main()->WorldToScreen(place + Vec3(0.9f, 0.1f, 0))));
    Play(6);
    EXPECT_FALSE(wall);
}

// The logs are just enough: 2 for the floor and 3 x 3 for the walls, 11 in all. First a body and
// then a sack lie on the floor, and neither may close the cell to building.
TEST_F(BuildingHome, WhatLiesInHisHouseAfterAFightKeepsNobodyFromMendingIt) {
    Give(ItemName::Resources_PineLogs, 11);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build();
    Press("Building/Screen/Window/Close");
    Play(1);
    rt::Object& infected =
        Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), Standing("Building_Floor1")->transform.Position(),
                    rt::Quat(1, 0, 0, 0));
    Play(0.1f);
    const ItemPtr axe = NewItem(ItemName::Weapons_Axe); // takes limbs off
    InventoryManager::AddItem(axe);
    axe->Use();
    infected.Get<EnemyCharacterController>()->TakeDamage({1000, DamageType::Hit, "Player"});
    Play(1);
    Press("Hud/Actions/Build");
    const BuildingItem& floor = Assistant().model()->GetAllBuildingItems().front();
    EXPECT_FALSE(Assistant().model()->grid.Find(floor.cellJ, floor.cellI)->isPlacedSomeResource);
    Press("Building/Screen/Window/Close");
    LeaveSack({NewItem(ItemName::Weapons_Axe)}, Standing("Building_Floor1")->transform.Position());
    Press("Hud/Actions/Build");
    Choose("Building_Wall1");
    Build(3);
    EXPECT_EQ(Built("Building_Wall1"), 3);
}

TEST_F(BuildingHome, FromFarOffHeSeesHisHouseWhenHeBuilds) {
    BuildingModel& model = *Assistant().model();
    model.AddItemToCollection(
        {"", *InventoryManager::GetBuildingBlueprint("Building_Floor1"), *model.grid.Find(5, 11), 0});
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    const Vec3 house = Standing("Building_Floor1")->transform.Position();
    // The spot 24 units off may not be walkable, so the nearest one within 8 is taken. There may
    // be none, hence the check before it is used.
    const auto far = rt::NearestWalkable(house + Vec3(0, 0, -24), 8);
    ASSERT_TRUE(far && TheHero::object->Get<rt::NavAgent>()->Warp(*far));
    Play(0.5f);
    rt::FindFirst<UIController>()->EnterBuildingMode();
    Play(1.5f);
    const Vec3 seen = rt::Camera::Main()->WorldToScreen(house);
    // Near the middle is enough: on a screen 1280 wide, x may lie between 440 and 840.
    EXPECT_NEAR(seen.x, 0.5f * static_cast<float>(rt::Screen::Width()), 200);
    EXPECT_NEAR(seen.y, 0.5f * static_cast<float>(rt::Screen::Height()), 200);
}

// The house is one cell wide and two deep, with its door at the low end of z. A tap inside has to
// lead him in through it, a tap outside has to bring him out, and another order has to end the
// walk.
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
    // The pixel is worked out after the second of play, from where the camera stands by then.
    Tap(Vec2(rt::Camera::Main()->WorldToScreen(inside)));
    Play(6);
    EXPECT_LT(glm::distance(hero.transform.Position(), inside), 0.8f);
    ASSERT_TRUE(hero.Get<rt::NavAgent>()->Warp(door + Vec3(0, 0, 1.5f)));
    Play(1);
    Tap(Vec2(rt::Camera::Main()->WorldToScreen(door + Vec3(0, 0, -1.7f))));
    Play(6);
    EXPECT_LT(hero.transform.Position().z, door.z) << "and out again";
    // Both rounds start where the first walk did, and that one ended inside within six seconds. If
    // he is still at lower z than the door, the order has cut the walk short.
    for (const char* otherwise : {"Hud/Actions/Attack", "Hud/Actions/Build"}) {
        ASSERT_TRUE(hero.Get<rt::NavAgent>()->Warp(door + Vec3(1.5f, 0, -2.5f)));
        Play(1);
        Tap(Vec2(rt::Camera::Main()->WorldToScreen(inside)));
        Press(otherwise);
        Play(6);
        EXPECT_LT(hero.transform.Position().z, door.z) << "no longer after " << otherwise;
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
    // Each part is asked for the controller above it, which is compared with this wall's own. This
    // has to come before the removal, while the wall still stands.
    for (rt::Object* one : rt::FindTagged("Destructible"))
        if (one->GetInParents<BuildingController>() == wall.GetInChildren<BuildingController>(true))
            part = one;
    ASSERT_TRUE(part);
    // No time is played from here to the blow, so the part is still there to be struck. Its
    // controller remains but has lost its item, and the blow has to answer false.
    Assistant().RemoveCurrentBuildingItemGameObject();
    EXPECT_FALSE(part->GetInParents<BuildingController>()->buildingItem) << "that one is gone already";
    EXPECT_FALSE(AdditionalControllerZombieWave::HitOnWall(*part, 1000));
}
