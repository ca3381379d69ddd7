// The whole story with things won by the ways that a player has, and how many minutes each step takes him.
// Then what is left for him after her last word: the neighbours, the quartermaster, the motorcycle.
#include "app/earning_player.hpp"
#include "building/anothers_wall_object.hpp"
#include "building/building_assistant.hpp"
#include "building/mechanism.hpp"
#include "building/placement.hpp"
#include "characters/damage_info.hpp"
#include "core/move_hero.hpp"
#include "core/player_state.hpp"
#include "core/shops_state.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "crafting/item_crafted.hpp"
#include "crafting/transport_trigger.hpp"
#include "crafting/transport_ui.hpp"
#include "hud/building/ui_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/generator_selection.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/mining_object.hpp"
#include "locations/pine_tree_object.hpp"
#include "quests/errands/quest.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/sight.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/world.hpp"
#include "trade/barter.hpp"
#include "trade/deal.hpp"
#include "trade/reputation_shop.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/threat/raid_threat.hpp"
#include "worldmap/travel/traveller.hpp"

using namespace game;

namespace {

// Plays the story with a player who has to earn what a step asks for, and keeps the time it costs.
// PlayStep hands the current quest to Earn, which picks a way by the quest's type. Spend books
// seconds under a heading. Where the deed itself isn't played out, Earn has him pay in items or
// time and lets WholeStory::Do close the step.
struct WholeGame : EarningPlayer {
    std::map<int, double> minutes;

    void SetUp() override {
        // Seeded before the base sets up, since the first world may already draw numbers while it
        // starts, and the minutes would then differ from run to run.
        rt::Random::Seed(2);
        EarningPlayer::SetUp();
    }

