/*
 * Exercises the rules of building on small houses drawn as text: what may stand where, which cell
 * is offered next for a floor or a wall, and how the built pieces are stored and read again. A
 * drawn plan has its highest row on top and its lowest left cell is (2, 2). Most checks ask a
 * Placement or a CellSearch made from the model and a blueprint, then build something and ask a
 * new one. Cells are compared as text, row first, then column and side.
 */
#include "base.hpp"
#include "building/cell_search.hpp"
#include "building/free_ground.hpp"
#include "core/player_prefs_extend.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/format.hpp"

using namespace game;
using enum Cell::Positions;

namespace {

// The row comes first and the column second, the same order as in Cell::Key: At(3, 2, Right) reads
// "3,2_Right". The side matters for walls, so cases with floors and furniture leave it out.
Cell At(int j, int i, Cell::Positions side = Left) {
    Cell cell;
    cell.mapJ = j;
    cell.mapI = i;
    cell.position = side;
    return cell;
}

TEST(Placement, FollowsWhatStandsThere) {
    // Cells (3, 2) (3, 3) above (2, 2) (2, 3); a wall between the two on the left.
    Base base("+ + +\n"
              " . . \n"
              "+-+ +\n"
              " . . \n"
              "+ + +\n");
    // The floors fill rows 2 and 3 in columns 2 and 3, and the one inner wall is the bottom of (3,
    // 2), which is also the top of (2, 2). Furniture of two cells reaches from the given cell one
    // row down: a bed at (3, 2) would cover (2, 2) too and have that wall through it, while one at
    // (4, 3) would have only its lower half on a floor.
    const struct {
        ItemName what;
        Cell where;
        bool may;
    } cases[] = {
        {ItemName::Building_Floor1, At(2, 2), false}, // floor on floor
        {ItemName::Building_Floor1, At(2, 4), true},
        {ItemName::Building_Floor1, At(0, 4), false}, // below the grid
        {ItemName::Building_Wall1, At(2, 2, Left), true},
        {ItemName::Building_Wall1, At(2, 4, Left), false},   // no floor
        {ItemName::Building_Wall1, At(3, 2, Bottom), false}, // stands there already
        {ItemName::Building_Wall1, At(2, 2, Top), false},    // the same line from the other side
        {ItemName::Building_Wall2, At(2, 2, Left), false},   // needs a better floor
        {ItemName::Furniture_Bed, At(3, 3), true},           // two cells, no wall between
        {ItemName::Furniture_Bed, At(3, 2), false},          // the wall would run through it
        {ItemName::Furniture_Bed, At(4, 3), false},          // half of it without a floor
        {ItemName::Furniture_Box, At(2, 4), true},           // the bare ground will do
        {ItemName::Furniture_Smithy, At(6, 3), true},        // also for two cells
        {ItemName::Furniture_Smithy, At(3, 3), true},        // or two floors
        {ItemName::Furniture_Smithy, At(4, 3), false},       // half on one: no wall could close that side
    };
    // Nothing is built within this loop, so the cases all see the same house and their order
    // doesn't matter.
    for (const auto& one : cases)
        EXPECT_EQ(Placement(base.Model(), base.Blueprint(one.what)).IsBuildingPermitted(one.where, true),
                  one.may)
            << rt::EnumName(one.what) << " on " << one.where.Key();

    // The bed now covers (3, 3) and (2, 3). The bottom of (3, 3) is the line between its halves
    // and is refused, while the right side merely borders it.
    base.Build(ItemName::Furniture_Bed, 3, 3);
    const Placement wall(base.Model(), base.Blueprint(ItemName::Building_Wall1));
    EXPECT_FALSE(wall.IsBuildingPermitted(At(3, 3, Bottom), true)) << "through the bed";
    EXPECT_TRUE(wall.IsBuildingPermitted(At(3, 3, Right), true)) << "along it";
    EXPECT_FALSE(Placement(base.Model(), base.Blueprint(ItemName::FurnitureCompleted_RadioCompleted))
                     .IsBuildingPermitted(At(3, 3), true))
        << "a finished machine that is moved";
    // A resource on the ground blocks a floor just as a built piece does.
    base.Model().grid.Find(2, 5)->isPlacedSomeResource = true;
    // The smithy covers (7, 3) and (6, 3). A floor is therefore refused in row 6 but allowed in
    // row 5, right below it.
    base.Build(ItemName::Furniture_Smithy, 7, 3); // two cells of the yard
    const Placement floor(base.Model(), base.Blueprint(ItemName::Building_Floor1));
    EXPECT_FALSE(floor.IsBuildingPermitted(At(2, 5), true));
    EXPECT_FALSE(floor.IsBuildingPermitted(At(6, 3), true)) << "no wall could close the house in the smithy";
    EXPECT_TRUE(floor.IsBuildingPermitted(At(5, 3), true));
}

TEST(Placement, LetsNoWallRunThroughAMotorcycle) {
    // The only wall stands between (2, 3) and (2, 4). From its cell the motorcycle reaches one row
    // down and one column to the left, so at (3, 4) it would lie across that wall, while at (3, 3)
    // it takes columns 2 and 3 and stays clear of it.
    Base base("+ + + +\n . . . \n+ + + +\n . .|. \n+ + + +\n");
    const Placement frame(base.Model(), base.Blueprint(ItemName::Furniture_Moto));
    EXPECT_TRUE(frame.IsBuildingPermitted(At(3, 3), true));
    EXPECT_FALSE(frame.IsBuildingPermitted(At(3, 4), true)) << "a wall would run through it";
    base.Build(ItemName::Furniture_Moto, 3, 3);
    const Placement more(base.Model(), base.Blueprint(ItemName::Building_Wall1));
    EXPECT_FALSE(more.IsBuildingPermitted(At(3, 3, Bottom), true)) << "nor is one built through it";
    EXPECT_TRUE(more.IsBuildingPermitted(At(3, 3, Top), true));
}

// A search without a result becomes "none", so that it can be compared as text like the others.
std::string Key(const CellSearch::Found& found) {
    return found ? found->Key() : "none";
}

TEST(CellSearch, FindsTheCellThatTheHandExpects) {
    // Row 3 lacks its floor in column 2, while row 2 is full from column 2 to 4.
    Base base("+ + + +\n"
              "   . . \n"
              "+ + + +\n"
              " . . . \n"
              "+ + + +\n");
    const CellSearch floor(base.Model(), base.Blueprint(ItemName::Building_Floor1));
    EXPECT_EQ(Key(floor.GetNearestCell(At(3, 3))), "3,2_Right") << "the gap in the row";

    // A wall goes on along its line, then round the corner, inwards first.
    auto wall = [&](const Cell& after) {
        // The search is made anew for each question, after whatever was built in between, so that
        // no answer rests on an earlier state of the model.
        return Key(
            CellSearch(base.Model(), base.Blueprint(ItemName::Building_Wall1)).NextConstructionCell(after));
    };
    EXPECT_EQ(wall(At(2, 2, Bottom)), "2,3_Bottom");
    base.Build(ItemName::Building_Wall1, 2, 2, Bottom);
    base.Build(ItemName::Building_Wall1, 2, 3, Bottom);
    EXPECT_EQ(wall(At(2, 3, Bottom)), "2,4_Bottom");
    base.Build(ItemName::Building_Wall1, 2, 4, Bottom);
    // The row of floors ends at column 4, so the line can't go on along the bottom and turns up
    // the right side of the same cell.
    EXPECT_EQ(wall(At(2, 4, Bottom)), "2,4_Right");

    // A first wall begins the outline, not between two floors.
    const CellSearch first(base.Model(), base.Blueprint(ItemName::Building_Wall1));
    // The left of (2, 3) borders the floor (2, 2), so the answer moves on to the left of (2, 2).
    // The right of (3, 3) borders (3, 4), and the answer is the left of (3, 3), which faces the
    // gap.
    EXPECT_EQ(Key(first.GetOuterSide(At(2, 3, Left))), "2,2_Left");
    EXPECT_EQ(Key(first.GetOuterSide(At(3, 3, Right))), "3,3_Left");

    // Refused on one side, it is tried from the cell across, then on the others.
    const CellSearch walls(base.Model(), base.Blueprint(ItemName::Building_Wall1));
    // Seen from across, the top of (1, 2) is the bottom of (2, 2), where a wall stands by now, and
    // no other side of (1, 2) touches a floor. The left of (2, 5) is the right of (2, 4), which is
    // still free.
    EXPECT_EQ(Key(walls.GetCorrectionConstructionCell(At(1, 2, Top))), "none");
    EXPECT_EQ(Key(walls.GetCorrectionConstructionCell(At(2, 5, Left))), "2,4_Right");

    base.Model().ClearCollection();
    EXPECT_EQ(
        Key(CellSearch(base.Model(), base.Blueprint(ItemName::Building_Wall1)).GetNearestCell(At(5, 5))),
        "none")
        << "walls need floors";
}

TEST(CellSearch, TheFirstFourFloorsAreASquareAlsoAtTheEdgeAndBesideTrees) {
    constexpr int last = 18; // row and column
    // The middle, the four edges, two opposite corners and a place hemmed in by resources.
    const Cell firsts[] = {At(9, 9),    At(1, 9), At(last, 9),    At(9, 1),
                           At(9, last), At(1, 1), At(last, last), At(5, 5)}; // that one beside trees
    for (const Cell& first : firsts) {
        SCOPED_TRACE(first.Key());
        Base base;
        // Of the four squares that contain (5, 5), these three cells spoil all but one: only (5,
        // 4), (5, 5), (6, 4) and (6, 5) stay free together.
        for (const auto& [j, i] : {std::pair(4, 4), {4, 5}, {6, 6}})
            base.Model().grid.Find(j, i)->isPlacedSomeResource = true;
        CellSearch::Found next = first;
        int sides = 0; // of the floors, that need a wall
        for (int floors = 0; floors < 4; ++floors) {
            // The offer is used as a cell right below, so an empty one has to end the test here.
            ASSERT_TRUE(next);
            base.Build(ItemName::Building_Floor1, next->mapJ, next->mapI);
            const CellSearch search(base.Model(), base.Blueprint(ItemName::Building_Floor1));
            // A floor brings four sides, and each neighbour that is there already takes away two,
            // one of either floor. A square has four such contacts, 16 - 8 = 8, while a row or an
            // L has three and would end at 10.
            sides += 4;
            for (const auto& [j, i] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}})
                sides -= 2 * search.rules.IsFloorInCell(next->mapJ + j, next->mapI + i);
            next = search.GetNearestCell(*next);
        }
        EXPECT_EQ(sides, 8);
    }
}

