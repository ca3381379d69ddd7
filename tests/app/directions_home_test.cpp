// What lies or stands at home for a step: boxes, stations and their repair, and the way there.
#include "app/directions.hpp"
#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "building/building_model.hpp"
#include "building/camera_controller.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/visited_place.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_auto_play.hpp"
#include "hud/building/ui_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/dropped_item.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/resource_node.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/navigation/navigation.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/travel/traveller.hpp"

using namespace game;

namespace {

// Its door is shut, and he stands outside.
void BuildHut(Directions& play, const char* furniture, int at = 5) {
    BuildingAssistant& assistant = *BuildingAssistant::Instance;
    BuildingModel& model = *assistant.model();
    using enum Cell::Positions;
    // The cell is copied out of the grid, so setting its side changes the new part and not the
    // grid. Find is dereferenced unchecked: column 11 has to exist for the given row.
    const auto build = [&](const char* part, int j, Cell::Positions side) {
        Cell cell = *model.grid.Find(j, 11);
        cell.position = side;
        model.AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint(part), cell, 0});
    };
    // Two cells in a line make the room: each gets a floor and a wall left and right. The wall on
    // top of 5 and the door at the bottom of 4 close it, so a gap in any of these would make the
    // hut open.
    for (const int row : {4, 5}) {
        build("Building_Floor1", row, Left);
        build("Building_Wall1", row, Left);
        build("Building_Wall1", row, Right);
    }
    build("Building_Wall1", 5, Top);
    build("Building_Door1", 4, Bottom);
    // By default the furniture stands in cell 5, away from the door; 4 puts it right behind the
    // door.
    build(furniture, at, Left);
    // Up to here the parts are mere records in the model. Drawing gives them objects, which the
    // tests then find by their BuildingController.
    assistant.ResetBuildingContainer();
    assistant.DrawBuildedItems();
    play.Play(1);
}

// He made it once, and has what another one takes.
void LoseTheRadioSet(Directions& play) {
    play.Stored(35);
    while (play.Speaks())
        play.Tap();
    // Boards are left out on purpose. With these goods and 3 pine boards the radio set can be
    // made, so the tests can watch the bench being asked for first.
    for (const auto& [item, count] :
         {std::pair{ItemName::Resources_PineLogs, 20u}, std::pair{ItemName::Resources_IronIngot, 5u},
          std::pair{ItemName::Resources_Wire, 1u}})
        InventoryManager::AddItem(NewItem(item, count));
}

} // namespace

TEST_F(Directions, WhoeverLacksARadioIsSentToMakeOne) {
    for (const int step : {48, 53}) {
        Stored(step);
        while (Speaks())
            Tap();
        Play(1.1f);
        // Found at 0 means that the text begins so. The list of missing things behind it is left
        // open.
        EXPECT_EQ(NextGoal::Now().text.find("Make a radio set. Missing: "), 0u) << NextGoal::Now().text;
        EXPECT_EQ(RunningQuests().front().location.scene, "Level02") << "for wire";
    }
    InventoryManager::AddItem(ItemName::Furniture_Radio);
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text, "Place the radio at home");
    EXPECT_EQ(Leads()->Name(), "Build");
    // The radio goes into the model and is never drawn, so the goal has to follow from the model's
    // records alone.
    const auto stands = [this](const char* radio) {
        BuildingModel::Instance->AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(radio), Cell(), 0});
        Play(1.1f);
    };
    stands("Furniture_Radio");
    EXPECT_EQ(NextGoal::Now().text.find("Assemble the radio at home. Missing: "), 0u) << NextGoal::Now().text;
    EXPECT_EQ(NextGoal::Now().lacking.at(ItemName::Resources_Bolts), 5u);
    EXPECT_EQ(NextGoal::Now().place.scene, "Level02") << "its wrecks hold them";
    EXPECT_TRUE(NextGoal::Now().text.ends_with(". Search: Pinery")) << NextGoal::Now().text;
    EXPECT_EQ(DetailOf(RunningQuests().front()).goal,
              "Lay all parts into the radio at home, then assemble it");
    // The unfinished radio is still in the model. The completed one beside it must win, or he
    // would be asked for bolts again.
    stands("FurnitureCompleted_RadioCompleted");
    EXPECT_EQ(NextGoal::Now().text, "Answer the raiders by radio, visit them");
    kRaiderStatus.Set(RaiderStatus::Called);
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text, "Visit the raiders' camp: it is on your map");
    // The call is taken back before the later step is stored. Otherwise the goal could still be
    // the visit, and the last check wouldn't show that he has to answer by radio anew.
    kRaiderStatus.Set(RaiderStatus::NoContact);
    Stored(54); // they have gone before he was done with them
    while (Speaks())
        Tap();
    EXPECT_EQ(NextGoal::Now().text, "Answer the raiders by radio, visit them");
}

