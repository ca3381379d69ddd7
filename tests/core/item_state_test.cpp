/*
 * Pins the exact text in which item states are stored, with and without a slot index, and reads
 * the form without the index back.
 */
#include "core/items_looting.hpp"

#include <gtest/gtest.h>

namespace game {

TEST(ItemStateTest, StoredTextsStayAsOldGamesWroteThem) {
    std::string box, raid;
    const ItemState pine{ItemName{27}, 5, 0, 0}, axe{ItemName{45}, 1, 12, 3};
    // An empty state still gets a record, with ID -1 and zeros, so that slot 0 isn't simply
    // missing.
    AppendRecord(box, {}, 0);
    AppendRecord(box, pine, 3);
    AppendRecord(raid, pine);
    AppendRecord(raid, axe);
    EXPECT_EQ(box,
              "ID=-1&index=0&amount=0&durability=0&repair=0;ID=27&index=3&amount=5&durability=0&repair=0");
    EXPECT_EQ(raid, "ID=27&amount=5&durability=0&repair=0;ID=45&amount=1&durability=12&repair=3");
    const auto read = ReadRecords(raid, "RaiderItems");
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[1].ID, ItemName{45});
    EXPECT_EQ(read[1].durability, 12);
    EXPECT_EQ(read[1].repair, 3);
}

} // namespace game
