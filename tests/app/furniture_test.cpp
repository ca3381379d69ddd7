// Places, moves and fills furniture at home as it ships, by taps alone.
#include "app/building_home.hpp"
#include "app/in_place.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "building/mechanism.hpp"
#include "building/placement.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "core/ui_assistant.hpp"
#include "effects/map_marker.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_work.hpp"
#include "hud/building/ui_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/info_box.hpp"
#include "inventory/item_collection_view.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/storage/value_store.hpp"

#include <algorithm>
#include <map>

using namespace game;
using rt::Vec2;
using rt::Vec3;

// Counts the inviting cells before, during and after a choice. The count with nothing chosen
// serves as the measure, so the test needs no exact number for the yard itself.
TEST_F(BuildingHome, FurnitureIsInvitedOnlyWhereItCanStandAndWhatAFloorTakesIsTold) {
    // A cell invites when it is drawn with its own `free` material; the comparison is by identity,
    // not by colour.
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
    // He owns the table, but no floor has been laid yet, so not one cell can take it. The hint
    // names the missing floor and also the wood he would need.
    EXPECT_EQ(inviting(), 0);
    EXPECT_EQ(hint.text, "Needs a floor. Not enough materials: Pine logs 2");
    Press("Building/Screen/Confirm/No");
    // Refusing must undo the marking entirely, not just hide the table.
    EXPECT_EQ(inviting(), free);
    Give(ItemName::Resources_PineLogs, 4);
    Choose("Furniture_CarpentryTable");
    // With logs in the bag the second half of the hint goes, while the first stays until a floor
    // is laid.
    EXPECT_EQ(hint.text, "Needs a floor") << "whatever lies there";
    Press("Building/Screen/Window/Pages/Building");
    Choose("Building_Floor1");
    Build(2);
    Press("Building/Screen/Window/Pages/Furniture");
    Choose("Furniture_CarpentryTable");
    // Exactly the two floors just built, and nothing of the open yard.
    EXPECT_EQ(inviting(), 2);
    Build();
    EXPECT_EQ(Built("Furniture_CarpentryTable"), 1);
    EXPECT_EQ(inviting(), free) << "he places nothing any more";
}

TEST_F(BuildingHome, FurnitureIsProposedWhereItBarsNoDoor) {
    Give(ItemName::Resources_PineLogs, 33);
    Press("Hud/Actions/Build");
    Choose("Building_Floor1");
    Build(4);
    Choose("Building_Door1");
    Build();
    const BuildingItem door = Assistant().model()->GetAllBuildingItems().back();
    // Given only after the door stands; building mode is then closed and opened again, so the
    // choice starts afresh on the furniture page.
    Give(ItemName::Furniture_Box, 3);
    Assistant().HideBuildingMode();
    OpenFurniture();
    Choose("Furniture_Box");
    const Cell atTheDoor = door.CellItem(Assistant().model()->grid);
    // With both flags true the assistant may look for a better cell, starting from this one. With
    // both false, as in the tests below, it takes the given cell as it is, like a tap of the
    // player.
    Assistant().InitCell(atTheDoor, true, true);
    EXPECT_FALSE(Assistant().currentCell->IsAt(atTheDoor.mapJ, atTheDoor.mapI));
    // The proposals must keep working as the room fills up, not just for the first box.
    Build(3);
    EXPECT_EQ(Built("Furniture_Box"), 3);
}