TEST_F(Directions, WhatABenchHasToMakeFirstIsTold) {
    LoseTheRadioSet(*this);
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text.find("Make a carpenter's bench. Missing: "), 0u)
        << "his own is gone, and he has no nails for the old one: " << NextGoal::Now().text;
    // Ten nails are what the repair of the old bench takes. With them the advice turns from making
    // a new bench to using the one in the yard, which the name CarpentryTable below confirms.
    InventoryManager::AddItem(NewItem(ItemName::Resources_Nails, 10));
    Play(1.1f);
    // The escape is a no-break space and the 3 behind it is the count. An ordinary space in the
    // expected text wouldn't match.
    EXPECT_EQ(NextGoal::Now().text, "Make a radio set. Carpenter's bench: first make Pine boards\u00a03");
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "CarpentryTable");
    EXPECT_EQ(RunningQuests().front().location.scene, "Level01");
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineBoard, 3));
    Play(1.1f);
    EXPECT_EQ(NextGoal::Now().text, "Make a radio set");
}

TEST_F(Directions, NobodyFetchesAFewNailsWhileTheRestIsStillLacking) {
    LoseTheRadioSet(*this);
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.firstCheck = false;
    // Four nails are fewer than the ten of the repair, and other things are lacking too. A trip to
    // the woodpile would finish nothing, so the star must stand elsewhere.
    woodpile.SetItems({NewItem(ItemName::Resources_Nails, 4)});
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_NE(Leads(), woodpile.object) << NextGoal::Now().text;
}

TEST_F(Directions, WhatLiesInHisHutIsLookedForThereThoughTheDoorIsShut) {
    Told(24);
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << "he has no cloth";
    BuildHut(*this, "Furniture_Box", 4); // right behind the door
    const auto boxes = rt::FindAll<BoxTrigger>();
    // The scene has boxes of its own. Those that he built carry a BuildingController, which tells
    // his box from the rest.
    const auto his = std::ranges::find_if(
        boxes, [](const BoxTrigger* box) { return box->object->Get<BuildingController>() != nullptr; });
    ASSERT_NE(his, boxes.end());
    (*his)->firstCheck = false;
    (*his)->AddItem(ItemName::Resources_PieceofCloth);
    Play(1.2f);
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << "one piece is not enough";
    // Twenty more make 21 pieces. The star turns from the exit to the box when the box covers the
    // need, not at the first piece found.
    for (int i = 0; i < 20; ++i)
        (*his)->AddItem(ItemName::Resources_PieceofCloth);
    Play(1.2f);
    EXPECT_EQ(Leads(), (*his)->object) << Leads()->Name();
}

TEST_F(Directions, HisOwnBenchServesThoughOneSideOfItIsShutOff) {
    // The logs are saved before the step is told, so that they are in storage if the game is
    // loaded from there.
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 5));
    Device::Save();
    Told(29);
    BuildingAssistant& assistant = *BuildingAssistant::Instance;
    Cell besideTheBeds = *assistant.model()->grid.Find(13, 14);
    besideTheBeds.position = Cell::Positions::Left;
    // The floor is added before the bench that stands on it. Both use the same cell, which lies
    // against the beds and so leaves one side of the bench without access.
    for (const char* part : {"Building_Floor1", "Furniture_CarpentryTable"})
        assistant.model()->AddItemToCollection(
            {"", *InventoryManager::GetBuildingBlueprint(part), besideTheBeds, 0});
    assistant.ResetBuildingContainer();
    assistant.DrawBuildedItems();
    Play(2.2f);
    ASSERT_TRUE(Leads());
    // The broken bench in the yard has no BuildingController, so this tells his own bench from it,
    // whatever their names are.
    EXPECT_TRUE(Leads()->Get<BuildingController>()) << Leads()->Name() << ": " << NextGoal::Now().text;
}

TEST_F(Directions, HisOwnStationInAShutHutComesBeforeTheBrokenOneInTheYard) {
    // Each round has a station, the step that needs it and the goods for its work. With the goods
    // in hand nothing has to be fetched, and the choice between his station and the broken one is
    // all that is left.
    for (const auto& [step, station, materials] :
         {std::tuple(29, "Furniture_CarpentryTable", Needs{{ItemName::Resources_PineLogs, 5}}),
          std::tuple(31, "Furniture_MeltingPlant",
                     Needs{{ItemName::Resources_PineLogs, 3}, {ItemName::Resources_IronOre, 6}})}) {
        SCOPED_TRACE(station);
        for (const auto& [item, count] : materials)
            InventoryManager::AddItem(NewItem(item, count));
        Device::Save();
        Told(step);
        BuildHut(*this, station);
        Play(1.2f);
        ASSERT_TRUE(Leads());
        EXPECT_TRUE(Leads()->Get<BuildingController>()) << Leads()->Name() << ": " << NextGoal::Now().text;
        // An empty forRepair shows that the yard's station is out of the plan altogether, not
        // merely that the star stands elsewhere.
        EXPECT_TRUE(NextGoal::Now().forRepair.empty()) << NextGoal::Now().text;
        // The framework calls SetUp once for a test. The second round needs a fresh game too,
        // without the hut and goods of the first.
        SetUp();
    }
}

