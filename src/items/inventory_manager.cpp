/*
 * Keeps the registries of the player's bags, bank boxes and worn equipment, and moves items and
 * gold through them. AddItem is the main way in: gold and reanimators go straight to PlayerState,
 * everything else goes through PutIntoBag, and success is reported by Given. Questions about room
 * are tried out on a RoomPlan from PlanOfLoot, so asking moves nothing. The quick slots belong to
 * the current player and are handled beside the registries. Collections have to be registered
 * before items can reach them.
 */
#include "items/inventory_manager.hpp"

#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/player_state.hpp"
#include "items/character_ui.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_message.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/mails.hpp"
#include "items/player.hpp"
#include "items/room_plan.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <unordered_map>

namespace game {

REGISTER_COMPONENT(InventoryManager)

namespace {

// The reference can be empty by the time it is read, so each walk tests it before use.
template<class T> struct Entry {
    rt::Ref<T> collection;
    int priority;
};

// Both lists keep the order of registration. Priority counts only in PutIntoBag, which sorts a
// copy.
std::vector<Entry<ItemCollectionBase>> lootToCollections, bankCollections;
std::vector<Entry<CharacterUI>> equipToCollections;

template<class T> void Unregister(std::vector<Entry<T>>& registry, const T* collection) {
    // Also clears out entries whose collection is gone.
    std::erase_if(registry, [&](const Entry<T>& e) { return !e.collection || e.collection == collection; });
}

template<class T> void Register(std::vector<Entry<T>>& registry, T& collection, int priority) {
    // Registering twice replaces the entry, with its new priority and at the end of the list, so a
    // collection is not walked or counted twice.
    Unregister(registry, &collection);
    registry.push_back({collection, priority});
}

// An index stays usable when a new entry makes the list move in memory, where an iterator would
// not. The size is read again on each pass, so added entries are visited too.
template<class Use> void ForEachLoot(Use use) {
    for (std::size_t i = 0; i < lootToCollections.size(); ++i) // listeners may register more
        if (ItemCollectionBase* collection = lootToCollections[i].collection.Get())
            use(*collection);
}

template<class Use> void ForEachBank(Use use) {
    for (std::size_t i = 0; i < bankCollections.size(); ++i)
        if (ItemCollectionBase* collection = bankCollections[i].collection.Get())
            use(*collection);
}

// They take what joins a stack of theirs, and with a full bag whatever is ready to hand.
ItemCollectionBase* QuickSlots() {
    const InventoryPlayer* player = PlayerManager::currentInventory();
    return player ? player->skillbarCollection.Get() : nullptr;
}

// One that takes the whole of it.
bool HasStackFor(const ItemCollectionBase& collection, const InventoryItemBase& item) {
    // The item itself is left out, so a stack does not join itself. With a limit of 20, a stack of
    // 15 takes 5 more but not 6.
    return collection.canStackItemsInCollection &&
           std::ranges::any_of(collection.GetItems(), [&](const ItemPtr& there) {
               return there->ID() == item.ID() && there.get() != &item &&
                      there->currentStackSize + item.currentStackSize <= there->maxStackSize;
           });
}

// What is ready to hand leaves the bag for free quick slots until the rest of it fits. Food goes last: it may
// be meant for the fire.
void MakeRoomFor(const InventoryItemBase& item) {
    ItemCollectionBase* quick = QuickSlots();
    for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections()) {
        // A list of its own, which can be reordered and stays steady while the swaps below change
        // the bag.
        ItemList all = bag->GetItems();
        std::ranges::stable_partition(all, [](const ItemPtr& one) { return one->categoryName() != "Food"; });
        for (const ItemPtr& held : all) {
            // -1 when there are no quick slots, when the item is not ready to hand or when no slot
            // is free. A result of 0 or more therefore also means that `quick` is set.
            const int free = quick && ReadyToHand(held->definition) ? quick->FindFirstEmptySlot(*held) : -1;
            // Asked before each swap, so no more leaves the bag than is needed. The return ends
            // the work for the remaining bags too.
            if (bag->CanAddItem(item))
                return;
            if (free >= 0)
                bag->SwapSlots(held->index, *quick, static_cast<std::uint32_t>(free));
        }
    }
}

// What works at once needs no slot. Anything else is entered in the plan, so later calls with the
// same plan find less room.
bool Fits(RoomPlan& plan, const InventoryItemBase& item, std::uint32_t amount) {
    return InventoryManager::WorksAtOnce(item) || plan.Add(item, amount);
}

// All rows share one plan, so two of them cannot both count on the same free slot.
bool AddAll(RoomPlan& plan, const std::vector<ItemAmountRow>& rows) {
    return std::ranges::all_of(
        rows, [&](const ItemAmountRow& row) { return Fits(plan, *NewItem(row.item), row.amount); });
}

} // namespace