// The bench is the fourth piece that the story asks for.
TEST_F(BuildingHome, WhereFurnitureWouldBarTheWayNoneIsProposedAndWhoInsistsIsAskedOnce) {
    Give(ItemName::Resources_PineLogs, 33);
    Press("Hud/Actions/Build");
    BuildWalls();
    Build();
    ASSERT_EQ(Built("Building_Door1"), 1);
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    Give(ItemName::Furniture_Bonfire, 1);
    // The fire and two boxes are built first, so that any place left for the table would bar the
    // way.
    Give(ItemName::Furniture_Box, 2);
    Give(ItemName::Furniture_CarpentryTable, 1);
    Press("Building/Screen/Window/Pages/Furniture");
    Choose("Furniture_Bonfire");
    Build();
    Choose("Furniture_Box");
    Build(2);
    ASSERT_EQ(Built("Furniture_Box"), 2);
    Choose("Furniture_CarpentryTable");
    // Nothing is prepared at all: the assistant would rather show no table than one in a bad
    // place, and the hint says why.
    EXPECT_FALSE(Assistant().preparedBuildingItemGO);
    EXPECT_EQ(hint.text, "Anywhere here it would bar the way: lay another floor first");

    // The rules of placement alone, for the table that is still chosen. They allow cells that
    // would bar the way, since that is judged separately; so one can be found here although none
    // was proposed.
    const Placement rules(*Assistant().model(), *Assistant().currentBlueprint);
    const auto& cells = Assistant().model()->grid.cells;
    const auto left =
        std::ranges::find_if(cells, [&](const Cell& cell) { return rules.IsBuildingPermitted(cell, true); });
    // Without such a cell there would be nothing to insist on, and the rest of the test would mean
    // nothing.
    ASSERT_NE(left, cells.end());
    Assistant().InitCell(*left, false, false); // he taps it
    EXPECT_TRUE(hint.text.starts_with("Then nobody gets")) << hint.text;
    // The first attempt only brings up the question, so the count stays at 0 until he confirms it
    // there.
    Build();
    EXPECT_EQ(Built("Furniture_CarpentryTable"), 0);
    Press("Building/Screen/Question/Frame/Build");
    EXPECT_EQ(Built("Furniture_CarpentryTable"), 1);

    Press("Building/Screen/Window/Close");
    std::string told;
    const int listens = News::Urgent.Add([&](const std::string& news) { told = news; });
    const rt::Object& box = *Standing("Furniture_Box");
    // Put down 4 m away along both axes, on the other side of the furniture and walls. The warp
    // must succeed, or the tap would prove nothing about the way.
    ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(box.transform.Position() + Vec3(4, 0, -4)));
    TapOn(box);
    // Long enough for him to try and to give up; only the latest news is kept in `told`.
    Play(8);
    News::Urgent.Remove(listens);
    EXPECT_EQ(told, "I can't get there");
}

TEST_F(BuildingHome, ToGatherByHimselfBehindHisShutDoorHeIsSentOutside) {
    using enum Cell::Positions;
    constexpr int row = 4, column = 11;
    // A closed house of two by two cells, rows 4 and 5, columns 11 and 12. Each round lays one row
    // of floor and one piece of every outer side; the only gap is the door, on the right of row 4.
    for (const int next : {0, 1}) {
        PutUp(ItemName::Building_Floor1, row + next, column, Left);
        PutUp(ItemName::Building_Floor1, row + next, column + 1, Left);
        PutUp(ItemName::Building_Wall1, row + next, column, Left);
        PutUp(next ? ItemName::Building_Wall1 : ItemName::Building_Door1, row + next, column + 1, Right);
        PutUp(ItemName::Building_Wall1, row, column + next, Bottom);
        PutUp(ItemName::Building_Wall1, row + 1, column + next, Top);
    }
    // PutUp alone isn't enough here: the pieces must be drawn before there are objects to stand on
    // and walls to shut him in.
    Assistant().DrawBuildedItems();
    Play(0.5f);
    ASSERT_TRUE(
        TheHero::object->Get<rt::NavAgent>()->Warp(Standing("Building_Floor1")->transform.Position()));
    Play(2); // the infected in the yard find no way to him any more
    std::string why;
    // Stopped hands over the reason as text; the listener is removed again because it writes to a
    // local variable.
    const int id = HeroAutoPlay::Stopped.Add([&](const auto&, const std::string& text) { why = text; });
    TheHero::Get<HeroAutoPlay>()->Auto();
    Play(0.5f);
    HeroAutoPlay::Stopped.Remove(id);
    EXPECT_EQ(why, "Nothing to gather in here: step outside first");
}

TEST_F(BuildingHome, WhoTurnsHisBedAcrossTheWayReadsSo) {
    using enum Cell::Positions;
    constexpr int row = 4, column = 11;
    // Three rows by two columns with walls on both long sides; the next loop closes the ends and
    // puts the door into the near one, at row 4, column 11.
    for (const int next : {0, 1, 2}) {
        PutUp(ItemName::Building_Floor1, row + next, column, Left);
        PutUp(ItemName::Building_Floor1, row + next, column + 1, Left);
        PutUp(ItemName::Building_Wall1, row + next, column, Left);
        PutUp(ItemName::Building_Wall1, row + next, column + 1, Right);
    }
    for (const int next : {0, 1}) {
        PutUp(ItemName::Building_Wall1, row + 2, column + next, Top);
        PutUp(next ? ItemName::Building_Wall1 : ItemName::Building_Door1, row, column + next, Bottom);
    }
    // The bed lies at the far end, the box in the middle row on the other side. So the bed can be
    // turned one way without harm, and the other way it closes the passage.
    PutUp(ItemName::Furniture_Bed, row + 2, column, Left);
    PutUp(ItemName::Furniture_Box, row + 1, column + 1, Left);
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    OpenFurniture();
    Select("Furniture_Bed");
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    // The first turn lays it across and must warn; the second must take the warning away again,
    // not leave the old text standing.
    for (const bool across : {true, false}) {
        Press("Building/Screen/ManageFurniture/Turn");
        Play(1);
        EXPECT_EQ(hint.text.starts_with("Then nobody gets"), across) << hint.text;
    }
}

