/*
 * Runs crafting stations through Workshop, which fills cells, lets time pass and can be restarted.
 * Materials and results are compared as short strings, one entry a cell, with a dash for an empty
 * one. Typically a test opens the station with Use, puts things in, waits or moves the trusted
 * clock, and then looks at the results, the counter or the gold. Restart stands for a killed
 * program, so whatever is checked after it has to come from storage. The tests of recipes do
 * without a station and give a bare grid, sized for each category, to the functions that match
 * layouts.
 */
#include "core/game_dates.hpp"
#include "core/player_state.hpp"
#include "crafting/workshop.hpp"

#include "core/player_prefs_extend.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_effect.hpp"
#include "inventory/item_collection_slot.hpp"
#include "items/grid_recipes.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/putting_allowed.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <map>

using namespace game;
using enum ItemName;

TEST(Station, WorksBatchAfterBatch) {
    Workshop shop("Stations/Bonfire");
    shop.station->Use();
    shop.Put(0, Food_Meat, 2);
    shop.Wait(2);
    EXPECT_FALSE(shop.station->isCrafting()); // no fuel yet
    shop.Put(1, Resources_OakLogs, 3);        // any will do
    shop.Wait(61);
    // One batch of about a minute has used one meat and one log. The second log burns with the
    // second batch, and the third is left over for want of meat.
    EXPECT_EQ(shop.Materials(), "1 2 - -");
    EXPECT_EQ(shop.Results(), "1");
    shop.station->UnUse(); // it goes on alone
    shop.Wait(62);
    EXPECT_EQ(shop.Materials(), "- 1 - -");
    EXPECT_EQ(shop.Results(), "2");
    EXPECT_FALSE(shop.station->isCrafting());
    // Nobody may put fuel among the results. Either a refused swap or a closed collection will do,
    // and the check fails only if both let it through.
    EXPECT_FALSE(shop.station->Results().SwapOrMerge(0, shop.station->Materials(), 1) &&
                 shop.station->Results().canPutItemsInCollection);
}

TEST(Station, TheSkinDryerShowsWhatItMakes) {
    Workshop shop("Stations/SkinDryer");
    shop.station->Use();
    // Waits a second so that the station can bring its looks up to date, then joins the names of
    // the parts that are showing. Both at once would give LeatherFabric, which no check accepts.
    const auto hangs = [&] {
        shop.Wait(1);
        std::string shown;
        for (const char* part : {"Leather", "Fabric"})
            shown += shop.station->object->FindPath(part)->Active() ? part : "";
        return shown;
    };
    EXPECT_EQ(hangs(), "");
    shop.Put(0, Resources_AnimalSkin, 1);
    EXPECT_EQ(hangs(), "Leather");
    shop.Wait(310);
    shop.Put(0, Resources_Fur, 2);
    EXPECT_EQ(hangs(), "Leather") << "until it is taken out";
    // Only taking the leather out lets the fur show, although it has been in the dryer for a
    // second already.
    InventoryManager::AddItem(shop.station->Results()[0]);
    EXPECT_EQ(hangs(), "Fabric");
    Device::Save();
    shop.Restart();
    EXPECT_EQ(hangs(), "Fabric") << "before anybody opens it";
}