RoomPlan PlanOfLoot() {
    if (kDie.Get()) // a dead hero's bag is lost with whatever came into it
        return RoomPlan({});
    std::vector<const ItemCollectionBase*> all;
    ForEachLoot([&](const ItemCollectionBase& collection) { all.push_back(&collection); });
    RoomPlan plan(all);
    // The quick slots enter by a call of their own and not as one more bag, since they do not take
    // everything a bag does.
    if (const ItemCollectionBase* quick = QuickSlots())
        plan.AddQuickSlots(*quick);
    return plan;
}

LangDatabase& InventoryManager::langDatabase() {
    static LangDatabase texts;
    return texts;
}

void InventoryManager::AddInventoryCollection(ItemCollectionBase& collection, int priority) {
    Register(lootToCollections, collection, priority);
}
void InventoryManager::RemoveInventoryCollection(const ItemCollectionBase& collection) {
    Unregister(lootToCollections, &collection);
}
void InventoryManager::AddEquipCollection(CharacterUI& collection, int priority) {
    Register(equipToCollections, collection, priority);
}
void InventoryManager::RemoveEquipCollection(const CharacterUI& collection) {
    Unregister(equipToCollections, &collection);
}
void InventoryManager::AddBankCollection(ItemCollectionBase& collection) {
    Register(bankCollections, collection, 0);
}
void InventoryManager::RemoveBankCollection(const ItemCollectionBase& collection) {
    Unregister(bankCollections, &collection);
}

// A snapshot of plain pointers: use it at once and do not keep it, as it does not notice when a
// collection goes.
std::vector<ItemCollectionBase*> InventoryManager::GetLootToCollections() {
    std::vector<ItemCollectionBase*> all;
    ForEachLoot([&](ItemCollectionBase& collection) { all.push_back(&collection); });
    return all;
}

bool InventoryManager::IsInventoryCollection(const ItemCollectionBase& collection) {
    return std::ranges::any_of(lootToCollections, [&](const auto& e) { return e.collection == &collection; });
}

// Covers the registered bags only; GetItemCount adds the quick slots as well.
ItemList InventoryManager::GetItemInventory() {
    ItemList items;
    ForEachLoot([&](const ItemCollectionBase& collection) {
        const ItemList held = collection.GetItems();
        items.insert(items.end(), held.begin(), held.end());
    });
    return items;
}

ItemPtr InventoryManager::FindItemInventory(ItemName item) {
    ItemPtr found;
    ForEachLoot([&](const ItemCollectionBase& collection) {
        // The walk cannot be stopped, so this test keeps the first find and skips the later bags.
        if (!found)
            found = collection.Find(item);
    });
    return found;
}

std::uint32_t InventoryManager::GetItemCount(ItemName item, bool checkBank) {
    std::uint32_t count = 0;
    const auto add = [&](const ItemCollectionBase& held) { count += held.GetItemCount(item); };
    ForEachLoot(add);
    if (const ItemCollectionBase* quick = QuickSlots())
        add(*quick);
    if (checkBank)
        ForEachBank(add);
    return count;
}

// --- adding and removing

bool InventoryManager::WorksAtOnce(const InventoryItemBase& item) {
    // AddItem and the room checks both rely on this choice. A kind added here also needs its own
    // effect in PutToWork, where everything but gold is treated as a reanimator.
    return item.ID() == ItemName::Money_Gold || item.ID() == ItemName::Heal_Reanimator;
}

bool InventoryManager::PutToWork(ItemPtr item) {
    PlayerState* hub = PlayerState::Instance.Get();
    // Without a player nothing is credited, and the stack stays where it is.
    if (!hub)
        return false;
    if (item->ID() == ItemName::Money_Gold) {
        AddCurrency(static_cast<float>(item->currentStackSize));
    } else {
        // The stack size is the number gained: 2 ready and a stack of 3 make 5, which is both
        // saved and shown.
        const int ready = PlayerState::Reanimator() + static_cast<int>(item->currentStackSize);
        hub->SaveReanimator(ready);
        News::Urgent(rt::Replace(rt::Locale::TextOr("Inventory_Popup/ReanimatorReady", ""), "{0}",
                                 std::to_string(ready)));
    }
    // Only after the effect, so a stack taken out of a box does not remain there to work again.
    if (item->itemCollection)
        item->itemCollection->RemoveItem(item);
    return true;
}