    // Both have to hold, for the index may be the step's before he has agreed to it. Loops poll
    // this to stop as soon as the step is won, because further work would cost time for nothing.
    bool Asks(int step) {
        return Index() == step && Story().GetCurrentQuestStatus(MiaQuestStatus::Agree) >= 0;
    }
    // A tap is booked as half of kReads, so the cap of 60 taps is enough for 30 messages and ends
    // the loop if she doesn't stop.
    void Hear() {
        Play(0.1f);
        for (int i = 0; i < 60 && Speaks(); ++i) {
            Tap();
            Spend("reading", kReads / 2); // the second tap closes it
        }
    }
    // The lambda ends the fight once the step is won, and three seconds follow for the story to
    // catch up. If it still asks, he goes elsewhere and comes back; at Home he just tries again.
    // After 12 rounds it gives up silently, and PlayStep's ASSERT notices.
    void Hunt(int step, const std::string& kind) {
        for (int i = 0; i < 12 && Asks(step); ++i) {
            Clear(kind, [&] { return !Asks(step); });
            Play(3);
            if (!Asks(step) || here == "Home")
                continue;
            const std::string ground = here; // others have come when he has been elsewhere
            GoTo(ground == "Pinery" ? "FarCliffs" : "Pinery");
            GoTo(ground);
        }
    }
    // Null both for a thing whose object is gone and for one without a box, so callers need a
    // single test.
    static BoxTrigger* BoxOf(const Thing& thing) {
        return thing.object ? thing.object->object->Get<BoxTrigger>() : nullptr;
    }
    // Fails if the place has too few boxes: with count 2 and one box, count ends at 1. With three
    // boxes the third stays shut.
    void LookInto(int count) {
        for (Thing& thing : ThingsHere())
            if (count > 0 && BoxOf(thing)) {
                Take(thing);
                --count;
            }
        EXPECT_EQ(count, 0);
    }
    // Rows for the same item are added up, so 2 and 3 of it give one entry of 5.
    static std::map<ItemName, int> NeedsOf(const CraftingBlueprint& recipe) {
        std::map<ItemName, int> needs;
        for (const ItemAmountRow& row : recipe.requiredItems)
            needs[row.item] += static_cast<int>(row.amount);
        return needs;
    }
    // The number must be the _ID of a recipe in the Repair category, since the search result is
    // dereferenced without a test for the end.
    static std::map<ItemName, int> PartsFor(int repair) {
        return NeedsOf(*std::ranges::find(InventoryManager::GetBlueprints(BlueprintCategory::Repair), repair,
                                          &CraftingBlueprint::_ID));
    }
    // One errand from start to end: accept it, find a piece of its item, come back and trade it. A
    // failed ASSERT leaves just this method, so the callers go on until the test's loop sees the
    // fatal failure.
    void DoAnErrand() {
        Go("Adventurer");
        Quest& quests = *Quest::Instance;
        quests.ChekQuestTask();
        const auto index = quests.Current();
        ASSERT_TRUE(index);
        quests.Accept(*index);
        // A copy, for it is still read after the travels below, when the book may have changed.
        const Task task = quests.book[*index];
        Go(task.location.scene, task.location.difficulty);
        Play(0.5f);
        wanted = {{task.item.index, 1}};
        for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
            if (box->Holds(task.item.index)) { // arrows mark it
                WalkTo(box->object->transform.Position());
                Spend("gathering", kSearch);
                TakeFrom(*box);
                break;
            }
        EXPECT_GE(InventoryManager::GetItemCount(task.item.index), 1u) << rt::EnumName(task.item.index);
        Go("Adventurer");
        wanted[ItemName::Resources_WeaponsBox2] = 1; // worth whatever else he carries
        MakeRoomFor(*NewItem(ItemName::Resources_WeaponsBox2));
        EXPECT_TRUE(Deal::Today("Quest").Trade());
    }
    void Trade() {
        Go("Trader");
        // Looked at first to learn the price. After the goods are brought the deal is asked for
        // anew, so the trade doesn't rest on this older copy.
        const Deal deal = Deal::Today("Trader");
        ASSERT_TRUE(deal.offer);
        Bring(NeedsOf(*deal.offer), "Trader");
        EXPECT_TRUE(Deal::Today("Trader").Trade());
    }
    // He takes the tasks on, gathers goods for them together, works through them by number and
    // then agrees to the raid. A task still running after its turn is reported by type and item.
    void DoTasksOfRaiders() {
        TalkToTheBoss();
        RaiderDialog::Instance->Ok();
        std::map<ItemName, int> things; // that they want brought: he looks for all of them at once
        for (const Task& task : RaiderQuests::Instance->book.taskList)
            if (task.Running() && task.type == QuestType::TakeItem)
                things[task.item.index] += task.count;
        // Counts for one item have been added up, so two tasks for 5 and 3 of it send him after 8.
        Obtain(things);
        for (const int i : RaiderQuests::Instance->book.Numbers()) {
            const Task task = RaiderQuests::Instance->book[i];
            // Asks the book anew at each call, while task is a copy from before the work. A task
            // that was finished along the way is thus skipped.
            const auto runs = [&] { return RaiderQuests::Instance->book[i].status == QuestStatus::Agree; };
            if (!runs() || task.group == QuestGroup::None)
                continue;
            switch (task.type) {
            case QuestType::TakeItem:
                Bring({{task.item.index, task.count}}, "RaiderCamp");
                RaiderQuests::Instance->RaiderQuestFinish(i, true);
                break;
            case QuestType::Craft:
                // Recipes without a station are made by hand, a piece at a time from the count
                // already reached: with 1 of 3 done, n runs over 1 and 2.
                for (const Recipe& recipe : Recipes())
                    if (recipe.station == kNoItem && recipe.Makes() == task.item.index)
                        for (int n = task.countFact; n < task.count; ++n)
                            Obtain({}, &recipe, 1);
                break;
            case QuestType::CompleteQuestAdventurer:
                for (int n = 0; n < task.count; ++n)
                    DoAnErrand();
                break;
            default: { // others live in a place again when he has been elsewhere
                using enum DifficultyType;
                using Ground = std::pair<std::string, DifficultyType>;
                const std::string scene = task.location.scene;
                // Two grounds to alternate between. They may be one scene at two difficulties. For
                // the kinds not named here the first is the task's own scene and the second
                // Level02, or Level03 if the task is in Level02 already.
                const std::pair<Ground, Ground> grounds =
                    task.type == QuestType::Kill_Flush
                        ? std::pair(Ground("Level02", Hard), Ground("Level02", Medium))
                    : task.type == QuestType::Kill_Headcrab
                        ? std::pair(Ground("Level03", Hard), Ground("Level03", Medium))
                    : task.type == QuestType::Kill_Zikhtel
                        ? std::pair(Ground("Level03", Easy), Ground("Level02", Easy))
                        : std::pair(Ground(scene, task.location.difficulty),
                                    Ground(scene == "Level02" ? "Level03" : "Level02", Easy));
                // Even visits go to the first ground, odd ones to the second, and he stops as soon
                // as the task no longer runs.
                for (int n = 0; n < 12 && runs(); ++n) {
                    const auto& [ground, difficulty] = n % 2 == 0 ? grounds.first : grounds.second;
                    Go(ground, difficulty);
                    Clear();
                    Play(0.5f);
                }
            }
            }
            EXPECT_FALSE(runs()) << rt::EnumName(task.type) << " " << rt::EnumName(task.item.index);
        }
        Go("RaiderCamp");
        if (!RaiderDialog::Instance->window->shown)
            TalkToTheBoss();
        RaiderDialog::Instance->Agree();
        EXPECT_EQ(Status(), RaiderStatus::SentOut);
    }
    void Share() { // at once: their camp will be gone before he can open the safe
        Play(3);
        Hear();
        BreakIn();
        // The cap makes the worth of the handed-over lot count, not that of the whole stock: 25
        // pieces worth 4 come to 10 x 4 = 40 and lose to 3 pieces worth 20, which make 60.
        constexpr int most = 10;
        // The store must not be empty here, for the largest element is dereferenced at once.
        const ItemName share =
            std::ranges::max_element(store, {}, [most](const auto& one) {
                return Barter::WorthOf(*NewItem(one.first)) * static_cast<float>(std::min(one.second, most));
            })->first;
        Bring({{share, std::min(store[share], most)}}, "RaiderCamp");
        ShareWithThem(share);
    }
    void MakeTheLastMedicine() {
        const std::string table = "CKS_floor1"; // which he first has to find, and to mend
        Go(table);
        const auto& recipe =
            InventoryManager::GetBlueprints(BlueprintCategory::MedicalTableLaboratory).front();
        // Mending and brewing share one list, so he gathers once. An item needed 2 times for the
        // table and 3 times for the medicine is sought 5 times.
        std::map<ItemName, int> needs = PartsFor(274);
        for (const auto& [item, count] : NeedsOf(recipe))
            needs[item] += count;
        wanted = needs;
        Reckon();
        Gather();
        Bring(needs, table);
        Spend("waiting", recipe.craftingTimeDuration);
        // The table's window isn't used: the time has been booked, and the event of a finished
        // item is raised by hand with one piece of the first result.
        OnItemCrafted({{}, recipe, recipe.resultItems.front().item, 1, false});
    }