// In the house first, and there not behind the leaf of the open door.
TEST_F(BuildingHome, FurnitureIsProposedInTheHouse) {
    using enum Cell::Positions;
    BuildingModel& model = *Assistant().model();
    constexpr int j = 8, i = 11;
    // Two by two cells again, rows 8 and 9, columns 11 and 12. Each round lays a column of floor
    // with its bottom and top wall, and one piece of the right side; the left side follows below,
    // with the door at row 8.
    for (const int there : {0, 1}) {
        PutUp(ItemName::Building_Floor1, j, i + there, Left);
        PutUp(ItemName::Building_Floor1, j + 1, i + there, Left);
        PutUp(ItemName::Building_Wall1, j, i + there, Bottom);
        PutUp(ItemName::Building_Wall1, j + 1, i + there, Top);
        PutUp(ItemName::Building_Wall1, j + there, i + 1, Right);
    }
    PutUp(ItemName::Building_Door1, j, i, Left);
    PutUp(ItemName::Building_Wall1, j + 1, i, Left);
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.5f);
    Give(ItemName::Furniture_Bonfire, 1);
    Give(ItemName::Furniture_Box, 3);
    OpenFurniture();
    // Chooses the piece, lets the assistant search from the given cell and returns a copy of the
    // cell it settled on, so that later proposals don't change the result.
    const auto propose = [&](const char* what, int fromJ, int fromI) {
        Choose(what);
        Assistant().InitCell(*model.grid.Find(fromJ, fromI), true, true);
        return *Assistant().currentCell;
    };
    // Three starting points lie outside and one inside beside the door. From all of them the fire
    // must end up in column 12, the side away from the door.
    for (const auto& [fromJ, fromI] : {std::pair{j, i - 2}, {j + 1, i - 1}, {j - 2, i}, {j + 1, i}}) {
        const Cell fire = propose("Furniture_Bonfire", fromJ, fromI);
        EXPECT_TRUE(fire.mapI == i + 1 && (fire.mapJ == j || fire.mapJ == j + 1)) << fire.Key();
    }
    Build();
    for (int boxes = 0; boxes < 2; ++boxes) {
        const Cell box = propose("Furniture_Box", j, i - 2);
        // The rules are made anew for each box, because the one before has changed the model. They
        // are asked about the floor alone, so any cell of the house will do.
        EXPECT_TRUE(Placement(model, *InventoryManager::GetBuildingBlueprint("Building_Floor1"))
                        .IsFloorInCell(box.mapJ, box.mapI))
            << box.Key();
        Build();
    }
    // The fire and two boxes fill three of the four cells. The last is the doorway at row 8,
    // column 11, and rather than take it the box must go elsewhere.
    const Cell outside = propose("Furniture_Box", j, i - 2); // the doorway alone is left
    EXPECT_FALSE(outside.IsAt(j, i)) << outside.Key();
}