// Killed, it catches up when it is opened the next time, with all that the time and the materials allow.
TEST(Station, CatchesUp) {
    struct Case {
        std::uint32_t logs;
        int away;
        const char *materials, *results;
        float left; // seconds of the running batch; 0: idle
    };
    // With 5 logs, 75 seconds are two boards and half of a third, so 15 are left, and the log of
    // the running batch still lies in its cell. With 2 logs it stops after 60, however long he is
    // away. A year with 20 logs gives 20 boards and no more. A clock set back by 90,000 seconds
    // gives nothing and takes nothing: the batch still has its 30.
    for (const Case& c :
         {Case{5, 75, "3", "2", 15}, Case{2, 75, "-", "2", 0}, Case{2, 1'000'000, "-", "2", 0},
          Case{20, 31'536'000, "-", "20", 0}, Case{5, -90'000, "5", "-", 30}}) {
        Workshop shop; // 30 s a board
        shop.station->Use();
        shop.Put(0, Resources_PineLogs, c.logs);
        // Frames without length: the batch begins, but none of its 30 seconds pass before the
        // save.
        shop.world->Frame(0);
        shop.world->Frame(0);
        EXPECT_TRUE(shop.station->isCrafting());
        Device::Save();
        shop.Restart();
        rt::TrustedClock::Advance(c.away);
        shop.world->Frame(0);
        EXPECT_EQ(shop.Results(), "-") << "nobody has opened it";
        shop.station->Use();
        EXPECT_EQ(shop.Materials(), c.materials) << c.away;
        EXPECT_EQ(shop.Results(), c.results) << c.away;
        EXPECT_EQ(shop.station->isCrafting(), c.left > 0);
        EXPECT_NEAR(shop.station->counter(), c.left, 1);
    }
}

TEST(Station, SaysWhatItLacks) {
    Workshop shop("Stations/Bonfire");
    shop.station->Use();
    // Waits first, so that the message belongs to what was put in last.
    const auto told = [&] {
        shop.Wait(1);
        return CraftingWindowLayout::Instance->message->text;
    };
    shop.Put(1, Resources_PineLogs, 5);
    EXPECT_EQ(told(), "The fuel is in: add a material");
    shop.Put(0, Food_Eggs, 1);
    // The recipe wants two eggs, and the message counts what is there against that.
    EXPECT_NE(told().find(": 1/2"), std::string::npos) << told();
}

// In either language; on one line all that burns in a furnace was too small to read.
TEST(Station, NamesItsFuelInLettersThatCanBeRead) {
    for (const char* language : {"en", "ru"}) {
        Workshop shop("Stations/MeltingPlant");
        rt::Locale::SetLanguage(language);
        shop.station->Use();
        // Ore without fuel, which makes the station say what it burns.
        shop.Put(0, Resources_IronOre, 2);
        shop.Wait(1);
        const rt::Text& said = *CraftingWindowLayout::Instance->message;
        // The comma shows that several fuels are listed. With a single name the check of the size
        // would prove little.
        EXPECT_NE(said.text.find(','), std::string::npos) << said.text;
        const rt::Vec2 room = said.object->Get<rt::UiRect>()->Size();
        // Lays the text out in the rectangle it really has. It must not be taller than that, nor
        // get there by letters smaller than 10.
        const auto drawn = said.LayoutIn(room);
        EXPECT_LE(drawn->size.y, room.y) << said.text;
        EXPECT_GE(drawn->styles.front().size, 10) << said.text;
    }
    // The language is shared by the whole program, so it is put back for the tests that follow.
    rt::Locale::SetLanguage("en");
}

TEST(Station, GivesNothingForNothing) {
    Workshop shop("Stations/Bonfire");
    shop.station->Use();
    shop.Put(0, Resources_PineLogs, 2);
    shop.Put(1, Resources_PineLogs, 1);
    shop.Wait(2);
    ASSERT_TRUE(shop.station->isCrafting());
    // The recipe needs two logs as material. Before there were 2 and 1, afterwards 1 and 2: the
    // sum is still 3, so a station that only counted logs would go on and make something.
    shop.station->Materials().TakeFrom(0,
                                       1); // from cell to cell: as many as before, but not where they belong
    shop.Put(1, Resources_PineLogs, 2);
    shop.Wait(200);
    EXPECT_EQ(shop.Materials(), "1 2 - -");
    EXPECT_EQ(shop.Results(), "-");
}

TEST(Station, WaitsForRoom) {
    Workshop shop;
    shop.station->Use();
    shop.Put(0, Resources_PineLogs, 20);
    {
        // The results take nothing from outside, so they are opened for as long as this block
        // lasts. The last line of the test checks that they are closed again.
        const PuttingAllowed allowed(shop.station->Results());
        shop.station->Results().AddItem(Some(Resources_PineBoard, 19));
    }
    // Time enough for three boards, but the stack of 19 has room for one. The station must then
    // stop without using up another log, which leaves 19 of 20.
    shop.Wait(100);
    EXPECT_EQ(shop.Materials(), "19");
    EXPECT_EQ(shop.Results(), "20");
    InventoryManager::AddItem(shop.station->Results()[0]);
    shop.Wait(32);
    EXPECT_EQ(shop.Results(), "1");
    EXPECT_FALSE(shop.station->Results().canPutItemsInCollection);
}

TEST(Station, SpeedsUpForGold) {
    // The rows stand on both sides of the steps. For a duration of 400, 30 seconds cost 1 and 31
    // cost 2, and half a second still costs 1. For 4000 even the last 10 seconds cost 14, and the
    // price goes from 19 to 20 right after 3000.
    for (const auto& [duration, left, cost] :
         std::initializer_list<std::tuple<float, float, int>>{{400, 30, 1},
                                                              {400, 31, 2},
                                                              {400, 0.5f, 1},
                                                              {420, 420, 14},
                                                              {4000, 10, 14},
                                                              {4000, 481, 15},
                                                              {4000, 3000, 19},
                                                              {4000, 3001, 20}})
        EXPECT_EQ(CraftingLayout::CostSpeedUp(duration, left), cost) << duration << " " << left;

    Workshop shop;
    PlayerState::Instance->SaveGold(1);
    shop.station->Use();
    shop.Put(0, Resources_PineLogs, 3);
    shop.Wait(2);
    shop.station->SpeedUpButton();
    EXPECT_EQ(PlayerState::Instance->gold, 0);
    // Must change nothing at all: no gold below zero and no second board.
    shop.station->SpeedUpButton(); // nothing left to pay with
    EXPECT_EQ(shop.Results(), "1");
    shop.Restart(); // killed: what was paid for is there
    EXPECT_EQ(PlayerState::Instance->gold, 0);
    EXPECT_EQ(shop.Results(), "1");
    EXPECT_EQ(shop.Materials(), "2");
}

TEST(Station, AsksBeforeItTakesGold) {
    Workshop shop;
    PlayerState::Instance->SaveGold(5);
    shop.station->Use();
    shop.Put(0, Resources_PineLogs, 3);
    shop.Wait(2);
    const auto& window = *CraftingWindowLayout::Instance;
    // Clicks the real button in the window, so that the way through the question is tested and not
    // only SpeedUpButton.
    const auto press = [&](const char* button) {
        window.object->FindPath(button)->Get<rt::Button>()->Click();
    };
    press("Frame/SpeedUp");
    EXPECT_EQ(PlayerState::Instance->gold, 5);
    press("GoldQuestion/Frame/No");
    EXPECT_EQ(PlayerState::Instance->gold, 5);
    press("Frame/SpeedUp");
    press("GoldQuestion/Frame/Button");
    // 28 of 30 seconds are left, which costs 1.
    EXPECT_EQ(PlayerState::Instance->gold, 4);
    EXPECT_EQ(shop.Results(), "1");
    press("Frame/SpeedUp");
    // Leaves with the question still open. If it stayed, the next visit would begin with an old
    // question about gold.
    shop.station->UnUse();
    EXPECT_FALSE(window.object->FindPath("GoldQuestion")->Get<rt::Panel>()->shown)
        << "nor does it wait for the next visit";
}

// He lights a fire, leaves, and the program is killed: it has burnt all the same.
TEST(Station, IsKeptWhenItIsClosed) {
    // In the second round the clock is 25 hours fast when the fire is lit and is put right while
    // the program is closed, so the kept start lies in the future. The three batches need 90
    // seconds and must still be finished after 1000.
    for (const double corrected : {0, 90'000}) { // seconds by which the clock ran ahead
        Workshop shop;
        shop.station->Use();
        shop.Put(0, Resources_PineLogs, 3);
        shop.world->Frame(0);
        // Device::Save is not called here, unlike in CatchesUp, so closing the station has to be
        // enough to keep it.
        shop.station->UnUse();
        shop.world->Frame(0);
        rt::TrustedClock::Advance(-corrected);
        shop.Restart();
        rt::TrustedClock::Advance(1000);
        shop.station->Use();
        EXPECT_EQ(shop.Results(), "3") << corrected;
    }
}

// Fuel goes where any fuel does; logs that become boards are no fuel.
TEST(Station, TellsFuelFromMaterial) {
    using enum BlueprintCategory;
    // Cell 9 lies beyond the four that are tried, which means that the carpentry table has no fuel
    // cell among them.
    for (const auto& [category, fuelCell] :
         {std::pair(Bonfire, 1u), {MeltingPlant, 1u}, {ImprovedMeltingPlant, 2u}, {CarpentryTable, 9u}})
        for (std::uint32_t cell = 0; cell < 4; ++cell)
            EXPECT_EQ(
                IsFuelCell(ItemManager::database().craftingCategories[static_cast<std::size_t>(category)],
                           cell),
                cell == fuelCell)
                << rt::EnumName(category) << " " << cell;
    const std::string burns =
        FuelNames(ItemManager::database()
                      .craftingCategories[static_cast<std::size_t>(BlueprintCategory::MeltingPlant)]);
    EXPECT_TRUE(burns.starts_with("Pine logs, Charcoal")) << burns;
}

// Two that want the same things in the same cells: the second would never be made.
TEST(Station, MakesWhatTheRecipeSays) {
    Household home;
    ItemCollectionBase& grid = rt::Create("Grid").Add<ItemCollectionBase>();
    for (const CraftingCategory& category : ItemManager::database().craftingCategories) {
        // A category without a station template cannot be opened this way and is passed over.
        if (!rt::TemplateExists("Stations/" + category.name))
            continue;
        grid.Clear();
        grid.Resize(static_cast<std::uint32_t>(category.rows * category.cols));
        for (const CraftingBlueprint& recipe : category.blueprints) {
            grid.Clear();
            for (const NeededCell& needed : NeededCells(recipe.blueprintLayouts.at(0)))
                grid.SetItem(needed.cell, Some(needed.item, needed.amount));
            // Compared by address, so the very same recipe must be found. Of two with equal needs,
            // at least one would fail here.
            EXPECT_EQ(GetBlueprintFromCurrentLayout(grid, category), &recipe)
                << category.name << " " << recipe._ID;
        }
    }
}

// Whatever he taps first, in one stack or in two; a fuel that is a material too comes with the rest of it.
TEST(Station, LaysWhatIsTappedInWhereTheRecipeWantsIt) {
    Household home;
    ItemCollectionBase& grid = rt::Create("Grid").Add<ItemCollectionBase>();
    // Sends each stack through the first cell of the bag, as a tap would. Gives the id of the
    // recipe that comes of it, or 0 if none fits or if it fits without enough in the cells.
    const auto makes = [&](const CraftingCategory& category, const std::vector<ItemAmountRow>& stacks) {
        grid.Clear();
        for (const ItemAmountRow& stack : stacks) {
            home.bag->SetItem(0, Some(stack.item, stack.amount));
            PutIn(grid, category, (*home.bag)[0]);
        }
        const CraftingBlueprint* made = GetBlueprintFromCurrentLayout(grid, category);
        return made && SuppliedLayout(grid, *made) ? made->_ID : 0;
    };
    int tried = 0;
    for (const CraftingCategory& category : ItemManager::database().craftingCategories) {
        if (!rt::TemplateExists("Stations/" + category.name))
            continue;
        grid.Clear();
        grid.Resize(static_cast<std::uint32_t>(category.rows * category.cols));
        for (const CraftingBlueprint& recipe : category.blueprints)
            for (const CraftingBlueprintLayout& layout : recipe.blueprintLayouts) {
                // Adds up by item over all cells, so a log wanted as material and again as fuel
                // becomes one stack, and PutIn has to divide it.
                std::map<ItemName, std::uint32_t> needed;
                for (const NeededCell& cell : NeededCells(layout))
                    needed[cell.item] += cell.amount;
                std::vector<ItemAmountRow> whole, halves;
                for (const auto& [item, amount] : needed) {
                    whole.push_back({item, amount});
                    // The larger half goes first: 5 becomes 3 and 2. A single piece cannot be
                    // divided, so the empty half is not added.
                    halves.push_back({item, amount - amount / 2});
                    if (amount > 1)
                        halves.push_back({item, amount / 2});
                }
                // Tries every turn of the stacks and then every turn of the reversed row. With
                // three stacks those are all six orders, with more only some of them.
                for (std::vector<ItemAmountRow> stacks : {whole, halves})
                    for (std::size_t order = 0; order < 2 * stacks.size(); ++order, ++tried) {
                        EXPECT_EQ(makes(category, stacks), recipe._ID) << category.name << " " << order;
                        std::ranges::rotate(stacks, stacks.begin() + 1);
                        if (order + 1 == stacks.size())
                            std::ranges::reverse(stacks);
                    }
            }
    }
    // Makes sure that the loops really had recipes to try.
    EXPECT_GT(tried, 1000);
}

// More forgings would do for steel too, but he is making pipes.
TEST(Station, GoesOnWithWhatItMakes) {
    Workshop shop("Stations/Smithy");
    shop.station->Use();
    auto& slot = rt::Create("Slot").Add<ItemCollectionSlot>();
    slot.itemCollection = shop.bag;
    // Puts the stack into the bag and taps it there, so the slot has to find the open station and
    // decide what it takes.
    const auto tapIn = [&](ItemName item, std::uint32_t amount) {
        shop.bag->SetItem(0, Some(item, amount));
        slot.TriggerUse();
    };
    tapIn(Resources_Charcoal, 5);
    tapIn(Resources_IronForging, 1);
    shop.Wait(100);
    ASSERT_TRUE(shop.station->isCrafting());
    const float left = shop.station->counter();
    for (const ItemName more : {Resources_IronForging, Resources_Charcoal}) {
        tapIn(more, 5);
        shop.Wait(1);
    }
    // Two waits of a second and nothing else: had the added material chosen another recipe or
    // begun the batch anew, the counter would not be just 2 lower.
    EXPECT_NEAR(shop.station->counter(), left - 2, 0.1f);
    shop.Wait(20);
    EXPECT_EQ(shop.Results(), "2");
    EXPECT_EQ(shop.station->Results()[0]->ID(), Resources_MetalPipe);

    shop.station->Materials().Clear();
    tapIn(Resources_PineLogs, 10);
    tapIn(Resources_IronForging, 1);
    shop.Wait(5);
    ASSERT_TRUE(shop.station->isCrafting());
    // The forging is already in use for pipes over a wood fire. Charcoal must stay in the bag, or
    // the running batch would lose its recipe.
    tapIn(Resources_Charcoal, 5); // for steel, which lacks another forging
    shop.Wait(1);
    EXPECT_TRUE(shop.station->isCrafting());
    EXPECT_EQ(shop.station->Materials().GetItemCount(Resources_Charcoal), 0u);

    tapIn(Resources_SteelIngot, 2); // no pipes come of these
    EXPECT_EQ(shop.station->Materials().GetItemCount(Resources_SteelIngot), 0u);
}

// Whoever passes by sees how far it is, without anybody opening it.
TEST(Station, LooksAsFarAsItIs) {
    // Begun at 1000 with 100 a batch, five materials and one taken each time. At 1250 two are ripe
    // and the third is growing, which ends at 2000 with all five long done.
    const CraftingEffectState state{1000, 100, {{4, 5, 1, 10}}, {{11, 0, 1, 20}}};
    EXPECT_TRUE(state.IsCrafting(1250));
    EXPECT_FALSE(state.IsFinished(1250));
    EXPECT_EQ(state.Ripe(1250), 2u);
    EXPECT_EQ(state.Growing(1250), 3u);
    EXPECT_FALSE(state.IsCrafting(2000));
    EXPECT_TRUE(state.IsFinished(2000));
    // Enough material, but the results already hold 20 of 20, so nothing is being made and the
    // state counts as finished from the start.
    const CraftingEffectState full{1000, 100, {{4, 5, 1, 10}}, {{11, 20, 1, 20}}};
    EXPECT_FALSE(full.IsCrafting(1000));
    EXPECT_TRUE(full.IsFinished(1000));
    // A batch that takes 0 and gives 0 must not count as work.
    const CraftingEffectState damaged{1000, 100, {{4, 5, 0, 10}}, {{11, 0, 0, 20}}};
    EXPECT_FALSE(damaged.IsCrafting(1100));

    {
        Workshop pile("Stations/Bonfire"); // the same logs as material and as fuel, in a cell each
        pile.station->Use();
        pile.Put(0, Resources_PineLogs, 4);
        pile.Put(1, Resources_PineLogs, 9);
        pile.Wait(1);
        // Four logs at two a batch make 2. The nine in the fuel cell must not be added, although
        // they are the same item.
        EXPECT_EQ(pile.station->object->Get<CraftingEffect>()->State()->Possible(), 2u);
    }

    {
        Workshop pump("Stations/OilRig"); // takes nothing
        auto& bench = *pump.station->object->Get<CraftObject>();
        // Broken first, to show that a station which needs no material still makes nothing until
        // it is repaired.
        bench.Restore(false, true);
        EXPECT_EQ(pump.station->MakesUnseen().coming, 0u) << "it is broken";
        bench.Repaired();
        pump.station->Use();
        pump.Wait(1);
        // Emptying the results must not end the work, as there is no material whose absence could
        // stop it.
        pump.station->Results().Clear();
        pump.Wait(1);
        EXPECT_TRUE(pump.station->object->Get<CraftingEffect>()->IsCrafting()) << "also once it is emptied";
        EXPECT_GT(pump.station->MakesUnseen().coming, 0u);
    }

    Workshop shop;
    shop.station->Use();
    shop.Put(0, Resources_PineLogs, 5);
    shop.Wait(2);
    Device::Save();
    shop.Restart();
    // 65 seconds at 30 a board are two ripe ones. Use is not called after the restart, so the
    // number comes from the kept state alone.
    rt::TrustedClock::Advance(65);
    const auto& kept = shop.station->object->Get<CraftingEffect>()->State();
    ASSERT_TRUE(kept);
    EXPECT_EQ(kept->Ripe(GameDates::CurrentDate()), 2u);
    // Writing an empty state must read back as none, and without an entry in the log. The broken
    // text below must read as none as well.
    CraftingEffectState::Write("Station 1", {});
    EXPECT_FALSE(CraftingEffectState::Read("Station 1"));
    EXPECT_FALSE(shop.device.Logged("CraftingEffect")) << "an emptied station is no fault";
    PlayerPrefsExtend::SetString("CraftingEffect_Station 1", "<broken");
    EXPECT_FALSE(CraftingEffectState::Read("Station 1"));
}