    // Brings about what a step asks for. Going to its place may already win it, so Asks is tested
    // again before the work. PlayStep may call this up to three times for one step, so a try that
    // falls short must leave him able to start over.
    void Earn(const MiaQuest& step) {
        using enum MiaQuestType;
        const QuestLocation& place = step.location;
        std::map<ItemName, int> items;
        for (const ItemMiaQuest& item : step.items)
            items[item.itemId] = item.count;
        if (!place.scene.empty())
            Go(place.scene, place.difficulty);
        // Comes before the test of Asks, since Share itself hears her out on arrival before it
        // begins.
        if (place.scene == kTipOff)
            return Share();
        if (!Asks(step.index))
            return;
        switch (step.type) {
        case None:
            for (Thing& thing : ThingsHere())
                if (const auto* box = BoxOf(thing); box && box->_uniqueName == step.addParam)
                    return Take(thing);
            return;
        case Kill_Bloodless:
        case Kill_Zikhtel:
            // A step without a place of its own may still point a way, and he hunts there; with
            // neither he starts where he stands.
            if (place.scene.empty() && !step.way.scene.empty())
                Go(step.way.scene, step.way.difficulty);
            return Hunt(step.index, step.type == Kill_Zikhtel ? "Zikhtel" : "Bloodless");
        case Kill_All:
            SearchAll(); // before the last one falls, and she thanks him
            return Clear();
        case Kill_All_floor1:
        case Kill_All_floor2:
            // The last death isn't relied on to end a floor: after the search and the fight the
            // time for doors is booked and the quest is closed by its type.
            SearchAll();
            Clear();
            Spend("doors", kDoorsOfAFloor);
            return Story().CloseQuest("", step.type);
        case Craft:
            // He makes the item if checkItems is None or he has none in store; otherwise the case
            // falls through and he fetches what he has.
            if (step.checkItems == MiaQuestCheckItems::None || store[items.begin()->first] == 0) {
                for (const Recipe& recipe : Recipes())
                    if (recipe.blueprint->_ID == step.items.front().blueprintId)
                        Obtain({}, &recipe, items.begin()->second);
                return;
            }
            [[fallthrough]];
        case Pickup:
        case ItemsInInventory:
            return Fetch(items);
        case CraftInPlant:
            if (items.contains(ItemName::Heal_StableSmellGenome))
                return MakeTheLastMedicine();
            for (const Recipe& recipe : Recipes())
                if (recipe.station != kNoItem && recipe.Makes() == items.begin()->first)
                    return Obtain({}, &recipe, items.begin()->second);
            return;
        case CutDownTrees:
        case HarvestStoneNodes:
            // Set before he takes anything, so that logs or stone count as wanted. The loop below
            // stops taking once the step is won.
            wanted[step.type == CutDownTrees ? ItemName::Resources_PineLogs : ItemName::Resources_Limestone] =
                9;
            for (Thing& thing : ThingsHere())
                if (Asks(step.index) &&
                    (step.type == CutDownTrees ? dynamic_cast<PineTreeObject*>(thing.object.Get()) != nullptr
                                               : dynamic_cast<MiningObject*>(thing.object.Get()) != nullptr))
                    Take(thing);
            return;
        case Building: {
            // 3 x 8 + 2 x 4 = 32 logs, and 12 parts at 4 seconds make 48. The logs are paid
            // separately because Stand writes the parts straight into the model.
            constexpr int walls = 8, floors = 4, logs = 3 * walls + 2 * floors;
            Obtain({{ItemName::Resources_PineLogs, logs}});
            Pay(ItemName::Resources_PineLogs, logs);
            Spend("building", (walls + floors) * 4);
            Stand(ItemName::Building_Wall1, walls);
            Stand(ItemName::Building_Floor1, floors);
            return LookIntoTheBuildingWindow();
        }
        case BuildingRadio:
            Spend("building", 20);
            return WholeStory::Do(step);
        case LootContainers:
            return LookInto(step.count);
        case CompleteQuestAdventurer:
            return DoAnErrand();
        case ExchangeWithTrader:
            return Trade();
        case RepairOilPump:
            Bring(PartsFor(237), "TentTown");
            // Empties the whole bag, not just of the parts, because Do simply calls Repaired on
            // the broken benches.
            InventoryManager::RemoveAllItemsInventory();
            return WholeStory::Do(step);
        case CompleteQuestsRaiders:
            Go("RaiderCamp");
            return DoTasksOfRaiders();
        case VisitArea:
            // He walks there first, and Do then warps him to a walkable spot near the sight. With
            // nothing left to see there is nowhere to walk.
            if (const rt::Object* sight = StillToSee(step.index))
                WalkTo(sight->transform.Position());
            return WholeStory::Do(step);
        case FindPasswordBunker:
            GoHome();
            Spend("reading", 60);
            return WholeStory::Do(step);
        case CheckMail:
            Spend("reading", 20);
            return WholeStory::Do(step);
        // Other types get no work of their own. If nothing else wins such a step, the ASSERT at
        // the end of PlayStep fails.
        default:
            return;
        }
    }
    // Wins one step and notes its minutes. The quest is copied, since the current one changes once
    // the step is won. The clock starts before the radio call and the gain of level, so both count
    // towards the step.
    void PlayStep() {
        const MiaQuest step = *Story().CurrentQuest();
        SCOPED_TRACE(fmt::format("step {}", step.index));
        const double stepBegan = played;
        if (step.index == 53 && Status() == RaiderStatus::NoContact) {
            GoHome();
            AnswerTheirCall();
        }
        if (kNextEvent.Exists())
            GainLevel(EventCalendar::leastLevel);
        // After each try up to 5 seconds of frames (20 x 0.25) let the story notice; the wait ends
        // early when she speaks or the index moves on.
        for (int i = 0; i < 3 && Asks(step.index); ++i) {
            Earn(step);
            for (int t = 0; t < 20 && Index() == step.index && !Speaks(); ++t)
                Play(0.25f);
            Hear();
        }
        minutes[step.index] = (played - stepBegan) / 60;
        fmt::print("step {:2}: {:5.1f} minutes, level {}\n", step.index, minutes[step.index],
                   PlayerState::Instance->LVL);
        // At least, not exactly: while he waits and listens a later step may close too.
        ASSERT_TRUE(!done.empty() && done.back() >= step.index);
    }
};

// What is left for him after Mia's last word. Nothing of it is set by hand.
struct AfterTheStory : WholeGame {
    // In seconds of played. It is set once, so the hours in Had run from the end of the story and
    // not from the deed before.
    double ended = 0;