TEST_F(Directions, WhatLiesInTheFurnaceAlreadyIsNotFetchedOnceMore) {
    Told(31);
    BuildHut(*this, "Furniture_MeltingPlant");
    const auto stations = rt::FindAll<CraftingLayout>();
    CraftingLayout& furnace = **std::ranges::find_if(stations, [](const CraftingLayout* station) {
        return station->object->Get<BuildingController>() != nullptr;
    });
    // The old furnace is the other station of the same category. Categories are compared by
    // address, so both stations have to refer to one shared object.
    CraftingLayout& old = **std::ranges::find_if(stations, [&](const auto* one) {
        return one != &furnace && &one->Category() == &furnace.Category();
    });
    // The old furnace is made usable and he is put right beside it. Repair and distance now speak
    // for the old one, and what lies inside speaks for his own.
    old.object->Get<CraftObject>()->Repaired();
    Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(old.object->transform.Position(), 3));
    furnace.Use();
    furnace.Materials().SetItem(0, NewItem(ItemName::Resources_IronOre, 6));
    furnace.Materials().SetItem(1, NewItem(ItemName::Resources_PineLogs, 8));
    furnace.UnUse();
    // One ore in the woodpile is bait: if the six in the furnace weren't counted, he would be sent
    // to fetch it. It counts again below, when five ingots are asked for.
    rt::FindObject("Woodpile")->Get<BoxTrigger>()->SetItems({NewItem(ItemName::Resources_IronOre, 1)});
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().text, "Melt iron ingots: 0/3");
    EXPECT_EQ(Leads(), furnace.object);
    // The map scene has no furnace object to look into, so the same text there has to come from
    // what was saved.
    Device::Save();
    Start("Locations");
    EXPECT_EQ(NextGoal::Now().text, "Melt iron ingots: 0/3");
    Told(32); // five of them
    // At two ore an ingot, five ingots take ten. Six in the furnace and one in the woodpile leave
    // 3 to find.
    EXPECT_EQ(NextGoal::Now().lacking.at(ItemName::Resources_IronOre), 3u)
        << "six of it will be melted by then";
}

TEST_F(Directions, OfTwoFiresHeIsLedToTheOneInWhichHisLogsLie) {
    GameManager::Instance->SaveLVL(10, false);
    // This is all that a gas cutter takes except charcoal, and four logs. Nine logs are needed for
    // the charcoal, so five more in a fire are just enough.
    for (const auto& [item, count] : {std::pair{ItemName::Resources_MetalPipe, 3u},
                                      {ItemName::Resources_CanisterWithGasoline, 1u},
                                      {ItemName::Resources_RubberParts, 4u},
                                      {ItemName::Resources_DenseFabric, 2u},
                                      {ItemName::Resources_ScrapMetal, 2u},
                                      {ItemName::Resources_PineLogs, 4u}})
        InventoryManager::AddItem(NewItem(item, count));
    Device::Save();
    Told(57); // a gas cutter: its charcoal takes nine logs
    // The woodpile is emptied, so that logs from there can't stand in for those in the fires.
    rt::FindObject("Woodpile")->Get<BoxTrigger>()->SetItems({});
    BuildHut(*this, "Furniture_Bonfire");
    std::vector<CraftingLayout*> fires;
    for (CraftingLayout* station : rt::FindAll<CraftingLayout>())
        if (station->craftingCategory == BlueprintCategory::Bonfire)
            fires.push_back(station);
    ASSERT_EQ(fires.size(), 2u);
    // Both fires take a turn as the one with the logs, so the result can't depend on the order in
    // which they were found. He stands by the other one each time, so being nearest can't explain
    // it either.
    for (const int with : {0, 1}) {
        CraftingLayout &fire = *fires[with], &other = *fires[1 - with];
        other.Materials().RemoveItem(ItemName::Resources_PineLogs, 20);
        fire.Materials().SetItem(0, NewItem(ItemName::Resources_PineLogs, 5));
        Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(other.object->transform.Position(), 3));
        Play(1.2f);
        EXPECT_TRUE(NextGoal::Now().text.ends_with(". Campfire: first make Charcoal\u00a06"))
            << NextGoal::Now().text;
        EXPECT_EQ(Leads(), fire.object) << "elsewhere he hasn't enough of them";
    }
    // His 4 logs, 2 here and 3 there make the nine, but no single fire has enough. With the fuller
    // one he comes to 7, so the 2 that are short are fetched from the first fire, and the star
    // stands there.
    fires[0]->Materials().SetItem(0, NewItem(ItemName::Resources_PineLogs, 2)); // a few in each
    fires[1]->Materials().SetItem(0, NewItem(ItemName::Resources_PineLogs, 3));
    Play(1.2f);
    EXPECT_TRUE(NextGoal::Now().text.ends_with(". Fetch at home: Pine logs\u00a02")) << NextGoal::Now().text;
    EXPECT_EQ(Leads(), fires[0]->object);
}

