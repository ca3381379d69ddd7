/*
 * Checks how closed walls become rooms, rooms become roofs, and how raiders and zombie waves
 * damage a house. The houses are drawn as text, where - and | are wooden walls, = and ! are stone
 * ones and b is something worth plundering. Attacks take their chance from a Dice that the test
 * fills with fixed numbers, so each outcome is certain.
 */
#include "base.hpp"
#include "building/base_attacks.hpp"
#include "building/roofs.hpp"
#include "items/crafting_blueprint.hpp"

using namespace game;

namespace {

// "2,2_Right: 2,2_Right 2,2_Top ..." a room a line.
std::string Told(const Rooms& rooms) {
    std::string text;
    rooms.ForEach([&](const std::string& key, const Walls& walls) {
        text += key + ":";
        for (const Wall& wall : walls)
            text += " " + wall->Key();
        text += "\n";
    });
    return text;
}

TEST(Rooms, AreTheOutlinesOfClosedWalls) {
    // A room is told by its key, which is its first wall, and then its walls in order round the
    // outline: right, top, left, bottom. A wall keeps the name it was built under, so the right
    // side of (2, 2) may appear as 2,3_Left. Two cells side by side give six walls, and the one
    // between them is not listed.
    const struct {
        const char *plan, *rooms;
    } cases[] = {
        {"", ""},
        {"+-+\n"
         "|.|\n"
         "+-+\n",
         "2,2_Right: 2,2_Right 2,2_Top 2,2_Left 2,2_Bottom\n"},
        {"+ +\n" // open at the top
         "|.|\n"
         "+-+\n",
         ""},
        {"+-+-+\n" // the wall between splits nothing
         "|.|.|\n"
         "+-+-+\n",
         "2,3_Right: 2,3_Right 2,3_Top 2,2_Top 2,2_Left 2,2_Bottom 2,3_Bottom\n"},
        {"+-+-+\n" // a loose end falls away
         "|.|. \n"
         "+-+ +\n",
         "2,3_Left: 2,3_Left 2,2_Top 2,2_Left 2,2_Bottom\n"},
        {"+-+ +-+\n" // what joins two rooms belongs to neither
         "|.| |.|\n"
         "+-+-+-+\n",
         "2,2_Right: 2,2_Right 2,2_Top 2,2_Left 2,2_Bottom\n"
         "2,4_Right: 2,4_Right 2,4_Top 2,4_Left 2,4_Bottom\n"},
    };
    for (const auto& one : cases) {
        Base base(one.plan);
        EXPECT_EQ(Told(CalculateRooms(base.Model())), one.rooms) << one.plan;
    }
}

TEST(Rooms, RoofsCoverEachCellOnceAndNoRoomWithin) {
    Base base("+-+-+-+-+-+\n"
              "|. . . . .|\n"
              "+ + + + + +\n"
              "|. . . . .|\n"
              "+ + +-+ + +\n"
              "|. .|.|. .|\n"
              "+ + +-+ + +\n"
              "|. . . . .|\n"
              "+ + + + + +\n"
              "|. . . . .|\n"
              "+-+-+-+-+-+\n");
    const Shingles roofs =
        CreateRoofShingle(ReorganizeRooms(CalculateRooms(base.Model())), base.Model().grid);
    std::vector<std::size_t> sizes;
    roofs.ForEach([&](const std::string&, const auto& roof) { sizes.push_back(roof.size()); });
    // The outer roof has 5 x 5 = 25 cells, the centre included, and the inner room at (4, 4) has a
    // roof of its own with one.
    EXPECT_EQ(sizes, (std::vector<std::size_t>{25, 1}));
    const auto inside = GetInternalRoomKeys(roofs);
    ASSERT_FALSE(inside.empty());
    EXPECT_EQ(inside[0].parentKey, roofs.Keys()[0]);
}

// --- attacks

// Hands out the given numbers, then the last one for ever.
Dice Rolls(std::vector<int> rolls) {
    // The position is kept in the closure and moves on with each call: from {1, 1, 3, 0} the
    // fourth call and all later ones get 0. The list needs at least one number.
    return [rolls, next = std::size_t(0)](int from, int to) mutable {
        const int roll = rolls[std::min(next++, rolls.size() - 1)];
        // A number outside the range asked for means that the attack rolls in another order than
        // the test assumes.
        EXPECT_TRUE(roll >= from && roll <= to) << roll << " of " << from << " to " << to;
        return roll;
    };
}

int Broken(Base& base) {
    return static_cast<int>(
        std::ranges::count_if(base.Model().GetAllBuildingItems(), &BuildingItem::IsBroken));
}

TEST(BaseAttacks, RaidersGoThroughTheWeakestWallAndTakeWhatStandsOpen) {
    // Stone gives way to a roll below 75, so 74 breaks one wall and 75 none. With a single wooden
    // wall in the ring, 75 is enough as well. A house that was never closed loses its goods
    // without any wall being broken.
    const struct {
        const char* plan;
        int roll, broken;
        std::size_t plunder;
    } cases[] = {
        {"+-+\n" // wood always gives way
         "|b|\n"
         "+-+\n",
         99, 1, 1},
        {"+=+\n" // stone in three of four
         "!b!\n"
         "+=+\n",
         74, 1, 1},
        {"+=+\n"
         "!b!\n"
         "+=+\n",
         75, 0, 0},
        {"+=+\n" // one wooden wall makes the other three worthless
         "!b!\n"
         "+-+\n",
         75, 1, 1},
        {"+ +\n" // never closed
         "|b|\n"
         "+-+\n",
         0, 0, 1},
    };
    for (const auto& one : cases) {
        Base base(one.plan);
        EXPECT_EQ(RunRaiderAttack(base.Model(), {}, Rolls({one.roll})).size(), one.plunder)
            << one.plan << one.roll;
        EXPECT_EQ(Broken(base), one.broken) << one.plan << one.roll;
    }
}

TEST(BaseAttacks, AnInnerRoomFallsOnlyAfterTheOuterOne) {
    const char* plan = "+=+=+=+=+\n"
                       "!. . . .!\n"
                       "+ +-+-+ +\n"
                       "!.|b b|.!\n"
                       "+ +-+-+ +\n"
                       "!. . . .!\n"
                       "+=+=+=+=+\n";
    Base base(plan);
    // The outer stone holds against 80. The 0 that follows would break the inner wall, so nothing
    // broken shows that the inner room wasn't tried.
    EXPECT_TRUE(RunRaiderAttack(base.Model(), {}, Rolls({80, 0})).empty());
    EXPECT_EQ(Broken(base), 0);
    // Now both rings give way, one wall each, and both things inside are taken.
    EXPECT_EQ(RunRaiderAttack(base.Model(), {}, Rolls({10, 10})).size(), 2u);
    EXPECT_EQ(Broken(base), 2);
}

TEST(BaseAttacks, AWaveHitsOnlyWhatStandsForemost) {
    Base base("+-+-+\n"
              "|. .|\n"
              "+-+-+\n");
    // Where the strip starts (row, column), from the left (3), then all hit: both boundaries of column 2.
    RunZombieWaves(base.Model(), {}, 1, Rolls({1, 1, 3, 0}));
    for (const BuildingItem& item : base.Model().GetAllBuildingItems()) {
        const CraftingBlueprint& blueprint = *item.BuildingInventoryItem();
        const bool hit = blueprint.isCanBeRuined && item.cellI == 2;
        // A hit costs 40 and falls once on a piece. Other columns, and pieces that can't be
        // ruined, keep their full durability.
        EXPECT_EQ(item.durability, blueprint.maxDurability - (hit ? 40 : 0)) << item.Key();
    }

    // Days are rounded, with 1.5 and 2.5 both giving 2, but a part of the first day still counts
    // as one wave. Ten is the most, even for a number far too large for an int, and a negative
    // time gives none.
    for (const auto& [days, waves] :
         {std::pair(0.4, 1), {1.4, 1}, {1.5, 2}, {2.5, 2}, {14., 10}, {-3., 0}, {1e30, 10}})
        EXPECT_EQ(WavesAfter(days), waves) << days;
}

} // namespace