TEST(CellSearch, WallsGoOnAlongTheOutlineAndPartitionsStraightOn) {
    const char* houses[] = {
        "+ + +\n . . \n+ + +\n . . \n+ + +\n",
        "+ + + +\n . .   \n+ + + +\n . . . \n+ + + +\n . . . \n+ + + +\n", // a room more at the side
        "+ + + +\n .   . \n+ + + +\n . . . \n+ + + +\n",                   // a yard between two wings
        "+ + + +\n . . . \n+ + + +\n .   . \n+ + + +\n . . . \n+ + + +\n", // and one all round
    };
    for (const char* house : houses)
        for (const auto side : {Top, Left}) {
            Base base(house);
            const auto search = [&] {
                return CellSearch(base.Model(), base.Blueprint(ItemName::Building_Wall1));
            };
            // In the last two houses (3, 3) is the yard itself, so there the search starts from a
            // cell without a floor.
            auto next = search().GetOuterSide(At(3, 3, side));
            for (int walls = 0; next; next = search().NextConstructionCell(*next)) {
                // The limit makes a search that never ends fail instead of hang. The longest
                // outline here is that of the house round a yard, with 12 sides outside and 4
                // inside, 16 walls in all.
                ASSERT_LT(++walls, 30);
                // This has to be asked before the wall is built, while the cell is still only an
                // offer.
                EXPECT_TRUE(search().rules.IsOnOutline(*next)) << house << next->Key();
                base.Build(ItemName::Building_Wall1, next->mapJ, next->mapI, next->position);
            }
            EXPECT_FALSE(search().GetOuterSide(At(2, 2))) << "the outline is closed";
        }

    // The first wall lies between the two rows. The next one goes straight on between them,
    // although the whole outline is still bare.
    Base base("+ + + +\n . . . \n+ + + +\n . . . \n+ + + +\n");
    base.Build(ItemName::Building_Wall1, 2, 2, Top);
    EXPECT_EQ(Key(CellSearch(base.Model(), base.Blueprint(ItemName::Building_Wall1))
                      .NextConstructionCell(At(2, 2, Top))),
              "2,3_Top");
}