TEST_F(Directions, WhoHasTheGoodsForABenchOfHisOwnNeedNotRepairTheBrokenOne) {
    GameManager::Instance->SaveLVL(5, false);
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 5));
    Device::Save();
    Told(29);
    // Four nails don't cover the ten of the repair, while the goods added next are enough for a
    // bench of his own. Making one is therefore the way without a search.
    rt::FindObject("Woodpile")->Get<BoxTrigger>()->SetItems({NewItem(ItemName::Resources_Nails, 4)});
    for (const ItemName goods : {ItemName::Resources_PineLogs, ItemName::Resources_IronOre})
        InventoryManager::AddItem(NewItem(goods, 20));
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().text, "Make a carpenter's bench");
    // Craft and Build are buttons of the screen. Leads falls back to the pointed button when the
    // star has no target, so a button's name here also shows that the star leads nowhere.
    EXPECT_EQ(Leads()->Name(), "Craft");
    InventoryManager::AddItem(ItemName::Furniture_CarpentryTable);
    Play(1.2f);
    EXPECT_EQ(Leads()->Name(), "Build");
}

TEST_F(Directions, WhatTheRepairTakesIsFetchedFromHisBoxes) {
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 20));
    Device::Save();
    Told(29);
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    // The woodpile gets exactly the ten nails that the repair takes, and the logs are with him
    // already. Nothing is left to look for elsewhere.
    woodpile.SetItems({NewItem(ItemName::Resources_Nails, 10)});
    Play(1.2f);
    EXPECT_TRUE(NextGoal::Now().text.ends_with("Fetch at home: Nails\u00a010")) << NextGoal::Now().text;
    EXPECT_EQ(Leads(), woodpile.object);
}

TEST_F(Directions, WhatLiesInHisBoxesAtHomeIsNotMissingButFetched) {
    const auto is = [](const std::string& text) {
        return NextGoal::Now().text.find(text) != std::string::npos;
    };
    for (const auto& [item, count] :
         {std::pair{ItemName::Resources_IronOre, 60u}, {ItemName::Resources_PineLogs, 60u}})
        InventoryManager::AddItem(NewItem(item, count));
    Device::Save();
    Told(30); // a furnace
    EXPECT_TRUE(is("Missing: Limestone\u00a020")) << NextGoal::Now().text;
    BuildHut(*this, "Furniture_Box");
    const auto boxes = rt::FindAll<BoxTrigger>();
    BoxTrigger& his = **std::ranges::find_if(
        boxes, [](const BoxTrigger* box) { return box->object->Get<BuildingController>() != nullptr; });
    his.firstCheck = false;
    // The box gets 22, yet the task names 20: the text tells what is needed, not what the box
    // holds.
    for (int i = 0; i < 22; ++i)
        his.AddItem(ItemName::Resources_Limestone);
    Play(1.2f);
    EXPECT_FALSE(is("Missing")) << NextGoal::Now().text;
    EXPECT_TRUE(is(". Fetch at home: Limestone\u00a020")) << NextGoal::Now().text;
    EXPECT_EQ(Leads(), his.object);
    // Saved first, because on the map the box is no longer loaded and its contents have to be
    // known from storage.
    Device::Save();
    Start("Locations");
    EXPECT_FALSE(is("Missing")) << NextGoal::Now().text;
    EXPECT_TRUE(is(". Fetch at home: Limestone\u00a020")) << NextGoal::Now().text;
    EXPECT_EQ(NextGoal::Now().place.scene, "Level01") << "on the map he knows what he has at home";
    // In another place the box is out of reach. The limestone still mustn't count as missing, and
    // the star leads to the exit.
    Start("Level02", DifficultyType::Easy);
    Play(1.2f);
    EXPECT_FALSE(is("Missing")) << NextGoal::Now().text;
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<LocationExit>());
    Start("Level01");
    // His bag is emptied so that the furnace is the one thing he carries. The step that melts
    // ingots then begins with placing it, and the place is his home.
    InventoryManager::RemoveAllItemsInventory();
    InventoryManager::AddItem(NewItem(ItemName::Furniture_MeltingPlant, 1));
    Told(31);
    EXPECT_EQ(NextGoal::Now().text, "Build > furniture: place the Melting furnace");
    EXPECT_EQ(NextGoal::Now().place.scene, "Level01") << "the cliffs come later";
}