TEST_F(BuildingHome, FurnitureIsProposedWhereItShutsNothingOff) {
    using enum Cell::Positions;
    BuildingModel& model = *Assistant().model();
    constexpr int j = 3, i = 10; // a narrow house: the door, a free floor with an alcove, a box at the end
    // One column of three cells, rows 3 to 5. The middle row gets no right wall, since the alcove
    // at column 11 opens there.
    for (const int row : {j, j + 1, j + 2}) {
        PutUp(ItemName::Building_Floor1, row, i, Left);
        PutUp(ItemName::Building_Wall1, row, i, Left);
        if (row != j + 1)
            PutUp(ItemName::Building_Wall1, row, i, Right);
    }
    PutUp(ItemName::Building_Door1, j, i, Bottom);
    PutUp(ItemName::Building_Wall1, j + 2, i, Top);
    PutUp(ItemName::Building_Floor1, j + 1, i + 1, Left);
    // The alcove is closed on its other three sides, so a piece inside it stands in nobody's way.
    for (const auto side : {Right, Top, Bottom})
        PutUp(ItemName::Building_Wall1, j + 1, i + 1, side);
    PutUp(ItemName::Furniture_Box, j + 2, i, Left);
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.5f);
    Give(ItemName::Furniture_Radio, 1);
    OpenFurniture();
    const rt::Text& hint = *rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>();
    // The cell between the door and the box: whatever stands here cuts the house in two.
    const Cell before = *model.grid.Find(j + 1, i);
    Choose("Furniture_Radio");
    Assistant().InitCell(before, true, true);
    // Asked to start from the middle, the assistant moves on to the alcove and has nothing to warn
    // of.
    EXPECT_TRUE(Assistant().currentCell->IsAt(j + 1, i + 1)) << Assistant().currentCell->Key();
    EXPECT_EQ(hint.text, "");
    Assistant().InitCell(before, false, false); // he wants it there
    // The same cell tapped by the player is taken, but the hint names the piece that would be out
    // of reach.
    EXPECT_EQ(hint.text, "Then nobody gets to this: Small box");

    // Taken straight out of the model, so the objects must be reset and drawn again before the
    // next choice.
    std::erase_if(model.GetAllBuildingItems(),
                  [](const BuildingItem& one) { return one.blueprintName == "Furniture_Box"; });
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.1f);
    Choose("Furniture_Radio");
    Assistant().InitCell(before, false, false); // he may stand at the free end himself
    // With the box gone nothing is left to reach at the far end, yet he could still shut himself
    // in there; so the warning speaks of people and not of a thing.
    EXPECT_EQ(hint.text, "Then nobody gets in or out here any more");

    Give(ItemName::Resources_PineLogs, 4);
    Press("Building/Screen/Window/Pages/Building");
    // No cell of its own but the upper edge of the middle one: position and offset together place
    // a wall between rows 4 and 5, which splits off the end of the house.
    Cell across = before;
    across.position = Top;
    across.deltaZ = model.grid.cellOffsetZ;
    // The wall closes the room behind it, so it is warned about; a door in the same place lets
    // people through and must leave the hint empty.
    for (const auto& [what, told] :
         {std::pair{"Building_Wall1", "Then nobody gets in or out here any more"},
          {"Building_Door1", ""}}) { // the house has a door, the room behind it none
        Choose(what);
        Assistant().InitCell(across, false, false);
        EXPECT_EQ(hint.text, told) << what;
    }
}

TEST_F(BuildingHome, FurnitureIsProposedWithItsFrontToThePlayer) {
    Give(ItemName::Furniture_Box, 1);
    Give(ItemName::Furniture_WaterCollector, 1);
    // The two forward directions must point against each other. Since the camera also looks down
    // at the thing, the product doesn't get near -1, and anything below -0.1 counts as facing it.
    const auto looksAtHim = [](const rt::Object& thing) {
        return glm::dot(thing.transform.Forward(), rt::Camera::Main()->object->transform.Forward()) < -0.1f;
    };
    OpenFurniture();
    Choose("Furniture_Box");
    EXPECT_TRUE(looksAtHim(*Assistant().preparedBuildingItemGO));
    Press("Building/Screen/Confirm/Turn");
    EXPECT_FALSE(looksAtHim(*Assistant().preparedBuildingItemGO));
    // A new choice starts with its front to the player; the turn given to the box must not carry
    // over.
    Choose("Furniture_WaterCollector");
    EXPECT_TRUE(looksAtHim(*Assistant().preparedBuildingItemGO)) << "however he turned the last one";
    // Turned away, built and then picked up to move: here his own turn has to last, unlike with a
    // fresh piece.
    Press("Building/Screen/Confirm/Turn");
    Build();
    Select("Furniture_WaterCollector");
    Press("Building/Screen/ManageFurniture/Move");
    EXPECT_FALSE(looksAtHim(*Assistant().preparedBuildingItemGO)) << "what stood keeps its turn";
}

