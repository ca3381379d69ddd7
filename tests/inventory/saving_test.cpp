// What lies somewhere lies there after a restart.
#include "inventory/household.hpp"

#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "items/mails.hpp"
#include "items/player.hpp"
#include "items/stat_definition.hpp"
#include "runtime/storage/value_store.hpp"

using namespace game;
using enum ItemName;

namespace {

// Each test gets a household of its own and can restart it to see what was really stored.
struct Saving : testing::Test, Household {
    // Puts a hand-written record where the game keeps its own and restarts, so that loading has to
    // deal with it.
    void Store(const char* key, const char* text) {
        rt::ValueStore::SetString(key, text);
        rt::ValueStore::Flush(); // the game itself would save the bag too
        Restart();
    }
};

TEST_F(Saving, EverythingComesBack) {
    InventoryManager::AddItem(Some(Resources_PineLogs, 5));
    const ItemPtr bat = Some(Weapons_Bat), pack = Some(Clothes_BagTactical);
    InventoryManager::AddItem(bat);
    InventoryManager::AddItem(pack);
    // `durability` counts wear upwards, so this leaves 7 and not the limit less 7.
    bat->ChangeDurability(-7);
    ASSERT_GT(pack->Use(), 0);
    // The pack is put on first, so the slots it adds are filled as well and must be there again
    // when their contents are loaded.
    while (bag->FindFirstEmptySlot() >= 0)
        InventoryManager::AddItem(Some(Clothes_Hat)); // full to the last slot
    boxes[1]->AddItem(Food_Water);
    const ItemPtr hat = Some(Clothes_Hat);
    character->AddItem(hat);
    Device::Save();
    const std::string before = PlayerPrefsExtend::GetString("Collection_Inventory");
    Restart();
    EXPECT_EQ(bag->Size(), kBagSlots + character->Worn("Bag")->definition.extendBySlots);
    EXPECT_TRUE(InventoryManager::wasInventoryLoaded);
    EXPECT_EQ(bag->FindFirstEmptySlot(), -1);
    EXPECT_EQ(InventoryManager::FindItemInventory(Weapons_Bat)->durability, 7);
    EXPECT_TRUE(boxes[1]->Holds(Food_Water));
    // The stored hat must give its armour once: not at all or twice would both differ.
    EXPECT_EQ(player->inventoryPlayer()->stats.Get(StatNames::Armour)->currentValue(),
              hat->definition.FindStat(StatNames::Armour)->floatValue());
    Device::Save();
    // Loading and saving again must give the same text, or things would drift a little with each
    // restart.
    EXPECT_EQ(PlayerPrefsExtend::GetString("Collection_Inventory"), before);
}

TEST_F(Saving, ClosingABoxKeepsWhatWasMoved) {
    boxes[0]->AddItem(Food_Water);
    Device::Save();
    ASSERT_TRUE(boxes[0]->Use());
    BoxWindow::Instance->TakeAll();
    // No Device::Save follows the move, so what the restart finds was written by the game itself.
    world->Frame(0.02f);
    Restart();
    EXPECT_EQ(InventoryManager::GetItemCount(Food_Water), 1u);
    EXPECT_FALSE(boxes[0]->Holds(Food_Water));
}

TEST_F(Saving, ADamagedRecordCostsOnlyItself) {
    Store("Collection_Inventory",
          "ID=27&index=0&amount=3&durability=0&repair=0;ID=27&amount=x;ID=9999&amount=1;"
          "ID=99999999999999999999&amount=1;=&&nonsense;amount=0&ID=5;ID=-1;"
          "ID=27&amount=4294967299");
    // Only the first record counts for the logs. The last one asks for 4294967299, which is 2^32 +
    // 3: cut to 32 bits it would add three more and give 6.
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_PineLogs), 3u);
    EXPECT_EQ(InventoryManager::GetItemCount(Food_Water), 1u); // 0 reads as 1
    EXPECT_TRUE(InventoryManager::wasInventoryLoaded);
    // A record that is dropped must leave its own text in the log.
    EXPECT_TRUE(device.Logged("ID=27&amount=x"));
}

TEST_F(Saving, WhatABagTooSmallCannotHoldComesByMail) {
    // An empty slot and then twelve stacks of 20, 240 logs in all. The bag keeps 180, and the
    // other three stacks come as a single mail of 60.
    std::string text = "ID=-1";
    for (int i = 1; i < 13; ++i)
        text += ";ID=27&amount=20";
    Store("Collection_Inventory", text.c_str());
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_PineLogs), 180u);
    Device::Save();
    Restart(); // not sent twice
    Restart();
    ASSERT_EQ(Mails::Count(), 1);
    EXPECT_EQ(Mails::At(0).item, Resources_PineLogs);
    EXPECT_EQ(Mails::At(0).number, 60);
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_PineLogs), 180u);
}

TEST_F(Saving, ADeadPlayersThingsAreNotWritten) {
    InventoryManager::AddItem(Some(Food_Water));
    Device::Save();
    // The bag is emptied only after the save. Pausing stores the box but must pass over the bag,
    // so the water from the earlier save comes back while the logs put in later are kept.
    InventoryManager::RemoveAllItemsInventory();
    PlayerPrefsX::SetBool("Die", true);
    boxes[0]->AddItem(Resources_PineLogs);
    world->Pause(true);
    Restart();
    EXPECT_EQ(InventoryManager::GetItemCount(Food_Water), 1u);
    EXPECT_TRUE(boxes[0]->Holds(Resources_PineLogs));
}

TEST_F(Saving, RaidersTakeFromASavedBox) {
    // The gap in the middle shows that the water keeps index 2 when the logs before it are cut.
    boxes[0]->SetItems({Some(Resources_PineLogs, 5), nullptr, Some(Food_Water)});
    Device::Save();
    const std::string key = "Container_Box_1";
    // `amount` must match the stored stack exactly: 4 finds nothing in a stack of 5. Taking 2 of 5
    // leaves 3, and a `take` of 0 removes the whole stack.
    const auto cut = [&](int amount, int take) {
        return ObjectSaverLoader::CutItemFromSaved("Box 1", Resources_PineLogs, amount, take, true);
    };
    EXPECT_FALSE(cut(4, 1));
    EXPECT_TRUE(cut(5, 2));
    EXPECT_EQ(PlayerPrefsExtend::GetString(key), "ID=27&index=0&amount=3&durability=0&repair=0;"
                                                 "ID=5&index=2&amount=1&durability=0&repair=0");
    EXPECT_EQ(ObjectSaverLoader::GetSaved("Box 1", true).size(), 2u);
    EXPECT_TRUE(cut(3, 0));
    EXPECT_EQ(ObjectSaverLoader::GetSaved("Box 1", true).at(0).ID, ItemName::Food_Water);
}

TEST_F(Saving, BoxesGetNamesOfTheirOwnOnce) {
    std::set<std::string> names;
    for (int i = 0; i < 200; ++i) {
        rt::Object& object = rt::Create("Box");
        object.Add<BoxTrigger>();
        auto& saver = object.Add<ObjectSaverLoader>();
        saver.SetUniqueName();
        const std::string name = object.Get<BoxTrigger>()->uniqueName();
        // A second call must keep the name, because the box's contents are stored under it.
        saver.SetUniqueName();
        EXPECT_EQ(object.Get<BoxTrigger>()->uniqueName(), name);
        names.insert(name);
    }
    EXPECT_EQ(names.size(), 200u);
}

} // namespace