TEST_F(Directions, TheStarOpensHisBoxAlsoWhenTheHordeHasBrokenIt) {
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 20));
    Device::Save();
    Told(29);
    BuildingAssistant& assistant = *BuildingAssistant::Instance;
    BuildingModel& model = *assistant.model();
    model.AddItemToCollection(
        {"", *InventoryManager::GetBuildingBlueprint("Furniture_Box"), *model.grid.Find(8, 12), 0});
    assistant.DrawBuildedItems();
    // In both lists the first entry has to be the box. If another thing had been built before it,
    // that one would be damaged below and this lookup would find no box.
    auto& box = *assistant.GetBuildedItemsGO().front().buildingItemGO->Get<BoxTrigger>();
    box.SetItems({NewItem(ItemName::Resources_Nails, 10)});
    // The damage is far beyond a scratch, and the four seconds give the break time to run its
    // course. The reference to the box is used afterwards, so its object has to outlive the break.
    assistant.BringDamageBuilding(model.GetAllBuildingItems().front(), 1000);
    Play(4);
    ASSERT_EQ(Leads(), box.object) << NextGoal::Now().text;
    // The tap goes through the touch input at the star's place on the screen, not straight to the
    // box. This tests that the star can be hit and passes the order on; the walk gets the six
    // seconds that follow.
    TapAt(Star()->object->Get<rt::UiRect>()->OnScreen().Centre());
    Play(6);
    EXPECT_EQ(TriggerBase::Used(), &box);
}

TEST_F(Directions, WhatHeHasLaidOnTheGroundAtHomeIsNotMissingButFetched) {
    for (const auto& [item, count] : {std::pair{ItemName::Resources_IronOre, 60u},
                                      {ItemName::Resources_PineLogs, 60u},
                                      {ItemName::Resources_Limestone, 20u}})
        InventoryManager::AddItem(NewItem(item, count));
    Device::Save();
    Told(30);
    // The item is looked up and dereferenced at once, so the limestone has to be in his bag at
    // this point. Dropping moves it out of the bag, which is why it would be missing if the ground
    // weren't searched.
    ASSERT_TRUE(
        DropIntoWorld(*InventoryManager::FindItemInventory(ItemName::Resources_Limestone), {800, 300}));
    Play(1.2f);
    EXPECT_NE(NextGoal::Now().text.find(". Fetch at home: Limestone\u00a020"), std::string::npos)
        << NextGoal::Now().text;
    // What he drops becomes a box of its own, which the test has no reference to. It is known by
    // its type and by what it holds. The null check comes first, since Leads may give nothing.
    ASSERT_TRUE(Leads() && Leads()->Get<BoxTrigger>()) << NextGoal::Now().text;
    EXPECT_TRUE(Leads()->Get<BoxTrigger>()->Holds(ItemName::Resources_Limestone));
}

// With the better one in his box he is told to make none; elsewhere a stone one is made in a minute.
TEST_F(Directions, AToolThatLiesInHisBoxIsTakenAndNotMade) {
    for (const auto& [step, better, stone] : {std::tuple(30, ItemName::Weapons_Pickaxe, "Stone pickaxe"),
                                              {12, ItemName::Weapons_Pickaxe, "Stone pickaxe"},
                                              {6, ItemName::Weapons_Axe, "Stone axe"}}) {
        SCOPED_TRACE(step);
        // Each round starts with an empty bag, since the round before ends with the better tool in
        // it.
        InventoryManager::RemoveAllItemsInventory();
        for (const auto& [item, count] :
             {std::pair{ItemName::Resources_Limestone, 13u}, {ItemName::Resources_PineLogs, 20u}})
            InventoryManager::AddItem(NewItem(item, count));
        Device::Save();
        Told(step);
        // Things that can be picked up by hand are switched off. Otherwise he could gather without
        // a tool, and no tool would be asked for.
        for (const PickUpObject* thing : rt::FindAll<PickUpObject>())
            thing->object->SetActive(false);
        BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
        woodpile.firstCheck = false;
        woodpile.SetItems({});
        Play(1.2f);
        EXPECT_NE(NextGoal::Now().text.find(stone), std::string::npos) << NextGoal::Now().text;
        // The better tool replaces the stone one in the plan as soon as it lies in the woodpile.
        // The text stops naming the stone tool and the star moves to the box.
        woodpile.SetItems({NewItem(better, 1)});
        Play(1.2f);
        EXPECT_EQ(NextGoal::Now().text.find(stone), std::string::npos) << NextGoal::Now().text;
        EXPECT_EQ(Leads(), woodpile.object) << NextGoal::Now().text;
        InventoryManager::AddItem(better);
        Play(1.2f);
        // With the tool in hand the detour is over: the star stands over something to chop or
        // mine.
        EXPECT_TRUE(Leads() && Leads()->Get<ResourceNode>()) << NextGoal::Now().text;
    }
}