    void Had(const char* what, double withinHours) {
        const double hours = (played - ended) / 3600;
        fmt::print("{}: {:.1f} hours after the story, level {}\n", what, hours, PlayerState::Instance->LVL);
        EXPECT_LT(hours, withinHours) << what;
    }
    // Null if nothing of that name stands. Callers look it up again after building, since
    // assembling or improving replaces what stands.
    static const BuildingItemGameObject* Standing(ItemName built) {
        const auto& all = BuildingAssistant::Instance->GetBuildedItemsGO();
        const auto found = std::ranges::find_if(all, [&](const BuildingItemGameObject& one) {
            return one.buildingItem->blueprintName == rt::EnumName(built);
        });
        return found == all.end() ? nullptr : &*found;
    }
    static const CraftingBlueprint& Plan(ItemName built) {
        return *InventoryManager::GetBuildingBlueprint(rt::EnumName(built));
    }
    // The item has to be in his bag before the mode is entered. The plan is chosen before placing,
    // and leaving the mode comes last.
    void PutUp(ItemName frame) {
        Fetch({{frame, 1}});
        rt::FindFirst<UIController>()->EnterBuildingMode();
        BuildingAssistant& base = *BuildingAssistant::Instance;
        base.SetCurrentBuildingItem(Plan(frame), true, BuildingAssistant::BuildingModes::Create);
        base.PlaceBuildingItem();
        base.HideBuildingMode();
        Spend("building", 20);
        Play(0.5f);
    }
    // Turns a standing frame into the finished machine. The parts are fetched before the frame is
    // looked up, because fetching may take him away. At the end the frame must be gone.
    void Assemble(ItemName frame) {
        Fetch(NeedsOf(*GetAssembledMechanismBleprint(Plan(frame))));
        ASSERT_TRUE(Standing(frame));
        auto& machine = *Standing(frame)->buildingItemGO->Get<MechanismTrigger>();
        EXPECT_TRUE(machine.Use());
        // Walks a copy, so that filling the cells can't upset the list. The parts must lie in the
        // cells the window names before its button is clicked.
        for (const CurrentBlueprintItems& part :
             std::vector(MechanismUI::Instance->currentBlueprintItems())) {
            EXPECT_GT(InventoryManager::RemoveItem(part.ID, part.amount), 0u);
            machine.Materials().SetItem(part.cell, NewItem(part.ID, part.amount));
        }
        MechanismUI::Instance->OnCraftButtonClicked();
        Play(1);
        Spend("building", 30);
        EXPECT_FALSE(Standing(frame));
    }
    // Goes from frame to completed radio to improved radio. The quest text is read before and
    // after: it has to speak of the dish until the improvement stands, and no longer then.
    void ImproveTheRadio() {
        using enum ItemName;
        const auto toldOfTheDish = [] {
            return DetailOf({}).description.find("satellite dish") != std::string::npos;
        };
        GoHome();
        EXPECT_TRUE(toldOfTheDish());
        if (Standing(Furniture_Radio)) // the story asks for no more than the frame
            Assemble(Furniture_Radio);
        Fetch(NeedsOf(Plan(FurnitureCompleted_ImprovedRadio)));
        ASSERT_TRUE(Standing(FurnitureCompleted_RadioCompleted));
        BuildingAssistant& base = *BuildingAssistant::Instance;
        base.SelectBuildedItem(*Standing(FurnitureCompleted_RadioCompleted)->buildingItem, {}, {});
        base.ImproveCurrentBuildingItemGameObject();
        Play(0.5f);
        Spend("building", 10);
        EXPECT_TRUE(Standing(FurnitureCompleted_ImprovedRadio));
        EXPECT_FALSE(toldOfTheDish());
    }