// The lowest left cell is (2, 2).
TEST(FreeGround, FloorsGoOnWhereTheyLeaveACornerElseBesideWhereHeLooks) {
    // Three floors in an L come first, even if he looks some cells away: the missing fourth is
    // offered. In the plan with two of them the gaps are (2, 3) and (3, 7), and looking at (2, 7)
    // picks the second. Two floors in a row get one below, at (1, 3), rather than a third in line
    // at (2, 4).
    const struct {
        const char* plan;
        Cell near;
        const char* next;
    } cases[] = {
        {"+ + +\n .   \n+ + +\n . . \n+ + +\n", At(6, 7), "3,3_Right"}, // an L
        {"+ + +\n . . \n+ + +\n   . \n+ + +\n", At(3, 3), "2,2_Right"}, // also from where a floor lies
        {"+ + + +\n . . . \n+ + + +\n", At(3, 4), "3,4_Right"},         // a row
        {"+ + +\n . . \n+ + +\n", At(2, 6), "1,3_Right"},               // no row of three
        {"+ + + + + + +\n . .     . \n+ + + + + + +\n .       . . \n+ + + + + + +\n", At(2, 7),
         "3,7_Right"},                           // the nearer L
        {"+ +\n . \n+ +\n", At(15, 15), "none"}, // he looks elsewhere
    };
    for (const auto& one : cases) {
        Base base(one.plan);
        EXPECT_EQ(Key(FindPlaceBesideFloors(
                      Placement(base.Model(), base.Blueprint(ItemName::Building_Floor1)), one.near)),
                  one.next)
            << one.plan;
    }
}