TEST_F(Directions, WhatHeMakesForHisHomeOnTheMapLeadsHimThere) {
    GameManager::Instance->SaveLVL(5, false);
    Told(28);
    Device::Save();
    Start("Locations");
    Play(1.2f);
    // Adding the bench to the bag is one thing, telling the story that it was made another. The
    // test does both by hand, as no crafting window is used on the map.
    InventoryManager::AddItem(ItemName::Furniture_CarpentryTable);
    Story().MiaQuestCraftPickupFinish(ItemName::Furniture_CarpentryTable);
    Play(5);
    EXPECT_EQ(NextGoal::Now().text, "Build > furniture: place the Carpenter's bench");
    ASSERT_FALSE(RunningQuests().empty());
    EXPECT_EQ(RunningQuests().front().location.scene, "Level01");
    // No second place may be offered beside his home, or the map could lead him elsewhere with the
    // bench in his bag.
    EXPECT_TRUE(RunningQuests().front().alsoAt.empty());
}

TEST_F(Directions, WhoStandsInTheWoodsIsLedToHisLandBeforeHeBuilds) {
    // Forty logs are more than the 33 that the hut takes, so gathering is done and building is the
    // open task.
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 40));
    Device::Save();
    Told(13);
    const auto goTo = [this](rt::Vec3 place) {
        // Warp needs a walkable point. The search reaches 4 around the place and its result is
        // used unchecked, so places passed in have to lie near walkable ground.
        Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(place, 4));
        Play(1.2f);
    };
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "Build");
    // This point lies off his land. The build button would be of no use there, so the star has to
    // lead him back first.
    goTo({-34, 0, 0});
    ASSERT_TRUE(Leads());
    EXPECT_NE(Leads()->Name(), "Build");
    CameraController& camera = *CameraController::Instance;
    camera.SetBuildingMode(true);
    // Taking the offset from the camera's position gives the point on the ground that it looks at.
    // That point, not the camera, has to be on his land.
    EXPECT_TRUE(BuildingAssistant::Instance->IsOnLand(camera.object->transform.Position() - camera.offset))
        << "who presses it all the same sees his land";
    camera.SetNormalMode();
    // The target is read before the warp moves him, so he lands where the star stood. There the
    // button is pointed at again.
    goTo(Leads()->transform.Position());
    EXPECT_EQ(Leads()->Name(), "Build");
}

static void HaveAllForAGasCutterButCharcoal() {
    // The level is raised first, and the goods are everything for the cutter but charcoal. Logs
    // are left to the callers, because how many he has decides what they test. Callers also save
    // for themselves.
    GameManager::Instance->SaveLVL(10, false);
    for (const auto& [item, count] : {std::pair{ItemName::Resources_MetalPipe, 3u},
                                      {ItemName::Resources_CanisterWithGasoline, 1u},
                                      {ItemName::Resources_RubberParts, 4u},
                                      {ItemName::Resources_DenseFabric, 2u},
                                      {ItemName::Resources_ScrapMetal, 2u}})
        InventoryManager::AddItem(NewItem(item, count));
}

TEST_F(Directions, ASpareFireNeedNotBePlacedWhileOneBurnsAtHome) {
    HaveAllForAGasCutterButCharcoal();
    for (const auto& [item, count] :
         {std::pair{ItemName::Furniture_Bonfire, 1u}, {ItemName::Resources_PineLogs, 20u}})
        InventoryManager::AddItem(NewItem(item, count));
    Device::Save();
    Told(57);
    // The second save keeps the told step as well, since both rounds below start their scene anew.
    Device::Save();
    for (const char* scene : {"Level01", "Locations"}) {
        Start(scene);
        Play(1.2f);
        // A fire in his bag could be read as one to be placed. The expected end names the charcoal
        // at once, at home and on the map, because one stands there already.
        EXPECT_TRUE(NextGoal::Now().text.ends_with("a gas cutter. Campfire: first make Charcoal\u00a06"))
            << scene << ": " << NextGoal::Now().text;
    }
}