    // One fitting tool is enough, but it has to be listed by the wall and be in store. For a wall
    // that lists IronAxe alone, a stone axe doesn't help.
    bool HasToolFor(AnothersWallObject& wall) {
        const auto& tools = wall.GetRequiredInstruments();
        const auto serves = [&](RequiredInstrument tool, ItemName item) {
            return std::ranges::find(tools, tool) != tools.end() && store[item] > 0;
        };
        return serves(RequiredInstrument::StoneAxe, ItemName::Weapons_StoneAxe) ||
               serves(RequiredInstrument::IronAxe, ItemName::Weapons_Axe) ||
               serves(RequiredInstrument::CircularSaw, ItemName::Resources_AngleGrinder) ||
               serves(RequiredInstrument::FlameCutter, ItemName::Resources_GasCutting);
    }
    // Breaks the doors and generator walls he has a tool for and leaves the rest. The raid must
    // then be pending when he opens the map, and over once he is moved to Level01 after two
    // evenings.
    void RobANeighbour() {
        Go("Neighbor1");
        for (AnothersWallObject* wall : rt::FindAll<AnothersWallObject>())
            if ((wall->isDoor || wall->object->Get<GeneratorSelection>()) && HasToolFor(*wall)) {
                WalkTo(wall->object->transform.Position());
                // The time is booked after a blow, so a wall already broken costs nothing.
                for (; !wall->IsBroken(); Spend("gathering", kBlow))
                    Work(*wall);
            }
        SearchAll();
        EXPECT_FALSE(InventoryManager::GetItemInventory().empty());
        OpenMap();
        EXPECT_TRUE(RaidThreat::Pending()) << "they won't forget it";
        EndTheEvening();
        EndTheEvening(); // they take up to 24 hours, and the first pause is shorter by the time played
        MoveHero(SceneToEnter{"Level01"});
        EXPECT_FALSE(RaidThreat::Pending()) << "they have been there";
        GoHome();
    }
    void BuyForReputation() { // that he has from the story's one share
        Go("Adventurer");     // beside him stands the quartermaster
        ItemCollectionBase& cart = rt::Create("Cart").Add<ItemCollectionBase>();
        const int has = PlayerState::Instance->Reputation();
        // Tries one ware after another until his reputation changes. A purchase that doesn't go
        // through leaves it as it was, so the next ware gets its turn.
        for (const auto& [slot, ware] : NumberPairs(ShopsState::Instance->reputationShop))
            if (PlayerState::Instance->Reputation() == has) {
                cart.SetItems({NewItem(static_cast<ItemName>(ware))});
                ReputationShop::Buy(cart);
            }
        EXPECT_LT(PlayerState::Instance->Reputation(), has);
    }

