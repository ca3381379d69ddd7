// What is reported of things: found, used, stored, made and traded. They go by their English names.
#include "analytics/analytics_manager.hpp"
#include "building/mechanism.hpp"
#include "core/presses.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "crafting/item_crafted.hpp"
#include "crafting/learning.hpp"
#include "inventory/item_collection_slot_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "locations/interaction_object.hpp"
#include "store/store.hpp"
#include "trade/deal.hpp"

namespace game {

namespace {

using Hub = AnalyticsManager;

// The listeners that have only an item's number get its name here; those that hold the item itself
// ask it directly.
const std::string& NameOf(ItemName item) {
    return ItemManager::database()[item].name;
}

const int finds = InventoryManager::Given.Add(
    [](const InventoryItemBase& item) { Hub::Report(Reported::GetObject, {item.name()}); });
const int uses = InventoryItemBase::Used.Add(
    [](const InventoryItemBase& item) { Hub::Report(Reported::ChooseItem, {item.name()}); });
// Only taking out tells whether it worked, as a text in third place. Putting in tells name and
// amount, whatever move.done says.
const int boxes = ItemCollectionSlotUI::MovedByBox.Add([](const ItemCollectionSlotUI::BoxMove& move) {
    if (move.out)
        Hub::Report(Reported::TakeStock,
                    {move.item.name(), move.amount, move.done ? "Ok" : "Inventory is full"});
    else
        Hub::Report(Reported::HoldOverStock, {move.item.name(), move.amount});
});

// --- where they come from

void ThingsComeFrom(const std::string& source) {
    // The source stays in the hub until the next one overwrites it, so things handled later still
    // count as coming from there.
    if (Hub::Instance)
        Hub::Instance->currentItemSource = source;
}
const int places = InteractionObject::Used.Add(ThingsComeFrom);
// Presses other than these three leave the source as it was.
const int windows = Presses::Made.Add([](Press press) {
    if (press == Press::Pocket)
        ThingsComeFrom("Pocket");
    if (press == Press::Store)
        ThingsComeFrom("Mail");
    if (press == Press::Bag)
        ThingsComeFrom("Inventory");
});
// An empty source ends what the press on the store began, so that later things don't count as
// mail.
const int shops = Store::Closed.Add([] { ThingsComeFrom(""); });

// --- recipes

const int learning = LearningAsked.Add(
    [](const CraftingBlueprint&) { Hub::Report(Reported::BlueprintsOpen, {"Skillpoint"}); });
const int resets =
    ResetDecided.Add([](const std::string& decision) { Hub::Report(Reported::ResetButtonTap, {decision}); });
const int byHand = CraftingWindowStandard::Asked.Add(
    [](const CraftingCategory& category, const CraftingBlueprint& blueprint) {
        // One request by hand makes two reports, the choice and the tap. "Self" stands first in
        // the tap, where the listener below puts the category.
        Hub::Report(Reported::SelectItemForCraft, {category.name, blueprint.name()});
        Hub::Report(Reported::CraftButtonTap, {"Self", category.name, blueprint.name()});
    });
const int inStations = OnItemCrafted.Add([](const ItemCrafted& crafted) {
    // What was made by hand is skipped, since its tap was reported when it was asked for;
    // otherwise it would count twice. If NewItem yields nothing, there is no report either.
    const ItemPtr item = crafted.byHand ? nullptr : NewItem(crafted.item);
    if (item)
        Hub::Report(Reported::CraftButtonTap, {crafted.category.name, item->categoryName(), item->name()});
});
const int machines = MechanismTrigger::Assembled.Add([](const CraftingBlueprint& made) {
    // The machine is named by the first thing it required, not by its result, so requiredItems
    // must not be empty.
    Hub::Report(Reported::PrebuildFinished, {NameOf(made.requiredItems.front().item)});
});

// --- trade

std::string Received(const Deal& deal) {
    // Each name is followed by a comma and a space, the last one too: A and B give "A, B, ".
    // Amounts are left out, and an offer that asks for nothing gives "".
    std::string names;
    for (const ItemAmountRow& asked : deal.offer->requiredItems)
        names += NameOf(asked.item) + ", ";
    return names;
}
const int offers = Deal::Offered.Add([](const Deal& deal) {
    Hub::Report(Reported::StartDeal, {Received(deal), NameOf(deal.Box())});
});
// Told with the same two values as the offer, so that both reports of one deal read alike.
const int deals = Deal::Done.Add([](const Deal& deal) {
    Hub::Report(Reported::Deal, {Received(deal), NameOf(deal.Box())});
});

} // namespace

} // namespace game