TEST_F(Directions, WhatGrowsInHisGardenDrawsNobodyFromTheFire) {
    HaveAllForAGasCutterButCharcoal();
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 4));
    Device::Save();
    Told(57);
    const auto station = [](const char* name) {
        const auto all = rt::FindAll<CraftingLayout>();
        // The result is dereferenced unchecked, so a station with this name has to be in the
        // scene.
        return *std::ranges::find(all, name, &CraftingLayout::_uniqueName);
    };
    CraftingLayout& garden = *station("Home garden 1");
    garden.Use();
    garden.Materials().SetItem(0, NewItem(ItemName::Resources_YuccaSeeds, 5));
    // Time passes while the garden is still open, so that the growing has begun when he leaves it.
    // The assertion below makes sure of it, as an idle garden would prove nothing.
    Play(1.2f);
    garden.UnUse();
    ASSERT_TRUE(garden.isCrafting());
    CraftingLayout& fire = *station("Home bonfire 1");
    // Five logs here and four in his bag are the nine that 6 charcoal take. He is then put beside
    // the garden, so a star over the fire is due to its logs and not to the distance.
    fire.Materials().SetItem(0, NewItem(ItemName::Resources_PineLogs, 5));
    Hero().object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(garden.object->transform.Position(), 3));
    Play(1.2f);
    EXPECT_TRUE(NextGoal::Now().text.ends_with(". Campfire: first make Charcoal\u00a06"))
        << NextGoal::Now().text;
    EXPECT_EQ(Leads(), fire.object);
}

TEST_F(Directions, WhatAFireHasMadeCountsThoughNobodyHasOpenedItSince) {
    HaveAllForAGasCutterButCharcoal();
    Device::Save();
    Told(57); // a gas cutter
    const auto says = [](const char* text) {
        EXPECT_TRUE(NextGoal::Now().text.ends_with(text)) << NextGoal::Now().text;
    };
    // He has no logs yet, so all nine for the 6 charcoal are to be fetched at home.
    says(". Campfire: first make Charcoal\u00a06. Fetch at home: Pine logs\u00a09"); // no box
                                                                                     // holds it
    const auto fire = [] {
        // The fire is looked up anew at each call. Starting a scene replaces its objects, so a
        // pointer kept from before the map would no longer be valid.
        const auto stations = rt::FindAll<CraftingLayout>();
        return *std::ranges::find(stations, "Home bonfire 1", &CraftingLayout::_uniqueName);
    };
    fire()->Use();
    // Two slots hold 8 and 4 logs, 12 together, which is more than the nine needed. The task then
    // drops the fetching of logs.
    fire()->Materials().SetItem(0, NewItem(ItemName::Resources_PineLogs, 8));
    fire()->Materials().SetItem(1, NewItem(ItemName::Resources_PineLogs, 4));
    Play(1.2f);
    fire()->UnUse();
    says(". Campfire: first make Charcoal\u00a06");
    EXPECT_EQ(Leads(), fire()->object);
    Device::Save();
    Start("Locations");
    // On the map the charcoal counts as his although the clock hasn't been moved yet; he is told
    // to fetch it, not to make it.
    says(". Fetch at home: Charcoal\u00a0"
         "6");
    // Ten minutes pass while he is away, enough for the charcoal to be done before he comes home.
    rt::TrustedClock::Advance(600);
    Start("Level01");
    Play(1.2f);
    says(". Fetch at home: Charcoal\u00a0"
         "6");
    EXPECT_EQ(Leads(), fire()->object);
    // The charcoal isn't among the results yet, so the goal must work it out from the logs and the
    // time passed. A check of the results alone would send him to make it again.
    EXPECT_TRUE(fire()->Results().isEmpty()) << "till he opens it";
}

TEST_F(Directions, WhoGatheredAllButWhatLiesAtHomeIsNotToldThatHeHasAll) {
    Told(13);
    const rt::Object& told = *rt::FindObject("Hud")->FindPath("Hints/Stopped");
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>(); // 20 of the 33 that a hut takes
    // A hut takes 33 logs. Twenty lie in the woodpile and 12 are in his bag, so one is left to
    // gather before he stops with 13.
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 12));
    Play(1.2f);
    Hero().Auto();
    // He gathers by himself until he stops of his own accord. The limit of 60 seconds keeps a hero
    // who never stops from hanging the test.
    for (int i = 0; i < 60 && Hero().AutoPlay().AutoFlag(); ++i)
        Play(1);
    EXPECT_TRUE(NextGoal::Now().text.ends_with(". Fetch at home: Pine logs\u00a020")) << NextGoal::Now().text;
    EXPECT_TRUE(told.Active());
    EXPECT_EQ(told.GetInChildren<rt::Text>()->text, "Enough gathered. For the rest, see the task");
    // The woodpile's 20 move into his bag, which makes it 33. Now nothing is left to fetch, and
    // the hint has to go within a tenth of a second.
    woodpile.SetItems({});
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 20));
    Play(0.1f);
    EXPECT_FALSE(told.Active());
}