    // Waits up to 10 seconds (100 x 0.1) for the scene and half a second more for it to settle.
    bool Arrives(const std::string& scene) {
        for (int i = 0; i < 100 && rt::ActiveSceneName() != scene; ++i)
            Play(0.1f);
        Play(0.5f);
        return rt::ActiveSceneName() == scene;
    }
    void Ride(const std::string& scene) { // to where nobody gets on foot
        constexpr ItemName fuel = ItemName::Resources_CanisterWithGasoline;
        Fetch({{fuel, 1}});
        auto& moto = *rt::FindFirst<TransportTrigger>();
        EXPECT_TRUE(moto.Use());
        // The canister is moved by hand from the bag to the motorcycle's own slots. Filling up has
        // to come before the second button, which sets him off to the map.
        InventoryManager::RemoveItem(fuel, 1);
        EXPECT_TRUE(moto.Results().AddItem(NewItem(fuel)));
        TransportUI::Instance->OnFillUpButtonClicked();
        TransportUI::Instance->OnCraftButtonClicked();
        ASSERT_TRUE(Arrives("Locations"));
        FindWayToLocation& place = *On(scene, DifficultyType::None);
        ASSERT_EQ(Traveller::Instance->Go(place, Travel::Drive), Traveller::Answer::Goes);
        // Reckoned from the place he rides to, not from where he is now, since the tank is held
        // against the way back.
        const Fare back =
            FindWayToLocation::Find("Home")->FareFrom(place.object->transform.LocalPosition(), rt::Vec3(0));
        EXPECT_GE(TravelState::Instance->GetFuel(Transport::Moto), static_cast<float>(back.fuel))
            << "a full tank brings him home too";
        const float left = Traveller::Instance->Way()->Left();
        world->Pause(true);
        Spend("ways", left);
        world->Pause(false);
        Play(1);
        rt::FindFirst<EnterCurrentLocation>()->LevelEnter();
        ASSERT_TRUE(Arrives(scene));
    }
};

} // namespace