TEST(BuildingCollection, StoresWhatOlderGamesReadAndReadsAllItCan) {
    Base base;
    // Row and column differ, and the name holds a character that XML must escape, so that a mix-up
    // of the two or a missing escape shows in the text.
    BuildingItem& wall = base.Build(ItemName::Building_Wall1, 19, 21, Top);
    wall.rotateAngle = 90;
    wall.durability = 37.5f;
    wall.uniqueName = "a & b";
    base.Model().SaveCollection();
    const std::string name = wall.blueprintName, text = PlayerPrefsExtend::GetString("buildingCollection");
    EXPECT_EQ(wall.Key(), name + "_19_21_Top");
    // The stored string is Base64 around compressed XML. The text is compared whole, so header,
    // order of elements and indentation all count. Here cellI is the column, 21, and cellJ the
    // row, 19.
    EXPECT_EQ(rt::Decompress(*rt::FromBase64(text)),
              R"(<?xml version="1.0" encoding="utf-16"?>
<BuildingCollection xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance" xmlns:xsd="http://www.w3.org/2001/XMLSchema">
  <BuildingItems>
    <BuildingItem>
      <blueprintName>)" +
                  name + R"(</blueprintName>
      <uniqueName>a &amp; b</uniqueName>
      <cellI>21</cellI>
      <cellJ>19</cellJ>
      <rotateAngle>90</rotateAngle>
      <position>Top</position>
      <durability>37.5</durability>
    </BuildingItem>
  </BuildingItems>
</BuildingCollection>)");

    // Both the packed form and plain XML are read. An empty string is simply no house, while text
    // that can't be unpacked or parsed yields nothing and is reported. In the last case the piece
    // that has only a name is kept with the rest left out, and the one without a name is dropped
    // silently, so one of two remains.
    const struct {
        std::string stored;
        std::size_t read;
        bool told;
    } cases[] = {
        {text, 1, false},
        {*rt::Decompress(*rt::FromBase64(text)), 1, false},
        {"", 0, false},
        {"garbage", 0, true},
        {text.substr(0, text.size() / 2), 0, true},
        {"<BuildingCollection><BuildingItems><BuildingItem><blueprintName>A</blueprintName></"
         "BuildingItem><BuildingItem/>"
         "</BuildingItems></BuildingCollection>",
         1, false},
    };
    for (const auto& one : cases) {
        PlayerPrefsExtend::SetString("buildingCollection", one.stored);
        // Otherwise a copy kept by an earlier case could pass for one kept by this one.
        PlayerPrefsExtend::DeleteKey("buildingCollectionUnreadable");
        EXPECT_EQ(BuildingCollection::Load().buildingItems.size(), one.read) << one.stored;
        EXPECT_EQ(PlayerPrefsExtend::GetString("buildingCollectionUnreadable"), one.told ? one.stored : "")
            << "kept aside before the next save writes over it";
    }
}

TEST(BuildingCollection, ComesFromTheFilesOfEarlyVersions) {
    Base base;
    const std::string good =
        "<BuildingCollection><BuildingItems><BuildingItem><blueprintName>A</blueprintName>"
        "</BuildingItem></BuildingItems></BuildingCollection>";
    for (const bool onlyBackup : {false, true}) {
        // Each Load is expected to fill this key, so it has to go before the next pass can start
        // from the files again.
        PlayerPrefsExtend::DeleteKey("buildingCollection");
        rt::Files::Remove(BuildingCollection::FilePath());
        // The first pass offers the main file and the second only the backup. After either, the
        // backup holds the text and the key exists.
        rt::Files::Write(onlyBackup ? BuildingCollection::FilePathBackup() : BuildingCollection::FilePath(),
                         good);
        EXPECT_EQ(BuildingCollection::Load().buildingItems.size(), 1u);
        EXPECT_EQ(rt::Files::Read(BuildingCollection::FilePathBackup()), good);
        EXPECT_TRUE(PlayerPrefsExtend::HasKey("buildingCollection"));
    }
    PlayerPrefsExtend::DeleteKey("buildingCollection");
    // Both files get a column that is no number, so there is no intact copy to fall back on, and
    // the piece must still be read.
    for (const std::string& path : {BuildingCollection::FilePath(), BuildingCollection::FilePathBackup()})
        rt::Files::Write(path, rt::Replace(good, "<blueprintName>", "<cellI>?</cellI><blueprintName>"));
    EXPECT_EQ(BuildingCollection::Load().buildingItems.size(), 1u) << "damaged, but not lost";
    // The files outlive this test, and a later one without the key would read them.
    rt::Files::Remove(BuildingCollection::FilePath());
    rt::Files::Remove(BuildingCollection::FilePathBackup());
}

} // namespace
