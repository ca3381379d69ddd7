// The hero fells, builds, makes, drops, trades, fights and searches the dead, and the program is killed in
// between. What lies on the disk must always be what he had at one moment, and no long ago one: bag, boxes,
// ground, trees and base together.
#include "app/disk_copy.hpp"
#include "app/places.hpp"
#include "building/building_assistant.hpp"
#include "characters/damage_info.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "core/shops_state.hpp"
#include "core/travel_state.hpp"
#include "crafting/crafting_progress_container.hpp"
#include "crafting/learning.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "locations/resource_node.hpp"
#include "runtime/input/input.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"
#include "trade/deal.hpp"

#include <algorithm>
#include <map>
#include <optional>

using namespace game;

namespace {

// Plays a random hero for 1500 frames, 50 seconds of game time, and writes down what he has as one
// line of text before and after each frame. Along the way it copies the disk whenever something
// was saved since the last copy. Afterwards a new world starts from each copy, and its line must
// equal one written in the 30 seconds up to that copy. A disk that mixes two moments gives a line
// that was never written down, and one that is too old gives a line outside the span.
constexpr float kFrame = 1.0f / 30, kLongAgo = 30; // seconds

// The device is declared before the world, so it outlives it: a new world reads what the last one
// left on the device. Only the test's main loop adds to played; the frames inside Start do not
// count.
struct Kill : testing::Test {
    QuietDevice device;
    std::optional<rt::World> world;
    float played = 0;

    // emplace destroys a world that is still there before it builds the next. The eight frames run
    // before anyone asks for State, both at the first start and after each copy, so the two are
    // compared on equal terms.
    void Start() {
        rt::Input::Reset();
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn("Level01");
        TravelState::Instance->SetCurrentLocation("Level01");
        for (int i = 0; i < 8; ++i)
            world->Frame(kFrame);
    }
    // Reduces the world to text that can be compared across restarts, where pointers cannot. Items
    // in the bag, in dropped boxes and in active loot go into one sum, while only dropped boxes
    // are counted as boxes. An item that is lost or doubled on its way from one to the other
    // therefore changes the sum.
    static std::string State() {
        std::map<ItemName, std::uint32_t> items;
        // Empty slots are skipped and stacks are added up by item, so 20 logs in one stack read
        // the same as two stacks of 10.
        const auto count = [&](const auto& held) {
            for (const ItemPtr& item : held)
                if (item)
                    items[item->ID()] += item->currentStackSize;
        };
        count(InventoryManager::GetItemInventory());
        int boxes = 0, trees = 0, blows = 0, living = 0;
        for (const BoxTrigger* box : rt::FindAll<BoxTrigger>(true))
            if (box->uniqueName().starts_with("Dropped"))
                count(box->items()), ++boxes;
            else if (box->isLoot && box->object->Active())
                count(box->items());
        for (const auto* one : rt::FindAll<EnemyCharacterController>())
            living += one->Enabled() && !one->IsDead();
        // A node that can no longer be worked drops out of both numbers, its blows included, so
        // felling one lowers the count of nodes and may lower the blows as well.
        for (const ResourceNode* node : rt::FindAll<ResourceNode>())
            if (node->CanInteract())
                ++trees, blows += node->HitCount;
        std::string text = "boxes " + std::to_string(boxes) + " living " + std::to_string(living) +
                           " nodes " + std::to_string(trees) + " blows " + std::to_string(blows) + " built " +
                           std::to_string(BuildingAssistant::Instance->GetAllBuldingsCount()) + " exp " +
                           std::to_string(PlayerState::Instance->Experience) + " items";
        // The map is sorted by item, so the order of the slots has no effect on the text.
        for (const auto& [item, amount] : items)
            text += " " + std::to_string(NumberOf(item)) + "x" + std::to_string(amount);
        return text;
    }
    // Nodes already used up are taken out first, so the act is not wasted on them. With none left
    // it does nothing. The index relies on Random::Int leaving out its upper end.
    static void Fell() {
        auto nodes = rt::FindAll<ResourceNode>();
        std::erase_if(nodes, [](const ResourceNode* node) { return !node->CanInteract(); });
        if (!nodes.empty())
            nodes[static_cast<std::size_t>(rt::Random::Int(0, int(nodes.size())))]->ApplyIteraction();
    }
    static void Build() {
        BuildingAssistant& base = *BuildingAssistant::Instance;
        const auto& recipes = InventoryManager::GetBlueprints(BlueprintCategory::Building);
        const auto floor = std::ranges::find(recipes, "Building_Floor1", &CraftingBlueprint::name);
        // With fewer than two logs the act passes without a change, which the test allows.
        if (InventoryManager::GetItemCount(ItemName::Resources_PineLogs) < 2)
            return;
        base.SetCurrentBuildingItem(*floor, true, BuildingAssistant::BuildingModes::Create);
        base.PlaceBuildingItem();
        base.ResetCurrentBuildingItem();
    }
    // One container serves all calls in a run. The recipe is drawn without a look at what the bag
    // holds.
    static void Make() {
        static rt::Ref<CraftingProgressContainer> hands;
        if (!hands)
            hands = rt::Create("Hands").Add<CraftingProgressContainer>();
        const CraftingCategory& category = *HandCategories()[1];
        const auto recipes = ListedBlueprints(category);
        hands->CraftItem(*recipes[static_cast<std::size_t>(rt::Random::Int(0, int(recipes.size())))],
                         category);
    }
    // The goods are put into the bag within the same act as the deal. No moment is written down in
    // between, so a disk that holds the boards and ropes but not the deal would match nothing.
    static void Trade() {
        InventoryManager::AddItem(NewItem(ItemName::Resources_PineBoard, 20));
        InventoryManager::AddItem(NewItem(ItemName::Resources_Rope, 5));
        ShopsState::Instance->SaveTrader("Trader", 930);
        Deal::Today("Trader").Trade();
    }
    // Strikes the first living enemy it finds and returns, so one act deals at most one blow.
    static void Fight() {
        for (auto* one : rt::FindAll<EnemyCharacterController>())
            if (one->Enabled() && !one->IsDead())
                return static_cast<void>(one->TakeDamage({1000, DamageType::Hit, "Hero"}));
    }
    static void SearchTheDead() {
        for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
            if (box->isLoot && !box->uniqueName().starts_with("Dropped") &&
                std::ranges::any_of(box->items(), [](const ItemPtr& item) { return item != nullptr; })) {
                // The box has to be in use before TakeAll, which goes through the window and is
                // not told which box is meant.
                box->Use();
                BoxWindow::Instance->TakeAll();
                return;
            }
    }
    // Each filled slot has one chance in three, and the first that hits ends the act, so at times
    // nothing is dropped. Returning at once also keeps the loop from going on over a bag that Drop
    // may have changed.
    static void Drop() {
        for (const ItemPtr& item : InventoryManager::GetItemInventory())
            if (item && rt::Random::Int(0, 3) == 0)
                return static_cast<void>(item->Drop());
    }
};

} // namespace