TEST_F(AfterTheStory, EachStepIsWonWithinAnEveningAndTheRestInTime) {
    places["Home"].fresh = Survey();
    Play(4);
    Hear();
    // A failed ASSERT ends PlayStep but not this loop, which would try the same unfinished step
    // again and again without the last condition.
    while (Index() > 0 && Story().NumberTasks() > 0 && !HasFatalFailure())
        PlayStep();
    for (const auto& [step, time] : minutes)
        EXPECT_LT(time, 50) << "step " << step; // the raiders' tasks are drawn: 17 to 45
    for (const auto& [what, seconds] : spent)
        fmt::print("{}: {:.0f} minutes\n", what, seconds / 60);
    fmt::print("all: {:.1f} hours in {} evenings\n", played / 3600, evenings);
    EXPECT_EQ(done.back(), ReadStory().back().index);
    // Softer failures count here too, such as a step over its 50 minutes, since the rest builds on
    // what he has won.
    if (HasFailure())
        return;
    ended = played;
    // That is 42 minutes. The limits below run from the end of the story, not from one another:
    // 0.7, 1.4, 1.4 and 4.2 hours.
    constexpr double evening = 0.7; // hours
    Reckon();
    ImproveTheRadio();
    Had("the improved radio", evening);
    RobANeighbour();
    Had("a neighbour's things", 2 * evening);
    BuyForReputation();
    Had("a ware for reputation", 2 * evening);
    PutUp(ItemName::Furniture_Moto);
    Assemble(ItemName::Furniture_Moto);
    Had("the motorcycle", 6 * evening);
    Ride("GhostForest");
}