TEST_F(BuildingHome, ABoxKeepsWhatLiesInItOnAllItsWays) {
    Give(ItemName::Furniture_Box, 1);
    // Looked up on each use, because moving the box or starting the game again puts another object
    // in its place.
    const auto box = [] { return Standing("Furniture_Box")->Get<BoxTrigger>(); };
    // Counts filled slots, not pieces, since a stack takes up one.
    const auto held = [&] {
        return std::ranges::count_if(box()->items(), [](const ItemPtr& item) { return item != nullptr; });
    };
    OpenFurniture();
    Choose("Furniture_Box");
    Build();
    ASSERT_TRUE(Standing("Furniture_Box"));
    EXPECT_EQ(Has(ItemName::Furniture_Box), 0);
    Press("Building/Screen/Window/Close");
    // Saved with the water inside, so that after the kill below there is something to come back.
    box()->AddItem(ItemName::Food_Water);
    Device::Save();

    OpenFurniture();
    Select("Furniture_Box");
    EXPECT_EQ(rt::FindObjectAt("Building/Screen/Window/Hint")->Get<rt::Text>()->text, "")
        << "it stands where it may";
    Press("Building/Screen/ManageFurniture/Take"); // not while something lies in it
    EXPECT_EQ(Built("Furniture_Box"), 1);
    Press("Building/Screen/ManageFurniture/Move");
    // Giving up the move puts the box back, so it counts as built again.
    Press("Building/Screen/Confirm/No");
    EXPECT_EQ(Built("Furniture_Box"), 1);
    Select("Furniture_Box");
    Press("Building/Screen/ManageFurniture/Move");
    // While it is being moved the piece is out of the model. That is the state in which the game
    // is killed next.
    EXPECT_EQ(Built("Furniture_Box"), 0);

    KillAndReturn(); // in the middle of it
    ASSERT_TRUE(Standing("Furniture_Box"));
    EXPECT_EQ(held(), 1);
    OpenFurniture();
    Select("Furniture_Box");
    const Vec3 from = Standing("Furniture_Box")->transform.Position();
    // Starts longer than any way to be found and shrinks to the nearest cell without a resource on
    // it. Cells within 1 m are left out, or the box's own cell would win.
    Vec3 way(100, 0, 0); // to the nearest free cell
    for (const Cell& cell : Assistant().model()->grid.cells) {
        // Cell positions are relative to the container of the buildings; adding its position and
        // taking away the box's gives the way from the box.
        const Vec3 there =
            Assistant().buildingsCont->transform.Position() + Vec3(cell.PosX, 0, cell.PosZ) - from;
        if (!cell.isPlacedSomeResource && glm::length(there) > 1 && glm::length(there) < glm::length(way))
            way = there;
    }
    Press("Building/Screen/ManageFurniture/Move");
    Play(0.5f);
    // Tapped on the screen like a finger would, so the place is worked out only after half a
    // second, with the camera where it is by then.
    Tap(Vec2(rt::Camera::Main()->WorldToScreen(from + way)));
    Build();
    ASSERT_EQ(Built("Furniture_Box"), 1);
    EXPECT_LT(glm::distance(Standing("Furniture_Box")->transform.Position(), from + way), 0.01f);
    EXPECT_EQ(held(), 1);
    auto& mark = *Standing("Furniture_Box")->Get<MapMarker>();
    // The marker's position is noted before `show` works it out afresh. If both agree, the marker
    // had already followed the box to its new place.
    const Vec2 marked = mark.MarkerImage()->object->Get<rt::UiRect>()->position;
    mark.show(); // where it stands now
    EXPECT_EQ(mark.MarkerImage()->object->Get<rt::UiRect>()->position, marked);

    Press("Building/Screen/Window/Close");
    // Emptied first, since a box with something in it can't be taken; after that it goes back into
    // the bag as an item.
    box()->SetItems({});
    OpenFurniture();
    Select("Furniture_Box");
    Press("Building/Screen/ManageFurniture/Take");
    EXPECT_EQ(Built("Furniture_Box"), 0);
    EXPECT_EQ(Has(ItemName::Furniture_Box), 1);
}