namespace {

bool PutIntoBag(const ItemPtr& item, ItemList* stored) {
    std::vector<Entry<ItemCollectionBase>> byPriority;
    // For a dead hero the list stays empty, and the quick slots are skipped below, so the call
    // ends in TellFull and false.
    if (!kDie.Get())
        byPriority = lootToCollections;
    // Highest priority first; equal ones keep their order of registration.
    std::ranges::stable_sort(byPriority, std::greater{}, &Entry<ItemCollectionBase>::priority);
    if (ItemCollectionBase* quick = QuickSlots();
        quick && ReadyToHand(item->definition) && item->itemCollection != quick && !kDie.Get()) {
        // The quick slots go to the front only if a stack there takes the whole item and no bag
        // has such a stack. For 5 units and a limit of 20, 10 in a quick slot and none in the bags
        // put them first. Otherwise they come last. An item that already lies there is not offered
        // to them again.
        const bool joinsThere =
            HasStackFor(*quick, *item) &&
            std::ranges::none_of(InventoryManager::GetLootToCollections(),
                                 [&](const auto* bag) { return HasStackFor(*bag, *item); });
        byPriority.insert(joinsThere ? byPriority.begin() : byPriority.end(), {*quick, 0});
    }

    // Cut into stacks of the right size; what is not placed yet stays in `item`.
    const auto addTo = [&](ItemCollectionBase& collection, std::uint32_t amount) {
        while (amount > 0) {
            // An amount of 45 with a limit of 20 goes in as 20, 20 and 5. The lower bound of 1
            // keeps the loop moving when the limit is 0.
            const std::uint32_t size = std::min(amount, std::max(1u, item->maxStackSize));
            ItemPtr stack = item;
            // A part goes in as a copy, while the last piece of the whole is `item` itself. In the
            // example the two twenties are copies, and the 5 is the stack that was handed in.
            if (size < item->currentStackSize) {
                stack = item->Copy();
                stack->currentStackSize = size;
            }
            if (!collection.AddItem(stack, stored))
                return false;
            // Subtracted only after the copy has been accepted, so a refusal loses nothing.
            if (stack != item)
                item->currentStackSize -= size;
            amount -= size;
        }
        return true;
    };
    const auto takesAll = [&](const auto& entry) {
        return entry.collection && entry.collection->CanAddItem(*item);
    };
    // The second question covers a stack that fits only when spread over several collections. It
    // builds a plan, so it is asked only if no single collection takes it all.
    const bool fits = std::ranges::any_of(byPriority, takesAll) || InventoryManager::CanAddItem(*item);
    // What is ready to hand can use the quick slots itself; other things need a slot in the bag.
    // This has to come before the loops below, which measure the room again.
    if (fits && !ReadyToHand(item->definition))
        MakeRoomFor(*item);
    // One collection for the whole stack is preferred to spreading it, even if one of higher
    // priority has room for a part.
    for (const auto& entry : byPriority)
        if (takesAll(entry))
            return addTo(*entry.collection, item->currentStackSize);
    if (fits) {
        for (const auto& entry : byPriority) {
            if (!entry.collection)
                continue;
            // Read before addTo changes the item. With 30 left and room for 12, 12 go in and 18
            // remain for the next collection. If that has room for 25, the rest goes in and the
            // search ends. The last piece is the item itself, so its size afterwards would not
            // tell what is left.
            const std::uint32_t left = item->currentStackSize;
            const std::uint32_t room = entry.collection->CanAddItemCount(*item, left);
            if (!addTo(*entry.collection, std::min(room, left)))
                return false;
            if (room >= left)
                return true;
        }
    }
    TellFull(*item);
    return false;
}

} // namespace

bool InventoryManager::AddItem(ItemPtr item, ItemList* stored) {
    // No item or an empty stack is refused without a message. After a refusal the item may be
    // smaller than before, as parts of it can already lie in a bag.
    const bool has = item && item->currentStackSize > 0 &&
                     (WorksAtOnce(*item) ? PutToWork(item) : PutIntoBag(item, stored));
    if (has)
        Given(*item);
    return has;
}