// The ore of the far cliffs takes a pickaxe. Logs lie at home, and here as long as he hasn't picked them up.
TEST_F(Directions, WhatLiesAtHomeForAToolIsGatheredHereOrHeIsSentHomeForIt) {
    rt::FindObject("Woodpile")->Get<BoxTrigger>()->firstCheck = false;
    Told(31);
    Device::Save();
    Start("Level03", DifficultyType::Easy);
    // Limestone for the pickaxe is in his bag and logs are not, so wood is the one thing that
    // decides where he goes.
    InventoryManager::AddItem(NewItem(ItemName::Resources_Limestone, 5));
    // The boxes of this place are emptied, so that the logs on the ground are the only ones to be
    // found here.
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>()) {
        box->SetItems({});
        box->firstCheck = false;
    }
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<PineLogPickUpObject>()) << Leads()->Name() << ": " << NextGoal::Now().text;
    // Without logs on the ground this place has none left to offer. The star turns to the exit and
    // the goal to his home.
    for (const PineLogPickUpObject* log : rt::FindAll<PineLogPickUpObject>())
        log->object->SetActive(false);
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_TRUE(Leads()->Get<LocationExit>()) << Leads()->Name();
    EXPECT_EQ(NextGoal::Now().place.scene, "Level01") << NextGoal::Now().text;
    // The stored place is set to the cliffs, so the map is opened as by someone who has just left
    // them. It must still send him home for the logs.
    kLocName.Set("FarCliffs");
    Device::Save();
    Start("Locations");
    EXPECT_EQ(NextGoal::Now().place.scene, "Level01") << NextGoal::Now().text;
    Start("Level01");
    Play(1.2f);
    ASSERT_TRUE(Leads());
    EXPECT_EQ(Leads()->Name(), "Woodpile") << NextGoal::Now().text;
}

// He could mend the old furnace as well: at home he was sent for ore, and on the map back for his own.
TEST_F(Directions, AFurnaceInHisBoxIsFetchedFirstAtHomeAsOnTheMap) {
    BuildHut(*this, "Furniture_Box");
    const auto boxes = rt::FindAll<BoxTrigger>();
    BoxTrigger& his = **std::ranges::find_if(
        boxes, [](const BoxTrigger* box) { return box->object->Get<BuildingController>() != nullptr; });
    his.firstCheck = false;
    // Beside the furnace lie limestone and scrap metal, with which the old one could be mended.
    // Both ways are open, and the finished furnace has to be preferred.
    his.SetItems({NewItem(ItemName::Furniture_MeltingPlant), NewItem(ItemName::Resources_Limestone, 10),
                  NewItem(ItemName::Resources_ScrapMetal, 5)});
    Device::Save();
    Told(31);
    const std::string fetches = "Fetch my things: Melting furnace\u00a01";
    EXPECT_EQ(NextGoal::Now().text, fetches);
    ASSERT_TRUE(Leads() && Leads()->Get<BoxTrigger>());
    Start("Locations");
    // The same string is compared in both scenes. If home and map weighed the two ways
    // differently, he would be sent back and forth between them.
    EXPECT_EQ(NextGoal::Now().text, fetches);
}

TEST_F(Directions, TheBuildingWindowOpensWhereTheTasksThingIs) {
    // The window is opened, its page read and the window closed again, so each call sees a fresh
    // opening and not the page left by the one before.
    const auto opensOn = [] {
        rt::FindFirst<UIController>()->EnterBuildingMode();
        const auto page = BuildingAssistant::Instance->currentBuildingType;
        BuildingAssistant::Instance->HideBuildingMode();
        return page;
    };
    using enum BuildingInventoryType::BuildingInventoryTypes;
    Told(13);
    EXPECT_EQ(opensOn(), Building);
    InventoryManager::AddItem(ItemName::Furniture_Bonfire);
    // He carries a fire that could be placed, but the step is about the hut. The task decides on
    // the page, not the contents of the bag.
    EXPECT_EQ(opensOn(), Building) << "first the hut";
    // The fire is taken away again, so that the next step starts with nothing to place and opens
    // on the page for building.
    InventoryManager::RemoveItem(ItemName::Furniture_Bonfire, 1);
    Told(31);
    EXPECT_EQ(opensOn(), Building) << "he has nothing to place";
    InventoryManager::AddItem(ItemName::Furniture_MeltingPlant);
    // The goal has to notice the furnace first, since the page follows from the task and not from
    // the bag.
    Play(1.2f);
    EXPECT_EQ(NextGoal::Now().text, "Build > furniture: place the Melting furnace");
    EXPECT_EQ(opensOn(), Furniture);
}