// Each entry of `ends` breaks off a move in another way. After each the box must stand where it
// stood, with its contents, and only one box may exist.
TEST_F(BuildingHome, WhatWasBeingMovedStandsAgainHoweverTheMoveEnds) {
    Give(ItemName::Furniture_Box, 2);
    Give(ItemName::Resources_PineLogs, 10);
    OpenFurniture();
    Choose("Furniture_Box");
    Build();
    Press("Building/Screen/Window/Close");
    Standing("Furniture_Box")->Get<BoxTrigger>()->AddItem(ItemName::Food_Water);
    Device::Save();
    // Read once before the first move; every round is compared with this same place, so small
    // shifts can't add up unnoticed.
    const Vec3 place = Standing("Furniture_Box")->transform.Position();

    const std::function<void()> ends[] = {
        [&] { // another piece, which isn't placed either
            Choose("Furniture_Box");
            EXPECT_EQ(Assistant().currentBuildingMode, BuildingAssistant::BuildingModes::Create);
            Press("Building/Screen/Window/Close");
        },
        [&] {
            // Chosen directly, without a tap on the page, so no button has a chance to end the
            // move first.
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
            // Leaves home in the middle of the move. Already in the other place the model must
            // count the box again, before home is loaded and drawn anew.
            rt::LoadScene("Level02");
            Play(0.2f);
            EXPECT_EQ(BuildingModel::Instance->GetCollectionItemsCount(), 1);
            rt::LoadScene("Level01");
            Play(0.5f);
        },
    };
    for (std::size_t i = 0; i < std::size(ends); ++i) {
        SCOPED_TRACE(i);
        OpenFurniture();
        Select("Furniture_Box");
        Press("Building/Screen/ManageFurniture/Move");
        // Makes sure the move has really begun; otherwise the checks after it would pass without
        // testing anything.
        ASSERT_EQ(Built("Furniture_Box"), 0);
        ends[i]();
        ASSERT_EQ(Built("Furniture_Box"), 1);
        ASSERT_TRUE(Standing("Furniture_Box"));
        EXPECT_TRUE(Standing("Furniture_Box")->Active());
        EXPECT_EQ(Standing("Furniture_Box")->transform.Position(), place);
        EXPECT_TRUE(Standing("Furniture_Box")->Get<BoxTrigger>()->items()[0]);
        // Closes building mode whichever way the move ended, so that every round starts from the
        // same state.
        Assistant().HideBuildingMode();
        Play(0.7f);
    }
}

TEST_F(BuildingHome, WhoGivesUpAMoveLooksAtThePieceAgain) {
    Give(ItemName::Furniture_Box, 1);
    OpenFurniture();
    Choose("Furniture_Box");
    Build();
    // A copy of the cell the box stands on, taken before any move, from which a distant one is
    // reckoned.
    const Cell stood = Assistant().model()->GetAllBuildingItems().back().CellItem(Assistant().model()->grid);
    for (const char* giveUp : {"Building/Screen/Confirm/No", "Building/Screen/Window/Pages/Building"}) {
        Press("Building/Screen/Window/Pages/Furniture");
        Select("Furniture_Box");
        Press("Building/Screen/ManageFurniture/Move");
        // Five rows and four columns away, taken as tapped, so that the view has something to come
        // back from.
        Assistant().InitCell(*Assistant().model()->grid.Find(stood.mapJ - 5, stood.mapI + 4), false, false);
        Play(0.5f);
        Press(giveUp);
        Play(0.5f);
        const Vec3 seen = rt::Camera::Main()->WorldToScreen(Standing("Furniture_Box")->transform.Position());
        // After giving up, the box must be seen within 150 pixels of the middle of the screen,
        // whether he pressed No or changed the page.
        EXPECT_NEAR(seen.x, 0.5f * static_cast<float>(rt::Screen::Width()), 150) << giveUp;
        EXPECT_NEAR(seen.y, 0.5f * static_cast<float>(rt::Screen::Height()), 150) << giveUp;
    }
}

TEST_F(BuildingHome, ARugTakesTheHeroUnlessHeBuilds) {
    const Vec3 first(2, 0, 0), second(-2, 0, 0);
    // Makes a bare object with nothing but the rug's component, found by its name, and lets it run
    // for a moment to take effect.
    const auto lay = [this](Vec3 place) {
        rt::Object& rug = rt::Create("Another rug");
        rug.transform.SetPosition(place);
        rug.Add(*rt::ComponentType::Find("CarpetHeroRelocate"));
        Play(0.1f);
    };
    lay(first);
    EXPECT_LT(glm::distance(TheHero::object->transform.Position(), first), 0.5f);
    // From here on he is building, so the second rug, 4 m from the first, must leave him where the
    // first one put him.
    rt::FindFirst<UIController>()->EnterBuildingMode();
    lay(second);
    EXPECT_LT(glm::distance(TheHero::object->transform.Position(), first), 0.5f);
}

