/*
 * Moves items and gold between a box and the one window that shows it. While a box is open, the
 * window's collection holds the current contents and _items is a copy that items() refreshes; on
 * closing, everything goes back into the box and the collection is cleared. Each item taken out
 * passes through TakenOut, which tells the listeners and deals with an emptied box. TakeAll works
 * on the window's side and sends the contents to the bag in order of importance.
 */
#include "inventory/box_trigger.hpp"

#include "core/event_manager.hpp"
#include "core/item_state.hpp"
#include "core/kellbrook_logger.hpp"
#include "core/player_death.hpp"
#include "core/saving.hpp"
#include "core/this_place.hpp"
#include "effects/map_marker.hpp"
#include "inventory/box_window.hpp"
#include "inventory/equippable_inventory_item.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "items/room_plan.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(BoxWindow)
REGISTER_COMPONENT(BoxTrigger)

ItemCollectionBase* BoxWindow::cells() const {
    return collection.Get();
}

bool BoxWindow::isVisible() const {
    return window && window->shown;
}

// The first window created stays the Instance; a later one returns before it replaces
// SlotWindows::box or adds a second save.
void BoxWindow::OnCreate() {
    if (Instance)
        return;
    Instance = this;
    SlotWindows::box = this;
    if (window)
        window->hiddenEvent.Add(*this, [this] { // later: he may be dying, which is saved in one piece
            CallLater([] { PlayerPrefsExtend::Save(); }, 0);
        });
}

// Clothes onto free places, and the larger backpack; then food and medicine into free quick slots.
static void BackWhereItWas(const ItemPtr& item) {
    const InventoryPlayer* player = PlayerManager::currentInventory();
    if (!player)
        return;
    const bool wearable = dynamic_cast<const EquippableInventoryItem*>(item.get());
    if (CharacterUI* worn = wearable ? player->characterUI.Get() : nullptr)
        if (const int place = worn->GetBestEquipSlot(*item); place >= 0) {
            // A free place takes the item by AddItem; a taken one is given up only for a larger
            // extendBySlots. With 10 worn, an item with 20 is used, one with 10 isn't. If neither
            // works, the item goes on to the test for the quick slots.
            const ItemPtr now = (*worn)[static_cast<std::uint32_t>(place)];
            const bool larger = now && item->definition.extendBySlots > now->definition.extendBySlots;
            if (now ? larger && item->Use() > 0 : worn->AddItem(item))
                return;
        }
    if (ReadyToHand(item->definition) && player->skillbarCollection &&
        player->skillbarCollection->CanAddItem(*item))
        player->skillbarCollection->AddItem(item);
}

void BoxWindow::TakeAll() {
    if (!collection)
        return;
    if (isOwnBody)
        for (const ItemPtr& item : collection->GetItems())
            BackWhereItWas(item);
    // Read anew after the dressing, so that it holds only what the collection still has by then.
    ItemList items = collection->GetItems();
    // What is asked for goes to the front in the order of the box; only the rest is sorted, so
    // rarities 1, 3 and 0 become 3, 1, 0. Both steps are stable and keep the order among equals.
    const auto others = std::ranges::stable_partition(items, [](const ItemPtr& item) {
        return IsAskedFor(item->ID()) || BoxTrigger::IsWanted(item->ID());
    });
    std::ranges::stable_sort(others, std::ranges::greater(), [](const ItemPtr& item) {
        return item->definition.rarity ? item->definition.rarity->ID : 0;
    });
    bool full = false; // the player has been told
    // The first item that doesn't fit sets full. The loop still goes on, because a later one may
    // find room, but from then on AddItem is called only where CanAddItem agrees, so the failure
    // isn't repeated.
    for (const ItemPtr& item : items)
        if (!full || InventoryManager::CanAddItem(*item))
            full |= !InventoryManager::AddItem(item);
    // Used() may be null or another kind of trigger, and the cast then gives null. The event is
    // raised even if the bag took only a part.
    if (const auto* box = dynamic_cast<const BoxTrigger*>(TriggerBase::Used());
        box && box->_uniqueName == kFirstCar)
        EventManager::TriggerEvent(Events::TakeAllFromCarEvent);
    if (window && collection->isEmpty())
        rt::CloseByItself(*window);
}

void BoxTrigger::OnCreate() {
    if (_uniqueName.empty())
        _uniqueName = ThisPlace::NewBoxName();
    // Added without regard to BoxSize; a longer list widens the box when it is opened.
    for (const ItemInit& init : content)
        _items.push_back(init.Create());
}

void BoxTrigger::OnStart() {
    if (!BoxWindow::Instance) {
        KellbrookLogger::LogWarning("No Box window set, yet there's a Boxable object in the scene");
        return;
    }
    SearchingForQuestItem();
}

rt::Panel* BoxTrigger::window() const {
    return BoxWindow::Instance ? BoxWindow::Instance->window.Get() : nullptr;
}

ItemCollectionBase* BoxTrigger::Shown() const {
    return InUse() && BoxWindow::Instance ? BoxWindow::Instance->collection.Get() : nullptr;
}

// While the box is open, each call overwrites the list behind the returned reference. Copy it
// before changing it, as AddItem does.
const ItemList& BoxTrigger::items() const {
    if (const ItemCollectionBase* shown = Shown())
        _items = shown->AllItems();
    return _items;
}