bool InventoryManager::AddItem(ItemName item) {
    // NewItem gives none for an unknown id, and the other AddItem refuses that.
    return AddItem(NewItem(item));
}

bool InventoryManager::AddItems(ItemList items, ItemList* stored) {
    RoomPlan plan = PlanOfLoot();
    // All stacks are tried on one plan before the first is added, so a list that does not fit
    // leaves everything as it was.
    for (const ItemPtr& item : items)
        if (!Fits(plan, *item, item->currentStackSize)) {
            TellFull(*item);
            return false;
        }
    for (const ItemPtr& item : items) {
        if (AddItem(item, stored))
            continue;
        // State is read after the attempt, so the mail holds just what could not be placed.
        Mails::Send({item->State()}); // those before it took a slot rather than fill up two stacks
        // What was mailed must not stay in the collection it came from as well.
        if (item->itemCollection)
            item->itemCollection->RemoveItem(item);
    }
    return true;
}

std::uint32_t InventoryManager::RemoveItem(ItemName item, std::uint32_t amount, bool checkBank) {
    std::uint32_t removed = 0;
    const auto take = [&](ItemCollectionBase& collection) {
        // The test keeps the unsigned difference from wrapping. If 10 are wanted and the first
        // collection gives 4, the next is asked for 6.
        if (removed < amount)
            removed += collection.RemoveItem(item, amount - removed);
    };
    if (checkBank)
        ForEachBank(take);
    ForEachLoot(take);
    if (ItemCollectionBase* quick = QuickSlots())
        take(*quick);
    // May be less than was asked for, and what was taken is not put back. Callers that need the
    // full amount should count first.
    return removed;
}

void InventoryManager::RemoveAllItemsInventory() {
    // Bags only: the quick slots, the bank and worn things keep their items.
    ForEachLoot([](ItemCollectionBase& collection) { collection.Clear(); });
}

// --- room

bool InventoryManager::CanAddItem(const InventoryItemBase& item) {
    RoomPlan plan = PlanOfLoot();
    return Fits(plan, item, item.currentStackSize);
}

bool InventoryManager::CanAddItem(const ItemAmountRow& row) {
    return CanAddItems({row});
}

bool InventoryManager::CanAddItems(const std::vector<ItemAmountRow>& rows) {
    RoomPlan plan = PlanOfLoot();
    return AddAll(plan, rows);
}

bool InventoryManager::CanRemoveItemsThenAdd(const std::vector<ItemAmountRow>& add,
                                             const std::vector<ItemAmountRow>& removeFirst) {
    // Removing and adding share one plan, so slots freed by the materials count for the products,
    // even with a full bag. The first row that cannot be removed makes the answer false. The order
    // matters: adding first would miss those slots.
    RoomPlan plan = PlanOfLoot();
    return std::ranges::all_of(removeFirst,
                               [&](const ItemAmountRow& row) { return plan.Remove(row.item, row.amount); }) &&
           AddAll(plan, add);
}

// Asks for room for a single unit, not for the stack. Looking through the slots is the cheap way,
// and a plan is built only if the bags offer neither a free slot nor an unfilled stack.
bool InventoryManager::CanAddItemLight(const InventoryItemBase& item) {
    const auto hasPlace = [&](const ItemCollectionBase* collection) {
        for (std::uint32_t slot = 0; slot < collection->Size(); ++slot) {
            const ItemPtr& there = (*collection)[slot];
            if (!there || (there->ID() == item.ID() && there->currentStackSize < there->maxStackSize))
                return true;
        }
        return false;
    };
    return !kDie.Get() &&
           (std::ranges::any_of(GetLootToCollections(), hasPlace) || CanAddItem({item.ID(), 1}));
}

// --- gold

float InventoryManager::GetCurrencyCount(bool checkBank) {
    float gold = PlayerState::Instance ? PlayerState::Instance->gold : 0;
    if (checkBank)
        ForEachBank([&](const ItemCollectionBase& held) { gold += held.Gold(); });
    return gold;
}

bool InventoryManager::CanRemoveCurrency(float amount, bool checkBank) {
    return GetCurrencyCount(checkBank) >= amount;
}

bool InventoryManager::AddCurrency(float amount) {
    PlayerState* hub = PlayerState::Instance.Get();
    if (hub)
        hub->Earn(amount);
    // Tells whether there was a player to credit. PutToWork tests for one before it calls this.
    return hub;
}

bool InventoryManager::RemoveCurrency(float amount) {
    return PlayerState::Instance && PlayerState::Instance->Pay(amount);
}