TEST_F(Kill, LeavesOneMomentOfTheLastHalfMinute) {
    // Seeded before the world starts, so the same test seed gives the same draws from the first
    // frame on.
    rt::Random::Seed(static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed()) + 5);
    Start();
    InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 20));
    struct Copy {
        DiskCopy disk;
        float at;
    };
    struct Moment {
        float at;
        std::string state;
    };
    std::vector<Copy> copies;
    std::vector<Moment> moments;
    int saves = 0;
    // The listener holds a reference to a local counter, so it has to be removed before the test
    // ends. That happens before the restarts, whose saves are not counted.
    const int listening = PlayerPrefsExtend::Saving.Add([&] { ++saves; });
    // copied starts at -1, which no count of saves equals, so the first chance at frame 49 always
    // gives a copy.
    for (int frame = 0, copied = -1; frame < 1500; ++frame) {
        // An act every 12 frames is one every 0.4 seconds, 125 in all. Fell stands in the list
        // three times and so comes up in three draws of nine.
        if (frame % 12 == 0) {
            const std::array acts{Fell, Fell, Fell, Build, Make, Trade, Drop, Fight, SearchTheDead};
            acts[static_cast<std::size_t>(rt::Random::Int(0, int(acts.size())))]();
        }
        // A save within the frame may hold the state right after the act or the one the frame
        // leads to, so both are kept.
        moments.push_back({played, State()});
        world->Frame(kFrame);
        played += kFrame;
        moments.push_back({played, State()});
        // Without a save since the last copy the disk would only repeat it. With a chance every 50
        // frames there can be 30 copies at most.
        if (frame % 50 != 49 || saves == copied)
            continue;
        copied = saves;
        copies.push_back({DiskCopy(device), played});
    }
    PlayerPrefsExtend::Saving.Remove(listening);
    ASSERT_GT(copies.size(), 10u);
    // If nothing had changed, any copy would match and the test would prove nothing.
    ASSERT_NE(moments.front().state, moments.back().state);
    for (const Copy& copy : copies) {
        // The old world goes before the disk is exchanged, so nothing it does while closing can
        // land on the copy.
        world.reset();
        copy.disk.StartFrom(device);
        Start();
        const std::string found = State();
        // A copy made at 40 seconds may match a moment from 10 to 40. Both times come from the
        // same variable without further arithmetic, so the moment of the copy itself passes the
        // comparison exactly.
        const auto known = std::ranges::find_if(moments, [&](const Moment& moment) {
            return moment.at <= copy.at && moment.at >= copy.at - kLongAgo && moment.state == found;
        });
        // Moments are in order of time, so the last one assigned is the newest up to the copy. It
        // serves only the message of a failure.
        std::string last;
        for (const Moment& moment : moments)
            if (moment.at <= copy.at)
                last = moment.state;
        EXPECT_NE(known, moments.end()) << found << "\nbut he had\n" << last;
    }
}