// An open box needs both copies written: with _items alone, the next items() would bring back the
// window's old contents.
void BoxTrigger::SetItems(ItemList items) {
    _items = std::move(items);
    if (ItemCollectionBase* shown = Shown())
        shown->SetItems(_items);
}

void BoxTrigger::AddItem(ItemName item) {
    const ItemPtr added = NewItem(item);
    if (!added)
        return;
    ItemList now = items();
    // A null place is filled first, so the list grows only when all are taken. With BoxSize 9 and
    // nine items the tenth is still appended, after a warning.
    if (const auto free = std::ranges::find(now, nullptr); free != now.end())
        *free = added;
    else
        now.push_back(added);
    if (now.size() > static_cast<std::size_t>(std::max(0, BoxSize)))
        rt::Log::Warning("Ошибка (наверно) !!! Возможно предметы помещённые в ячейку более 25-ой, будут "
                         "просто отброшены.");
    SetItems(std::move(now));
}

bool BoxTrigger::IsHisBody() const {
    return _uniqueName.starts_with(kHisBody);
}

bool BoxTrigger::Holds(ItemName item) const {
    return std::ranges::any_of(items(), [&](const ItemPtr& held) { return held && held->ID() == item; });
}

void BoxTrigger::SearchingForQuestItem() {
    const bool wanted =
        std::ranges::any_of(items(), [](const ItemPtr& item) { return item && IsWanted(item->ID()); });
    if (markArrows)
        markArrows->SetActive(wanted);
    // The marker is touched only when the answer differs from needRepaintMarker, as this runs
    // again after items are taken out.
    if (auto* marker = object->Get<MapMarker>(); marker && wanted != marker->needRepaintMarker)
        wanted ? marker->SetGreenColorMarkerToQuest() : marker->ResetColorMarkerToQuest();
}

void BoxTrigger::ShowOnMap() const {
    auto* marker = object->Get<MapMarker>();
    // Until the first search the marker is left as it is, neither shown nor hidden.
    if (!marker || firstCheck)
        return;
    const bool empty = std::ranges::all_of(items(), [](const ItemPtr& item) { return !item; });
    empty ? marker->hide() : marker->show();
}

void BoxTrigger::OnTriggerUsed(Player&) {
    ItemCollectionBase* shown = Shown();
    if (!shown)
        return;
    // Empty places at the end are cut before the list is widened to BoxSize. With BoxSize 9,
    // twelve places of which the last two are empty become ten, and three become nine; no item is
    // cut off.
    while (!_items.empty() && !_items.back())
        _items.pop_back();
    _items.resize(std::max<std::size_t>(_items.size(), static_cast<std::size_t>(std::max(0, BoxSize))));
    shown->SetItems(_items);
    // The gold moves into the window and leaves 0 here, so it never counts twice; closing brings
    // back what is left.
    shown->SetGold(std::exchange(gold, 0.f));
    BoxWindow::Instance->isLoot = isLoot;
    BoxWindow::Instance->isOwnBody = IsHisBody();
    if (BoxWindow::Instance->title)
        BoxWindow::Instance->title->SetTerm(title);
    if (auto* list = BoxWindow::Instance->object->GetInChildren<rt::ScrollView>(true))
        list->SetPlace({0, 1}); // another box was read to its end
    // Connected after the filling, so that nothing SetItems may raise is taken for the player's
    // doing.
    shown->OnRemovedItem.Add(*this, [this](const ItemPtr& item, ItemName, std::uint32_t slot,
                                           std::uint32_t amount) { TakenOut(item, slot, amount); });
    shown->OnAddedItem.Add(*this, [this](auto&&...) {
        if (!tagWhileFull_.empty())
            object->SetTag(std::exchange(tagWhileFull_, {}));
    });
}

void BoxTrigger::OnTriggerUnUsed() {
    // Asks the window directly, since Shown() gives null once the box no longer counts as in use.
    ItemCollectionBase* shown = BoxWindow::Instance ? BoxWindow::Instance->collection.Get() : nullptr;
    if (!shown)
        return;
    // The handlers go before Clear(), or any removal it reports would count as taken by the player
    // and could destroy the box.
    shown->OnRemovedItem.RemoveAll(*this);
    shown->OnAddedItem.RemoveAll(*this);
    _items = shown->AllItems();
    gold = shown->Gold();
    shown->Clear();
    shown->SetGold(0);
    // This reads items(), so InUse() has to be false by now: otherwise the cleared collection
    // would overwrite the list just saved.
    ShowOnMap();
    Closed(*this);
}

void BoxTrigger::TakenOut(const ItemPtr& item, std::uint32_t slot, std::uint32_t amount) {
    const ItemCollectionBase* shown = Shown();
    if (!shown)
        return;
    OnBoxedItem(item, item->ID(), slot, amount);
    if (shown->isEmpty()) {
        OnEmpty();
        auto* marker = object->Get<MapMarker>();
        if (marker && (isLoot || marker->markerCategory == MapMarker::CategoryOfMarkers::zombie))
            marker->hide();
        // Listeners of OnBoxedItem and OnEmpty have been told by now; after Destroy the quest
        // search is skipped.
        if (destroyWhenEmpty) {
            rt::Destroy(object);
            return;
        }
        // The test keeps the real tag: a second emptying would otherwise store "Untagged" as the
        // one to give back.
        if (isLoot && tagWhileFull_.empty()) {
            tagWhileFull_ = object->Tag();
            object->SetTag("Untagged"); // the place keeps no empty body
        }
    }
    SearchingForQuestItem();
}

} // namespace game