// --- worn things

ItemPtr InventoryManager::GetCurrentEquippableItem(EquipmentName name) {
    // The skillbar is a collection apart from the worn things. The others are looked up by the
    // text of the enum value, so renaming a value changes which slot is found.
    if (name == EquipmentName::Skillbar)
        return GetCurrentSkillbarItem();
    const InventoryPlayer* player = PlayerManager::currentInventory();
    return player && player->characterUI ? player->characterUI->Worn(rt::EnumName(name)) : nullptr;
}

ItemPtr InventoryManager::GetCurrentSkillbarItem() {
    const InventoryPlayer* player = PlayerManager::currentInventory();
    const ItemCollectionBase* bar = player ? player->skillbarCollection.Get() : nullptr;
    // The first slot stands for the item in hand; null if it is empty or there is no bar.
    return bar && bar->Size() > 0 ? (*bar)[0] : nullptr;
}

ItemList InventoryManager::GetSkillbarItems() {
    const InventoryPlayer* player = PlayerManager::currentInventory();
    return player && player->skillbarCollection ? player->skillbarCollection->GetItems() : ItemList{};
}

void InventoryManager::RemoveAllCurrentEquippableItems() {
    InventoryPlayer* player = PlayerManager::currentInventory();
    if (!player)
        return;
    if (player->characterUI)
        for (const ItemPtr& item : player->characterUI->GetItems())
            player->characterUI->RemoveItem(item);
    // The list is a copy, so removing does not disturb the loop. It is empty without a skillbar,
    // so the pointer inside is used only when there is one.
    for (const ItemPtr& item : GetSkillbarItems())
        player->skillbarCollection->RemoveItem(item);
}

// --- recipes

const std::vector<CraftingBlueprint>& InventoryManager::GetBlueprints(BlueprintCategory category) {
    static const std::vector<CraftingBlueprint> none;
    const auto& categories = ItemManager::database().craftingCategories;
    // The enum value is the position in the database's list, so both have to keep the same order.
    // A value outside the list gives the shared empty list.
    const auto index = static_cast<std::size_t>(category);
    return index < categories.size() ? categories[index].blueprints : none;
}

const std::vector<CraftingBlueprint>& InventoryManager::GetBuildingBlueprints() {
    return GetBlueprints(BlueprintCategory::Building);
}

// The pointers lead into the database's own list and hold only while that stays unchanged.
std::vector<const CraftingBlueprint*> InventoryManager::GetBuildingBlueprints(int level) {
    std::vector<const CraftingBlueprint*> found;
    for (const CraftingBlueprint& blueprint : GetBuildingBlueprints())
        if (blueprint.level == level)
            found.push_back(&blueprint);
    return found;
}

const std::vector<CraftingBlueprint>& InventoryManager::GetFurnitureBlueprints() {
    return GetBlueprints(BlueprintCategory::Furniture);
}

const std::vector<CraftingBlueprint>& InventoryManager::GetMechanismBlueprints() {
    return GetBlueprints(BlueprintCategory::Mechanism);
}

const CraftingBlueprint* InventoryManager::GetBuildingBlueprint(const std::string& name) {
    // Built at the first call and then kept, so recipes that join the database later are not
    // found. If a name occurs twice, the first stays: buildings before furniture before
    // mechanisms.
    static const auto byName = [] { // each thing in the base asks for its own, again and again
        std::unordered_map<std::string, const CraftingBlueprint*> all;
        for (const auto* blueprints :
             {&GetBuildingBlueprints(), &GetFurnitureBlueprints(), &GetMechanismBlueprints()})
            for (const CraftingBlueprint& blueprint : *blueprints)
                all.emplace(blueprint.name(), &blueprint);
        return all;
    }();
    const auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}

ItemList RowsToItems(const std::vector<ItemAmountRow>& rows, bool applyStacking) {
    ItemList items;
    for (const ItemAmountRow& row : rows) {
        // A row of 45 with a limit of 20 becomes 20, 20 and 5; without stacking it is one stack of
        // 45, whatever the limit. The lower bound of 1 prevents an endless loop, and a row of 0
        // adds nothing.
        const std::uint32_t most =
            applyStacking ? std::max(1u, ItemManager::database()[row.item].maxStackSize) : row.amount;
        for (std::uint32_t left = row.amount; left > 0; left -= std::min(left, most))
            items.push_back(NewItem(row.item, std::min(left, most)));
    }
    return items;
}

} // namespace game
