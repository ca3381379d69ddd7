// How often a beginner has to sort his bag who takes all that he finds, at home and on his first four trips.
#include "app/things_here.hpp"
#include "app/whole_story.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "enemies/loot_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/bag_room.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/broken_containers.hpp"
#include "locations/pine_tree_object.hpp"
#include "locations/resource_node.hpp"
#include "runtime/math/random.hpp"

namespace game {

namespace {

// The parameter is the seed of one player's luck. What he takes through Put, Gather or Fell passes
// MakeRoomFor first, which notes each full bag in `full` and then sorts it; the test sets limits
// to the length of that list. `wanted` keeps the material of the running task from being sorted
// out.
struct FirstHour : WholeStory, testing::WithParamInterface<int> {
    std::vector<std::string> full; // at what
    std::set<ItemName> wanted;     // by the task that runs

    void SetUp() override {
        Device::TellStory(false);
        rt::Random::Seed(static_cast<std::uint32_t>(GetParam()));
        Start("Level01");
        // He begins with nothing but what the test gives him, so the slots are counted from an
        // empty bag.
        InventoryManager::RemoveAllItemsInventory();
    }
    // At home he lays into a chest what he doesn't need now, elsewhere he leaves it. His tools stay with him.
    void SortBag() {
        using enum ItemName;
        static const std::set tools{Weapons_StoneAxe, Weapons_StonePickaxe, Weapons_BigKnife,
                                    Heal_FirstAid,    Heal_Bandage,         Food_Water};
        // Goes through a list of its own, since RemoveItem changes the bag meanwhile.
        for (const ItemPtr& held : ItemList(InventoryManager::GetItemInventory()))
            if (held && !wanted.contains(held->ID()) && !tools.contains(held->ID()))
                held->itemCollection->RemoveItem(held);
    }
    // Room has to be made before the item is taken. One entry per full bag, with scene and item,
    // so that a failure shows where it happened.
    void MakeRoomFor(const InventoryItemBase& item) {
        if (InventoryManager::CanAddItem(item))
            return;
        full.push_back(rt::ActiveSceneName() + ": " + item.name());
        SortBag();
    }
    void Put(const ItemPtr& item) {
        MakeRoomFor(*item);
        // Fails if even sorting the bag has made no room.
        EXPECT_TRUE(InventoryManager::AddItem(item));
    }
    void PutOn(ItemName item) {
        Give(item, 1);
        for (const ItemPtr& held : ItemList(InventoryManager::GetItemInventory()))
            if (held && held->ID() == item)
                held->Use();
    }
    void SearchAll() {
        for (const Thing& thing : ThingsHere())
            if (auto* box = thing.object ? thing.object->object->Get<BoxTrigger>() : nullptr) {
                for (const ItemPtr& item : ItemList(box->items()))
                    if (item)
                        Put(item->Copy());
                // Emptied, as only copies were taken; otherwise the next SearchAll in the same
                // place would find it all again.
                box->SetItems({});
            }
    }
    // As by himself: all that grows or lies there, with two slots to spare.
    void GatherAll() {
        for (const Thing& thing : ThingsHere()) {
            if (!thing.object || thing.object->object->Get<BoxTrigger>())
                continue;
            const ItemName gives = thing.holds.begin()->first;
            // Added without MakeRoomFor, so this never counts as a full bag: he passes by what
            // would need one of the last two slots, unless a stack of it is already open.
            if (FreeSlots() > 2 || HasOpenStack(gives))
                InventoryManager::AddItem(gives);
        }
    }
    void FightAll() {
        for (const Creature& one : Living())
            one->Die();
        // Gives their deaths time to play out before anything is searched.
        Play(2);
    }
    // Begins with a sorted bag that isn't noted in `full`. The list is never cleared, so the limit
    // of two at the end holds for the whole game so far, not for this trip.
    void Visit(const std::string& scene, DifficultyType difficulty) {
        wanted.clear();
        SortBag(); // at home, into his chests
        KillAndGo(scene, difficulty);
        GatherAll();
        FightAll();
        for (auto* safe : rt::FindAll<BreakableContainerObject>())
            while (safe->CanInteract())
                Work(*safe);
        SearchAll();
        EXPECT_LE(full.size(), 2u) << testing::PrintToString(full);
    }
    // `count` is what he must hold in the end, not what is added: with 2 in the bag and a count of
    // 3 he needs one more. The item stays in `wanted` until Pay or Visit takes it out.
    void Gather(ItemName item, std::uint32_t count) {
        wanted.insert(item);
        for (const Thing& thing : ThingsHere()) {
            if (InventoryManager::GetItemCount(item) >= count)
                return;
            if (!thing.object || !thing.holds.contains(item) || thing.object->object->Get<BoxTrigger>())
                continue;
            MakeRoomFor(*NewItem(item));
            if (auto* node = dynamic_cast<ResourceNode*>(thing.object.Get()))
                FellOrBreak(*node);
            else
                Work(*thing.object);
        }
        EXPECT_GE(InventoryManager::GetItemCount(item), count) << rt::EnumName(item);
    }
    void Fell(int count) { // the nearest, whatever they are
        std::vector<Thing> trees;
        for (const Thing& thing : ThingsHere())
            if (dynamic_cast<PineTreeObject*>(thing.object.Get()))
                trees.push_back(thing);
        std::ranges::sort(trees, {}, [](const Thing& tree) { return glm::length(tree.at); });
        // The trees are listed and sorted once, before the first falls. At least `count` of them
        // must stand here.
        for (int i = 0; i < count; ++i) {
            auto& tree = dynamic_cast<ResourceNode&>(*trees[static_cast<std::size_t>(i)].object);
            MakeRoomFor(*NewItem(tree.LootItem));
            FellOrBreak(tree);
        }
    }
    // Once paid, what is left over is no longer wanted and may go at the next sorting.
    void Pay(ItemName item, std::uint32_t count) {
        Gather(item, count);
        InventoryManager::RemoveItem(item, count);
        wanted.erase(item);
    }
};

} // namespace

TEST_P(FirstHour, SeldomFillsTheBag) {
    using enum ItemName;
    int toldOfTheChest = 0;
    const std::string chest = rt::Locale::TextOr("Inventory_Popup/NearlyFull", "?");
    // Counts only the one message about the nearly full bag, whatever else is announced.
    const int listens =
        News::Urgent.Add([&](const std::string& text) { toldOfTheChest += static_cast<int>(text == chest); });
    for (const ItemName found :
         {Weapons_AK47WithSilencer, Heal_FirstAid, Food_Water, Resources_EmptyBottle}) // in the bunker
        Give(found, 1);
    SearchAll(); // the yard, and the car that Mia has in mind
    SpawnWalkers();
    Play(1);
    FightAll();
    SearchAll();
    Pay(Resources_PineLogs, 3); // an axe
    Pay(Resources_Limestone, 3);
    Put(NewItem(Weapons_StoneAxe));
    Fell(3);
    Gather(Food_Berries, 3);
    Pay(Resources_VegetableFiber, 9); // a backpack and its ropes
    // Up to the backpack the bag must never have been full, yet the advice about the chest must
    // have come exactly once.
    EXPECT_TRUE(full.empty()) << testing::PrintToString(full);
    Play(0.1f);
    EXPECT_EQ(toldOfTheChest, 1);
    News::Urgent.Remove(listens);
    PutOn(Clothes_BagNormal);
    Pay(Resources_Limestone, 4);
    Put(NewItem(Weapons_StonePickaxe));
    // Gathered but not paid, so the stone stays wanted and takes up room while he fetches wood for
    // the hut.
    Gather(Resources_Limestone, 10);
    Pay(Resources_PineLogs, 32); // the hut
    Pay(Resources_PineLogs, 5);  // the campfire
    EXPECT_LE(full.size(), 1u) << testing::PrintToString(full);
    Visit("Level03", DifficultyType::Easy);
    Visit("HumanitarianAid", DifficultyType::None);
    Visit("Level02", DifficultyType::Easy);
    Visit("PlaneCrash", DifficultyType::None);
}
// The end is excluded: ten players, with the seeds 1 to 10.
INSTANTIATE_TEST_SUITE_P(Players, FirstHour, testing::Range(1, 11));

} // namespace game
