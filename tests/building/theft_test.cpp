// What raiders carry off.
#include "building/base.hpp"

#include "building/raid/raider.hpp"
#include "core/player_prefs_extend.hpp"
#include "inventory/object_saver_loader.hpp"

#include <map>

using namespace game;

namespace {

struct Stack {
    ItemName item;
    int amount;
};

struct Theft : testing::Test {
    Base base;
    // Copies of what was built, in the order of storing. Their number also picks the row of the
    // next piece, so that each gets its own cell.
    std::vector<BuildingItem> pieces;

    void Store(ItemName furniture, const std::string& name, const std::vector<Stack>& stacks) {
        // The name has to be set before the copy on the next line is taken, because the contents
        // are looked up by it.
        base.Build(furniture, 2 + static_cast<int>(pieces.size()), 2).uniqueName = name;
        pieces.push_back(base.Model().GetAllBuildingItems().back());
        std::string text;
        std::uint32_t slot = 0;
        for (const Stack& stack : stacks)
            AppendRecord(text, {stack.item, static_cast<std::uint32_t>(stack.amount), 0, 0}, slot++);
        PlayerPrefsExtend::SetString("Container_" + name, text);
    }
    // Adds up what is still saved over all pieces. An item of which nothing is left has no entry
    // at all, not a zero.
    std::map<ItemName, int> Left() const {
        std::map<ItemName, int> left;
        for (const BuildingItem& piece : pieces)
            for (const ItemsLooting& stack : ObjectSaverLoader::GetSaved(piece.uniqueName, true))
                left[stack.ID] += static_cast<int>(stack.amount);
        return left;
    }
    static std::vector<Stack> Logs(int count) {
        return std::vector(static_cast<std::size_t>(count), Stack{ItemName::Resources_PineLogs, 10});
    }
};

} // namespace

TEST_F(Theft, TakesNothingFromWhoHasLittleNorOutOfASafe) {
    // In all 28 stacks are stored, more than the 24 that do get robbed in the next test, but nine
    // of them lie in the safe.
    Store(ItemName::Furniture_Box, "Box_1", Logs(19));
    Store(ItemName::Furniture_Safe, "Safe_1", Logs(9));
    const auto before = Left();
    EXPECT_TRUE(Raider::Looting(pieces).empty());
    EXPECT_EQ(Left(), before);
}

TEST_F(Theft, TakesTheDearestWeaponsAndClothesFirstAndWhatIsListedIsGone) {
    struct Case {
        int purchases;
        std::vector<ItemName> taken; // the rest are logs
    };
    // Five stacks go each time. Without a purchase these are two weapons, the helmet and two of
    // logs; after one purchase just the club and four of logs.
    for (const Case& c :
         {Case{0, {ItemName::Weapons_AK47, ItemName::Weapons_Axe, ItemName::Clothes_KevlarHelmet}},
          Case{1, {ItemName::Weapons_Club}}}) {
        SCOPED_TRACE(c.purchases);
        // Only the pieces listed here are looted and counted, so the box of the case before is out
        // of play.
        pieces.clear();
        PlayerPrefsExtend::SetInt("PurchasersCountHaveBought", c.purchases);
        auto stacks = Logs(20);
        for (const ItemName one : {ItemName::Weapons_Club, ItemName::Weapons_AK47, ItemName::Weapons_Axe,
                                   ItemName::Clothes_KevlarHelmet})
            stacks.push_back({one, 1});
        Store(ItemName::Furniture_Box, "Box_" + std::to_string(c.purchases), stacks);
        auto before = Left();
        const auto stolen = Raider::Looting(pieces);
        ASSERT_EQ(stolen.size(), 5u);
        for (std::size_t i = 0; i < stolen.size(); ++i) {
            const bool log = i >= c.taken.size();
            EXPECT_EQ(stolen[i].ID, log ? ItemName::Resources_PineLogs : c.taken[i]);
            EXPECT_GE(stolen[i].amount, log ? 2u : 1u);
            EXPECT_LE(stolen[i].amount, log ? 6u : 1u);
            // Each theft is taken off the earlier amounts, and an entry that reaches zero is
            // erased, since Left() wouldn't list it and the maps are compared whole. The single
            // AK47 goes from 1 to 0 and vanishes, while the logs start at 200 and stay.
            if ((before[stolen[i].ID] -= static_cast<int>(stolen[i].amount)) == 0)
                before.erase(stolen[i].ID);
        }
        EXPECT_EQ(Left(), before);
    }
}