TEST_F(BuildingHome, ARadioIsPutTogetherPartByPartAndTheRestComesBack) {
    BuildingModel& model = *Assistant().model();
    Cell cell = *model.grid.Find(4, 11);
    // Both go on the same cell, the floor first, and straight into the model; so the containers
    // are reset and drawn before the radio can be found.
    for (const ItemName made : {ItemName::Building_Floor1, ItemName::Furniture_Radio})
        model.AddItemToCollection(
            {"Radio 7", *InventoryManager::GetBuildingBlueprint(rt::EnumName(made)), cell, 0});
    Assistant().ResetBuildingContainer();
    Assistant().DrawBuildedItems();
    Play(0.1f);
    auto* machine = Standing("Furniture_Radio")->Get<MechanismTrigger>();
    // Set down 1.2 m from the radio so that it can be used at once, without walking there.
    ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(machine->object->transform.Position() +
                                                           Vec3(0, 0, -1.2f)));
    ASSERT_TRUE(machine->Use());
    MechanismUI& window = *MechanismUI::Instance;
    // Assembling with no parts must do nothing, and the text must list what is missing.
    window.OnCraftButtonClicked(); // nothing is there yet
    EXPECT_EQ(Built("Furniture_Radio"), 1);
    // Name and number are joined by a space that doesn't break, so an ordinary space here would
    // not match.
    EXPECT_NE(window.missingParts->text.find("Batteries\u00a02"), std::string::npos);
    Play(0.5f);
    // A tap on a slot with nothing in it tells about the missing part and where it comes from.
    Tap(PlaceOf(*window.grid->Slots()[0]));
    const InfoBox& told = *InfoBox::For(*window.object);
    EXPECT_TRUE(told.window->shown);
    EXPECT_NE(told.card->uiRows->text.find("Comes from"), std::string::npos);
    // Goes over a copy of the list, as filling the slots may change it. Every part gets one too
    // many, so that there is a rest to give back.
    for (const CurrentBlueprintItems& part : std::vector(window.currentBlueprintItems()))
        machine->Materials().SetItem(part.cell, NewItem(part.ID, part.amount + 1));
    Play(0.5f);
    const CurrentBlueprintItems first = window.currentBlueprintItems()[0];
    const Vec2 lies = PlaceOf(*window.grid->Slots()[0]);
    const auto carried = window.object->FindPath("Frame/Bag")->Get<ItemCollectionView>()->Slots();
    // First by a tap, then by dragging into the bag; both ways must empty the slot and bring over
    // the whole stack, one more than needed.
    for (const bool drags : {false, true}) { // out it comes again
        if (drags) {
            // Frames pass between the phases, so that the touch is seen as it goes down, moves and
            // lifts, which makes it a drag.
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
        // Tapping what he carries puts it back, but the machine takes only the needed amount and
        // the extra one stays in the bag. So the second round finds the same total again.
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
    // Two batteries are needed and three were put in, so one must be left to him once the radio is
    // made.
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
    // Adds up all the news rather than keeping the last, since the answer may be followed by other
    // messages.
    const int listens = News::Urgent.Add([&](const std::string& news) { heard += news; });
    OpenFurniture();
    Select("FurnitureCompleted_RadioCompleted");
    const std::string costs = "Building/Screen/ManageFurniture/Improve/Costs";
    const rt::Area screen{{0, 0}, {rt::Screen::Width(), rt::Screen::Height()}};
    ASSERT_EQ(rt::FindObjectAt(costs)->Children().size(), 3u);
    // All three costs must lie wholly within the screen, whatever its size.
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
    // All four pieces of electronics are used up, not just asked for.
    EXPECT_EQ(Has(ItemName::Resources_Electronics), 0);
    EXPECT_NE(heard.find("Two neighbours have answered"), std::string::npos) << heard;
    // Only the improved radio stands now, yet the count for the plain one must still give 1, so
    // that whatever asks for a radio stays satisfied.
    EXPECT_EQ(GetCountBuildedBlueprint(model, *InventoryManager::GetBuildingBlueprint("Furniture_Radio")), 1);
    // Cleared before the restart, so that only what is said after it counts. The radio must be
    // back, but its news must not be told a second time.
    heard.clear();
    Quit();
    Start("Level01");
    EXPECT_TRUE(Standing("FurnitureCompleted_ImprovedRadio"));
    EXPECT_EQ(heard, "") << "he has heard it before";
    News::Urgent.Remove(listens);
}

// Fingers that press whatever there is, and a kill in between.
TEST_F(BuildingHome, HoweverOftenTheGameIsKilledNoFurnitureIsLostOrTwice) {
    // The choices follow from GoogleTest's own seed, so a course that failed can be repeated with
    // --gtest_random_seed.
    rt::Random::Seed(static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed()) + 9);
    // decltype(auto) hands back the element itself, not a copy. The upper bound of Int is
    // excluded, so every index is valid as long as the collection isn't empty.
    const auto pick = [](const auto& all) -> decltype(auto) {
        return all[static_cast<std::size_t>(rt::Random::Int(0, int(std::size(all))))];
    };
    // Adds up amounts by item name. A standing piece is counted under the item its blueprint
    // yields, so a box is one box whether it stands or is carried, and placing or taking it leaves
    // the sum as it was.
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
        // Every piece in the model must have its object and the other way round; a piece that
        // exists in only one of them would otherwise slip through the sums.
        EXPECT_EQ(Assistant().GetBuildedItemsGO().size(), Assistant().model()->GetAllBuildingItems().size());
        return all;
    };
    const auto act = [&] {
        BuildingAssistant& base = Assistant();
        if (!base.isBuildingMode) {
            UIAssistant::OpenBuildingWnd(false, int(BuildingAssistant::Types::Furniture));
            return;
        }
        // From 0 to 9: below 3 he selects a piece or puts the chosen one on some cell, 3 saves, 4
        // to 6 move the selected piece, the rest press a control. What isn't possible falls
        // through: a 5 with nothing selected presses a control, a 1 with nothing standing or
        // chosen saves.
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
            // Gathered anew each time, since every press may open or close parts of the screen.
            // Hidden controls are left out, as no finger could reach them.
            std::vector<rt::Control*> shown =
                rt::FindObjectAt("Building/Screen")->GetAllInChildren<rt::Control>();
            std::erase_if(shown, [](const rt::Control* one) { return !one->ActiveAndEnabled(); });
            pick(shown)->OnClick({});
        }
    };

    Give(ItemName::Furniture_Box, 4);
    Give(ItemName::Furniture_Bonfire, 1);
    UIAssistant::OpenBuildingWnd(false, int(BuildingAssistant::Types::Furniture));
    // Two of the four boxes and the fire are placed, so that some furniture stands and some is
    // still carried when the pressing begins.
    for (const char* what : {"Furniture_Box", "Furniture_Box", "Furniture_Bonfire"}) {
        Assistant().SetCurrentBuildingItem(*InventoryManager::GetBuildingBlueprint(what), true,
                                           BuildingAssistant::BuildingModes::Create);
        Assistant().PlaceBuildingItem();
        ASSERT_TRUE(Standing(what));
    }
    Assistant().HideBuildingMode();
    // Something lies both in a box and in the fire, so that losing or doubling the contents shows
    // as well as losing the furniture.
    Standing("Furniture_Box")->Get<ItemContainer>()->SetItems({NewItem(ItemName::Food_Water, 5)});
    Standing("Furniture_Bonfire")
        ->Get<ItemStation>()
        ->craftingItemsCollection()
        ->AddItem(NewItem(ItemName::Resources_Rope, 3));
    Device::Save();
    // Taken after the save: this is the sum that every later round must give again.
    const auto all = owned();
    // Proves that the sum looks into the boxes at all, or a loss from them would go unseen.
    ASSERT_EQ(all.at(ItemManager::database()[ItemName::Food_Water].name), 5);
    for (int kill = 0; kill < 12; ++kill) {
        // Between 1 and 24 acts before each kill.
        for (int acts = rt::Random::Int(1, 25); acts > 0; --acts) {
            act();
            // Two times out of three only a moment passes, so presses also fall into movements
            // that haven't finished.
            Play(rt::Random::Int(0, 3) ? 0.03f : 0.3f);
        }
        if (kill % 2 && !Assistant().GetBuildedItemsGO().empty()) { // in the middle of a move
            // Closed and opened again, so that nothing left over from the random presses keeps a
            // piece from being selected.
            Assistant().HideBuildingMode();
            UIAssistant::OpenBuildingWnd(false, int(BuildingAssistant::Types::Furniture));
            pick(Assistant().GetBuildedItemsGO())
                .buildingItemGO->GetInChildren<BuildingController>()
                ->SelectObject();
            Assistant().MoveCurrentBuildingItemGameObject();
            // Makes sure that a piece is really in his hands when the game is killed.
            ASSERT_EQ(Assistant().currentBuildingMode, BuildingAssistant::BuildingModes::Update);
            // Of the rounds with a move, 1, 5 and 9 also save in the middle of it, while 3, 7 and
            // 11 are killed without that.
            if (kill % 4 == 1)
                Device::Save();
        }
        KillAndReturn();
        // Compared with the sum from the very beginning, not with the last round, so a loss can't
        // be made up for by a later gain unseen.
        ASSERT_EQ(owned(), all) << "after kill " << kill;
    }
}
