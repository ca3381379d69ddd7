// What fits into a collection and where it goes.
#include "core/item_names.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/stat_definition.hpp"
#include "items/stats_collection.hpp"

using namespace game;
using enum ItemName;

namespace {

// Logs in stacks of five at most.
ItemPtr Logs(std::uint32_t amount) {
    // The limit is set on this one stack, not in its definition. The amount is not cut to it, so
    // `Logs(12)` really is a stack of 12.
    ItemPtr logs = Some(Resources_PineLogs, amount);
    logs->maxStackSize = 5;
    return logs;
}

// Builds a collection with one slot for each number. A world must exist before the call, as the
// box is created in it.
ItemCollectionBase& MakeBox(const std::vector<std::uint32_t>& stacks) {
    auto& box = rt::Create("Box").Add<ItemCollectionBase>();
    box.Resize(static_cast<std::uint32_t>(stacks.size()));
    for (std::uint32_t slot = 0; slot < stacks.size(); ++slot)
        if (stacks[slot])
            box.SetItem(slot, Logs(stacks[slot]));
    return box;
}

TEST(Collection, AnAddFitsExactlyWhenTheQuestionSaidSo) {
    // `after` shows the amounts by slot, with a dash for an empty one. A null pointer means that
    // the add is refused and the box stays as it was.
    struct Case {
        std::vector<std::uint32_t> before; // 0: an empty slot
        std::uint32_t add;
        const char* after;
    };
    // In the third case 12 logs meet 3 and 4: two fill the first stack, one the second, and the
    // remaining 9 go undivided into the free slot.
    for (const Case& c : {
             Case{{4, 0, 0}, 1, "5 - -"},  // joins where it fits whole
             Case{{4, 0, 0}, 3, "4 3 -"},  // else takes a slot of its own
             Case{{3, 4, 0}, 12, "5 5 9"}, // too large a stack is cut down first
             Case{{4, 4}, 2, "5 5"},       // no slot left: spread
             Case{{4, 4}, 3, nullptr},
             Case{{5, 5}, 1, nullptr},
         }) {
        rt::World world;
        ItemCollectionBase& box = MakeBox(c.before);
        const std::string before = Amounts(box.AllItems());
        const ItemPtr logs = Logs(c.add);
        // For more than 5 logs only the add itself is checked, not the answer given beforehand.
        EXPECT_EQ(box.CanAddItem(*logs) || c.add > 5, c.after != nullptr) << before << " + " << c.add;
        EXPECT_EQ(box.AddItem(logs), c.after != nullptr) << before << " + " << c.add;
        EXPECT_EQ(Amounts(box.AllItems()), c.after ? c.after : before) << " + " << c.add;
    }
}

TEST(Collection, DraggingMergesWhatFitsWholeAndSwapsTheRest) {
    rt::World world;
    ItemCollectionBase& box = MakeBox({3, 4, 1, 0});
    EXPECT_TRUE(box.SwapOrMerge(0, box, 1)); // 3 onto 4 would be too many
    EXPECT_EQ(Amounts(box.AllItems()), "4 3 1 -");
    // 1 and 4 make exactly 5, so they merge and the slot dragged from is left empty.
    EXPECT_TRUE(box.SwapOrMerge(2, box, 0));
    EXPECT_EQ(Amounts(box.AllItems()), "5 3 - -");
    EXPECT_TRUE(box.UnstackSlot(0, 2));
    EXPECT_EQ(Amounts(box.AllItems()), "3 3 2 -");
    EXPECT_FALSE(box.UnstackSlot(0, 3)); // all of it is no part
    // Four out of 3, 3 and 2: the stack of 2 goes whole, then two more come from the first slot
    // and leave 1 there.
    EXPECT_EQ(box.RemoveItem(box[0]->ID(), 4), 4u);
    EXPECT_EQ(Amounts(box.AllItems()), "1 3 - -"); // the smallest stack went first
}

TEST(Collection, OfSingleThingsTheMostWornGoesFirst) {
    rt::World world;
    ItemCollectionBase& box = MakeBox({0, 0, 0});
    // `durability` is wear, so 40 and 5 are taken and the unused bat remains.
    for (const int worn : {0, 40, 5}) {
        const ItemPtr bat = Some(Weapons_Bat);
        bat->durability = worn;
        box.AddItem(bat);
    }
    EXPECT_EQ(box.RemoveItem(Weapons_Bat, 2), 2u);
    ASSERT_TRUE(box[0]);
    EXPECT_EQ(box[0]->durability, 0);
}

TEST(Collection, SortingFillsStacksAndPutsLikeBesideLike) {
    rt::World world;
    ItemCollectionBase& box = MakeBox({3, 0, 4, 0, 0, 0});
    box.SetItem(1, Some(Weapons_Bat));
    box.SetItem(3, Some(Food_Water, 2));
    box.SetItem(5, Some(Weapons_Bat));
    (*box[1]).durability = 5;
    box.SortCollection();
    // The bats come first, then the water, then the logs: 3 and 4 make 7, one full stack and 2
    // left over.
    EXPECT_EQ(Amounts(box.AllItems()), "1 1 2 5 2 -");
    EXPECT_EQ(box[0]->durability, 0) << "the better one first";
    // Sorting must also renew the index that each stack keeps of itself.
    EXPECT_EQ(box[4]->index, 4u);
}

TEST(Collection, WhatIsRefusedStaysWhereItWas) {
    rt::World world;
    ItemCollectionBase &from = MakeBox({3, 2}), &to = MakeBox({4, 0});
    from.SetItem(1, Some(Food_Water));
    to.canAddItemConditionals.push_back(
        [](const InventoryItemBase& item) { return item.ID() == Resources_PineLogs; });
    // The two are different things, so this would be a swap and the water would have to go where
    // only logs may.
    EXPECT_FALSE(from.SwapOrMerge(1, to, 0)); // one of both may not: neither moves
    EXPECT_FALSE(to.AddItem(from[1]));
    to.canPutItemsInCollection = false;
    EXPECT_FALSE(from.SwapOrMerge(0, to, 1));
    EXPECT_EQ(to.CanAddItemCount(*from[0], 9), 0u);
    // 4 and 3 logs are too many for one stack, so this would be a swap, and `to` takes nothing in
    // now.
    EXPECT_FALSE(to.SwapOrMerge(0, from, 0)); // the logs would have to go in there
    EXPECT_EQ(Amounts(from.AllItems()), "3 1");
    EXPECT_EQ(Amounts(to.AllItems()), "4 -");
    EXPECT_EQ(from[1]->itemCollection, &from);
}

TEST(Collection, ItemsGoWhereThePriorityIsHighestAndThereIsRoom) {
    rt::World world;
    ItemCollectionBase &pocket = MakeBox({0}), &bag = MakeBox({0, 0});
    // The larger number goes first: the pocket is filled before the bag.
    InventoryManager::AddInventoryCollection(pocket, 1);
    InventoryManager::AddInventoryCollection(bag, 0);
    const auto add = [](std::uint32_t amount) { return InventoryManager::AddItem(Logs(amount)); };
    EXPECT_TRUE(add(5));
    EXPECT_EQ(Amounts(pocket.AllItems()), "5");
    EXPECT_TRUE(add(4));
    EXPECT_TRUE(add(3));
    EXPECT_EQ(Amounts(bag.AllItems()), "4 3");
    // Leaves 4 in the pocket beside 4 and 3 in the bag. No slot is empty, but there is room for 1,
    // 1 and 2, exactly the four asked for.
    pocket.RemoveItem(Resources_PineLogs, 1);
    EXPECT_TRUE(InventoryManager::CanAddItem(*Logs(4)));
    EXPECT_TRUE(add(4)); // one here, three there
    EXPECT_EQ(Amounts(InventoryManager::GetItemInventory()), "5 5 5");
    EXPECT_FALSE(add(1));
    // The first list is added once the second is gone. Removing 5 logs empties a slot for the
    // water; removing 4 leaves one log lying in it.
    EXPECT_TRUE(InventoryManager::CanRemoveItemsThenAdd({{Food_Water, 1}}, {{Resources_PineLogs, 5}}));
    EXPECT_FALSE(InventoryManager::CanRemoveItemsThenAdd({{Food_Water, 1}}, {{Resources_PineLogs, 4}}));
    EXPECT_EQ(InventoryManager::RemoveItem(Resources_PineLogs, 99), 15u);
}

TEST(Collection, AStackThatIsAddedWhereItLiesLeavesNothingBehind) {
    for (const bool anywhere : {false, true}) {
        rt::World world;
        ItemCollectionBase& bag = MakeBox({2, 3, 0});
        InventoryManager::AddInventoryCollection(bag, 0);
        // The stack added is itself one of the bag's: its 2 join the 3 in the next slot, and its
        // own slot must become empty.
        EXPECT_TRUE(anywhere ? InventoryManager::AddItem(bag[0]) : bag.AddItem(bag[0]));
        EXPECT_EQ(Amounts(bag.AllItems()), "- 5 -");
        EXPECT_TRUE(anywhere ? InventoryManager::AddItem(bag[1]) : bag.AddItem(bag[1]));
        // Where the full stack ends up is left open; what counts is that it is there once.
        EXPECT_EQ(bag.GetItemCount(Resources_PineLogs), 5u);
        EXPECT_EQ(bag.GetItems().size(), 1u);
    }
}

TEST(Item, WearsOutAndBreaks) {
    Household home;
    const ItemPtr bat = Some(Weapons_Bat);
    const int limit = bat->MaxDurability();
    ASSERT_TRUE(home.bag->AddItem(bat));
    bat->ChangeDurability(-10);
    bat->ChangeDurability(50);
    EXPECT_EQ(bat->durability, 0); // not better than new
    // Brings the wear to one below the limit, the last state in which the bat still holds.
    bat->ChangeDurability(1 - limit);
    EXPECT_NEAR(bat->DurabilityPercentage(), 1.f / static_cast<float>(limit), 1e-5f);
    EXPECT_EQ(bat->itemCollection, home.bag);
    bat->ChangeDurability(-1);
    // Breaking takes it out of its collection, which is how other code can tell.
    EXPECT_FALSE(bat->itemCollection);
    EXPECT_TRUE(home.bag->isEmpty());

    const ItemPtr logs = Logs(1); // never wear
    logs->ChangeDurability(-1000);
    EXPECT_EQ(logs->durability, 0);
}

TEST(Item, AUseBlocksItsCategoryForASecondButNotIntoTheNextScene) {
    Household home;
    home.world->Frame(600);
    const ItemPtr water = Some(Food_Water);
    EXPECT_TRUE(water->CanUse());
    // The use is told to one bottle, and another one is blocked by it.
    water->NotifyItemUsed(1, false);
    EXPECT_FALSE(Some(Food_Water)->CanUse());
    rt::LoadScene("Next");
    home.world->Frame(0);
    // Only five pass after the change of scene. A block kept as a moment near 600 on a clock that
    // starts anew would still hold.
    home.world->Frame(5);
    EXPECT_TRUE(water->CanUse());
}

TEST(Stat, StaysBelowItsGreatestValueAndTellsOnlyOfChanges) {
    const StatDefinition health{.statName = "HP", .baseValue = 80, .maxValue = 100};
    Stat stat(health);
    int told = 0;
    stat.OnValueChanged.Add([&](Stat&) { ++told; });
    // 80 + 50 is cut to 100 and told once. The next 5 change nothing, so the count stays at 1.
    stat.ChangeCurrentValueRaw(50);
    EXPECT_EQ(stat.currentValue(), 100);
    stat.ChangeCurrentValueRaw(5);
    EXPECT_EQ(told, 1);
    // Raises the limit to 120 and, with `true`, the current value by the same 20.
    stat.ChangeMaxValueRaw(20, true);
    EXPECT_EQ(stat.currentValue(), 120);
    stat.ChangeFactorMax(-0.5f, false); // half of 120
    EXPECT_EQ(stat.currentValue(), 60);
    // There is a limit above but none at zero: 60 - 70 gives -10.
    stat.ChangeCurrentValueRaw(-70);
    EXPECT_EQ(stat.currentValue(), -10);
}

} // namespace
